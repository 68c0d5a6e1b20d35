/*
 * Adds an offset, which threads may change and read without a lock, to system time.
 */
#include "server/Clock.h"

#include <atomic>
#include <ctime>

namespace server {

static constinit std::atomic<int64_t> ahead = 0;

int64_t Clock::Now() {
  return std::time(nullptr) + ahead;
}

void Clock::SetAhead(int64_t seconds) {
  ahead = seconds;
}

}  // namespace server

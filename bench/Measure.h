// What the measuring programs read off the system.
#pragma once

#include <malloc.h>

#include <ctime>

namespace engine {

// CLOCK_THREAD_CPUTIME_ID tells what the calling thread has worked, CLOCK_PROCESS_CPUTIME_ID what all have:
// other programs don't count there.
inline double Milliseconds(clockid_t clock) {
  timespec time;
  ::clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

inline double MegabytesInUse() {
  const struct mallinfo2 memory = mallinfo2();
  return static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
}

}  // namespace engine

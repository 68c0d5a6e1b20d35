// The server's time, in seconds since 1970.
#pragma once

#include <cstdint>

namespace server {

class Clock {
 public:
  static int64_t Now();
  // For tests: how far it runs before the machine's clock.
  static void SetAhead(int64_t seconds);
};

}  // namespace server

// The phone's clock.
#pragma once

#include <chrono>
#include <optional>

namespace platform {

class DeviceClock {
 public:
  using TimePoint = std::chrono::sys_time<std::chrono::milliseconds>;

  static TimePoint Now();
  // What local time is ahead of UTC at that moment.
  static std::chrono::seconds ZoneOffset(TimePoint when = Now());
  static std::chrono::local_time<std::chrono::milliseconds> LocalNow();

  // For tests: stops the clock there, or lets it go on.
  static void Set(std::optional<TimePoint> now, std::optional<std::chrono::seconds> zone_offset = {});
  // For tests: how far it runs before the machine's clock.
  static void SetAhead(std::chrono::seconds time);
};

}  // namespace platform

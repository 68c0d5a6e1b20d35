/*
 * Tells the time from the system clock, shifted by a lead that can be set, or from a fixed moment
 * that replaces both. Local time is that moment plus the zone's offset, which the system gives
 * unless one is set.
 */
#include "platform/DeviceClock.h"

#include <ctime>

namespace platform {

namespace {

std::optional<DeviceClock::TimePoint> set_now;
std::optional<std::chrono::seconds> set_offset;
constinit std::chrono::seconds ahead{0};

}  // namespace

DeviceClock::TimePoint DeviceClock::Now() {
  return set_now.value_or(
      std::chrono::time_point_cast<std::chrono::milliseconds>(std::chrono::system_clock::now() + ahead));
}

std::chrono::seconds DeviceClock::ZoneOffset(TimePoint when) {
  if (set_offset) return *set_offset;
  // Rounds down, also before 1970: -1500 ms becomes second -2, where a cast would give -1.
  const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(when).time_since_epoch().count();
  std::tm local{};
  localtime_r(&seconds, &local);
  return std::chrono::seconds(local.tm_gmtoff);
}

std::chrono::local_time<std::chrono::milliseconds> DeviceClock::LocalNow() {
  // Asked once, so that the offset belongs to the very moment it's added to.
  const TimePoint now = Now();
  return std::chrono::local_time<std::chrono::milliseconds>(now.time_since_epoch() + ZoneOffset(now));
}

// Replaces both: setting a moment alone drops an offset set earlier.
void DeviceClock::Set(std::optional<TimePoint> now, std::optional<std::chrono::seconds> zone_offset) {
  set_now = now;
  set_offset = zone_offset;
}

void DeviceClock::SetAhead(std::chrono::seconds time) {
  ahead = time;
}

}  // namespace platform

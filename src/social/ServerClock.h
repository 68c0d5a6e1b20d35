// Times as the server tells them: wall times in Japan, whatever the device's zone and clock.
#pragma once

#include "src/core/util/TimeUtil.h"

namespace tovrik::AppSNS {

inline DateTime ServerTimeOf(int64_t device_unix_seconds) {
  return TimeUtil::DateTimeFormUnixTime(device_unix_seconds + TimeUtil::_serverUnixTime -
                                        TimeUtil::_deviceUnixTime);
}
inline DateTime ServerTimeNow() {
  return ServerTimeOf(TimeUtil::GetDeviceUnixTime());
}

}  // namespace tovrik::AppSNS

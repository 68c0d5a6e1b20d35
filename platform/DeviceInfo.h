// What the device tells of itself.
#pragma once

#include <string>

namespace platform {

class DeviceInfo {
 public:
  static std::string OsName();    // with its version
  static std::string UniqueId();  // the same for as long as the app's data lasts
  static int SystemMemoryMB();
  static std::string Locale();  // the user's, as "ja_JP.UTF-8"; may be empty
};

// A new random identifier: "0a1b2c3d-4e5f-4a6b-8c7d-8e9f0a1b2c3d".
std::string NewGuid();

}  // namespace platform

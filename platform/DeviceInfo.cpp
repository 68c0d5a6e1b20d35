#include "platform/DeviceInfo.h"

#include "platform/Preferences.h"

#include <fstream>
#include <stdexcept>

#include <sys/utsname.h>

namespace platform {

std::string DeviceInfo::OsName() {
  utsname system{};
  uname(&system);
  return std::string(system.sysname) + " " + system.release;
}

std::string DeviceInfo::UniqueId() {
  const std::string key = "device_unique_id";
  if (!Preferences::Has(key)) Preferences::SetText(key, NewGuid());
  return Preferences::GetText(key);
}

std::string NewGuid() {
  std::string guid;
  if (!std::getline(std::ifstream("/proc/sys/kernel/random/uuid"), guid))
    throw std::runtime_error("the system gives no random identifier");
  return guid;
}

}  // namespace platform

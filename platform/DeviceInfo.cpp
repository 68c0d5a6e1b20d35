/*
 * Asks the system for its name, memory, language and random identifiers. The device's own
 * identifier is made once, at the first call, and from then on read from Preferences.
 */
#include "platform/DeviceInfo.h"

#include "platform/Preferences.h"

#include <cstdlib>
#include <fstream>
#include <stdexcept>

#include <sys/utsname.h>

#include <unistd.h>

namespace platform {

std::string DeviceInfo::OsName() {
  utsname system{};
  uname(&system);
  return std::string(system.sysname) + " " + system.release;
}

int DeviceInfo::SystemMemoryMB() {
  constexpr int64_t MB = 1024 * 1024;
  // Widened before multiplying, as bytes can exceed 32 bits: 2097152 pages of 4096 bytes give
  // 8192.
  return static_cast<int>(int64_t{::sysconf(_SC_PHYS_PAGES)} * ::sysconf(_SC_PAGESIZE) / MB);
}

std::string DeviceInfo::Locale() {
  // The first one that isn't empty wins, so LC_ALL overrides the others.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* const value = std::getenv(variable); value != nullptr && *value != '\0') return value;
  return "";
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

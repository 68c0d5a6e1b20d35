// The phone's store for small values, by key.
#pragma once

#include <optional>
#include <string>

namespace platform {

// A change is on the disk when the call returns.
class Preferences {
 public:
  static bool Has(const std::string& key);
  static void Remove(const std::string& key);
  static std::string GetText(const std::string& key, const std::string& otherwise = "");
  static void SetText(const std::string& key, const std::string& value);
  static int GetInt(const std::string& key, int otherwise = 0);
  static void SetInt(const std::string& key, int value) { SetText(key, std::to_string(value)); }
  // For a data folder that can be used again: what is in it counts.
  static void ForgetUnwritten();
};

}  // namespace platform

// Counts what happens in the app. Nothing leaves the device.
#pragma once

#include <functional>
#include <string>

namespace platform {

class Analytics {
 public:
  // Whether the service can be used: "Available", or the name of what is wrong. Called on any thread.
  using Answer = std::function<void(const std::string& status)>;
  static void CheckDependencies(Answer answer);
  static void SetCrashReporting(bool is_on);
  static bool IsCrashReporting();
  static void LogEvent(const std::string& name);
  static int CountOf(const std::string& name);

  // For tests: another way to answer; none is the usual.
  static void SetCheck(std::function<void(Answer)> check);
};

}  // namespace platform

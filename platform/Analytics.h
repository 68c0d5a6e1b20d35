// What happens in the app, and how it crashed, for whoever improves it. Nothing leaves the device.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace platform {

class Analytics {
 public:
  using Parameter = std::pair<std::string, std::variant<std::string, int64_t, double>>;

  // Whether the service can be used: "Available", or the name of what is wrong. Called on any thread.
  using Answer = std::function<void(const std::string& status)>;
  static void CheckDependencies(Answer answer);
  // A line in the platform log.
  static void LogEvent(const std::string& name, const std::vector<Parameter>& parameters = {});

  // While it is on, a crash leaves the calls that led to it in a file of the data folder.
  static void SetCrashReporting(bool is_on);
  static bool IsCrashReporting();
  static std::string CrashReportPath();

  // For tests: another way to answer; none is the usual.
  static void SetCheck(std::function<void(Answer)> check);
};

}  // namespace platform

// Events for whoever improves the app, and reports of its crashes.
#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace tovrik {

class AnalyticsLib {
 public:
  using Parameter = std::pair<std::string, std::variant<std::string, int64_t, double>>;

  static void Init();
  static void LogEvent(const std::string& name, const std::vector<Parameter>& parameters = {});
};

}  // namespace tovrik

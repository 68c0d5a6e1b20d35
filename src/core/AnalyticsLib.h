// Events for whoever improves the app, and reports of its crashes.
#pragma once

#include "platform/Analytics.h"

namespace tovrik {

class AnalyticsLib {
 public:
  using Parameter = platform::Analytics::Parameter;

  static void Init();

  // ---- No screen calls these ----
  static void LogEvent(const std::string& name, const std::vector<Parameter>& parameters = {}) {
    platform::Analytics::LogEvent(name, parameters);
  }
  static void LogEvent(const std::string& name, const std::string& parameter,
                       const Parameter::second_type& value) {
    LogEvent(name, {{parameter, value}});
  }
};

}  // namespace tovrik

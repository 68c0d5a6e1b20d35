/*
 * Asks the platform whether analytics can be used, and turns crash reporting on only for the
 * answer "Available"; any other status is just logged as an error.
 */
#include "src/core/AnalyticsLib.h"

#include "engine/core/Engine.h"
#include "src/core/VekDbg.h"

namespace tovrik {

void AnalyticsLib::Init() {
  VekDbg::Log("AnalyticsLib Init");
  platform::Analytics::CheckDependencies([](const std::string& status) {
    engine::Engine::Post([status] {  // the answer may come on another thread
      if (status != "Available") return VekDbg::LogError("AnalyticsLib can't be used: " + status);
      VekDbg::Log("AnalyticsLib Init success");
      platform::Analytics::SetCrashReporting(true);
    });
  });
}

}  // namespace tovrik

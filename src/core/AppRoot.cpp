/*
 * Gives out the running app root or throws, and falls back to 60 frames without a positive target
 * rate and to a fixed text without a user agent.
 */
#include "src/core/AppRoot.h"

#include "engine/core/Engine.h"

#include <stdexcept>

namespace tovrik {

AppRoot& AppRoot::Get() {
  if (_app == nullptr) throw std::logic_error("the app hasn't started");
  return *_app;
}

int AppRoot::GetFPS() {
  return Time::TargetFrameRate() > 0 ? Time::TargetFrameRate() : 60;
}

std::string AppRoot::GetUserAgent() {
  return userAgentString.empty() ? "Defualt User Agent" : userAgentString;
}

}  // namespace tovrik

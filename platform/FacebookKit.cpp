/*
 * Keeps one kit for the whole app, made at the first request and again after none was set.
 */
#include "platform/FacebookKit.h"

#include "platform/Analytics.h"

namespace platform {

static std::unique_ptr<FacebookKit> the_instance;

FacebookKit& FacebookKit::GetInstance() {
  if (!the_instance) the_instance = std::make_unique<FacebookKit>();
  return *the_instance;
}

void FacebookKit::SetInstance(std::unique_ptr<FacebookKit> instance) {
  // The former kit is destroyed here: references to it must not be used any more.
  the_instance = std::move(instance);
}

void FacebookKit::ActivateApp() {
  Analytics::LogEvent("facebook_activate_app", {});
}

}  // namespace platform

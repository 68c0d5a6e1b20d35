// The device's account at Facebook.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

// The desktop's form, where whoever may use the device may post; tests put their own in its place.
class FacebookKit {
 public:
  virtual ~FacebookKit() = default;
  static FacebookKit& GetInstance();
  static void SetInstance(std::unique_ptr<FacebookKit> instance);  // none: the desktop's

  // The second action runs whenever the kit covers the app (false) and when it no longer does.
  virtual void Initialize(const std::function<void(bool is_initialized)>& on_end,
                          const std::function<void(bool is_app_shown)>& /*on_cover*/) {
    _is_initialized = true;
    on_end(true);
  }
  virtual bool IsInitialized() { return _is_initialized; }
  virtual void ActivateApp();  // tells the network that the app is used
  virtual bool IsLoggedIn() { return true; }
  // With the permission to publish. Gives what went wrong; empty, too, when the user doesn't want to.
  virtual std::string LogIn() { return ""; }

 private:
  bool _is_initialized = false;
};

}  // namespace platform

// The device's address for push notifications.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// One for each fetch, held by the page that needs the address.
class PushNotification {
 public:
  // Asks the user first. Whatever goes wrong ends the wait too.
  void StartGetToken(Component& host);
  bool IsWaitGetToken() const { return *_isWaitGetToken; }
  static std::string GetDeviceToken();  // empty when there is none
  // The file about the notification by which the app was opened; empty when there is none.
  static std::string GetNotificationTapInfoPath();

 private:
  static Task GetToken(std::shared_ptr<bool> is_waiting);
  // Shared with the task, which may outlive this.
  std::shared_ptr<bool> _isWaitGetToken = std::make_shared<bool>(false);
};

// The device's advertising id.
class AdidFunction {
 public:
  enum class ADID_STATUS { Denied = 0, Authorization = 1, YetDetermine = 2 };

  static std::string GetAdid() { return GetAdidNativeCall(); }  // empty when there is none
  static std::string GetAdidNativeCall();

  // ---- No screen calls these ----
  // Only newer iOS asks the user whether the app may know it.
  static ADID_STATUS GetAdidStatus() { return ADID_STATUS::Authorization; }
  static bool IsOSVersionGreaterOrEqualForIOS14() { return false; }
};

}  // namespace tovrik

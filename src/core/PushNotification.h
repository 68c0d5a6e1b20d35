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

class AdidFunction {
 public:
  static std::string GetAdid();  // the device's advertising id; empty when there is none
};

}  // namespace tovrik

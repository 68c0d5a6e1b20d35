// Whether the app may use the camera.
#pragma once

#include "src/core/Basics.h"

namespace tovrik {

class RequestPermissionByCameraDevice {
 public:
  using Answer = std::function<void(bool is_granted)>;

  static bool CheckPermission();
  // Asks the user if nobody has yet, in the way of this platform.
  static Task RequestPermission(Answer callback);

  static Task RequestAndroid(Answer callback);  // gives a little time for the answer

  // ---- No screen calls these ----
  static Task RequestIOS(Answer callback);    // waits for it, however long
  static Task RequestOther(Answer callback);  // where cameras are free for all
};

}  // namespace tovrik

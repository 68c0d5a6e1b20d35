// Whether the app may use the camera.
#pragma once

#include "src/core/Basics.h"

namespace tovrik {

class RequestPermissionByCameraDevice {
 public:
  using Answer = std::function<void(bool is_granted)>;

  static bool CheckPermission();
  // Asks the user if there is no permission yet, and gives a little time for the answer.
  static Task RequestPermission(Answer callback);
};

}  // namespace tovrik

// What the device's camera sees, as the background.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"

namespace tovrik {

class BackgroundCam {
 public:
  // The callback runs in any case, and learns whether it is on now. Without the permission it stays off, and
  // the user is told why.
  static Task SetBackCam(Ref<Camera> camera, bool is_on, std::function<void(bool is_on)> callback);
};

}  // namespace tovrik

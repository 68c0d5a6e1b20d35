// The part of the screen that no notch and no rounded corner covers.
#pragma once

#include "engine/base/Math.h"

namespace platform {

class SafeArea {
 public:
  // From the lower left. A desktop's window is safe everywhere.
  static engine::Box2 Pixels();
  // What a phone's screen loses: left, bottom, right, top.
  static void SetInsets(engine::Vec4 pixels);
};

}  // namespace platform

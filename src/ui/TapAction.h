// Gestures from the touches of each frame, for views that ask for them.
#pragma once

#include "engine/input/Input.h"
#include "src/ui/TapGestures.h"

namespace tovrik {

// The mouse counts as one finger, its right button as two. Any touch is a tap, also one that becomes a drag.
class TapAction : public TapGestures {
 public:
  // Once a frame.
  void Update();

  // ---- No screen calls these ----
  void Startup();

 private:
  void ReadTwoTouches(const Touch& first, const Touch& second);
  void ReadTouch(const Touch& touch);
  void ReadMouse();
  void CountTap();
  void DecideTaps();

  bool _isTwoTouch = false;  // until all fingers are lifted
};

}  // namespace tovrik

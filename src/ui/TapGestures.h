// What both gesture readers have in common: who is told, and the step of a drag.
#pragma once

#include "src/core/Common.h"

#include <array>

namespace tovrik {

// Positions are pixels from the lower left. Any listener may be none: its gesture isn't reported.
class TapGestures {
 public:
  using Act_Position = std::function<void(Vec2 position)>;
  using Act_Move = std::function<void(Vec2 delta, Vec2 previous, Vec2 current)>;
  using Act_TwoFingers = std::function<void(Vec2 previous1, Vec2 previous2, Vec2 current1, Vec2 current2)>;
  using Act_Amount = std::function<void(float amount)>;

  void SetAction_Drag(Act_Move action) { _act_drag = std::move(action); }
  void SetAction_DragEnd(Act_Move action) { _act_drag_end = std::move(action); }
  void SetAction_DoubleTap(Act_Position action) { _act_double_tap = std::move(action); }
  void SetAction_TripleTap(Act_Position action) { _act_triple_tap = std::move(action); }
  void SetAction_2RotationTap(Act_Amount action) { _act_2rotation_tap = std::move(action); }
  void SetAction_2Drag(Act_TwoFingers action) { _act_2drag = std::move(action); }
  void SetAction_Pinch(Act_Amount action) { _act_pinch = std::move(action); }
  void SetAction_Wheel(Act_Amount action) { _act_wheel = std::move(action); }

  Act_Position _act_drag_start;
  Act_Move _act_drag;
  Act_Move _act_drag_end;
  Act_Position _act_double_tap;
  Act_Position _act_triple_tap;
  Act_Amount _act_2rotation_tap;  // degrees, counter-clockwise
  Act_TwoFingers _act_2drag;
  Act_Amount _act_pinch;  // pixels, positive when the fingers spread
  Act_Amount _act_wheel;
  std::function<void(Vec3 rate)> _act_gyro;

  // ---- No screen calls these ----
  void SetAction_DragStart(Act_Position action) { _act_drag_start = std::move(action); }
  void SetAction_Gyro(std::function<void(Vec3 rate)> action) { _act_gyro = std::move(action); }

 protected:
  // Calls a copy: a listener may replace itself.
  template <class... Parameters>
  static void Tell(std::function<void(Parameters...)> action, std::type_identity_t<Parameters>... arguments) {
    if (action) action(arguments...);
  }
  // Movements within the dead zone of an axis count as none on it.
  void DragStep(const Act_Move& action, Vec2 previous, Vec2 current);

  std::array<Vec2, 2> _touch_pos_ary{Vec2(0), Vec2(0)};
  int _tap_cnt = 0;
  double _tap_time = 0;
};

}  // namespace tovrik

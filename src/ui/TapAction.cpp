/*
 * Reads the input state once a frame and turns it into calls of the listeners. The wheel and the
 * gyroscope are told first, then the number of fingers picks the path: two or more are compared
 * with their last positions, one is followed by its phase, and with none the mouse is read and the
 * collected taps are decided. The paths share _touch_pos_ary, which holds the positions of the
 * step before, so a path that skips updating it makes the next step jump.
 */
#include "src/ui/TapAction.h"

#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"

#include <glm/gtc/constants.hpp>

namespace tovrik {

namespace {

constexpr float PARALLEL = 0.98f;  // two directions whose dot product is at least this are the same

// Degrees, positive counter-clockwise.
float SignedAngle(Vec2 from, Vec2 to) {
  const double lengths =
      std::sqrt(static_cast<double>(glm::dot(from, from)) * static_cast<double>(glm::dot(to, to)));
  // Without a length there is no direction, and the division below would give no number.
  if (lengths < 1e-15) return 0;
  // Rounding can push the quotient slightly past 1, where acos gives NaN.
  const double cosine = std::clamp(static_cast<double>(glm::dot(from, to)) / lengths, -1.0, 1.0);
  const float angle = static_cast<float>(std::acos(cosine) * 180 / glm::pi<double>());
  // The sign is that of the cross product: from (1, 0) to (0, 1) it is 1, so the angle is 90, and
  // the other way round -90.
  return from.x * to.y - from.y * to.x >= 0 ? angle : -angle;
}

}  // namespace

void TapAction::Startup() {
  Input::EnableGyroscope(true);
}

void TapAction::Update() {
  if (const float wheel = Input::Wheel().y; wheel != 0) Tell(_act_wheel, wheel);
  Tell(_act_gyro, Input::RotationRate());

  // The mouse stands in the list too, without a number of the device; it is read by its buttons.
  std::vector<Touch> fingers;
  for (const Touch& touch : Input::Touches())
    if (touch.finger >= 0) fingers.push_back(touch);
  if (fingers.size() >= 2) {
    ReadTwoTouches(fingers[0], fingers[1]);
  } else if (fingers.size() == 1) {
    // The finger left over from a gesture of two doesn't drag or tap. Its position is still kept,
    // so that a second finger coming back continues from there.
    if (_isTwoTouch)
      _touch_pos_ary[0] = fingers[0].position;
    else
      ReadTouch(fingers[0]);
  } else {
    _isTwoTouch = false;
    ReadMouse();
    DecideTaps();
  }
}

void TapAction::ReadTwoTouches(const Touch& first, const Touch& second) {
  const std::array<Vec2, 2> old = _touch_pos_ary;
  _touch_pos_ary = {first.position, second.position};
  // The first frame with two fingers only stores them: the old positions belong to something else,
  // and comparing with them would give a jump.
  if (!_isTwoTouch) {
    _isTwoTouch = true;
    VekDbg::Log("TapAction two touch start");
    return;
  }
  const float dot = glm::dot(Normalized(first.position - old[0]), Normalized(second.position - old[1]));
  VekDbg::LogFormat("TapAction move dot={0}", {std::to_string(dot)});
  if (dot >= PARALLEL) return Tell(_act_2drag, old[0], old[1], first.position, second.position);

  // Fingers that were 100 pixels apart and are now 130 apart give 30.
  const float pinch = glm::distance(first.position, second.position) - glm::distance(old[0], old[1]);
  const Vec2 middle = (first.position + second.position) / 2.0f;
  const float angle = SignedAngle(old[1] - middle, second.position - middle);
  VekDbg::LogFormat("TapAction pinch={0} rotation={1}", {std::to_string(pinch), std::to_string(angle)});
  Tell(_act_pinch, pinch);
  Tell(_act_2rotation_tap, angle);
}

void TapAction::ReadTouch(const Touch& touch) {
  switch (touch.phase) {
    case TouchPhase::Began:
      _touch_pos_ary[0] = touch.position;
      Tell(_act_drag_start, touch.position);
      return CountTap();
    case TouchPhase::Moved:
      return DragStep(_act_drag, _touch_pos_ary[0], touch.position);
    case TouchPhase::Ended:
      return DragStep(_act_drag_end, _touch_pos_ary[0], touch.position);
    case TouchPhase::Stationary:
    case TouchPhase::Cancelled:
      return;
  }
}

void TapAction::ReadMouse() {
  const Vec2 mouse = Input::PointerPosition();
  if (Input::PointerWentDown(0)) {
    _touch_pos_ary[0] = mouse;
    Tell(_act_drag_start, mouse);
    CountTap();
  }
  if (Input::PointerIsDown(0)) DragStep(_act_drag, _touch_pos_ary[0], mouse);
  if (Input::PointerWentUp(0)) DragStep(_act_drag_end, _touch_pos_ary[0], mouse);

  // Both places start at the mouse, so the first step of this drag doesn't begin where an earlier
  // gesture ended.
  if (Input::PointerWentDown(1)) _touch_pos_ary = {mouse, mouse};
  if (Input::PointerIsDown(1)) {
    const std::array<Vec2, 2> old = std::exchange(_touch_pos_ary, {mouse, mouse});
    Tell(_act_2drag, old[0], old[1], mouse, mouse);
  }
}

void TapAction::CountTap() {
  ++_tap_cnt;
  _tap_time = Time::FixedNow();
}

void TapAction::DecideTaps() {
  const bool is_quiet =
      Time::FixedNow() - _tap_time > static_cast<double>(ProjectDefine::double_tap_interval);
  // Each tap restarts the wait, as CountTap sets the time anew. Two taps are told only after the
  // interval has passed without a third, three at once, and a single one is dropped silently.
  if (!is_quiet && _tap_cnt < 3) return;
  const int taps = std::exchange(_tap_cnt, 0);
  if (taps >= 3)
    Tell(_act_triple_tap, _touch_pos_ary[0]);
  else if (taps == 2)
    Tell(_act_double_tap, _touch_pos_ary[0]);
}

}  // namespace tovrik

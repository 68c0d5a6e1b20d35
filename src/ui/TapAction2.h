// Gestures from pointer events that pass through the chain of an edited scene: tools come first, the camera
// gets what they leave.
#pragma once

#include "engine/input/Input.h"
#include "src/ui/TapGestures.h"
#include "src/ui/VekEvent.h"

namespace tovrik {

// Only fingers that came down here count: one whose tool has gone from under it does nothing until it is
// lifted. Never raises turns by two fingers or the gyroscope, though listeners can be set. Must live as long
// as its handlers in the chain, which stand there under the key "TapAction2".
class TapAction2 : public TapGestures {
 public:
  static constexpr float DOUBLE_TAP_POS_LEN = 0.1f;  // of the screen's width
  static constexpr const char* KEY = "TapAction2";

  void Startup(SceneObject& event_target, VekEvent::VekEventMgr& event_mgr);
  // Once a frame: decides double taps, which the third one turns into a triple tap.
  void Update();
  int GetTouchCnt() const;  // at least 1

  bool CallEventFunc_BeginDrag(PointerEvent& event);
  bool CallEventFunc_Drag(PointerEvent& event);
  bool CallEventFunc_EndDrag(PointerEvent& event);
  bool CallEventFunc_PointerDown(PointerEvent& event);
  bool CallEventFunc_PointerUp(PointerEvent& event);
  void CallEventFunc_Scroll(const PointerEvent& event);

  // ---- No screen calls these ----
  int TapCnt() const { return _tap_cnt; }

 private:
  static constexpr int NO_FINGER = -1;
  struct Finger {
    int id = NO_FINGER;
    Vec2 position{0};
    bool is_moving = false;
  };
  bool IsOwn(int pointer) const;
  std::vector<Touch> OwnTouches() const;
  // A touch that there is not has no id and stands at the origin.
  Finger GetFinger(size_t index) const;
  Vec2& LastPosition(int id);
  void Store(const Finger& finger) { LastPosition(finger.id) = finger.position; }
  void DragOneFinger(const Act_Move& action, const Finger& finger);
  void CountTap();

  std::vector<int> _own_fingers;
  std::vector<std::pair<int, Vec2>> _touch_pos_dic;  // by finger, those seen first in front
  std::array<int, 2> _use_finger_id_ary{NO_FINGER, NO_FINGER};
  Vec2 _old_pos{0};  // before the last pointer went up
  int _told_tap_cnt = 0;
  bool _is_drag = false;
  bool _is_pinch_mode = false;
};

}  // namespace tovrik

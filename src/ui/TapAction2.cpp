/*
 * Turns pointer events into drags, drags by two fingers, pinches and taps. Startup hangs triggers
 * on the target that send the events into the chain of event_mgr, where the handlers of this class
 * are registered; scrolling alone goes straight to its handler. A pointer that goes down becomes
 * an own finger, and the drag and up handlers leave at once for any other. They share the last
 * position of each finger, the fingers a drag began with and the tap count. Drags and pinches are
 * told from the handlers, while taps are counted there and told in Update.
 */
#include "src/ui/TapAction2.h"

#include "engine/graphics/Renderer.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"
#include "src/ui/EventUtil.h"

namespace tovrik {

using VekEvent::VekEventType;

void TapAction2::Startup(SceneObject& event_target, VekEvent::VekEventMgr& event_mgr) {
  Input::EnableGyroscope(true);
  EventUtil::CreateEventTriggerEntry(event_target, PointerEventKind::Scroll).Add([this](PointerEvent& event) {
    CallEventFunc_Scroll(event);
  });

  const std::pair<VekEventType, bool (TapAction2::*)(PointerEvent&)> handlers[] = {
      {VekEventType::BeginDrag, &TapAction2::CallEventFunc_BeginDrag},
      {VekEventType::Drag, &TapAction2::CallEventFunc_Drag},
      {VekEventType::EndDrag, &TapAction2::CallEventFunc_EndDrag},
      {VekEventType::PointerDown, &TapAction2::CallEventFunc_PointerDown},
      {VekEventType::PointerUp, &TapAction2::CallEventFunc_PointerUp}};
  for (const auto& [type, handler] : handlers)
    event_mgr.CreateVekEvent(
        type, KEY, [this, handler = handler](PointerEvent& event) { return (this->*handler)(event); });

  const std::pair<PointerEventKind, VekEventType> passed_on[] = {
      {PointerEventKind::BeginDrag, VekEventType::BeginDrag},
      {PointerEventKind::Drag, VekEventType::Drag},
      {PointerEventKind::EndDrag, VekEventType::EndDrag},
      {PointerEventKind::Down, VekEventType::PointerDown},
      {PointerEventKind::Up, VekEventType::PointerUp},
      {PointerEventKind::Click, VekEventType::PointerClick}};
  // The triggers keep a reference to event_mgr, so it must outlive them. Clicks are passed on as
  // well, for others in the chain: no handler for them is registered here.
  for (const auto& [kind, type] : passed_on)
    EventUtil::CreateEventTriggerEntry(event_target, kind)
        .Add([&event_mgr, type = type](PointerEvent& event) { event_mgr.CallEvent(type, event); });
}

void TapAction2::Update() {
  std::erase_if(_own_fingers, [](int id) {
    return std::ranges::none_of(Input::Touches(), [id](const Touch& touch) {
      return touch.id == id && touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
    });
  });
  // The count of the previous call keeps a double tap from being told twice. With a listener for
  // triple taps the count stays at 2 while a third tap may come; the next frame then finds told =
  // 2 and skips the branch.
  const int told = std::exchange(_told_tap_cnt, _tap_cnt);
  if (_is_drag) {
    _tap_cnt = 0;  // whoever taps and then drags means the drag
  } else if (_tap_cnt == 2 && told < 2) {
    if (!_act_triple_tap) _tap_cnt = 0;  // the next tap begins another one
    Tell(_act_double_tap, _touch_pos_ary[0]);
  } else if (_tap_cnt > 2) {
    _tap_cnt = 0;
    Tell(_act_triple_tap, _touch_pos_ary[0]);
  } else if (Time::FixedNow() - _tap_time > static_cast<double>(ProjectDefine::double_tap_interval)) {
    _tap_cnt = 0;
  }
}

bool TapAction2::IsOwn(int pointer) const {
  return std::ranges::find(_own_fingers, pointer) != _own_fingers.end();
}

std::vector<Touch> TapAction2::OwnTouches() const {
  std::vector<Touch> touches = Input::Touches();
  std::erase_if(touches, [this](const Touch& touch) { return !IsOwn(touch.id); });
  return touches;
}

int TapAction2::GetTouchCnt() const {
  return std::max(static_cast<int>(OwnTouches().size()), 1);
}

TapAction2::Finger TapAction2::GetFinger(size_t index) const {
  const std::vector<Touch> touches = OwnTouches();
  if (index >= touches.size()) return {};
  const Touch& touch = touches[index];
  return {touch.id, touch.position, touch.phase == TouchPhase::Moved};
}

// An unknown finger gets an entry at the origin. The reference holds only until another finger is
// added, since the vector may move its entries.
Vec2& TapAction2::LastPosition(int id) {
  for (auto& [known, position] : _touch_pos_dic)
    if (known == id) return position;
  return _touch_pos_dic.emplace_back(id, Vec2(0)).second;
}

void TapAction2::DragOneFinger(const Act_Move& action, const Finger& finger) {
  DragStep(action, LastPosition(finger.id), finger.position);
  Store(finger);
}

bool TapAction2::CallEventFunc_PointerDown(PointerEvent& event) {
  if (!IsOwn(event.pointer)) _own_fingers.push_back(event.pointer);
  return true;
}

bool TapAction2::CallEventFunc_BeginDrag(PointerEvent& event) {
  if (!IsOwn(event.pointer)) return true;
  _is_pinch_mode = false;
  _use_finger_id_ary = {NO_FINGER, NO_FINGER};
  const Finger first = GetFinger(0);
  _touch_pos_ary[0] = first.position;
  _use_finger_id_ary[0] = first.id;
  Store(first);
  // A drag that begins with two fingers isn't announced and leaves _is_drag as it was;
  // CallEventFunc_Drag tells its steps.
  if (GetTouchCnt() > 1) {
    const Finger second = GetFinger(1);
    _touch_pos_ary[1] = second.position;
    _use_finger_id_ary[1] = second.id;
    Store(second);
    return true;
  }
  Tell(_act_drag_start, first.position);
  // Counted while _is_drag is not yet set by this drag; the next Update sees the flag and clears
  // the count.
  CountTap();
  _is_drag = true;
  return true;
}

bool TapAction2::CallEventFunc_Drag(PointerEvent& event) {
  if (!IsOwn(event.pointer)) return true;
  const Finger first = GetFinger(0);
  if (GetTouchCnt() == 1) {
    // After one of two fingers is lifted, the other goes on dragging only if it was the first when
    // the drag began.
    if (event.pointer != _use_finger_id_ary[0]) return true;
    if (!Input::KeyIsDown(Key::Shift)) {
      DragOneFinger(_act_drag, first);
      return true;
    }
    const Vec2 last = LastPosition(first.id);  // what two fingers are on desktops
    Tell(_act_2drag, last, last, first.position, first.position);
    Store(first);
    return true;
  }
  const Finger second = GetFinger(1);
  // Each event handles both fingers and stores them below. If the second finger raises its own
  // event in the same frame, both movements are zero by then, so nothing is counted twice.
  if (first.is_moving && second.is_moving && first.id == _use_finger_id_ary[0] &&
      second.id == _use_finger_id_ary[1]) {
    const std::array<Vec2, 2> old = {LastPosition(first.id), LastPosition(second.id)};
    // The product is of pixel movements, not of directions: (3, 0) and (2, 0) give 6 and drag, (3,
    // 0) and (-2, 0) give -6 and go on to the pinch.
    if (glm::dot(first.position - old[0], second.position - old[1]) >= 0.98f) {
      Tell(_act_2drag, old[0], old[1], first.position, second.position);
    } else {
      const float pinch = glm::distance(first.position, second.position) - glm::distance(old[0], old[1]);
      // A change of more than one pixel switches the mode on, and it stays on until the next
      // BeginDrag. From then on smaller changes are told too, so a slow pinch doesn't stutter.
      if (_act_pinch && std::abs(pinch) > 1) _is_pinch_mode = true;
      if (_is_pinch_mode) Tell(_act_pinch, pinch);
    }
  }
  _touch_pos_ary = {first.position, second.position};
  Store(first);
  Store(second);
  return true;
}

bool TapAction2::CallEventFunc_EndDrag(PointerEvent& event) {
  if (!IsOwn(event.pointer)) return true;
  if (GetTouchCnt() == 1 && event.pointer == _use_finger_id_ary[0]) {
    DragOneFinger(_act_drag_end, GetFinger(0));
    _is_drag = false;
  }
  return true;
}

bool TapAction2::CallEventFunc_PointerUp(PointerEvent& event) {
  if (!IsOwn(event.pointer)) return true;
  if (GetTouchCnt() == 1) {
    const Finger finger = GetFinger(0);
    // CountTap measures from _old_pos to the stored position, so both must be set before it runs.
    _old_pos = std::exchange(_touch_pos_ary[0], finger.position);
    Store(finger);
    CountTap();
  }
  // Cleared after CountTap, or lifting the finger after a drag could count as a tap.
  _is_drag = false;
  return true;
}

void TapAction2::CallEventFunc_Scroll(const PointerEvent& event) {
  constexpr float PINCHED = 0.05f;  // of the screen's width, for each notch
  if (event.scroll.y == 0) return;
  // On a screen 1920 pixels wide, one notch is a pinch of 96 pixels.
  if (Input::KeyIsDown(Key::Control))  // how desktops pinch
    Tell(_act_pinch, event.scroll.y * PINCHED * Renderer::ScreenSize().x);
  else
    Tell(_act_wheel, event.scroll.y);
}

void TapAction2::CountTap() {
  // Needs at least one stored finger, which is why callers use Store first. Both axes are divided
  // by the width, so the limit is a circle: at 1000 pixels, a tap 80 away gives 0.0064, within
  // 0.01, and one 120 away gives 0.0144, too far.
  const Vec2 way = (_touch_pos_dic.front().second - _old_pos) / Renderer::ScreenSize().x;
  const bool is_near = _tap_cnt == 0 || glm::dot(way, way) <= DOUBLE_TAP_POS_LEN * DOUBLE_TAP_POS_LEN;
  if (is_near && !_is_drag) {
    ++_tap_cnt;
    _tap_time = Time::FixedNow();
  } else {
    // A tap too far away clears the count and isn't taken as the first of a new series.
    _tap_cnt = 0;
  }
  VekDbg::Log("tmp_update_tap");
  VekDbg::LogFormat("_is_drag={0} _tap_cnt={1}", {_is_drag ? "True" : "False", std::to_string(_tap_cnt)});
}

}  // namespace tovrik

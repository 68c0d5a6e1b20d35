/*
 * Decides for each touch whether it was a tap, a flick or neither. OnPointer notes place and time
 * when the pointer goes down, and OnFrame compares the current position with them until the
 * release or a flick. Both outcomes clear _isTouch, so one touch can't run the click callback and
 * the flick callbacks.
 */
#include "src/ui/uncalled/FlickObject.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(FlickObject)

void FlickObject::AddFlickCallback(Callback callback, FlickCallback::Direction direction) {
  _flickCallbackDic[direction]._callbackList.push_back(std::move(callback));
}

bool FlickObject::IsTouchUp() const {
  return !Input::PointerIsDown();
}

bool FlickObject::ValidateTouch(float delta_time, float distance) const {
  return delta_time <= _validityTouchTime && distance <= _validityTouchDistance;
}

bool FlickObject::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::Down || kind == PointerEventKind::Up;
}

void FlickObject::OnPointer(PointerEventKind kind, PointerEvent&) {
  if (kind == PointerEventKind::Up) return Run(_touchReleaseCallback);
  _touchPosition = Input::PointerPosition();
  _touchTime = Time::Now();
  _isTouch = true;
  _isFlick = false;
  Run(_touchStartCallback);
}

void FlickObject::OnFrame() {
  if (!_isTouch) return;
  const Vec2 way = Input::PointerPosition() - _touchPosition;
  if (IsTouchUp()) {
    _isTouch = false;
    // With the default limits a touch of 0.3 that ends 12 away is a tap; one of 0.6 isn't, however
    // still it was.
    if (ValidateTouch(static_cast<float>(Time::Now() - _touchTime), glm::length(way))) Run(_clickCallback);
    return;
  }
  const float along = _flickDirectionType == FlickDirectionType::UpAndDown ? way.y : way.x;
  // With a limit of 50, exactly 50 is not yet a flick; -60 is one, towards Minus.
  if (std::abs(along) <= _validityFlickOverDistance) return;
  using Direction = FlickCallback::Direction;
  const auto found = _flickCallbackDic.find(along < 0 ? Direction::Minus : Direction::Plus);
  // Without an entry for this direction the touch stays open, so it can still become a flick the
  // other way.
  if (found == _flickCallbackDic.end()) return;
  _isTouch = false;
  _isFlick = true;
  // Works on a copy, so a callback may add or clear flick callbacks during the loop.
  const std::vector<Callback> called = found->second._callbackList;
  for (const Callback& callback : called) Run(callback);
}

}  // namespace tovrik

/*
 * Keeps a value and a size, both held to 0 to 1 by their setters, and shows them through the
 * anchors of the handle. A press or drag is turned into a place on the handle's parent, then into
 * a value that goes through SetValue, so listeners hear of it. SetValueQuietly moves the handle
 * without telling them.
 */
#include "engine/ui/ScrollBar.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(ScrollBar)

void ScrollBar::SetValue(float value) {
  const float before = _value;
  SetValueQuietly(value);
  if (_value != before) _changed.Raise(_value);
}

void ScrollBar::SetValueQuietly(float value) {
  _value = std::clamp(value, 0.0f, 1.0f);
  PlaceHandle();
}

void ScrollBar::SetSize(float size) {
  _size = std::clamp(size, 0.0f, 1.0f);
  PlaceHandle();
}

float ScrollBar::HandleLength() const {
  // A shortest length above 1 counts as 1, since the handle can't be longer than its way.
  return std::max(_size, std::min(_shortest_handle, 1.0f));
}

void ScrollBar::PlaceHandle() {
  if (!_handle || !_handle->HasRect()) return;
  const int i = static_cast<int>(_axis);
  UiRect& rect = _handle->Rect();
  Vec2 min = rect.AnchorMin();
  Vec2 max = rect.AnchorMax();
  // The value shares out only the room that the handle leaves: with a length of 0.25, a value of
  // 0.5 gives anchors from 0.375 to 0.625.
  min[i] = _value * (1 - HandleLength());
  max[i] = min[i] + HandleLength();
  if (min != rect.AnchorMin() || max != rect.AnchorMax()) rect.SetAnchors(min, max);
}

float ScrollBar::PlaceOnWay(const PointerEvent& event) const {
  const Ref<SceneObject> way = _handle ? _handle->Parent() : nullptr;
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!way || !way->HasRect() || !layer) return 0;
  const Box2 box = way->Rect().Box();
  const Vec2 point = layer->ScreenToLocal(*way, event.position);
  return _axis == Axis::Horizontal ? (point.x - box.x) / std::max(box.width, 1.0f)
                                   : (point.y - box.y) / std::max(box.height, 1.0f);
}

bool ScrollBar::Handles(PointerEventKind kind) const {
  switch (kind) {
    case PointerEventKind::Down:
    case PointerEventKind::PotentialDrag:  // all steps of a drag: else the scroll view around it would take
                                           // it
    case PointerEventKind::BeginDrag:
    case PointerEventKind::Drag:
    case PointerEventKind::EndDrag:
      return true;
    default:
      return false;
  }
}

void ScrollBar::OnPointer(PointerEventKind kind, PointerEvent& event) {
  const float length = HandleLength();
  const float room = 1 - length;
  const float point = PlaceOnWay(event);
  if (kind == PointerEventKind::Down) {
    _grip = point - _value * room;
    // A press beside the handle takes it by its middle. With a length of 0.2, a press at 0.9 gives
    // a grip of 0.1 and below a value of (0.9 - 0.1) / 0.8 = 1.
    if (_grip < 0 || _grip > length) _grip = length / 2;
  } else if (kind != PointerEventKind::Drag) {
    return;
  }
  if (room > 0) SetValue((point - _grip) / room);
}

}  // namespace engine

/*
 * Holds a value between two ends and shows it through the anchors of a fill and a handle. A press
 * only notes whether the finger took the handle; drags, and clicks beside the handle, go through
 * Follow, which turns the finger's place into a value for SetValue. Change is the one path for new
 * values, with or without telling listeners.
 */
#include "engine/ui/Slider.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"

#include <cmath>

namespace engine {

ENGINE_COMPONENT(Slider)

namespace {

int Index(Axis axis) {
  return axis == Axis::Horizontal ? 0 : 1;
}

}  // namespace

// The stored value isn't cut, only what Value reads: 8 reads as 5 in a range of 0 to 5, and as 8
// again once the range is 0 to 10.
void Slider::SetRange(float min, float max) {
  _min = min;
  _max = max;
  ShowValue();
}

bool Slider::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::Drag || Selectable::Handles(kind);
}

void Slider::OnPointer(PointerEventKind kind, PointerEvent& event) {
  if (kind == PointerEventKind::Drag) return Follow(event);
  Selectable::OnPointer(kind, event);
}

bool Slider::FollowsDrag(Vec2 way) const {
  const int along = Index(_axis);
  return std::abs(way[along]) >= std::abs(way[1 - along]);
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  _grip.reset();
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!layer || !_handle) return;
  const Box2 handle = _handle->Rect().Box();
  if (handle.Contains(layer->ScreenToLocal(*_handle, event.position)))
    _grip = event.position - layer->WorldToScreen(_handle->ToWorld(Vec3(handle.Center(), 0)));
}

void Slider::OnPointerClick(PointerEvent& event) {
  if (!_grip) Follow(event);
}

void Slider::OnEnabled() {
  Selectable::OnEnabled();
  ShowValue();
}

void Slider::Change(float value, bool tell) {
  const float before = Value();
  _value = Held(std::isnan(value) ? before : value);
  if (_value == before) return;
  ShowValue();
  if (tell) _changed.Raise(_value);
}

float Slider::Held(float value) const {
  // Rounded before it is limited, so an end that isn't whole can still be reached: 2.7 in a range
  // up to 2.5 gives 2.5.
  return std::max(_min, std::min(_whole_numbers ? std::round(value) : value, _max));
}

float Slider::Share() const {
  return _max > _min ? (Value() - _min) / (_max - _min) : 0;
}

void Slider::ShowValue() {
  const int along = Index(_axis);
  if (_fill) {
    Vec2 end(1);
    end[along] = Share();
    _fill->Rect().SetAnchors(Vec2(0), end);
  }
  if (_handle) {
    Vec2 min(0), max(1);
    min[along] = max[along] = Share();
    _handle->Rect().SetAnchors(min, max);
  }
}

void Slider::Follow(const PointerEvent& event) {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!IsInteractable() || !layer) return;
  const SceneObject& way = _handle ? *_handle->Parent() : _fill ? *_fill->Parent() : Owner();
  const Box2 box = way.Rect().Box();
  // Taking off the grip leaves the place of the handle's middle, so a handle held near its edge
  // doesn't jump to the finger.
  const Vec2 point = layer->ScreenToLocal(way, event.position - _grip.value_or(Vec2(0))) - Vec2(box.x, box.y);
  const float length = Vec2(box.width, box.height)[Index(_axis)];
  if (length > 0) SetValue(Lerp(_min, _max, point[Index(_axis)] / length));
}

}  // namespace engine

// The bar beside a scroll view.
#pragma once

#include "engine/ui/AuthoredEvent.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

// Shows with the place and the length of its handle which part of something is in view. Both can be dragged:
// a touch beside the handle brings it there.
class ScrollBar : public Component, public PointerHandler {
 public:
  // 0 is left or at the bottom, 1 right or at the top.
  float Value() const { return _value; }
  void SetValue(float value);
  void SetValueQuietly(float value);
  // The part in view, 0 to 1.
  float Size() const { return _size; }
  void SetSize(float size);

  AuthoredEvent<float>& Changed() { return _changed; }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnCreated() override { PlaceHandle(); }

  Axis _axis = Axis::Vertical;
  Ref<SceneObject> _handle;        // its parent is the way that it slides on
  float _shortest_handle = 0.08f;  // so that a finger can still take it

 private:
  float HandleLength() const;
  float PlaceOnWay(const PointerEvent& event) const;  // 0 to 1
  void PlaceHandle();

  float _value = 0;
  float _size = 1;
  AuthoredEvent<float> _changed;
  float _grip = 0;  // from the handle's start to the finger, on the way

  ENGINE_DESCRIBE(ScrollBar, Component, _axis, _handle, _shortest_handle, _value, _size, _changed)
};

}  // namespace engine

// A value between two ends, set by dragging or tapping.
#pragma once

#include "engine/ui/Selectable.h"

#include <optional>

namespace engine {

// The fill reaches from the start of its parent's rectangle to the value, the handle stands at the value in
// its parent's; their anchors are the slider's business.
class Slider : public Selectable {
 public:
  float Value() const { return Held(_value); }
  float Min() const { return _min; }
  float Max() const { return _max; }
  // Held between the ends; tells it when the value is new.
  void SetValue(float value) { Change(value, true); }
  // These two never tell it.
  void SetValueQuietly(float value) { Change(value, false); }
  void SetRange(float min, float max);
  AuthoredEvent<float>& Changed() { return _changed; }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  // A drag across it belongs to the page that it stands on. So a press beside the handle counts only when the
  // finger is lifted or goes along the way.
  bool FollowsDrag(Vec2 way) const override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnEnabled() override;

 private:
  void Change(float value, bool tell);
  float Held(float value) const;
  float Share() const;  // of the way from one end to the other
  void ShowValue();
  void Follow(const PointerEvent& event);

  float _value = 0;
  float _min = 0;
  float _max = 1;
  bool _whole_numbers = false;
  Axis _axis = Axis::Horizontal;
  Ref<SceneObject> _fill;
  Ref<SceneObject> _handle;
  AuthoredEvent<float> _changed;
  // From the handle's middle to the finger that holds it, in pixels; none where it pressed beside that.
  std::optional<Vec2> _grip;

  ENGINE_DESCRIBE(Slider, Selectable, _value, _min, _max, _whole_numbers, _axis, _fill, _handle, _changed)
};

}  // namespace engine

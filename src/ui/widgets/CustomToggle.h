// A toggle that shows one object while it is off and another one while it is on.
#pragma once

#include "engine/ui/Toggle.h"
#include "src/core/Common.h"

namespace tovrik {

class CustomToggle : public Component {
 public:
  bool isOn() const { return _toggle->Value(); }
  void SetIsOn(bool is_on) { _toggle->SetValue(is_on); }
  void SetIsOnWithoutNotify(bool is_on);
  void SetOnValueChangedAct(std::function<void(bool)> act);
  void SetInteractable(bool is_interactable) { _toggle->SetInteractable(is_interactable); }

  Ref<Toggle> _toggle;
  Ref<SceneObject> _default_obj;
  Ref<SceneObject> _active_obj;

  // ---- No screen calls these ----
  Ref<Toggle> self() const { return _toggle; }

 private:
  void ShowState(bool is_on);

  ENGINE_DESCRIBE(CustomToggle, Component, _toggle, _default_obj, _active_obj)
};

}  // namespace tovrik

// A toggle whose label takes a colour of its own while it is on.
#pragma once

#include "engine/ui/Toggle.h"
#include "src/ui/widgets/ToggleLooks.h"

namespace tovrik {

class ToggleText : public ToggleLooks {
 public:
  void SetValueChangedFunc(std::function<void(bool)> func);
  void UpdateToggle(bool state);  // the looks alone
  // Shows it as chosen and gives it the keyboard's attention; the value stays.
  void Select();
  void SetEnableToggle(bool interactable, bool state);
  Ref<RichText> GetText() const override { return _toggle_text; }
  bool isOn() const { return _toggle->Value(); }
  void SetIsOn(bool is_on) { _toggle->SetValue(is_on); }
  void SetToggleInteractable(bool interactable) { _toggle->SetInteractable(interactable); }

  Ref<Toggle> _toggle;
  Ref<RichText> _toggle_text;
  bool State = false;  // as last shown

  // ---- No screen calls these ----
  bool GetToggleInteractable() const { return _toggle->IsInteractable(); }

 private:
  ENGINE_DESCRIBE(ToggleText, ToggleLooks, _toggle, _toggle_text)
};

}  // namespace tovrik

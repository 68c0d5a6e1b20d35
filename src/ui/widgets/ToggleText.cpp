/*
 * Ties a toggle to its looks: a change of value first updates colours, marks and State, then
 * reaches the caller's function.
 */
#include "src/ui/widgets/ToggleText.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ToggleText)

void ToggleText::SetValueChangedFunc(std::function<void(bool)> func) {
  if (_toggle_text) _toggle_text->SetColor(isOn() ? _select_text_color : _default_text_color);
  ColorGraphics(_default_text_color);
  Util::SetToggleAct(_toggle, [this, func = std::move(func)](bool state) {
    // Comes first, so that the function already finds the new State.
    UpdateToggle(state);
    if (func) func(state);
    Util::RunOneShotCallback();
  });
}

void ToggleText::UpdateToggle(bool state) {
  ShowLooks(state);
  State = state;
}

void ToggleText::Select() {
  _toggle->Select();
  UpdateToggle(true);
}

void ToggleText::SetEnableToggle(bool interactable, bool state) {
  _toggle->SetInteractable(interactable);
  _toggle->SetValueQuietly(state);
  SwitchObject(_disable_obj, !interactable);
  // The quiet set above leaves the looks alone. While disabled, they and State stay as last shown.
  if (interactable) UpdateToggle(state);
}

}  // namespace tovrik

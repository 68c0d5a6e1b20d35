/*
 * Switches two objects so that one shows while the toggle is on and the other while it is off.
 */
#include "src/ui/widgets/CustomToggle.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(CustomToggle)

void CustomToggle::SetIsOnWithoutNotify(bool is_on) {
  _toggle->SetValueQuietly(is_on);
  ShowState(is_on);
}

void CustomToggle::SetOnValueChangedAct(std::function<void(bool)> act) {
  // The objects follow the toggle's changes through this action, so it is needed even with an
  // empty act.
  Util::SetToggleAct(_toggle, [this, act = std::move(act)](bool is_on) {
    if (act) act(is_on);
    ShowState(isOn());  // it may have set another value
  });
}

void CustomToggle::ShowState(bool is_on) {
  if (_default_obj) _default_obj->SetActive(!is_on);
  if (_active_obj) _active_obj->SetActive(is_on);
}

}  // namespace tovrik

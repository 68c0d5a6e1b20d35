/*
 * Keeps a ticked state behind a button: a click flips it, updates the tick and then runs the one
 * callback, which can already read the new state.
 */
#include "src/ui/uncalled/CheckBox.h"

#include "engine/core/ComponentType.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(CheckBox)

void CheckBox::AddListener(Action callback) {
  _onClickCallback = std::move(callback);
  Util::SetButtonAct(_button, [this] { OnClick(); });
}

void CheckBox::OnClick() {
  // The callback isn't run either.
  if (_isGroupCheckBoxMode && _isSelect) return;
  SetSelect(!_isSelect);
  Run(_onClickCallback);
}

void CheckBox::SetSelect(bool is_select) {
  _isSelect = is_select;
  if (_select_object) _select_object->SetActive(is_select);
}

}  // namespace tovrik

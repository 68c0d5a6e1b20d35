/*
 * Runs a rename as one coroutine: it prepares the field, shows the window, waits for the close and
 * returns the name or "".
 */
#include "src/ui/CreateDataNameChangeDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/NameField.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(CreateDataNameChangeDialog)

TaskOf<std::string> CreateDataNameChangeDialog::StartDialog(std::shared_ptr<LocalizationTextData> title,
                                                            std::string current_name) {
  // The dialog is reused, so an earlier "yes" must not count for this run.
  _is_change = false;
  title->Apply_ToUI(_title_text);
  Util::SetButtonAct(_change_button, [this] {
    _is_change = true;
    Close();
  });
  _name_field->SetTextQuietly(current_name);
  // Stays off until the field reports a usable name that differs from the current one.
  _change_button->SetInteractable(false);
  SetupNameField(*_name_field, *_problem, NAME_MAX_LENGTH, [this, current_name](bool is_name) {
    _change_button->SetInteractable(is_name && _name_field->GetText() != current_name);
  });
  Show();
  _name_field->Focus();
  co_await WaitClosed();
  // Mask, close button and back key leave _is_change false, so whatever was typed is dropped.
  co_return _is_change ? _name_field->GetText() : "";
}

Task CreateDataNameChangeDialog::StartConfirmationDailog(bool is_successful) {
  return DoneDialog::Tell(is_successful, is_successful ? "変更しました。" : "変更できませんでした。");
}

}  // namespace tovrik

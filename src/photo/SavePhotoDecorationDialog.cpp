/*
 * Asks for a name and returns it from a coroutine. CheckName runs after each change of the text
 * and shows either the button for a new name or the two for one in use. The tapped button stores
 * its result in _name and closes the window, which lets StartDialog go on past WaitClosed.
 */
#include "src/photo/SavePhotoDecorationDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "shared/Accounts.h"
#include "src/core/VekPath.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/ui/NameField.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(SavePhotoDecorationDialog)

TaskOf<std::string> SavePhotoDecorationDialog::StartDialog(std::string name) {
  // Closing without any of the three buttons then returns "", not the name from last time.
  _name.clear();
  const auto decide = [this](bool is_numbered) {
    return [this, is_numbered] {
      const std::string& typed = _name_field->GetText();
      _name = is_numbered
                  ? VekPath::GetNumberedFilename(ZRPhotoDecorationModel::GetZRPhotoDecorationPath(typed))
                  : typed;
      Close();
    };
  };
  Util::SetButtonAct(_new_button, decide(false));
  Util::SetButtonAct(_overwrite_button, decide(false));
  Util::SetButtonAct(_as_button, decide(true));
  _name_field->SetTextQuietly(name);
  _name_field->Changed().Set([this](const std::string&) { CheckName(); });
  // The first text was set quietly, so the buttons have to be matched to it by hand.
  CheckName();
  Show();
  _name_field->Focus();
  co_await WaitClosed();
  co_return _name;
}

void SavePhotoDecorationDialog::CheckName() {
  const std::string& name = _name_field->GetText();
  const std::string path = ZRPhotoDecorationModel::GetZRPhotoDecorationPath(name);
  const bool is_used = !path.empty() && VekPath::ExistFile(path);
  _new_button->Owner().SetActive(!is_used);
  _overwrite_button->Owner().SetActive(is_used);
  _as_button->Owner().SetActive(is_used);
  _warning_obj->SetActive(is_used);
  _new_button->SetInteractable(!path.empty() && !IsBlankName(name));
}

}  // namespace tovrik

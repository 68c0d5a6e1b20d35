// Gives a new name to what the user has made.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class InputField;
class RichText;
}  // namespace engine

namespace tovrik {

struct LocalizationTextData;

// "EditPage/CreateDataNameChangeDialog" in a scene, hidden.
//
//   const std::string name = co_await dialog->StartDialog(GetTextData("..."), now);
//   if (!name.empty()) co_await dialog->StartConfirmationDailog(Rename(name));
class CreateDataNameChangeDialog : public ClosableWindow {
 public:
  static constexpr size_t NAME_MAX_LENGTH = 30;  // in UTF-16 units

  // Gives the new name, which isn't blank and differs from the present one; "" when the user keeps that.
  TaskOf<std::string> StartDialog(std::shared_ptr<LocalizationTextData> title, std::string current_name);
  // Says whether it was changed, until that is closed.
  static Task StartConfirmationDailog(bool is_successful);

  Ref<RichText> _title_text;
  Ref<InputField> _name_field;
  Ref<RichText> _problem;  // why the name can't be used
  Ref<Button> _change_button;

 private:
  bool _is_change = false;

  ENGINE_DESCRIBE(CreateDataNameChangeDialog, ClosableWindow, _title_text, _name_field, _problem,
                  _change_button)
};

}  // namespace tovrik

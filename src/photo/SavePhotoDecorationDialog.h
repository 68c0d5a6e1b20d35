// Asks for the name under which a decoration is kept.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class InputField;
}

namespace tovrik {

class SavePhotoDecorationDialog : public ClosableWindow {
 public:
  // Gives a name that a template can have; "" when the user doesn't want one. One that is in use means that
  // the template is replaced.
  TaskOf<std::string> StartDialog(std::string name);

  Ref<InputField> _name_field;
  Ref<Button> _new_button;
  Ref<Button> _overwrite_button;  // for a name that is in use:
  Ref<Button> _as_button;         // under the next free number
  Ref<SceneObject> _warning_obj;

 private:
  void CheckName();

  std::string _name;  // that was decided on

  ENGINE_DESCRIBE(SavePhotoDecorationDialog, ClosableWindow, _name_field, _new_button, _overwrite_button,
                  _as_button, _warning_obj)
};

}  // namespace tovrik

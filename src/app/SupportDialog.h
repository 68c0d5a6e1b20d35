// Help from the people behind the app.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class RichText;
}

namespace tovrik {

// Tells the user's id, which they ask for, and leads to their contact form.
class SupportDialog : public ClosableWindow {
 public:
  // Over all pages; gone when it has closed.
  static SupportDialog& Open();
  void OnHideCallback() override;

 private:
  void Setup();

  Ref<SceneObject> _user_note;
  Ref<SceneObject> _user;  // shown once there is one
  Ref<RichText> _user_id;
  Ref<Button> _copy_button;
  Ref<Button> _form_button;

  ENGINE_DESCRIBE(SupportDialog, ClosableWindow, _user_note, _user, _user_id, _copy_button, _form_button)
};

}  // namespace tovrik

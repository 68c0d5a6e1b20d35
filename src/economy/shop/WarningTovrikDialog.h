// What to know before buying figures.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

namespace tovrik {

class ToggleText;

class WarningTovrikDialog : public AnimEndBehaviour {
 public:
  // On the first visit the user has to scroll through it and agree, or else leaves the shop. Who has agreed
  // once on this device isn't asked again.
  void OpenDialog(bool is_first_dialog);
  void OnBackKey() override;
  void OnDisabled() override;

  Ref<ScrollView> _scroll_rect;
  Ref<ToggleText> _toggle_text;
  Ref<Button> _cancel_button;
  Ref<Button> _ok_button;
  Ref<SceneObject> _ok_button_mask_obj;  // stands there until the user agrees

 private:
  void StartFirstVisit();
  void AllowToAgree(bool is_read);
  void ShowOk(bool is_shown);
  void Leave();

  bool _is_first_dialog = false;

  ENGINE_DESCRIBE(WarningTovrikDialog, AnimEndBehaviour, _scroll_rect, _toggle_text, _cancel_button,
                  _ok_button, _ok_button_mask_obj)
};

}  // namespace tovrik

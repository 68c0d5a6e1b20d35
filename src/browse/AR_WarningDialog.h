// Before the device's camera is used: a warning, and the choice to leave it.
#pragma once

#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
}

namespace tovrik {

class AR_WarningDialog : public AnimEndBehaviour {
 public:
  void OpenDialog(Action onCloseFunc, Action onCancelFunc);
  // Counts as the cancel button.
  void OnBackKey() override;

  Ref<Button> _close_button;  // goes on
  Ref<Button> _cancel_button;

 private:
  Action _on_cancel;

  ENGINE_DESCRIBE(AR_WarningDialog, AnimEndBehaviour, _close_button, _cancel_button)
};

}  // namespace tovrik

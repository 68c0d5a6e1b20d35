// Asks who begins on this device.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

class ConfirmDialog;

// A new user, or one who brings an account from another device.
class AccountChoiceView : public ClosableWindow {
 public:
  // Whoever begins anew is asked first when that gives up an account on this device.
  void Ask(Ref<ConfirmDialog> confirm_dialog);

 private:
  Ref<Button> _new_button;
  Ref<Button> _transfer_button;

  ENGINE_DESCRIBE(AccountChoiceView, ClosableWindow, _new_button, _transfer_button)
};

}  // namespace tovrik

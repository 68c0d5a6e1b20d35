// Asks who begins on this device.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

// A new user, or one who brings an account from another device.
class AccountChoiceView : public ClosableWindow {
 public:
  // The answer travels to the download page, which acts on it once it is connected.
  static constexpr const char* PARAM = "ACCOUNT";
  static constexpr const char* TRANSFER = "TRANSFER";
  // Comes to the title from where the user has chosen already.
  static constexpr const char* NEW = "NEW";

  void Ask();

 private:
  Ref<Button> _new_button;
  Ref<Button> _transfer_button;

  ENGINE_DESCRIBE(AccountChoiceView, ClosableWindow, _new_button, _transfer_button)
};

}  // namespace tovrik

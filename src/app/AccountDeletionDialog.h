// The way out: deletes the user's account.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class Toggle;
}

namespace tovrik {

// Says what that means and how long it can be taken back. The button works once the user has ticked that all
// may go, so no second tap in one place does it.
class AccountDeletionDialog : public ClosableWindow {
 public:
  // Over all pages; gone when it has closed.
  static AccountDeletionDialog& Open();
  void OnHideCallback() override;

 private:
  void Delete();

  Ref<Toggle> _agreement;
  Ref<Button> _delete_button;

  ENGINE_DESCRIBE(AccountDeletionDialog, ClosableWindow, _agreement, _delete_button)
};

}  // namespace tovrik

/*
 * Shows the warning and runs one of two actions, to go on or to cancel, as the dialog starts to
 * close.
 */
#include "src/browse/AR_WarningDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AR_WarningDialog)

void AR_WarningDialog::OpenDialog(Action onCloseFunc, Action onCancelFunc) {
  _on_cancel = std::move(onCancelFunc);
  Util::SetButtonAct(_close_button, [this, onCloseFunc = std::move(onCloseFunc)] {
    // A second tap during the closing animation would run the action twice.
    if (IsClosing()) return;
    HideAnim();
    Run(onCloseFunc);
  });
  Util::SetButtonAct(_cancel_button, [this] { OnBackKey(); });
  Show();
}

void AR_WarningDialog::OnBackKey() {
  if (IsClosing()) return;
  CancelHideAnim();
  Run(_on_cancel);
}

}  // namespace tovrik

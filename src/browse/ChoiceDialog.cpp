#include "src/browse/ChoiceDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "src/ui/ControlSound.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(ChoiceDialog)

void ChoiceDialog::Show() {
  ClosableWindow::Show();
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { OnBackKey(); }, DEFAULT_SE::CANCEL);
  for (Toggle* toggle : Owner().GetAllBelow<Toggle>(true)) ControlSound::Set({toggle}, DEFAULT_SE::OK);
}

void ChoiceDialog::OnBackKey() {
  if (!IsClosing()) CancelHideAnim();
}

}  // namespace tovrik

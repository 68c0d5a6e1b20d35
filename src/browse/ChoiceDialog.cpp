/*
 * Shows the window first, then gives the toggles found below it the OK sound.
 */
#include "src/browse/ChoiceDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Toggle.h"
#include "src/ui/ControlSound.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(ChoiceDialog)

void ChoiceDialog::Show() {
  ClosableWindow::Show();
  for (Toggle* toggle : Owner().GetAllBelow<Toggle>(true)) ControlSound::Set({toggle}, DEFAULT_SE::OK);
}

}  // namespace tovrik

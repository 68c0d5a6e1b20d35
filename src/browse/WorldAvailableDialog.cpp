#include "src/browse/WorldAvailableDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/util/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(WorldAvailableDialog)

void WorldAvailableDialog::SetData(int /*title_id*/, int /*item_type*/, int /*item_id*/) {
  Util::SetButtonAct(
      _close_button, [this] { Hide(); }, DEFAULT_SE::CANCEL);
  Show();
}

}  // namespace tovrik

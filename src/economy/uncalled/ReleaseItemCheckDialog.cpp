/*
 * Fills the question and the keys for one item, then opens the dialog; agreeing closes it and
 * hands the target to the caller's action.
 */
#include "src/economy/uncalled/ReleaseItemCheckDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/economy/ReleaseKeys.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/UseItemInfoView.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ReleaseItemCheckDialog)

void ReleaseItemCheckDialog::SetData(const ReleaseTargetItemData& target,
                                     std::function<void(const ReleaseTargetItemData&)> on_release) {
  const auto item = MDataMgr::Instance().FindReleaseItemDataByReleaseItemId(target.release_item_id);
  // For an unknown item the dialog stays shut and the action isn't run.
  if (!item) return;
  ReleaseKeys::ShowQuestion(*item, _release_check_text);
  _release_button->SetInteractable(ReleaseKeys::ShowKeys({item}, _use_item_info_view, _have_warning_text));
  // Target and action are captured by value, as the button is pressed long after SetData has
  // returned.
  Util::SetButtonAct(_release_button, [this, target, on_release = std::move(on_release)] {
    Close();
    on_release(target);
  });
  Show();
}

}  // namespace tovrik::ItemSale

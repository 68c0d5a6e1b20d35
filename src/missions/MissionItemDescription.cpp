/*
 * Opens the item dialog for the reward that Init has stored, so Init comes before OpenDialog. The
 * dialog's data is set anew at each opening.
 */
#include "src/missions/MissionItemDescription.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(MissionItemDescription)

void MissionItemDescription::OpenDialog() {
  if (IsClosing()) Hide();  // it opens anew
  const RewardItemData& reward = _reward_item_data;
  // Named with its class, since this class's own Init hides the one of the base.
  ItemDescriptionDialogView::Init(nullptr);
  SetData(reward.item_type, reward.item_id, reward.item_id_param1, reward.item_id_param2);
  Show();
}

}  // namespace tovrik

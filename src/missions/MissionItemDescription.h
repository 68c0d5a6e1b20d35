// What a reward is, on the page of missions.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/ItemDescriptionDialogView.h"

namespace tovrik {

class MissionItemDescription : public ItemDescriptionDialogView {
 public:
  void Init(const RewardItemData& reward) { _reward_item_data = reward; }
  void OpenDialog();

 private:
  RewardItemData _reward_item_data;

  ENGINE_DESCRIBE(MissionItemDescription, ItemDescriptionDialogView)
};

}  // namespace tovrik

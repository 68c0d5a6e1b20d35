/*
 * Shows the user the rewards that missions brought: a title with their number, two optional notes
 * and a list with a row for each. OpenDialog passes the rewards to the list, whose setup clears
 * the old rows and starts a new one for each item. Read turns reward texts into such items
 * beforehand; OpenDialog expects them ready.
 */
#include "src/missions/MissionRewardAcquiredDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/util/UtilText.h"
#include "src/missions/MissionItemDescription.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(MissionRewardItemElement)
ENGINE_COMPONENT(MissionRewardItemList)
ENGINE_COMPONENT(MissionRewardAcquiredDialog)

void MissionRewardItemElement::startup(const RewardItemData& reward, const std::string& count_format,
                                       Ref<MissionItemDescription> description) {
  SetData(reward);
  _item_num_text->SetText(Util::Format(count_format, reward.num));
  if (!description) return;
  // The tap comes later, so the handler holds its own copy of the reward instead of a reference
  // into the caller's vector.
  Util::SetButtonAct(_item_icon->Owner().GetOrAdd<Button>(), [reward, description] {
    description->Init(reward);
    description->OpenDialog();
  });
}

// One text may yield several items. Order and duplicates are kept, and no texts give an empty
// list.
std::vector<RewardItemData> MissionRewardItemList::Read(const std::vector<std::string>& rewards) {
  std::vector<RewardItemData> all;
  for (const std::string& reward : rewards) {
    const auto items = RewardItemData::CreateRewardItemDataList(reward);
    all.insert(all.end(), items.begin(), items.end());
  }
  return all;
}

void MissionRewardItemList::setup(const std::vector<RewardItemData>& rewards, bool is_icon_click_info) {
  ClearAll();
  for (const RewardItemData& reward : rewards)
    AddItem<MissionRewardItemElement>()->startup(reward, _count_format,
                                                 is_icon_click_info ? _item_description : nullptr);
  // The height can only be fitted once the rows are there.
  FitHeight(_max_height);
}

void MissionRewardAcquiredDialog::OpenDialog(const std::vector<RewardItemData>& rewards,
                                             bool is_send_present_box, bool is_expired_mission) {
  constexpr int TEXT_ID_MISSION_REWARD_GET_DIALOG_TITLE = 2000000;
  MDataMgr::Instance().SetTextReplace(_title_text, TEXT_ID_MISSION_REWARD_GET_DIALOG_TITLE,
                                      [&rewards](const std::string& text) {
                                        // The number of entries, not of pieces: items with 5 and 3
                                        // pieces show 2.
                                        return FillText(text, {{"#VALUE#", rewards.size()}});
                                      });
  _have_limit_obj->SetActive(is_send_present_box);
  _time_limit_obj->SetActive(is_expired_mission);
  _list->setup(rewards, true);
  Show();
}

}  // namespace tovrik

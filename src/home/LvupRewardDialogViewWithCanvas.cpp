/*
 * Lists the rewards for the level after the user's current one. Open creates the dialog, puts it
 * in front, shows it and then fills it, so callers need no further step. The reward text of the
 * level's master row is parsed into items, and each item gets a row with icon, name and number. A
 * tap on an icon opens the description of that item.
 */
#include "src/home/LvupRewardDialogViewWithCanvas.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/ItemDescriptionDialogView.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LvupRewardDialogViewRewardObject)
ENGINE_COMPONENT(LvupRewardDialogViewWithCanvas)

void LvupRewardDialogViewRewardObject::SetData(const RewardItemData& reward) {
  const auto [type, id, param1, param2] =
      std::tuple(reward.item_type, reward.item_id, reward.item_id_param1, reward.item_id_param2);
  const std::string name = MDataMgr::Instance().GetItemName(type, id, param1, param2);
  _text->SetText(name + "×" + Util::WithSeparators(reward.num));
  // Cleared until the icon has loaded, so that no earlier picture shows beside the new name.
  _image->SetSprite(Util::NullSprite());
  StartTask(Util::SetItemIconImageAssetBundle(_image, type, id, param1, param2));
  // The reward is captured by value, because the list it comes from ends with SetRewardList while
  // the button lives on.
  Util::SetButtonAct(_iconButton, [reward] { ItemDescriptionDialogViewWithCanvas::ShowItem(reward); });
}

LvupRewardDialogViewWithCanvas& LvupRewardDialogViewWithCanvas::Open() {
  auto& dialog = Resources::Load<Template>("Prefabs/LvupRewardDialogViewWithCanvas")
                     ->Instantiate<LvupRewardDialogViewWithCanvas>();
  Util::PutInFront(*dialog.Get<UiLayer>());
  dialog.Show();
  dialog.SetRewardList();
  return dialog;
}

void LvupRewardDialogViewWithCanvas::SetRewardList() {
  constexpr float MAX_HEIGHT = 448;
  // A user at level 9 sees the rewards of level 10.
  const int level = UserData::Instance().IDataMgr().IUser().lv + 1;
  // There may be no row for that level, such as past the last one in the table, so it is tested
  // before its text is read.
  const auto row = MDataMgr::Instance().GetMUserLvRewardModelMgr().Get(level);
  const auto rewards = RewardItemData::CreateRewardItemDataList(row ? row->reward_str : "");
  // The text and the list exclude each other: one is active exactly when the other isn't.
  _noRewardText->SetActive(rewards.empty());
  for (const RewardItemData& reward : rewards)
    _list->AddItem<LvupRewardDialogViewRewardObject>()->SetData(reward);
  _list->Owner().SetActive(!rewards.empty());
  // Comes after the rows are added, as the height depends on them; MAX_HEIGHT is the limit.
  _list->FitHeight(MAX_HEIGHT);
}

}  // namespace tovrik

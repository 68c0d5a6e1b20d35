/*
 * Lists the rewards of a contest under two tabs, one for missions and one for ranks. Create wires
 * the tabs; SetData then gives the contest and opens the mission tab, and it has to run before a
 * tab is used, because the lists are built from _mContest. A change of tab goes through
 * ChangeCategory, which gathers RewardData records from the mission tables or from the contest's
 * JSON. SetRewardList turns each record into a RewaredObject block, and the block makes one
 * RewardLineObject per item.
 */
#include "src/social/contest/ContestRewardListDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/ui/ItemDescriptionDialogView.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/HomeTopViewToggleText.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(RewardLineObject)
ENGINE_COMPONENT(RewaredObject)
ENGINE_COMPONENT(ContestRewardListDialogView)

void RewardLineObject::SetData(const RewardItemData& item) {
  const auto [type, id, param1, param2] =
      std::tuple(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
  _text->SetText(MDataMgr::Instance().GetItemName(type, id, param1, param2) + "×" +
                 Util::WithSeparators(item.num));
  // The icon is set by a coroutine that may finish later, so the line doesn't show the template's
  // sprite in the meantime.
  _image->SetSprite(Util::NullSprite());
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemIconImageAssetBundle(_image, type, id, param1, param2));
  // The lambda keeps its own copy of the item: the reference points into a list that is gone once
  // the dialog has been filled.
  Util::SetButtonAct(_button, [item] { ItemDescriptionDialogViewWithCanvas::ShowItem(item); });
}

void RewaredObject::SetData(const RewardData& reward) {
  _titleText->SetText(MDataMgr::Instance().GetTextString(reward.list_title_id));
  _missionAchievedIcon->SetActive(reward.isMissionClear);
  for (const RewardItemData& item : reward.reward_list) {
    SceneObject& line = _oneLineObject->Owner().Copy(Owner());
    // A copy shows even when the template it is made from is kept inactive.
    line.SetActive(true);
    line.Get<RewardLineObject>()->SetData(item);
  }
}

ContestRewardListDialogView& ContestRewardListDialogView::Create() {
  auto& window =
      FrontWindow::Create<ContestRewardListDialogView>("Prefabs/ContestRewardListDialogViewWithCanvas");
  // A toggle reports being switched off as well as on. Only the latter may choose a category, or
  // the tab that is being left would select itself again.
  for (const auto& [toggle, category] : {std::pair(window._toggleMission, RewardCategory::Mission),
                                         {window._toggleRanking, RewardCategory::Ranking}})
    toggle->SetValueChangedFunc([&window, category](bool is_on) {
      if (is_on) window.ChangeCategory(category);
    });
  Util::SetButtonAct(
      window._missionButton, [] { VekApp::Instance().LoadScene("mission"); }, DEFAULT_SE::CANCEL);
  return window;
}

void ContestRewardListDialogView::SetData(MContestPtr contest) {
  _mContest = std::move(contest);
  // None differs from both tabs, so the call below rebuilds the list even if the missions were
  // already open. Otherwise a second contest would be shown with the rewards of the first.
  _category = RewardCategory::None;
  ChangeCategory(RewardCategory::Mission);
}

void ContestRewardListDialogView::ChangeCategory(RewardCategory category) {
  // The new category is stored before the toggles are touched. If SetIsOn below calls the listener
  // from Create, the nested call finds its category already set and returns here, so the list is
  // built once.
  if (std::exchange(_category, category) == category) return;
  const bool is_mission = category == RewardCategory::Mission;
  _missionButton->Owner().SetActive(is_mission);
  (is_mission ? _toggleMission : _toggleRanking)->SetIsOn(true);
  (is_mission ? _toggleMission : _toggleRanking)->Select();
  SetRewardList(GetRewardDataList(category));
}

std::vector<RewardData> ContestRewardListDialogView::GetRewardDataList(RewardCategory category) const {
  // An empty string is not valid JSON, so it counts as no rewards and never reaches the parser.
  if (category == RewardCategory::Ranking)
    return _mContest->last_reward_json.empty()
               ? std::vector<RewardData>()
               : engine::FromJson<std::vector<RewardData>>(_mContest->last_reward_json);
  // Missions for joining come first, then those for voting; each group is sorted by itself.
  std::vector<RewardData> rewards = GetRewardDataListFormMMission(_mContest->join_mission_cnt_id);
  std::ranges::move(GetRewardDataListFormMMission(_mContest->vote_mission_cnt_id),
                    std::back_inserter(rewards));
  return rewards;
}

std::vector<RewardData> ContestRewardListDialogView::GetRewardDataListFormMMission(
    const std::string& mission_cnt_id) {
  if (mission_cnt_id.empty()) return {};
  auto missions = MDataMgr::Instance().GetMMissionModelMgr().GetDataByMissionCntId(mission_cnt_id);
  // Lowest target first; missions with equal targets keep the order in which they were found.
  std::ranges::stable_sort(missions, {}, [](const auto& mission) { return mission->cmp_cnt; });
  // One counter serves all missions of this id. With a count of 5, those with a cmp_cnt of 1 or 5
  // are clear and one with 10 is not.
  const int count = MissionNoticeManager::OfApp()->GetIMissionCount(mission_cnt_id);
  std::vector<RewardData> rewards;
  for (const auto& mission : missions)
    rewards.push_back({.list_title_id = mission->name_text_id,
                       .reward_list = RewardItemData::CreateRewardItemDataList(mission->reward_str),
                       .isMissionClear = count >= mission->cmp_cnt});
  return rewards;
}

void ContestRewardListDialogView::SetRewardList(const std::vector<RewardData>& rewards) {
  // The blocks of the previous category go first, as the loop below only adds.
  _scrollRect->ClearAll();
  _noneObject->SetActive(rewards.empty());
  for (const RewardData& reward : rewards) _scrollRect->AddItem<RewaredObject>()->SetData(reward);
  // Back to the start, or a list scrolled down in one tab would leave the next one scrolled too.
  _scrollRect->_content->SetLocalPosition(Vec3(0));
}

}  // namespace tovrik::AppSNS::Contest

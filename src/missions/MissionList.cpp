/*
 * Fills a scrolling list with missions and uses the row objects again from one filling to the
 * next. A filling is Clear, then SetMissionCategory, then AddElement for each mission. Clear only
 * hides the rows and sets the count back; AddElement takes the next spare row or copies a new one
 * from the template. Missions of the day and week have a template and a pool of rows of their own.
 * A tap on a row's reward button comes back through _acquire_act with the mission's id.
 */
#include "src/missions/MissionList.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/missions/MissionItemDescription.h"
#include "src/missions/MissionRewardAcquiredDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(MissionListElement)
ENGINE_COMPONENT(MissionList)

// ---- A row ------------------------------------------------------------------------------------

void MissionListElement::Setup(const MMissionModel& mission, const IMissionModel& state,
                               const IMissionCntModel& counter, MISSION_CATEGORY category, Action acquire) {
  const MDataMgr& master = MDataMgr::Instance();
  const std::string goal = std::to_string(mission.cmp_cnt);
  master.SetTextReplace(_title_text, mission.name_text_id, [&goal](const std::string& text) {
    return FillText(text, {{"#CMP_CNT#", goal}});
  });
  // A row may have served another mission before, so its parts are switched on as well as off.
  _info_text->Owner().SetActive(mission.info_text_id > 0);
  if (mission.info_text_id > 0) master.SetText(_info_text, mission.info_text_id);
  _cmp_val_ui_val->SetText(goal);
  // The number stops at the goal: a count of 12 for a goal of 10 shows 10.
  _cmp_val_ui_now->SetText(std::to_string(std::min(counter.cnt, mission.cmp_cnt)));
  _cmp_val_bar->SetFillAmount(
      mission.cmp_cnt > 0 ? static_cast<float>(counter.cnt) / static_cast<float>(mission.cmp_cnt) : 0);
  _exp_value_text->SetText(std::to_string(mission.reward_exp));
  ShowReward(mission, category == MISSION_CATEGORY::DAILY || category == MISSION_CATEGORY::WEEKLY);

  const auto& texts = LocalizationTableStringManager::Instance();
  // The order of the tests matters: the date is written only for an event mission that has a reset
  // time, and the label counts as needed only if that call succeeds.
  const bool is_limited =
      category == MISSION_CATEGORY::EVENT && counter.IsResetTime() &&
      texts.SetDateTextFromDateString2(_limit_time_text, counter.reset_time,
                                       texts.GetTextDataByKey("year_time_limit_onry_text"), false);
  // The label's parent is switched, so what stands around the label comes and goes with it.
  _limit_time_text->Owner().Parent()->SetActive(is_limited);

  _clear_obj->SetActive(state.IsAcquired());
  _btn_reward->Owner().SetActive(state.IsAcquiredOK());
  _btn_disable->SetActive(state.IsNonCmp());
  Util::SetButtonAct(_btn_reward, std::move(acquire));
}

// The first item is shown large, the others by name.
void MissionListElement::ShowReward(const MMissionModel& mission, bool is_for_points) {
  // A load begun for the row's earlier mission could finish late and put its icon here. It is
  // stopped before the early return below, so that a mission without rewards ends it too.
  _icon_load.Stop();
  const auto rewards = RewardItemData::CreateRewardItemDataList(mission.reward_str);
  _icon_button->Owner().SetActive(!rewards.empty());
  _further_rewards->Owner().SetActive(rewards.size() > 1);
  if (rewards.empty()) return;
  const RewardItemData& item = rewards[0];
  // The exchange notes the new item and hands back the old one to compare. The picture is hidden
  // only if the two differ, so a refresh of the same reward doesn't make it blink.
  if (!IsSameItem(std::exchange(_icon_item, item), item)) _icon->SetEnabled(false);  // of another mission
  _item_value_text->SetText((is_for_points ? "" : "×") + Util::WithSeparators(item.num));
  const auto load =
      is_for_points ? &Util::SetItemSmallIconImageAssetBundle : &Util::SetItemIconImageAssetBundle;
  _icon_load = CoroutineHandler::StartStaticCoroutine(
      load(_icon, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2, nullptr));
  _further_rewards->setup({rewards.begin() + 1, rewards.end()}, false);
  // The item is captured as a copy, because the list it belongs to ends with this method while the
  // button stays.
  Util::SetButtonAct(_icon_button, [this, item] {
    _item_description->Init(item);
    _item_description->OpenDialog();
  });
}

// ---- The list ---------------------------------------------------------------------------------

void MissionList::Clear() {
  // Both pools are hidden, since the category may change before the next filling.
  for (const auto* rows : {&_el_list, &_el_list2})
    for (const Ref<MissionListElement>& row : *rows) row->Owner().SetActive(false);
  _el_num = 0;
}

void MissionList::AddElement(const MMissionModel& mission, const IMissionModel& state,
                             const IMissionCntModel& counter) {
  // The count _el_num is shared by both pools, so the category must stay the same from Clear to
  // the last AddElement.
  auto& rows = IsForPoints() ? _el_list : _el_list2;
  // Rows before _el_num are in use and those from it on are spare. After a filling with 5
  // missions, one with 7 uses those 5 again and copies 2.
  if (_el_num == rows.size()) {
    const Ref<SceneObject> source = IsForPoints() ? _src_mission_list_element : _src_mission_list_element2;
    rows.push_back(source->Copy(_scroll_rect->_content).Get<MissionListElement>());
  }
  MissionListElement& row = *rows[_el_num++];
  // The id is captured by value, but _acquire_act is read at the tap, so it may be set or replaced
  // after the rows are filled.
  row.Setup(mission, state, counter, _mission_category, [this, id = mission.mission_id] {
    if (_acquire_act) _acquire_act(id);
  });
  row.Owner().SetActive(true);
}

void MissionList::SetActiveMissionPointMask(bool is_active) {
  const bool is_masked = is_active && IsForPoints();
  _mission_point_mask_obj->SetActive(is_masked);
  // The list can't be scrolled beneath the mask. Each call sets this both ways, so taking the mask
  // away brings scrolling back.
  _scroll_rect->_vertical = !is_masked;
  if (is_masked)
    GetTextData(_mission_category == MISSION_CATEGORY::DAILY ? "misson_point_mask_text_daily"
                                                             : "misson_point_mask_text_weekly")
        ->Apply_ToUI(_mission_point_mask_text);
}

void MissionList::ResetScrollPos() {
  // A swipe that is still running would carry the list away from the position set next.
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition({1, 1});
}

}  // namespace tovrik

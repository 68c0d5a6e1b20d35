/*
 * Runs the mission screen: loads missions, counters and point progress from the server, draws the
 * rows for the chosen tab and filter, and claims rewards. RefreshMissionList fills the lists that
 * the drawing reads. A full redraw then runs UpdateUI_MissionList, SetMissionPointRewardView and
 * SetInfoUI in this order: the first collects the rows and the tabs with rewards, the second picks
 * the point view on show, and the third sets buttons and badges from both. Claims go through
 * StartClaim and redraw the page when they are done.
 */
#include "src/missions/MissionPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/missions/MissionLevelUp.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionPointRewardView.h"
#include "src/missions/MissionRewardAcquiredDialog.h"
#include "src/missions/MissionService.h"
#include "src/net/InventoryItem.h"
#include "src/net/SendMessage.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(MissionPage)
ENGINE_COMPONENT(MissionFillterDialog)

namespace {

using Category = MMissionModel::MISSION_CATEGORY;

constexpr int DAILY_POINT_ID = MissionService::DAILY_POINT_ID;
constexpr int WEEKLY_POINT_ID = MissionService::WEEKLY_POINT_ID;

int PointCount(int point_id) {
  return InventoryItem::OfUser().GetHaveItemNum(ItemType::Point, point_id, 0, 0);
}

MMissionPointRewardModelList Ladder(int point_id) {
  return MDataMgr::Instance().GetMMissionPointRewardModelMgr().FindByPointId(point_id);
}

}  // namespace

std::vector<MissionPage::Tab> MissionPage::Tabs() const {
  return {{Category::DAILY, _category_daily, _category_daily_badge},
          {Category::WEEKLY, _category_weekliy, _category_weekliy_badge},
          {Category::GLOBAL, _category_global, _category_global_badge},
          {Category::EVENT, _category_event, _category_event_badge}};
}

// Only these two categories have points. On the other tabs SetMissionPointRewardView finds no
// match, and _mission_point_reward_view stays null.
std::vector<MissionPage::Points> MissionPage::AllPoints() const {
  return {{DAILY_POINT_ID, Category::DAILY, _mission_point_daily_reward_view},
          {WEEKLY_POINT_ID, Category::WEEKLY, _mission_point_weekly_reward_view}};
}

// ---- Start ------------------------------------------------------------------------------------

void MissionPage::StartFrame() {
  PageBase::StartFrame();
  StartTask(Startup());
}

// The lists are loaded before the controls are wired here, so no tap can draw rows or claim from
// lists that are still empty. The scene fades in after the first draw.
Task MissionPage::Startup() {
  co_await RefreshMissionList();
  for (const Tab& tab : Tabs())
    Util::SetToggleAct(tab.toggle, [this, category = tab.category](bool is_on) {
      // The toggle that goes off reports too, and so may the one of the open tab. Neither is a
      // change of tab, so neither redraws.
      if (is_on && category != _active_mission_category) SelectCategory(category);
    });
  _mission_list->_acquire_act = [this](int mission_id) {
    // The request is made inside the inner lambda, so a tap that StartClaim turns down makes none.
    // That lambda is no coroutine itself: it reads its captures before AcquireReward hands back
    // the task, and needn't outlive the call.
    StartClaim([this, mission_id] {
      return AcquireReward(SendMessage<WebApi_MissionAcquiredReward>({.mission_id_ary = {mission_id}}));
    });
  };
  Util::SetButtonAct(_all_acquired_btn, [this] {
    StartClaim([this] { return AcquireReward(SendMessage<WebApi_MissionAcquiredRewardAll>({})); });
  });
  Util::SetButtonAct(_all_point_reward_acquired_btn,
                     [this] { StartClaim([this] { return AcquiredPointRewardCorutineFunc(); }); });
  Util::SetButtonAct(_mission_fillter_button, [this] { _mission_fillter_dialog->OpenDialog(*this); });
  _mission_level_up->Startup();
  UpdateUI_MissionList();
  SetMissionPointRewardView();
  SetInfoUI();
  VekApp::Instance().FadeInScene();
  SetStartFrameCmp();
}

// There is no further wait after the reply, so the missions, counters and point progress that get
// drawn come from one and the same answer. Until then a change of tab still draws the old lists.
Task MissionPage::RefreshMissionList() {
  const auto reply = co_await SendMessage<WebApi_MissionList>({});
  _i_mission_model_list = reply.i_mission_model_list;
  MissionNoticeManager::ForgetRewarded(_i_mission_model_list);
  _i_mission_cnt_model_list = reply.i_mission_cnt_model_list;
  _i_mission_point_reward_model_list = reply.i_mission_point_reward_model_list;
  _m_mission_model_list = MDataMgr::Instance().GetMMissionModelMgr().GetActiveMissionAll();
  // Stable, so missions with the same sort_oder keep the order of the table. CreateViewMissionList
  // walks its groups in this order to find the next mission.
  std::ranges::stable_sort(_m_mission_model_list, {},
                           [](const MissionPtr& mission) { return mission->sort_oder; });
}

// ---- Tabs and filter --------------------------------------------------------------------------

void MissionPage::SelectCategory(Category category) {
  _active_mission_category = category;
  UpdateUI_MissionList();
  SetMissionPointRewardView();
  SetInfoUI();
  StartTask(WaitMaskCategoryToggle());
}

// Two quick taps would start the list twice.
Task MissionPage::WaitMaskCategoryToggle() {
  // Each toggle's own state is noted and put back after the wait, so a tab that was already locked
  // doesn't become tappable.
  const std::vector<Tab> tabs = Tabs();
  std::vector<bool> was_interactable;
  for (const Tab& tab : tabs) {
    was_interactable.push_back(tab.toggle->IsInteractable());
    tab.toggle->SetInteractable(false);
  }
  co_await Seconds{0.2f};
  for (size_t i = 0; i < tabs.size(); ++i) tabs[i].toggle->SetInteractable(was_interactable[i]);
}

void MissionPage::SetMissionFillter(MISSION_FILLTER filter) {
  _active_mission_fillter = filter;
  UpdateUI_MissionList();
}

void MissionFillterDialog::OpenDialog(MissionPage& page) {
  const std::pair<Ref<Toggle>, MissionPage::MISSION_FILLTER> choices[] = {
      {_all_ui, MissionPage::ALL},
      {_acquired_ok_ui, MissionPage::ACQUIRED_OK},
      {_non_cmp_ui, MissionPage::NON_CMP},
      {_clear_ui, MissionPage::CLEAR}};
  Show();
  for (const auto& [toggle, filter] : choices) {
    // Marking the present filter is no choice. If it ran the callback of an earlier opening, the
    // dialog would close at once.
    toggle->SetValueQuietly(filter == page.GetMissionFilter());
    // The callback outlives this call, so it holds a Ref to the page and its own copy of the
    // filter, nothing of the local array.
    Util::SetToggleAct(toggle, [this, page = Ref(page), filter](bool is_on) {
      // A toggle that goes off because another was picked must not set its own filter over the new
      // one.
      if (!is_on) return;
      page->SetMissionFillter(filter);
      Hide();
    });
  }
}

bool MissionPage::PassesFilter(const IMissionModel& state) const {
  switch (_active_mission_fillter) {
    case ACQUIRED_OK:
      return state.IsAcquiredOK();
    case NON_CMP:
      return state.IsNonCmp();
    case CLEAR:
      return state.IsClear();
    case ALL:
      break;
  }
  return true;
}

// ---- The list ---------------------------------------------------------------------------------

IMissionModel MissionPage::GetFindIMissionModel(int mission_id) const {
  // A mission that the server's reply doesn't name gets a dummy, so callers can ask for its state
  // without a check. The result is a copy; changing it leaves the list as it is.
  const auto found = std::ranges::find(_i_mission_model_list, mission_id, &IMissionModel::mission_id);
  return found != _i_mission_model_list.end() ? *found : IMissionModel::CreateDummy(mission_id);
}

IMissionCntModel MissionPage::GetFindIMissionCntModel(const std::string& mission_cnt_id) const {
  const auto found =
      std::ranges::find(_i_mission_cnt_model_list, mission_cnt_id, &IMissionCntModel::mission_cnt_id);
  return found != _i_mission_cnt_model_list.end() ? *found : IMissionCntModel::CreateDummy(mission_cnt_id);
}

std::vector<MissionPage::MissionPtr> MissionPage::CreateViewMissionList() const {
  // Taken off the sort_oder of completed missions, to bring them to the front. With sort_oder 30 a
  // completed one sorts as -99,999,970, before an open one with 10. This holds as long as the
  // sort_oder values lie less than this number apart.
  constexpr int COMPLETED_FIRST = 100'000'000;
  const JapanTime now = TimeUtil::GetServerTime();
  struct Choice {
    MissionPtr mission;
    bool is_next = false;  // or, so far, the group's last one
  };
  std::vector<MissionPtr> missions;
  std::map<int, Choice> groups;
  for (const MissionPtr& mission : _m_mission_model_list) {
    if (mission->group_id <= 0) {
      missions.push_back(mission);
      continue;
    }
    // A new group starts with an empty Choice whose is_next is false, so its first mission is
    // taken in any case.
    Choice& choice = groups[mission->group_id];
    if (choice.is_next) continue;
    // Later missions replace the choice until one is active and not cleared. In a group of A
    // (cleared), B and C (both open and active), A is replaced by B, and C is passed over. If A, B
    // and C are all cleared, C stays, so a finished group still has a row.
    choice = {mission, mission->IsActive(now) && !GetFindIMissionModel(mission->mission_id).IsClear()};
  }
  for (const auto& [group_id, choice] : groups) missions.push_back(choice.mission);
  std::ranges::stable_sort(missions, {}, [this](const MissionPtr& mission) {
    return mission->sort_oder - (GetFindIMissionModel(mission->mission_id).IsCmp() ? COMPLETED_FIRST : 0);
  });
  return missions;
}

void MissionPage::UpdateUI_MissionList() {
  _mission_list->Clear();
  _mission_list->SetMissionCategory(_active_mission_category);
  _active_i_mission_model_list.clear();
  _categories_with_reward.clear();
  _time_obj->SetActive(false);
  // Taken rewards are looked up in the full list, since CreateViewMissionList leaves one mission
  // of a group and would drop the cleared ones before it.
  const bool shows_all_of_groups = _active_mission_fillter == CLEAR;
  for (const MissionPtr& mission : shows_all_of_groups ? _m_mission_model_list : CreateViewMissionList()) {
    const IMissionModel state = GetFindIMissionModel(mission->mission_id);
    // Stands before the test for tab and filter, so that tabs that aren't open get their badges
    // too, and the filter has no say in them.
    if (state.IsAcquiredOK()) _categories_with_reward.insert(mission->mission_category);
    if (mission->mission_category != _active_mission_category || !PassesFilter(state)) continue;
    const IMissionCntModel counter = GetFindIMissionCntModel(mission->mission_cnt_id);
    // The list is still empty at the first row that passes, so that row's counter alone gives the
    // time for the whole tab.
    if (_active_i_mission_model_list.empty()) ShowResetTime(counter);
    _mission_list->AddElement(*mission, state, counter);
    _active_i_mission_model_list.push_back(state);
  }
  _no_mission_obj->SetActive(_active_i_mission_model_list.empty());
  // Both numbers count the rows that passed the filter. With 8 rows of which 3 are cleared they
  // read 8 and 3; under CLEAR they are equal.
  _clear_max->SetText(std::to_string(_active_i_mission_model_list.size()));
  _clear_num->SetText(
      std::to_string(std::ranges::count_if(_active_i_mission_model_list, &IMissionModel::IsClear)));
  _mission_list->ResetScrollPos();
  static constexpr const char* NAMES[] = {"ALL", "受取可", "未達成", "受取済"};
  Util::SetUIText(_mission_fillter_button->Owner(), "FilterName",
                  GetTextData(NAMES[_active_mission_fillter])->text);
}

// The rows of an event have times of their own.
void MissionPage::ShowResetTime(const IMissionCntModel& counter) {
  // UpdateUI_MissionList has already switched _time_obj off, so leaving here keeps it hidden.
  if (_active_mission_category == Category::EVENT || !counter.IsResetTime()) return;
  const auto& texts = LocalizationTableStringManager::Instance();
  _time_obj->SetActive(texts.SetDateTextFromDateString2(
      _time_text, counter.reset_time, texts.GetTextDataByKey("year_time_limit_onry_text"), false));
}

// ---- Mission points ---------------------------------------------------------------------------

int MissionPage::GetMissionPointRewardProgress(int point_id) const {
  const auto found =
      std::ranges::find(_i_mission_point_reward_model_list, point_id, &IMissionPointRewardModel::point_id);
  return found != _i_mission_point_reward_model_list.end() ? found->reward_progress : 0;
}

void MissionPage::SetMissionPointRewardProgress(const IMissionPointRewardModel& progress) {
  // The old entry goes before the new one is added, so a point id has one entry and the search
  // can't find a stale one.
  std::erase_if(_i_mission_point_reward_model_list,
                [&progress](const auto& points) { return points.point_id == progress.point_id; });
  _i_mission_point_reward_model_list.push_back(progress);
}

void MissionPage::SetMissionPointRewardView() {
  _mission_point_reward_view = nullptr;
  for (const Points& points : AllPoints()) {
    const MMissionPointRewardModelList ladder = Ladder(points.point_id);
    // Both views get their data, even the one that stays hidden, because SetInfoUI asks both of
    // them for the badges.
    points.view->SetData(ladder, GetMissionPointRewardProgress(points.point_id));
    const bool is_shown = points.category == _active_mission_category && !ladder.ModelList().empty();
    points.view->Owner().SetActive(is_shown);
    if (is_shown) _mission_point_reward_view = points.view;
  }
  _mission_list->SetActiveMissionPointMask(_mission_point_reward_view &&
                                           _mission_point_reward_view->IsMissionPointMax());
}

// With full points the tab offers no claim of all missions, even if some rows have a reward
// waiting. A tab without a point view goes by its rows alone.
bool MissionPage::IsActiveMissionAcquiredOK() const {
  if (_mission_point_reward_view && _mission_point_reward_view->IsMissionPointMax()) return false;
  return std::ranges::any_of(_active_i_mission_model_list, &IMissionModel::IsAcquiredOK);
}

void MissionPage::SetInfoUI() {
  static const std::map<Category, const char*> TEXTS = {{Category::DAILY, "mission_point_info_text"},
                                                        {Category::WEEKLY, "mission_point_info_text"},
                                                        {Category::GLOBAL, "mission_global_info_text"},
                                                        {Category::EVENT, "mission_event_info_text"}};
  // at() throws for a category that has no entry, so a new category needs its text in the map.
  GetTextData(TEXTS.at(_active_mission_category))->Apply_ToUI(_info_text);
  _clear_obj->SetActive(_active_mission_category == Category::GLOBAL ||
                        _active_mission_category == Category::EVENT);

  // The button for the points takes the other one's place.
  const bool has_mission_reward = IsActiveMissionAcquiredOK();
  // It requires that there is no mission reward, so of the two buttons and the disabled picture
  // exactly one is switched on below.
  const bool has_point_reward = !has_mission_reward && _mission_point_reward_view &&
                                _mission_point_reward_view->IsActiveRwardGetButton();
  _all_acquired_btn->Owner().SetActive(has_mission_reward);
  _all_point_reward_acquired_btn->Owner().SetActive(has_point_reward);
  _all_acquired_btn_disable->SetActive(!has_mission_reward && !has_point_reward);

  for (const Points& points : AllPoints()) {
    // The points have the last word over what the rows have put into the set. A reward to get adds
    // the badge; full points with nothing left to get remove it, even if missions of that tab
    // could still be claimed.
    if (points.view->IsActiveRwardGetButton())
      _categories_with_reward.insert(points.category);
    else if (points.view->IsMissionPointMax())
      _categories_with_reward.erase(points.category);
  }
  for (const Tab& tab : Tabs()) tab.badge->SetActive(_categories_with_reward.contains(tab.category));
}

// ---- Rewards ----------------------------------------------------------------------------------

void MissionPage::StartClaim(const std::function<Task()>& claim) {
  // The function is called only when no claim is running, so a refused tap creates no task at all.
  if (!_claim.IsRunning()) _claim = StartTask(claim());
}

Task MissionPage::AcquireReward(TaskOf<WebApi_MissionRewardResponse> claim) {
  std::map<int, int> points_before;
  // Counted before the reply is awaited, so that the difference afterwards is what this claim has
  // brought: 40 before and 60 after shows a gain of 20.
  for (const Points& points : AllPoints()) points_before[points.point_id] = PointCount(points.point_id);
  WebApi_MissionRewardResponse reply;
  {
    // The panel lives until the end of this block. It covers the waiting and the redraw, and is
    // gone before the reward dialog opens.
    const LightLoadingPanel loading;
    MissionNoticeManager::EnableNotices(false);
    reply = co_await std::move(claim);
    co_await RefreshMissionList();
    UpdateUI_MissionList();
  }
  co_await StartDlg_RewardGetDailog(reply.reward_json_str_ary, reply.is_send_present_box != 0,
                                    reply.is_expired_mission != 0);
  if (reply.before_exp < reply.after_exp) StartDlg_LvUpDialog(reply.before_exp, reply.after_exp);
  // Must come before SetAddPoint: the view's SetData empties the label for the gain, and would
  // wipe out a number set earlier.
  SetMissionPointRewardView();
  for (const Points& points : AllPoints())
    if (const int gain = PointCount(points.point_id) - points_before[points.point_id]; gain > 0)
      points.view->SetAddPoint(gain);
  SetInfoUI();
}

Task MissionPage::AcquiredPointRewardCorutineFunc() {
  // The button is shown only with a point view, so the tab is daily or weekly here, and whatever
  // isn't daily is weekly.
  const int point_id = _active_mission_category == Category::DAILY ? DAILY_POINT_ID : WEEKLY_POINT_ID;
  WebApi_MissionAcquiredPointReward::Response reply;
  {
    const LightLoadingPanel loading;
    reply = co_await SendMessage<WebApi_MissionAcquiredPointReward>({.point_id = point_id});
    // A reply without progress leaves the known value as it is.
    if (reply.i_mission_point_reward) SetMissionPointRewardProgress(*reply.i_mission_point_reward);
    UpdateUI_MissionList();
  }
  co_await StartDlg_RewardGetDailog(reply.reward_json_str_ary, reply.is_send_present_box != 0, false);
  SetMissionPointRewardView();
  SetInfoUI();
}

// This is a plain function, no coroutine: the dialog opens during the call and the rewards are
// read before it returns. Only the wait for closing is left to the caller's co_await.
Task MissionPage::StartDlg_RewardGetDailog(const std::vector<std::string>& rewards, bool is_send_present_box,
                                           bool is_expired_mission) {
  _mission_reward_acauired_dialog->OpenDialog(MissionRewardItemList::Read(rewards), is_send_present_box,
                                              is_expired_mission);
  return _mission_reward_acauired_dialog->WaitClosed();
}

// Notices come again when it closes, or at home.
void MissionPage::StartDlg_LvUpDialog(int before_exp, int after_exp) {
  _mission_level_up->setup(before_exp, after_exp, [] { MissionNoticeManager::EnableNotices(true); });
}

}  // namespace tovrik

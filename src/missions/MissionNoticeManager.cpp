/*
 * Keeps the mission counters and queues a notice for each goal that a counter has just reached.
 * Changes arrive through the Update methods, also from IDataMgr's hook, and wait in a list until
 * SetIMissionCntModelList brings the counters. Update changes a counter, CheckNotice puts the
 * missions now fulfilled into the pool, and ShowMissionNotice shows the first of them. That one
 * stays in the pool until OnHideNotice removes it. The pool is saved whenever entries are added or
 * removed, so LoadPoolList can bring it back after a restart.
 */
#include "src/missions/MissionNoticeManager.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/core/AppRoot.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/missions/MissionNoticeView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"

namespace tovrik {

ENGINE_COMPONENT(MissionNoticeManager)

namespace {

std::string PoolPath() {
  return VekPath::GetDataPath("MissionNoticeData.dat");
}

// Who has all points of the day or week isn't told of more.
bool IsWorthTelling(const MMissionModel& mission) {
  using Category = MMissionModel::MISSION_CATEGORY;
  const IUserInfo& user = UserData::Instance().IDataMgr().IUserInfo();
  if (mission.mission_category == Category::DAILY) return !user.is_daily_mission_point_max;
  if (mission.mission_category == Category::WEEKLY) return !user.is_weekly_mission_point_max;
  return true;
}

}  // namespace

void MissionNoticeManager::CreateForApp() {
  _of_app = AppRoot::Get().CreateSysObj("Prefabs/MissionNoticeManager").Get<MissionNoticeManager>();
  // The hook gives totals, not amounts to add, and forces the check, so a counter whose value was
  // already known here can still bring a notice. It asks for the manager at each call, since it
  // may run when there is none.
  IDataMgr::OnMissionCnt = [](const std::vector<IMissionCntModel>& counters) {
    if (_of_app) _of_app->UpdateMissionCnt(counters, false, true);
  };
}

void MissionNoticeManager::EnableNotices(bool is_enabled) {
  if (!_of_app) return;
  _of_app->_is_enable_notice = is_enabled;
  // Hides a notice that is on screen at once. CheckNotice doesn't look at the flag, so the pool
  // goes on filling while notices are off.
  if (!is_enabled) _of_app->_mission_notice_view->Owner().SetActive(false);
}

void MissionNoticeManager::OnStart() {
  _mission_notice_view->EntryCallback([this] { OnHideNotice(); });
}

void MissionNoticeManager::SetCamera(Ref<Camera> camera) {
  _canvas->_camera = camera;
  _canvas->_sorting_layer = Project::SortingLayerId("System");
  _canvas->_order = 9999;
}

// ---- The counters ------------------------------------------------------------------------------

void MissionNoticeManager::UpdateAddMissionCnt(const std::string& mission_cnt_id, int add_val,
                                               bool is_update_only, bool is_foce_disp) {
  // The third value marks add_val as an amount to add. UpdateMissionCnt passes false there, and
  // its number then replaces the count: from 3, adding 2 gives 5, while setting 2 gives 2.
  Update({mission_cnt_id, add_val, true, is_update_only, is_foce_disp});
}

void MissionNoticeManager::UpdateMissionCnt(const std::string& mission_cnt_id, int cnt, bool is_update_only,
                                            bool is_foce_disp) {
  Update({mission_cnt_id, cnt, false, is_update_only, is_foce_disp});
}

void MissionNoticeManager::UpdateMissionCnt(const std::vector<IMissionCntModel>& counters,
                                            bool is_update_only, bool is_foce_disp) {
  for (const IMissionCntModel& counter : counters)
    UpdateMissionCnt(counter.mission_cnt_id, counter.cnt, is_update_only, is_foce_disp);
}

void MissionNoticeManager::Update(const UpdateMissionCntParam& update) {
  // This means that no list has come yet. A list that is there but lacks the id drops the change
  // instead of keeping it.
  if (!_i_mission_cnt_model_list) return _update_mission_cnt_param_list.push_back(update);
  for (IMissionCntModel& counter : *_i_mission_cnt_model_list) {
    if (counter.mission_cnt_id != update.mission_cnt_id) continue;
    const int before = counter.cnt;
    counter.cnt = update.is_added ? before + update.val : update.val;
    // A mere update changes the count in silence, unless is_foce_disp overrules that.
    if (!update.is_update_only || update.is_foce_disp)
      CheckNotice(counter.mission_cnt_id, before, counter.cnt, update.is_foce_disp);
  }
}

void MissionNoticeManager::SetIMissionCntModelList(std::vector<IMissionCntModel> counters) {
  _i_mission_cnt_model_list = std::move(counters);
  // The counters must be in place before this, or Update would put the changes back among the
  // waiting ones. They are applied in the order in which they came; those with a value of 0 or
  // less are dropped.
  for (const UpdateMissionCntParam& update : std::exchange(_update_mission_cnt_param_list, {}))
    if (update.val > 0) Update(update);
}

// A count holds only up to its reset time: at that very moment it still counts, afterwards the
// answer is 0. The answer is also 0 without counters, for an unknown id, and for a reset time that
// is empty or can't be read.
int MissionNoticeManager::GetIMissionCount(const std::string& mission_cnt_id) const {
  if (!_i_mission_cnt_model_list) return 0;
  const auto counter =
      std::ranges::find(*_i_mission_cnt_model_list, mission_cnt_id, &IMissionCntModel::mission_cnt_id);
  if (counter == _i_mission_cnt_model_list->end() || counter->reset_time.empty()) return 0;
  const auto reset_time = TimeUtil::TryParseDateString(counter->reset_time);
  return reset_time && TimeUtil::GetServerTime() <= *reset_time ? counter->cnt : 0;
}

// After this, changes wait again until new counters are set. The pool of notices and its file are
// left alone.
void MissionNoticeManager::ResetData() {
  _i_mission_cnt_model_list.reset();
  _update_mission_cnt_param_list.clear();
}

void MissionNoticeManager::ResetUpdateData() {
  // Waiting totals stay, since setting one again does no harm. An addition would count twice on a
  // list that already contains it.
  std::erase_if(_update_mission_cnt_param_list,
                [](const UpdateMissionCntParam& update) { return update.is_added; });
}

// ---- The notices -------------------------------------------------------------------------------

void MissionNoticeManager::CheckNotice(const std::string& mission_cnt_id, int before, int after,
                                       bool is_foce_disp) {
  // An unchanged count crosses no goal. Going back by one lets the goal it stands on be told: 5 to
  // 5 becomes 4 to 5, which tells a goal of 5 but not one of 3.
  if (is_foce_disp && before == after) --before;
  const size_t known = _pool_m_mission_model_list.size();
  // A goal is reached if it lies above the old count and not above the new one: from 3 to 7, goals
  // of 5 and 7 are told, those of 3 and 10 are not. A count that falls tells nothing.
  for (const auto& mission : MDataMgr::Instance().GetMMissionModelMgr().GetDataByMissionCntId(mission_cnt_id))
    if (before < mission->cmp_cnt && mission->cmp_cnt <= after && IsWorthTelling(*mission))
      _pool_m_mission_model_list.push_back(mission);
  if (_pool_m_mission_model_list.size() > known) SavePoolList();
}

void MissionNoticeManager::ShowMissionNotice() {
  // A call shows one notice at most and leaves it in the pool. While notices are off or a tutorial
  // plays, the pool waits and nothing is lost.
  if (_pool_m_mission_model_list.empty() || !_mission_notice_view->IsCanDispNotice()) return;
  if (_is_enable_notice && !AppRoot::Get().IsTutorialPlaying())
    _mission_notice_view->Show(*_pool_m_mission_model_list.front());
}

void MissionNoticeManager::ForgetRewarded(const std::vector<IMissionModel>& missions) {
  if (!_of_app) return;
  auto& pool = _of_app->_pool_m_mission_model_list;
  // A first entry that is on screen must stay, because OnHideNotice removes whatever is first. If
  // A is shown and B and C wait, with A and B rewarded, only B goes now; removing A as well would
  // later cost C its notice.
  const bool is_first_shown = !pool.empty() && !_of_app->_mission_notice_view->IsCanDispNotice();
  const auto is_rewarded = [&missions](const std::shared_ptr<const MMissionModel>& mission) {
    const auto state = std::ranges::find(missions, mission->mission_id, &IMissionModel::mission_id);
    return state != missions.end() && state->IsAcquired();
  };
  // The flag is set only for a pool that isn't empty, so skipping one entry stays within it.
  const auto rewarded = std::remove_if(pool.begin() + (is_first_shown ? 1 : 0), pool.end(), is_rewarded);
  if (rewarded == pool.end()) return;
  pool.erase(rewarded, pool.end());
  _of_app->SavePoolList();
}

// Only now: a notice that the app's end has cut short is shown again.
void MissionNoticeManager::OnHideNotice() {
  if (_pool_m_mission_model_list.empty()) return;  // loaded anew meanwhile
  _pool_m_mission_model_list.erase(_pool_m_mission_model_list.begin());
  SavePoolList();
}

void MissionNoticeManager::SavePoolList() const {
  std::vector<MMissionModel> missions;
  // Whole missions are saved, not just their ids, so LoadPoolList can rebuild the pool without
  // looking them up in the master data.
  for (const auto& mission : _pool_m_mission_model_list) missions.push_back(*mission);
  WriteSavedRecord(missions, PoolPath(), "ミッション通知設定を保存");
}

void MissionNoticeManager::LoadPoolList() {
  const auto missions =
      ReadSavedRecord<std::vector<MMissionModel>>(PoolPath(), "ミッション通知設定を読み込みました");
  _pool_m_mission_model_list.clear();  // those of another account, maybe
  // The pool is already cleared here, so without a saved record it stays empty.
  if (!missions) return;
  for (const MMissionModel& mission : *missions)
    _pool_m_mission_model_list.push_back(std::make_shared<const MMissionModel>(mission));
}

}  // namespace tovrik

/*
 * Gives the mission, reward and tutorial rows their readers and answers questions about them.
 * Look-ups by a field other than the key scan the table in file order, while reward steps are
 * fetched by point id and wrapped in a list that sorts them by progress.
 */
#include "src/content/MissionTables.h"

#include "src/content/MTableRows.h"
#include "src/core/util/TimeUtil.h"

#include <limits>

namespace tovrik {

// Instantiates the MRows members that MTable.h only declares; without its line here a row class
// has no reader to link with.
TABLE_ROWS(MMissionModel)
TABLE_ROWS(MMissionCntModel)
TABLE_ROWS(MMissionPointRewardModel)
TABLE_ROWS(MUserLvRewardModel)
TABLE_ROWS(MTutorialModel)
TABLE_ROWS(MTutorialPartialModel)

bool MMissionModel::IsActive(const JapanTime& now) const {
  // Returns before the end is looked at, so an end without a start has no effect.
  if (start_time.empty()) return true;
  const auto start = TimeUtil::TryParseDateString(start_time);
  if (!start || now < *start) return false;
  if (end_time.empty()) return true;
  const auto end = TimeUtil::TryParseDateString(end_time);
  // Both bounds belong to the period: from 10:00 to 12:00 a mission is active at exactly 10:00 and
  // at exactly 12:00. A date that yields no time makes it inactive.
  return end && now <= *end;
}

MMissionModelMgr::List MMissionModelMgr::GetActiveMissionAll() const {
  // The time is taken once, so that all rows are judged by the same moment.
  return FindAllWhere([now = TimeUtil::GetNowInJapan()](const Row& row) { return row.IsActive(now); });
}

MMissionModelMgr::List MMissionModelMgr::GetDataByMissionCntId(const std::string& mission_cnt_id) const {
  return FindAllWhere([&](const Row& row) { return row.mission_cnt_id == mission_cnt_id; });
}

MMissionModel::MISSION_CATEGORY MMissionModelMgr::GetMissinCategoryByCountId(
    const std::string& mission_cnt_id) const {
  const RowPtr mission = FindWhere([&](const Row& row) { return row.mission_cnt_id == mission_cnt_id; });
  // When several missions watch the count, the first released one in the file decides.
  return mission ? mission->mission_category : MMissionModel::MISSION_CATEGORY::DAILY;
}

// ---- Mission points ---------------------------------------------------------------------------

MMissionPointRewardModelList::MMissionPointRewardModelList(List rows) : _rows(std::move(rows)) {
  // GetPointId and GetLastMissionPoint take the front and the back, so the order has to be set
  // here.
  std::ranges::stable_sort(_rows, {}, [](const auto& row) { return row->progress; });
}

int MMissionPointRewardModelList::GetPointId() const {
  // One row can speak for all, since FindByPointId hands over rows of a single point id.
  return _rows.empty() ? -1 : _rows.front()->point_id;
}

int MMissionPointRewardModelList::GetLastMissionPoint() const {
  // Last by progress, not by points: progress 1 with 100 points and progress 2 with 300 give 300.
  return _rows.empty() ? std::numeric_limits<int>::max() : _rows.back()->mission_point;
}

std::vector<MMissionPointRewardModelList::MissionPointRewardItemData>
MMissionPointRewardModelList::GetRewardDataList() const {
  std::vector<MissionPointRewardItemData> rewards;
  for (const auto& row : _rows)
    rewards.push_back({row->mission_point, RewardItemData::CreateRewardItemDataList(row->reward_str)});
  return rewards;
}

MMissionPointRewardModelMgr::RowPtr MMissionPointRewardModelMgr::Find(int point_id, int progress) const {
  // The base class has to be named, because the Find declared in this class hides those of MTable.
  return MTable::Find(point_id, [&](const Row& row) { return row.progress == progress; });
}

MMissionPointRewardModelList MMissionPointRewardModelMgr::FindByPointId(int point_id) const {
  return MMissionPointRewardModelList(FindAll(point_id));
}

// -----------------------------------------------------------------------------------------------

MTutorialPartialModelMgr::List MTutorialPartialModelMgr::GetListByCategory(int category) const {
  return FindAllWhere([&](const Row& row) { return row.tutorial_partial_category == category; });
}

}  // namespace tovrik

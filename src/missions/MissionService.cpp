/*
 * Counts what the user does for missions, keeps the counts in a file and reports them to the
 * server. AddMissionCnt adds to the pending counts, saves them and tells the notices;
 * SendMissionCnt posts them. On the reply OnSent takes off what was sent, then TakeCounts sets the
 * notices to the server's totals plus what is still pending. Load has to run before the first
 * report, since the report number is 0 until then.
 */
#include "src/missions/MissionService.h"

#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/core/AppRoot.h"
#include "src/core/ItemParam.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilRandom.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_Mission.h"
#include "src/works/WorkSync.h"

#include <limits>

namespace tovrik {

namespace {

// Stands among the counts that go to the server, and in the file. It stays until there is a reply: so the
// server knows what it has counted already, should the app be killed before.
constexpr const char* REPORT_NUMBER = "REPORT_NUMBER";

int NewReportNumber() {
  return Util::DrawNumber(1, std::numeric_limits<int>::max());
}

// Before WorkOwner has settled it, what is here may be another account's.
bool IsOfThisUser() {
  // A ledger whose user id is 0 or less passes without a comparison of accounts.
  const WorkLedger& ledger = WorkLedger::Instance();
  return ledger._model.user_id <= 0 || ledger.BelongsTo(UserData::Instance().IDataMgr().IUser().user_id);
}

// Points are held as inventory items. If the last step needs 100 points, 100 are enough and 99 are
// not.
bool HasAllPointRewards(int point_id) {
  const auto rewards = MDataMgr::Instance().GetMMissionPointRewardModelMgr().FindByPointId(point_id);
  const InventoryItem& items = UserData::Instance().IDataMgr().IItemMgr().inventory_item;
  return items.GetHaveItemNum(ItemType::Point, point_id, 0, 0) >= rewards.GetLastMissionPoint();
}

bool Counts(const std::string& counter_id) {
  using Category = MMissionModel::MISSION_CATEGORY;
  const Category category = MDataMgr::Instance().GetMMissionModelMgr().GetMissinCategoryByCountId(counter_id);
  if (category == Category::DAILY) return !HasAllPointRewards(MissionService::DAILY_POINT_ID);
  if (category == Category::WEEKLY) return !HasAllPointRewards(MissionService::WEEKLY_POINT_ID);
  return true;
}

}  // namespace

std::string MissionService::GetFilePath() {
  return VekPath::GetDataPath("mission_work.dat");
}

void MissionService::Load() {
  const auto saved = ReadSavedRecord<std::map<std::string, int>>(GetFilePath());
  _mission_cnt_dic = saved ? *saved : std::map<std::string, int>();
  // The number must leave the map, or it would be treated as a counter below and sent as a count.
  // A file without one gets a new number.
  const auto number = _mission_cnt_dic.extract(REPORT_NUMBER);
  _report_number = number ? number.mapped() : NewReportNumber();
  const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp();
  if (!notices) return;
  notices->ResetUpdateData();
  for (const auto& [counter_id, cnt] : _mission_cnt_dic)
    notices->UpdateAddMissionCnt(counter_id, cnt, true, false);
}

std::map<std::string, int> MissionService::CreateReport() const {
  std::map<std::string, int> report = _mission_cnt_dic;
  // Without counts there is no number either, so an empty report stays empty and the next Load
  // draws a new number.
  if (!report.empty()) report[REPORT_NUMBER] = _report_number;
  return report;
}

void MissionService::Save() const {
  SavedText::Write(GetFilePath(), Util::JsonSerializeObject(CreateReport()));
}

void MissionService::AddMissionCnt(const std::string& counter_id, int cnt) {
  // A resting counter is neither saved nor passed to the notices.
  if (!Counts(counter_id)) return;
  _mission_cnt_dic[counter_id] += cnt;
  Save();
  if (const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp())
    notices->UpdateAddMissionCnt(counter_id, cnt, false, false);
}

Task MissionService::SendMissionCnt() {
  if (!AppRoot::Get().IsLoggedIn() || _mission_cnt_dic.empty() || !IsOfThisUser()) co_return;
  // A page's end that another one overtakes has sent them already.
  auto request = _request.lock();
  // While a request is open, callers wait for that one. A second report would carry the same
  // counts, and its OnSent would take them off again: with 3 sent twice and 2 added in between,
  // the 2 would be lost.
  if (!request || request->IsCmp()) {
    request = VekWebApi::CreateAdd_Request(WebApi_MissionAddCnt::END_POINT,
                                           WebApi_MissionAddCnt::Request{CreateReport()}.CreateJson());
    // `sent` is a copy, as the map may grow before the reply. The weak pointer keeps the request
    // from owning itself through its own handler. OnSent comes first, so that TakeCounts finds
    // only the unsent rest, and a reply that can't be read doesn't bring the sent counts back.
    request->SetCmpActOR([this, sent = _mission_cnt_dic, request = std::weak_ptr(request)] {
      OnSent(sent);
      Guard("the server's mission counts", [&] { TakeCounts(request.lock()->GetResponse()); });
    });
    _request = request;
  }
  co_await request->WaitCmp();
}

bool MissionService::IsRewardWaiting() const {
  if (UserData::Instance().IDataMgr().IUserInfo().is_exist_mission_reward) return true;
  const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp();
  if (!notices) return false;
  for (const auto& [counter_id, unsent] : _mission_cnt_dic) {
    const int count = notices->GetIMissionCount(counter_id);
    // The notices' count includes the unsent part. With a goal of 10, a count of 12 and 3 unsent,
    // the server knows 9, so the goal was reached by unsent counts. With 2 unsent it knows 10
    // already, and only the flag above tells of a reward.
    for (const auto& mission : MDataMgr::Instance().GetMMissionModelMgr().GetDataByMissionCntId(counter_id))
      if (count - unsent < mission->cmp_cnt && mission->cmp_cnt <= count) return true;
  }
  return false;
}

// Others may have come in the meantime.
void MissionService::OnSent(const std::map<std::string, int>& counts) {
  // With 5 pending and 3 sent, 2 remain. Counters that reach 0 are erased, because an empty map
  // means that there is nothing to send.
  for (const auto& [counter_id, cnt] : counts)
    if ((_mission_cnt_dic[counter_id] -= cnt) <= 0) _mission_cnt_dic.erase(counter_id);
  _report_number = NewReportNumber();
  Save();
}

// A report that was sent again may have had counts that the server knew, and the app has counted twice.
void MissionService::TakeCounts(const std::string& reply) const {
  const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp();
  if (!notices) return;
  for (const auto& [counter_id, cnt] :
       WebApi_MissionAddCnt::Response::Create_fromJson(reply).mission_cnt_dic) {
    const auto pending = _mission_cnt_dic.find(counter_id);
    // If the server says 20 and 2 are pending, the notices get 22; the bare 20 would make the
    // user's progress jump back.
    const int unsent = pending != _mission_cnt_dic.end() ? pending->second : 0;
    notices->UpdateMissionCnt(counter_id, cnt + unsent, true, false);
  }
}

}  // namespace tovrik

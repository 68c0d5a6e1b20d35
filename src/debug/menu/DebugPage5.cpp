#include "src/debug/menu/DebugPage5.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/core/util/UtilText.h"
#include "src/debug/menu/Numbers.h"
#include "src/missions/MissionService.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_Debug.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPage5)

void DebugPage5::Initialize() {
  std::vector<std::string> comments;
  for (const auto& counter : MDataMgr::Instance().GetMMissionCntModelMgr().GetAll()) {
    if (counter->comment.empty()) continue;
    if (!_mission_cnt_map.Find(counter->comment)) comments.push_back(counter->comment);
    _mission_cnt_map[counter->comment].push_back(counter->mission_cnt_id);
  }
  _body_obj->Find("Dropdown")->Get<Dropdown>()->SetOptions(comments);
  Util::SetButtonAct(_body_obj, "Button", [this] { AddMission(); });
  Util::SetButtonAct(_body_obj, "AllClearButton", [this] { AllClearMission(); });
  Util::SetButtonAct(_body_obj, "UserLevelButton", [this] {
    StartTask(setLevelByDebugApi(ReadNumber(Field("UserLevelInputField")->GetText()).value_or(0)));
  });
  Field("UserLevelInputField")->SetText(std::to_string(UserData::Instance().IDataMgr().IUser().lv));
}

Ref<InputField> DebugPage5::Field(const char* name) const {
  return _body_obj->Find(name)->Get<InputField>();
}

DebugPage5::Counters DebugPage5::GetData(int index) const {
  const auto entry = std::ranges::next(_mission_cnt_map.begin(), std::max(index, 0), _mission_cnt_map.end());
  return entry == _mission_cnt_map.end() ? Counters() : entry->second;
}

std::map<std::string, int> DebugPage5::GetMMissionCntMaxDic() {
  std::map<std::string, int> most;
  for (const auto& mission : MDataMgr::Instance().GetMMissionModelMgr().GetAllData()) {
    int& count = most.try_emplace(mission->mission_cnt_id, mission->cmp_cnt).first->second;
    count = std::max(count, mission->cmp_cnt);
  }
  return most;
}

void DebugPage5::AddMission() {
  const int amount = ReadNumber(Field("InputField")->GetText()).value_or(0);
  const Counters counters = GetData(_body_obj->Find("Dropdown")->Get<Dropdown>()->Value());
  for (const std::string& counter : counters) MissionService::Instance().AddMissionCnt(counter, amount);
  SendMissions(counters.size());
}

void DebugPage5::AllClearMission() {
  const std::map<std::string, int> most = GetMMissionCntMaxDic();
  for (const auto& [counter, count] : most) MissionService::Instance().AddMissionCnt(counter, count);
  SendMissions(most.size());
}

void DebugPage5::SendMissions(size_t counters) {
  StartTask(MissionService::Instance().SendMissionCnt());
  ShowResult(Util::Format("{0}種類の回数を加えました。", counters));
}

Task DebugPage5::setLevelByDebugApi(int level) {
  WebApi_DebugSetLevel::Request body;
  body.set_level = level;
  const auto request = VekWebApi::CreateAdd_Request(WebApi_DebugSetLevel::END_POINT, body.CreateJson());
  co_await request->WaitCmp();
  ShowResult(Util::Format("レベル : {0}", UserData::Instance().IDataMgr().IUser().lv));
}

}  // namespace tovrik

// What the user has done for missions and the server doesn't know yet.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"

#include <map>
#include <memory>

namespace tovrik {

class VekWebApi_ReqData;

// Kept as "mission_work.dat" until the server has it, and with its account (WorkOwner). The counters are
// those of the table of missions.
class MissionService : public Singleton<MissionService> {
 public:
  // The points that the missions of a day and of a week bring.
  static constexpr int DAILY_POINT_ID = 54;
  static constexpr int WEEKLY_POINT_ID = 55;

  // A missing or damaged file holds nothing.
  void Load();
  // Daily and weekly counters rest once the user has all rewards of the day or week.
  void AddMissionCnt(const std::string& counter_id, int cnt);
  // Sends what is there by now; the rest, and everything before the login, waits for the next time.
  Task SendMissionCnt();
  // Also for a mission that the server doesn't know to be completed yet.
  bool IsRewardWaiting() const;

  static std::string GetFilePath();

 private:
  std::map<std::string, int> CreateReport() const;
  void Save() const;
  void OnSent(const std::map<std::string, int>& counts);
  void TakeCounts(const std::string& reply) const;

  std::map<std::string, int> _mission_cnt_dic;
  int _report_number = 0;
  std::weak_ptr<VekWebApi_ReqData> _request;  // on its way
};

}  // namespace tovrik

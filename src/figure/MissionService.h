// Mission counters that the server doesn't know yet.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace tovrik {

class MissionService : public Singleton<MissionService> {
 public:
  void Load() {}
  void AddMissionCnt(const std::string& /*counter_id*/, int /*cnt*/) {}
  Task SendMissionCnt() { co_return; }
};

}  // namespace tovrik

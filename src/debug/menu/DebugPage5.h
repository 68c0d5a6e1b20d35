// The debug menu's page that counts for missions and sets the user's level.
#pragma once

#include "src/core/util/OrderedMap.h"
#include "src/debug/menu/DebugPageView.h"

#include <map>

namespace engine {
class InputField;
}

namespace tovrik {

class DebugPage5 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "ミッション"; }
  void Initialize() override;

 private:
  using Counters = std::vector<std::string>;

  Counters GetData(int index) const;
  // What completes the longest mission of each counter.
  static std::map<std::string, int> GetMMissionCntMaxDic();
  void AddMission();
  void AllClearMission();
  void SendMissions(size_t counters);
  Task setLevelByDebugApi(int level);
  Ref<InputField> Field(const char* name) const;

  OrderedMap<std::string, Counters> _mission_cnt_map;  // by what the table says of them

  ENGINE_DESCRIBE(DebugPage5, DebugPageView)
};

}  // namespace tovrik

// Keeps the user's mission counters, and tells of completed missions.
#pragma once

#include "src/core/Common.h"

#include <map>

namespace engine {
class Camera;
class UiLayer;
}  // namespace engine

namespace tovrik {

struct IMissionCntModel;

// Without the table of missions it knows only the counts.
class MissionNoticeManager : public Component {
 public:
  void ResetData() { _mission_cnt.clear(); }
  void SetCamera(Ref<Camera> camera);
  void UpdateMissionCnt(const std::vector<IMissionCntModel>& counters, bool is_update_only,
                        bool is_foce_disp);
  // All that the server knows, in place of what was known.
  void SetIMissionCntModelList(const std::vector<IMissionCntModel>& counters);
  // 0 for a counter that the server hasn't told of.
  int GetIMissionCount(const std::string& mission_cnt_id) const;

  Ref<UiLayer> _canvas;
  bool _is_enable_notice = true;  // off on pages that nothing may cover: notices wait

 private:
  std::map<std::string, int> _mission_cnt;

  ENGINE_DESCRIBE(MissionNoticeManager, Component, _canvas)
};

}  // namespace tovrik

/*
 * Stores mission counts by id and sets up the canvas for notices. Updates merge into the map,
 * while SetIMissionCntModelList empties it first.
 */
#include "src/home/MissionNoticeManager.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/ui/UiLayer.h"
#include "src/net/MissionRecords.h"

namespace tovrik {

ENGINE_COMPONENT(MissionNoticeManager)

void MissionNoticeManager::SetCamera(Ref<Camera> camera) {
  _canvas->_camera = camera;
  _canvas->_sorting_layer = Project::SortingLayerId("System");
  _canvas->_order = 9999;
}

void MissionNoticeManager::UpdateMissionCnt(const std::vector<IMissionCntModel>& counters,
                                            bool /*is_update_only*/, bool /*is_foce_disp*/) {
  // Overwrites instead of adding: a stored 3 and a reported 5 give 5. Counters not in the list
  // keep their value, and of duplicates the last wins.
  for (const IMissionCntModel& counter : counters) _mission_cnt[counter.mission_cnt_id] = counter.cnt;
}

void MissionNoticeManager::SetIMissionCntModelList(const std::vector<IMissionCntModel>& counters) {
  // Without this, counters absent from the new list would survive.
  ResetData();
  UpdateMissionCnt(counters, true, false);
}

int MissionNoticeManager::GetIMissionCount(const std::string& mission_cnt_id) const {
  const auto found = _mission_cnt.find(mission_cnt_id);
  return found == _mission_cnt.end() ? 0 : found->second;
}

}  // namespace tovrik

// What the user has got for missions.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class RichText;
}

namespace tovrik {

// Reward items one below the other, with as much height as they need; their icons tell more of them. The
// template of a row is a RewardItemDetailView.
class MissionRewardItemList : public CustomScrollView {
 public:
  // What several texts of rewards list, one after the other.
  static std::vector<RewardItemData> Read(const std::vector<std::string>& rewards);
  void SetData(const std::vector<RewardItemData>& rewards);

  float _max_height = 392;

 private:
  ENGINE_DESCRIBE(MissionRewardItemList, CustomScrollView, _max_height)
};

class MissionRewardAcquiredDialog : public ClosableWindow {
 public:
  // The notes tell that something lies in the present box, and that a mission was over.
  void OpenDialog(const std::vector<RewardItemData>& rewards, bool is_send_present_box,
                  bool is_expired_mission);

  Ref<RichText> _title_text;
  Ref<SceneObject> _have_limit_obj;
  Ref<SceneObject> _time_limit_obj;
  Ref<MissionRewardItemList> _list;

 private:
  ENGINE_DESCRIBE(MissionRewardAcquiredDialog, ClosableWindow, _title_text, _have_limit_obj, _time_limit_obj,
                  _list)
};

}  // namespace tovrik

// What the user has got for missions.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/RewardItemDetailDialog.h"

namespace tovrik {

class MissionItemDescription;

class MissionRewardItemElement : public RewardItemDetailView {
 public:
  // With a description a tap on the icon opens it.
  void startup(const RewardItemData& reward, const std::string& count_format,
               Ref<MissionItemDescription> description);

 private:
  ENGINE_DESCRIBE(MissionRewardItemElement, RewardItemDetailView)
};

// Reward items one below the other, with as much height as they need. The template of a row is a
// MissionRewardItemElement.
class MissionRewardItemList : public CustomScrollView {
 public:
  // What several texts of rewards list, one after the other.
  static std::vector<RewardItemData> Read(const std::vector<std::string>& rewards);
  // With `is_icon_click_info` a tap on an icon tells more of the item.
  void setup(const std::vector<RewardItemData>& rewards, bool is_icon_click_info);

  float _max_height = 392;
  std::string _count_format = "x{0}";
  Ref<MissionItemDescription> _item_description;

 private:
  ENGINE_DESCRIBE(MissionRewardItemList, CustomScrollView, _max_height, _count_format, _item_description)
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

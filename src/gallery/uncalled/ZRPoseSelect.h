// The sheet with the poses of any figure: those that come with it, and the user's own.
// No screen calls this.
#pragma once

#include "src/browse/DataSelectScroller.h"
#include "src/ui/HalfSheet.h"

namespace tovrik {

class ShopTagButton;

// "Lock/Unlock" tells what a pose that the user lacks is unlocked with: "Icon", and "Text" with how many of
// it the user has and needs.
class ZRPoseSelectScroller : public PoseSelectScroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

 private:
  ENGINE_DESCRIBE(ZRPoseSelectScroller, PoseSelectScroller)
};

// "UI/Gallery/ZRPoseSelect" on a layer of the page, which hosts the task.
class ZRPoseSelect : public HalfSheet {
 public:
  // The unique name of a pose that comes with the figure, the plain one of a pose of the user's; "" when the
  // sheet was closed. Poses that the user lacks can be chosen, too.
  TaskOf<std::string> Choose(int zr_package_id);

  void OnDisabled() override;

  Ref<ShopTagButton> _preset_pose_tab;
  Ref<ShopTagButton> _user_pose_tab;
  Ref<ZRPoseSelectScroller> _scroller;
  Ref<SceneObject> _none_obj;

 private:
  static Scroller::Rows CreatePresetPoseDataList(const MZRPackageModel& package);
  static Scroller::Rows CreateUserPoseDataList(const MZRPackageModel& package);
  void ShowList(bool is_preset);

  Scroller::Rows _preset_pose_scroller_data_list;
  Scroller::Rows _user_pose_scroller_data_list;
  std::string _chosen_pose;

  ENGINE_DESCRIBE(ZRPoseSelect, HalfSheet, _preset_pose_tab, _user_pose_tab, _scroller, _none_obj)
};

}  // namespace tovrik

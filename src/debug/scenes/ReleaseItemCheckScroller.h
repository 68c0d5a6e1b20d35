// The poses whose tables don't tell the truth, one a row.
#pragma once

#include "src/ui/Scroller.h"

namespace tovrik {

struct ReleaseItemCheckScrollerData : ScrollerData {
  bool HasAny() const;

  int zr_package_id = 0;
  int zr_pose_id = 0;
  std::string figure_name;
  std::string pose_name;
  // Parts by their names: those that the pose uses but the table doesn't have, and the other way round.
  std::vector<std::string> required_undefined_parts_name_list;
  std::vector<std::string> unnecessary_undefined_parts_name_list;
  // The same for what is unlocked with the pose.
  std::vector<int> required_undefined_release_item_data_id_list;
  std::vector<int> unnecessary_undefined_release_item_data_id_list;
};

// "A,B"; a dash when there is none.
std::string ListText(const std::vector<std::string>& names);
std::string ListText(const std::vector<int>& ids);

class ReleaseItemCheckScroller : public Scroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

 private:
  ENGINE_DESCRIBE(ReleaseItemCheckScroller, Scroller)
};

}  // namespace tovrik

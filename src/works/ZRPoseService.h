// The server's copy of the poses that the user has saved.
#pragma once

#include "src/core/ProjectDefine.h"
#include "src/core/Singleton.h"
#include "src/figure/ZRPose.h"
#include "src/net/WebApi_UserContent.h"

namespace tovrik {

// Whoever saves or deletes a slot changes its files first.
class ZRPoseService : public Singleton<ZRPoseService> {
 public:
  static constexpr int SLOT_NUM = ProjectDefine::pose_data_slot_num;  // of each figure
  using ServerDataList = std::vector<WebApi_ZRPoseLoad::ZRPoseServerLoadData>;

  // The key of the figure that the pose belongs to; its slot stands in the document.
  struct ZRPoseUploadData {
    int item_type = 0;
    int item_id = 0;
    ZRPose::ModelPtr model;
  };
  // Nothing happens for a package that isn't released any more.
  Task Upload(ZRPoseUploadData data);
  Task Delete(int slot_num, int item_type, int item_id);

  Task DifferencialCheckAndDownload();
  // Makes all slots of released figures what the list has; one whose record is damaged stays. False when the
  // device has no room.
  TaskOf<bool> UpdateLocalData(ServerDataList list);
};

}  // namespace tovrik

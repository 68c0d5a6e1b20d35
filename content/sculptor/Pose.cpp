/*
 * Puts a pose document onto a live figure by reading it into the ZRPose model, checking its bones,
 * then applying parts, bones and joints in turn, and offers a lookup that gives an empty list
 * instead of failing.
 */
#include "content/sculptor/Pose.h"

#include "src/figure/ZRObj.h"

#include <stdexcept>

using namespace engine;

namespace sculptor {

const boost::json::array& ListIn(const boost::json::value& record, const char* key) {
  // Static, since the returned reference must outlive the call.
  static const boost::json::array none;
  const boost::json::value* list = record.is_object() ? record.as_object().if_contains(key) : nullptr;
  return list != nullptr && list->is_array() ? list->as_array() : none;
}

void ApplyPose(SceneObject& figure, const boost::json::value& document) {
  const Ref<tovrik::ZRObj> live = figure.Get<tovrik::ZRObj>();
  if (!live) throw std::runtime_error("the model has no ZRObj");
  tovrik::ZRPose::MODEL pose;
  ReadValue(pose, document);
  // The bone names are checked before anything changes, so a bad one throws with the figure still
  // as it was.
  for (const auto& element : pose.zr_pose_element_list)
    if (!live->GetFindPoseObj(element.obj_path, 0))
      throw std::runtime_error("a pose names a bone that isn't there: " + element.obj_path);
  for (const auto& record : pose.zr_transform_parts_sp_model_list)
    live->SetUseTransformParts(record.group_name, record.active_obj_name);
  pose.toZRPose()->ApplyPose(*live);
  for (const auto& record : pose.zr_parts_joint_list) record.Apply(*live);
  for (const auto& record : pose.zr_change_parts_list) record.Apply(*live);
}

}  // namespace sculptor

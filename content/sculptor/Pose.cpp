#include "content/sculptor/Pose.h"

#include "src/figure/ParentVek.h"
#include "src/figure/ZRParts.h"

#include <stdexcept>

using namespace engine;

namespace sculptor {

namespace {

std::string Text(const boost::json::object& record, const char* key) {
  const boost::json::value* value = record.if_contains(key);
  return value != nullptr && value->is_string() ? std::string(value->as_string()) : "";
}

}  // namespace

const boost::json::array& ListIn(const boost::json::value& record, const char* key) {
  static const boost::json::array none;
  const boost::json::value* list = record.is_object() ? record.as_object().if_contains(key) : nullptr;
  return list != nullptr && list->is_array() ? list->as_array() : none;
}

namespace {

Ref<SceneObject> At(const SceneObject& top, const std::string& path) {
  return top.Find(path.starts_with('/') ? path.substr(1) : path);
}

void Place(const SceneObject& top, const boost::json::array& elements) {
  for (const boost::json::value& element : elements) {
    const Ref<SceneObject> bone = At(top, Text(element.as_object(), "obj_path"));
    if (!bone)
      throw std::runtime_error("a pose names a bone that isn't there: " +
                               Text(element.as_object(), "obj_path"));
    bone->SetLocalRotation(FromJson<Quat>(element.at("rot")));
    bone->SetLocalPosition(FromJson<Vec3>(element.at("pos")));
  }
}

}  // namespace

void ApplyPose(SceneObject& figure, const boost::json::value& pose) {
  Place(figure, ListIn(pose, "zr_pose_element_list"));
  for (auto* part : figure.GetAllBelow<tovrik::ZRChangeParts>(true))
    for (const boost::json::value& record : ListIn(pose, "zr_change_parts_list"))
      if (Text(record.as_object(), "name") == part->Owner().Name())
        part->Owner().SetActive(record.at("is_active").as_bool());
  for (auto* parts : figure.GetAllBelow<tovrik::ZRTransformParts>(true))
    for (const boost::json::value& record : ListIn(pose, "zr_transform_parts_sp_model_list")) {
      if (Text(record.as_object(), "group_name") != parts->_group_name) continue;
      const bool is_used = Text(record.as_object(), "active_obj_name") == parts->Owner().Name();
      parts->Owner().SetActive(is_used);
      if (!is_used) continue;
      for (const tovrik::ZRTransformPartsElement& element : parts->_element_list) {
        if (!element._obj) continue;
        if (element._is_use_rot) element._obj->SetLocalRotation(element._rot);
        if (element._is_use_pos) element._obj->SetLocalPosition(element._pos);
        element._obj->SetActive(element._is_active);
      }
    }
  for (auto* part : figure.GetAllBelow<tovrik::ZRParts>(true))
    for (const boost::json::value& record : ListIn(pose, "zr_parts_joint_list")) {
      if (Text(record.as_object(), "parts_name") != part->Owner().Name()) continue;
      const std::string type = Text(record.as_object(), "joint_type");
      part->Owner().SetActive(type != "NOT_USE");
      Place(part->Owner(), ListIn(record, "zr_pose_element_list"));
      const Ref<SceneObject> root = part->Owner().Find("Root");
      auto& follower = root->GetOrAdd<tovrik::ParentVek>();
      follower.ClearParent();
      if (type != "PARENT_CONSTRAINT") continue;
      const boost::json::object& link = record.at("parent_component_model").as_object();
      follower.SetParent(At(figure, Text(link, "parent_obj_path")), FromJson<Vec3>(link.at("offset_pos")),
                         FromJson<Quat>(link.at("offset_rot")));
      follower.Apply();
    }
}

}  // namespace sculptor

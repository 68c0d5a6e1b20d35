#include "content/builder/ModelChecks.h"

#include "content/sculptor/Podium.h"
#include "content/sculptor/Pose.h"
#include "engine/data/Json.h"
#include "engine/physics/Collider.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRBGInfo.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"

#include <cstring>
#include <iomanip>
#include <sstream>

namespace builder {

using namespace tovrik;
using sculptor::ListIn;
namespace json = boost::json;

namespace {

// In metres. Who is larger has forgotten to change units.
constexpr float LARGEST_THING = 20;
constexpr float LARGEST_BACKGROUND = 200;
constexpr float SMALLEST = 0.01f;
constexpr float LOWEST = -0.03f;       // soles and moss may sink in a little
constexpr float LARGEST_IN_ROOM = 50;  // units of exhibition rooms

std::string Metres(float length) {
  std::ostringstream text;
  text << std::setprecision(2) << std::fixed << length << " m";
  return text.str();
}

void CheckSize(const Bounds& box, float largest, const Tell& tell) {
  const float size = 2 * std::max({box.extents.x, box.extents.y, box.extents.z});
  if (size > largest)
    tell("it is " + Metres(size) + " large, where " + Metres(largest) + " are the most: is it in metres?");
  if (size < SMALLEST) tell("it is only " + Metres(size) + " large: is it in metres?");
}

uint32_t NumberAt(const std::string& bytes, size_t place) {
  uint32_t number = 0;
  std::memcpy(&number, bytes.data() + place, sizeof(number));
  return number;
}

bool IsOutside(const json::value& part) {
  const json::value* uri = part.as_object().if_contains("uri");
  return uri != nullptr && !std::string_view(uri->as_string()).starts_with("data:");
}

std::string Text(const json::value& record, const char* key) {
  const json::value* text = record.is_object() ? record.as_object().if_contains(key) : nullptr;
  return text != nullptr && text->is_string() ? std::string(text->as_string()) : "";
}

}  // namespace

std::string WhyNoModel(const std::string& glb) try {
  constexpr size_t HEADER = 20;
  if (!glb.starts_with("glTF")) return "it is no binary glTF: export the model as .glb";
  if (glb.size() < HEADER || glb.size() < NumberAt(glb, 8))
    return "it is cut short: of its " + std::to_string(glb.size() < HEADER ? HEADER : NumberAt(glb, 8)) +
           " bytes there are " + std::to_string(glb.size()) + ". Export or copy it again";
  const json::value document = ParseJson(glb.substr(HEADER, NumberAt(glb, 12)));
  for (const json::value& extension : ListIn(document, "extensionsRequired"))
    if (extension == "KHR_draco_mesh_compression" || extension == "EXT_meshopt_compression")
      return "its meshes are compressed, which the app doesn't read: export without compression";
  for (const json::value& image : ListIn(document, "images"))
    if (IsOutside(image))
      return "its picture " + Text(image, "uri") +
             " lies outside the file: export with the pictures inside, as one .glb";
  for (const json::value& buffer : ListIn(document, "buffers"))
    if (IsOutside(buffer)) return "its meshes lie outside, in " + Text(buffer, "uri") + ": export one .glb";
  const bool has_objects = std::ranges::any_of(
      ListIn(document, "scenes"), [](const json::value& scene) { return !ListIn(scene, "nodes").empty(); });
  if (!has_objects) return "its scene is empty: was something selected when it was exported?";
  if (ListIn(document, "meshes").empty()) return "there is nothing to see in it: it has no mesh";
  return "";
} catch (const std::exception&) {
  return "it is damaged: export it again";
}

std::string WithMissingClass(std::string fault) {
  constexpr std::string_view UNNAMED = "that class";
  const std::pair<std::string_view, std::string_view> classes[] = {
      {"_zr_parts_group_list", "ZRExPartsGroup"},
      {"_zr_parts_joint_list", "ZRPartsJoint"},
      {"_zr_parts_list", "ZRParts"},
      {"_can_zr_parts_joint_point_list", "ZRPartsJointPoint"},
      {"_zr_change_parts_list", "ZRChangeParts"},
      {"_zr_transform_parts", "ZRTransformParts"},
      {"_zr_bg_light_element_list", "ZRBGLightElement"}};
  if (!fault.ends_with(UNNAMED)) return fault;
  for (const auto& [field, name] : classes)
    if (fault.find(field) != fault.npos)
      return fault.replace(fault.size() - UNNAMED.size(), UNNAMED.size(), "the class " + std::string(name));
  return fault;
}

void CheckPackage(SceneObject& model, const PackageNeeds& needs, const Tell& tell) {
  using Type = ZRPackage::ZR_TYPE;
  const bool is_background = needs.type == Type::BG;
  const Bounds box = sculptor::SeenOf(model);
  CheckSize(box, is_background ? LARGEST_BACKGROUND : LARGEST_THING, tell);
  if (!is_background && box.Min().y < LOWEST)
    tell("it reaches " + Metres(-box.Min().y) + " below the floor: its lowest point belongs at height 0");
  if (!model.Get<ZRObj>()) tell("its top object has no ZRObj");
  if (needs.type == Type::ZR) {
    for (const char* child : {"Root", "Main"})
      if (!model.Find(child)) tell(std::string("it has no object ") + child + " below its top");
    if (const Ref<SceneObject> root = model.Find("Root"); root && root->GetAllBelow<ZRBoneObj>(true).empty())
      tell("it can't be posed: no object from Root down has a ZRBoneObj");
  }
  for (const std::string& part : needs.parts)
    if (!Util::GetFindGameObj_ChildAll(model, part)) tell("it has no part " + part);

  if (!is_background) return;
  if (!model.Get<Collider>()) tell("its top object has no collider to put things on");
  const Ref<ZRBGInfo> info = model.Get<ZRBGInfo>();
  if (!info) return tell("its top object has no ZRBGInfo");
  const int lights = static_cast<int>(info->_zr_bg_light_element_list.size());
  for (const int light : needs.lights)
    if (light >= lights) tell("it has no light preset " + std::to_string(light));
}

void CheckPose(SceneObject& model, const json::value& pose, const Tell& tell) {
  std::vector<std::string> missing;
  for (const json::value& element : ListIn(pose, "zr_pose_element_list")) {
    const std::string path = Text(element, "obj_path");
    if (!model.Find(path.substr(path.starts_with('/')))) missing.push_back(path);
  }
  if (!missing.empty())
    tell("there is no bone " + missing[0] +
         (missing.size() > 1 ? " (and " + std::to_string(missing.size() - 1) + " more)" : ""));
  const std::pair<const char*, const char*> parts[] = {
      {"zr_parts_joint_list", "parts_name"},
      {"zr_change_parts_list", "name"},
      {"zr_transform_parts_sp_model_list", "active_obj_name"}};
  for (const auto& [list, key] : parts)
    for (const json::value& entry : ListIn(pose, list))
      if (const std::string part = Text(entry, key);
          !part.empty() && !Util::GetFindGameObj_ChildAll(model, part))
        tell("there is no part " + part);
}

void CheckRoomPart(SceneObject& model, GalleryParam::GalleryObjType type, const Tell& tell) {
  using Type = GalleryParam::GalleryObjType;
  CheckSize(sculptor::SeenOf(model), LARGEST_IN_ROOM, tell);
  const auto has = [&](const char* path) {
    const Ref<SceneObject> object = model.Find(path);
    return object && object->Get<Collider>();
  };
  if (type == Type::Item && !has("Collider/BoundingBox"))
    tell("it can't be placed: Collider/BoundingBox has no BoxCollider");
  if ((type == Type::Item || type == Type::Wall || type == Type::Floor) && !has("Collider/BoundingMesh"))
    tell("things will pass through it: Collider/BoundingMesh has no collider");
  if (type == Type::Floor && !has("Collider/LayoutArea"))
    tell("nothing can stand on it: Collider/LayoutArea has no BoxCollider");
}

}  // namespace builder

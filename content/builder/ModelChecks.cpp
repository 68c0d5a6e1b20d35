/*
 * Looks for faults in models, their pictures and poses, and words each for the person who made
 * them. WhyNoModel and WhyNoPicture read the raw bytes of a .glb and return the first reason
 * against it, or an empty string; WhyNoPicture parses without catching errors, so WhyNoModel
 * belongs before it. CheckPackage, CheckPose and CheckRoomPart take a loaded scene and go on after
 * a fault, reporting through callbacks. Where there are two of these, tell_of_document takes what
 * is wrong in the components and settings that the document gives to objects.
 */
#include "content/builder/ModelChecks.h"

#include "content/sculptor/Podium.h"
#include "content/sculptor/Pose.h"
#include "engine/anim/RotationLimits.h"
#include "engine/data/Json.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/physics/Collider.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRBGInfo.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"

#include <algorithm>
#include <cstring>
#include <iomanip>
#include <map>
#include <numeric>
#include <set>
#include <sstream>

namespace builder {

using namespace tovrik;
using sculptor::ListIn;
using sculptor::SeenOf;
namespace json = boost::json;

namespace {

// In metres. Who is larger has forgotten to change units.
constexpr float LARGEST_THING = 20;
constexpr float LARGEST_BACKGROUND = 200;
// Also the slack when CheckRoomPart compares a box with what is seen.
constexpr float SMALLEST = 0.01f;
constexpr float LOWEST = -0.03f;       // soles and moss may sink in a little
constexpr float LARGEST_IN_ROOM = 50;  // units of exhibition rooms

// Beyond these a phone has to wait for a model, however small it is in the picture.
constexpr size_t MOST_TRIANGLES = 150'000;
// Pixels along the longer side. It holds for each picture alone, while the triangles are summed
// over the whole model.
constexpr int LARGEST_PICTURE = 2048;

// Of what is seen of a thing, its box holds at least this part each way.
constexpr float SMALL_BOX = 0.5f;

std::string Metres(float length) {
  std::ostringstream text;
  text << std::setprecision(2) << std::fixed << length << " m";
  return text.str();
}

// Judges the longest side only. Extents reach from the middle to a face, hence the doubling:
// extents of 1, 12 and 3 make 24 m, too much for a thing but not for a background. A size equal to
// a limit passes.
void CheckSize(const Bounds& box, float largest, const Tell& tell) {
  const float size = 2 * std::max({box.extents.x, box.extents.y, box.extents.z});
  if (size > largest)
    tell("it is " + Metres(size) + " large, where " + Metres(largest) + " are the most: is it in metres?");
  if (size < SMALLEST) tell("it is only " + Metres(size) + " large: is it in metres?");
}

void CheckWeight(const SceneObject& model, const Tell& tell) {
  size_t triangles = 0;
  // A set, so that a picture shared by several materials is reported once. Triangles are counted
  // per renderer instead: a mesh that two renderers share counts twice.
  std::set<const Texture*> pictures;
  for (const ModelRenderer* renderer : model.GetAllBelow<ModelRenderer>(true)) {
    // Three indices make one triangle.
    if (renderer->_mesh) triangles += renderer->_mesh->Indices().size() / 3;
    for (const auto& material : renderer->SharedMaterials()) {
      if (!material) continue;
      for (const auto& [name, value] : material->Properties())
        if (const auto* picture = std::get_if<std::shared_ptr<Texture>>(&value); picture && *picture)
          pictures.insert(picture->get());
    }
  }
  if (triangles > MOST_TRIANGLES)
    tell("it has " + std::to_string(triangles) + " triangles, where " + std::to_string(MOST_TRIANGLES) +
         " are the most: reduce it before it is exported");
  for (const Texture* picture : pictures)
    if (std::max(picture->Width(), picture->Height()) > LARGEST_PICTURE)
      tell("a picture in it is " + std::to_string(picture->Width()) + " x " +
           std::to_string(picture->Height()) + " large, where " + std::to_string(LARGEST_PICTURE) +
           " are the most");
}

// How many letters have to change, come or go.
size_t Distance(std::string_view a, std::string_view b) {
  // One row of the edit distance table is kept and overwritten for each letter of a. It starts as
  // 0, 1, 2 and so on, the cost of building the beginnings of b from nothing.
  std::vector<size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (size_t i = 0; i < a.size(); ++i) {
    // `before` is the value diagonally above, saved before it is overwritten. In the minimum
    // below, row[j] is already new, while row[j + 1] is still that of the last round. For "Rot"
    // and "Root" the last entry goes 4, 3, 2, 1, so the distance is 1. If b is empty, row[0] ends
    // as the length of a.
    size_t before = std::exchange(row[0], i + 1);
    for (size_t j = 0; j < b.size(); ++j)
      before = std::exchange(row[j + 1], std::min({row[j] + 1, row[j + 1] + 1, before + (a[i] != b[j])}));
  }
  return row.back();
}

// Lists a parent before its children. Called with an empty path, it gives paths with a leading
// slash, such as "/Root/Hip", whereas those of ObjectsIn have none.
void AddPathsBelow(const SceneObject& object, const std::string& path, std::vector<std::string>& paths) {
  for (const SceneObject& child : object.Children()) {
    const std::string own = path + "/" + child.Name();
    paths.push_back(own);
    AddPathsBelow(child, own, paths);
  }
}

// The app knows parts by these lists of the ZRObj.
template <class Part>
void CheckListed(const SceneObject& model, const std::vector<Ref<Part>>& list, const char* field,
                 const Tell& tell) {
  // Compares addresses, not names: a listed part of the same name doesn't make up for one that is
  // left out.
  for (const Part* part : model.GetAllBelow<Part>(true))
    if (std::ranges::none_of(list, [part](const Ref<Part>& known) { return known.Get() == part; }))
      tell(part->Owner().Name() + " is missing in " + field + " of its ZRObj: nobody can choose it");
}

void CheckFigure(const SceneObject& model, const Tell& tell, const Tell& tell_of_document) {
  for (const char* child : {"Root", "Main"})
    if (!model.Find(child)) tell(std::string("it has no object ") + child + " below its top");
  // A missing Root was told just above, so it is passed over here.
  if (const Ref<SceneObject> root = model.Find("Root"); root && root->GetAllBelow<ZRBoneObj>(true).empty())
    tell_of_document("it can't be posed: no object from Root down has a ZRBoneObj");
  for (const MeshRenderer* stiff : model.GetAllBelow<MeshRenderer>(true))
    tell("its mesh " + stiff->Owner().Name() + " isn't skinned: it won't move with the figure");

  std::map<std::string, int> shown;  // by the groups of what is swapped
  // Adds 0 or 1. An inactive part still creates the entry of its group, so a group with nothing
  // active is found with a count of 0, just as one with two active parts is found with 2.
  for (const ZRChangeParts* part : model.GetAllBelow<ZRChangeParts>(true))
    shown[part->_group_name] += part->Owner().IsActiveSelf();
  for (const auto& [group, count] : shown)
    if (count != 1)
      tell_of_document("of its group " + group + " one part has to be active, not " + std::to_string(count));
}

// What a part needs to be put on. Of what the document leaves out, the app would say nothing.
void CheckPutOn(const SceneObject& model, const Tell& tell) {
  for (const ZRParts* part : model.GetAllBelow<ZRParts>(true)) {
    const SceneObject& object = part->Owner();
    if (!object.Get<ZRPartsJoint>()) tell(object.Name() + " has no ZRPartsJoint: no pose can put it on");
    // A part with a ZRFunnelFloat may do without such a list.
    if (part->_can_zr_parts_joint_point_list.empty() && !object.Get<ZRFunnelFloat>())
      tell(object.Name() + " has no _can_zr_parts_joint_point_list: there is no place to put it on");
    if (object.IsActiveSelf())
      tell(object.Name() + " needs \"active\": false, or everybody sees it before it is put on");
  }
}

// Limits that are switched off aren't compared, and equal ones pass.
void CheckHinges(const SceneObject& model, const Tell& tell) {
  for (const HingeLimit* limit : model.GetAllBelow<HingeLimit>(true))
    if (limit->_use_limits && limit->_min > limit->_max)
      tell(limit->Owner().Name() + " can't turn: _min of its HingeLimit is above _max");
}

// Names keys that the app would pass over. `known` is the same document as the app understands it.
void CheckKeys(const json::value& document, const json::value& known, const Tell& tell) {
  // Where the two values differ in kind, nothing is told and nothing below them is looked at.
  if (document.is_object() && known.is_object()) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : known.get_object()) keys.emplace_back(key);
    // Goes down only into keys that both sides have. An unknown key is therefore told once,
    // without a further message for each key inside it.
    for (const auto& [key, value] : document.get_object())
      if (const json::value* same = known.get_object().if_contains(key))
        CheckKeys(value, *same, tell);
      else
        tell("nothing is called \"" + std::string(key) + "\" here" + DidYouMean(std::string(key), keys));
  }
  // Elements are paired by their place, so `known` has to keep the order of the document. What one
  // list has beyond the other is ignored.
  if (document.is_array() && known.is_array())
    for (size_t i = 0; i < std::min(document.get_array().size(), known.get_array().size()); ++i)
      CheckKeys(document.at(i), known.at(i), tell);
}

// As poses name it.
std::string GroupOf(const SceneObject& part) {
  // The order decides: a part with both components goes by its ZRChangeParts. Without either, the
  // parent's name is the group, and an object without a parent has an empty one.
  if (const Ref<ZRChangeParts> swapped = part.Get<ZRChangeParts>()) return swapped->_group_name;
  if (const Ref<ZRTransformParts> arrangement = part.Get<ZRTransformParts>()) return arrangement->_group_name;
  return part.Parent() ? part.Parent()->Name() : "";
}

// Twelve bytes for the whole file (mark, version, length) and eight for the first chunk (its
// length and kind).
constexpr size_t HEADER = 20;  // of a binary glTF, before its document

// Copies the bytes because `place` need not be aligned for a number. The caller has to make sure
// that four bytes lie there; nothing is checked here.
uint32_t NumberAt(const std::string& bytes, size_t place) {
  uint32_t number = 0;
  std::memcpy(&number, bytes.data() + place, sizeof(number));
  return number;
}

// A picture or buffer without a uri has its bytes in the .glb, and a data: uri carries them
// itself. A uri that isn't a string throws, which WhyNoModel turns into its message about damage.
bool IsOutside(const json::value& part) {
  const json::value* uri = part.as_object().if_contains("uri");
  return uri != nullptr && !std::string_view(uri->as_string()).starts_with("data:");
}

// A missing key, a value that is no string and a record that is no object all give an empty
// string, so callers can't tell them apart.
std::string Text(const json::value& record, const char* key) {
  const json::value* text = record.is_object() ? record.as_object().if_contains(key) : nullptr;
  return text != nullptr && text->is_string() ? std::string(text->as_string()) : "";
}

// The length of the document stands at byte 12, in front of its kind. Bytes shorter than the
// header, or a text that is no JSON, end in an exception.
json::value DocumentOf(const std::string& glb) {
  return ParseJson(glb.substr(HEADER, NumberAt(glb, 12)));
}

// The paths of all objects below a model's top.
std::vector<std::string> ObjectsIn(const std::string& glb) {
  const json::value document = DocumentOf(glb);
  const json::array& nodes = document.at("nodes").as_array();
  std::vector<std::string> paths;
  // A lambda can't call itself by name, so it is handed to itself as `self`. A child named Hip
  // below Root gives "Root" and then "Root/Hip". A number outside the nodes throws.
  const auto add = [&](const auto& self, const json::array& numbers, const std::string& path) -> void {
    for (const json::value& number : numbers) {
      const json::value& node = nodes.at(number.to_number<size_t>());
      const std::string own = path + Text(node, "name");
      paths.push_back(own);
      self(self, ListIn(node, "children"), own + "/");
    }
  };
  // Only the first scene is listed.
  add(add, ListIn(document.at("scenes").at(0), "nodes"), "");
  return paths;
}

}  // namespace

// The order matters: the mark and the length are checked before the document is parsed, so that a
// wrong or cut file gets a better message than that it is damaged. That one is left for whatever
// throws later on.
std::string WhyNoModel(const std::string& glb) try {
  if (!glb.starts_with("glTF")) return "it is no binary glTF: export the model as .glb";
  // Byte 8 holds the length of the whole file. The first test keeps it from being read when it may
  // not be there; the message then names the 20 bytes of the header instead. A file that promises
  // 5000 bytes and has 3200 is cut short, while surplus bytes pass.
  if (glb.size() < HEADER || glb.size() < NumberAt(glb, 8))
    return "it is cut short: of its " + std::to_string(glb.size() < HEADER ? HEADER : NumberAt(glb, 8)) +
           " bytes there are " + std::to_string(glb.size()) + ". Export or copy it again";
  const json::value document = DocumentOf(glb);
  for (const json::value& extension : ListIn(document, "extensionsRequired"))
    if (extension == "KHR_draco_mesh_compression" || extension == "EXT_meshopt_compression")
      return "its meshes are compressed, which the app doesn't read: export without compression";
  for (const json::value& image : ListIn(document, "images"))
    if (IsOutside(image))
      return "its picture " + Text(image, "uri") +
             " lies outside the file: export with the pictures inside, as one .glb";
  for (const json::value& buffer : ListIn(document, "buffers"))
    if (IsOutside(buffer)) return "its meshes lie outside, in " + Text(buffer, "uri") + ": export one .glb";
  // One scene with objects is enough, whichever it is.
  const bool has_objects = std::ranges::any_of(
      ListIn(document, "scenes"), [](const json::value& scene) { return !ListIn(scene, "nodes").empty(); });
  if (!has_objects) return "its scene is empty: was something selected when it was exported?";
  if (ListIn(document, "meshes").empty()) return "there is nothing to see in it: it has no mesh";
  return "";
} catch (const std::exception&) {
  return "it is damaged: export it again";
}

std::string WhyNoPicture(const std::string& glb) {
  const json::value document = DocumentOf(glb);
  // With a document of 1000 bytes this is 20 + 1000 + 8 = 1028. Offsets of buffer views count from
  // there.
  const size_t pixels = HEADER + NumberAt(glb, 12) + 8;  // behind the header of the part that has them
  // A missing number counts as 0, which is what glTF means by a view without a byteOffset.
  const auto number = [](const json::value& record, const char* key) {
    const json::value* value = record.as_object().if_contains(key);
    return value == nullptr ? 0 : value->to_number<size_t>();
  };
  const json::array& images = ListIn(document, "images");
  for (size_t i = 0; i < images.size(); ++i) {
    // Such a picture has its bytes in a data: uri, and isn't tried here.
    if (!images[i].as_object().contains("bufferView")) continue;
    const json::value& view = ListIn(document, "bufferViews").at(number(images[i], "bufferView"));
    // The bytes are cut out inside the try too: an offset behind the end of the file makes substr
    // throw, and is then told as a fault of this picture. The decoded picture is thrown away, as
    // only success counts.
    try {
      Texture::Decode(
          std::string_view(glb).substr(pixels + number(view, "byteOffset"), number(view, "byteLength")));
    } catch (const std::exception& error) {
      const std::string name = Text(images[i], "name");
      // Pictures without a name are counted from 1.
      return "its picture " + (name.empty() ? std::to_string(i + 1) : name) + " can't be read (" +
             error.what() + "): save it anew as PNG or JPEG, and export again";
    }
  }
  return "";
}

std::string DidYouMean(const std::string& name, const std::vector<std::string>& known) {
  // Among equally close names the first in the list wins.
  const auto closest = std::ranges::min_element(
      known, {}, [&name](const std::string& other) { return Distance(name, other); });
  // Longer names may differ more: 3 letters allow a distance of 1, 8 letters one of 3. An empty
  // list gives end(), which has to be ruled out before it is dereferenced.
  const bool is_close = closest != known.end() && Distance(name, *closest) <= 1 + name.size() / 4;
  return is_close ? ": did you mean " + *closest + "?" : "";
}

// Adds help to a fault worded elsewhere. It finds its place by the exact words of the two texts
// below, so a fault with other wording comes back unchanged. The .glb is parsed only for a missing
// object, and has to be readable then.
std::string Explained(std::string fault, const std::string& glb) {
  constexpr std::string_view UNNAMED = "that class";
  constexpr std::string_view NO_OBJECT = "there is no object \"";
  if (const size_t place = fault.find(NO_OBJECT); place != fault.npos) {
    // The name runs up to the next quotation mark, and is compared with the whole paths of the
    // objects.
    const size_t name = place + NO_OBJECT.size();
    return fault + DidYouMean(fault.substr(name, fault.find('"', name) - name), ObjectsIn(glb));
  }
  const std::pair<std::string_view, std::string_view> classes[] = {
      {"_zr_parts_group_list", "ZRExPartsGroup"},
      {"_zr_parts_joint_list", "ZRPartsJoint"},
      {"_zr_parts_list", "ZRParts"},
      {"_can_zr_parts_joint_point_list", "ZRPartsJointPoint"},
      {"_zr_change_parts_list", "ZRChangeParts"},
      {"_zr_transform_parts", "ZRTransformParts"},
      {"_zr_bg_light_element_list", "ZRBGLightElement"}};
  const size_t unnamed = fault.find(UNNAMED);
  if (unnamed == fault.npos) return fault;
  // The first field that occurs in the fault decides: with _zr_parts_list in it, "that class"
  // becomes "the class ZRParts". Without a field from the table the fault stays as it was.
  for (const auto& [field, name] : classes)
    if (fault.find(field) != fault.npos)
      return fault.replace(unnamed, UNNAMED.size(), "the class " + std::string(name));
  return fault;
}

void CheckPackage(SceneObject& model, const PackageNeeds& needs, const Tell& tell,
                  const Tell& tell_of_document) {
  using Type = ZRPackage::ZR_TYPE;
  const bool is_background = needs.type == Type::BG;
  const Bounds box = SeenOf(model);
  CheckSize(box, is_background ? LARGEST_BACKGROUND : LARGEST_THING, tell);
  CheckWeight(model, tell);
  // The sign is turned to tell a depth: a lowest point at -0.5 is told as 0.50 m, while -0.02 is
  // within the allowance. Backgrounds may reach down as far as they like.
  if (!is_background && box.Min().y < LOWEST)
    tell("it reaches " + Metres(-box.Min().y) + " below the floor: its lowest point belongs at height 0");
  if (needs.type == Type::ZR) CheckFigure(model, tell, tell_of_document);
  CheckPutOn(model, tell_of_document);
  CheckHinges(model, tell_of_document);
  if (needs.type == Type::OBJ && needs.sub_type == ZRPackage::ZR_TYPE_SUB::NONE &&
      !model.GetAllBelow<Light>(true).empty())
    tell("users can't change its light: its zr_type_sub in m_zr_package has to be 1");
  // The lists belong to the ZRObj, so without one only its absence can be told.
  if (const Ref<ZRObj> parts = model.Get<ZRObj>()) {
    CheckListed(model, parts->_zr_change_parts_list, "_zr_change_parts_list", tell_of_document);
    CheckListed(model, parts->_zr_parts_group_list, "_zr_parts_group_list", tell_of_document);
  } else {
    tell_of_document("its top object has no ZRObj");
  }
  for (const std::string& part : needs.parts)
    if (!Util::GetFindGameObj_ChildAll(model, part)) tell("it has no part " + part);

  // From here on everything is about backgrounds.
  if (!is_background) return;
  if (!model.Get<Collider>()) tell_of_document("its top object has no collider to put things on");
  const Ref<ZRBGInfo> info = model.Get<ZRBGInfo>();
  if (!info) return tell_of_document("its top object has no ZRBGInfo");
  // Presets count from 0: with three of them, 0 to 2 exist and a need for 3 is told. The second
  // loop looks the other way, for presets that no need names.
  const int lights = static_cast<int>(info->_zr_bg_light_element_list.size());
  for (const int light : needs.lights)
    if (light >= lights) tell("it has no light preset " + std::to_string(light));
  for (int light = 0; light < lights; ++light)
    if (std::ranges::find(needs.lights, light) == needs.lights.end())
      tell("its light preset " + std::to_string(light) +
           " has no row in m_zr_bg_light: nobody can choose it");
}

void CheckPose(SceneObject& model, const json::value& pose, const Tell& tell) {
  // Reading the pose into its class and writing it out again leaves only keys that the class
  // knows, which is what CheckKeys compares with.
  CheckKeys(pose, ParseJson(ToJson(FromJson<ZRPose::MODEL>(pose))), tell);
  std::vector<std::string> missing;
  for (const json::value& element : ListIn(pose, "zr_pose_element_list")) {
    const std::string path = Text(element, "obj_path");
    // The comparison gives 1 or 0, so exactly one leading slash is dropped: "/Root/Hip" is looked
    // up as "Root/Hip".
    if (!model.Find(path.substr(path.starts_with('/')))) missing.push_back(path);
  }
  // Walks the whole model, and is therefore called only once something is missing.
  const auto did_you_mean = [&model](const std::string& path) {
    std::vector<std::string> paths;
    AddPathsBelow(model, "", paths);
    return DidYouMean(path, paths);
  };
  // A wrong skeleton would miss nearly every bone, so only the first is named: five missing ones
  // give its path and "(and 4 more)".
  if (!missing.empty())
    tell("there is no bone " + missing[0] +
         (missing.size() > 1 ? " (and " + std::to_string(missing.size() - 1) + " more)" : "") +
         did_you_mean(missing[0]));
  for (const json::value& part : ListIn(pose, "zr_parts_joint_list")) {
    // Only this kind of joint is held by a point of the model; others need none.
    if (Text(part, "joint_type") != "PARENT_CONSTRAINT") continue;
    const json::value* held = part.as_object().if_contains("parent_component_model");
    const std::string point = held == nullptr ? "" : Text(*held, "parent_obj_path");
    if (point.empty() || !Util::GetFindGameObj(model, point))
      tell(Text(part, "parts_name") + " hangs on nothing: there is no point " + point + did_you_mean(point));
  }
  // For each list of a pose, the keys that hold a part's name and its group. They have to be
  // spelled as the pose spells them: Text gives an empty string for a key that isn't there, and
  // the checks below pass over empty ones.
  constexpr struct {
    const char *list, *name, *group;
  } PARTS[] = {{"zr_parts_joint_list", "parts_name", "zr_ex_parts_gorup_name"},
               {"zr_change_parts_list", "name", "group_name"},
               {"zr_transform_parts_sp_model_list", "active_obj_name", "group_name"}};
  for (const auto& [list, name, group] : PARTS)
    for (const json::value& entry : ListIn(pose, list)) {
      // An entry without a name is no fault. One without a group only needs its part to exist;
      // otherwise the group has to be the one that GroupOf finds.
      const std::string part = Text(entry, name), told_group = Text(entry, group);
      if (part.empty()) continue;
      const Ref<SceneObject> object = Util::GetFindGameObj_ChildAll(model, part);
      if (!object)
        tell("there is no part " + part);
      else if (!told_group.empty() && told_group != GroupOf(*object))
        tell("the part " + part + " belongs to the group " + GroupOf(*object) + ", not to " + told_group);
    }
}

void CheckRoomPart(SceneObject& model, const MGalleryObjModel& row, const Tell& tell) {
  using Type = GalleryParam::GalleryObjType;
  const Bounds seen = SeenOf(model);
  CheckSize(seen, LARGEST_IN_ROOM, tell);
  CheckWeight(model, tell);
  // Gives null both for a missing object and for one without a collider, so the messages below
  // cover both cases.
  const auto collider = [&](const char* path) {
    const Ref<SceneObject> object = model.Find(path);
    return object ? object->Get<Collider>() : nullptr;
  };
  const Type type = row.gallery_obj_type;
  if (type == Type::Item) {
    // The box is compared with the seen size along each axis, and one that is too short is enough.
    // For something 2 m wide it needs 2 * 0.5 - 0.01 = 0.99 m. The subtraction lets flat things
    // pass: at 0.02 m thick, nothing is asked of the box.
    const Ref<Collider> box = collider("Collider/BoundingBox");
    if (!box)
      tell("it can't be placed: Collider/BoundingBox has no BoxCollider");
    else if (const Vec3 size = box->WorldBounds().Size();
             glm::any(glm::lessThan(size, seen.Size() * SMALL_BOX - SMALLEST)))
      tell("it will stand in walls and other things: Collider/BoundingBox is much smaller than what is seen");
    if (row.IsInfoParam({"WORKS_FRAME"}) && !Util::GetFindGameObj_ChildAll(model, "Decal_Image"))
      tell("it can show no photo: it has no object Decal_Image");
  }
  // Other types of room parts are only checked for size and weight.
  if ((type == Type::Item || type == Type::Wall || type == Type::Floor) && !collider("Collider/BoundingMesh"))
    tell("things will pass through it: Collider/BoundingMesh has no collider");
  if (type == Type::Floor && !collider("Collider/LayoutArea"))
    tell("nothing can stand on it: Collider/LayoutArea has no BoxCollider");
}

}  // namespace builder

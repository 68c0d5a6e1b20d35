/*
 * Takes a figure's bones and parts into a pose, puts the bones back or blends them between two
 * poses, and carries poses to and from saved documents. The three lists of PartsOfPose give part
 * names, and these feed cost, missing parts and ids. Saving turns a pose into a MODEL and writes
 * that; loading parses a MODEL first and then builds a pose from it. Bones are matched by path,
 * with the place in the list as a first guess. ApplyPose and MotionPose leave the parts alone.
 */
#include "src/figure/ZRPose.h"

#include "engine/graphics/Texture.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

// ---- Parts ------------------------------------------------------------------------------------

std::vector<std::string> PartsOfPose::GetUseAllPartsNameList() const {
  // The order is fixed: swapped parts, then joints, then arrangements. Names A, B with B and C
  // from the other two lists give A, B, B, C; the repeat goes on to cost, missing parts and ids.
  std::vector<std::string> names = GetUseChangePartsNameList();
  for (const auto& more : {GetUseExPartsGroupNameList(), GetUseTranseformPartsNameList()})
    names.insert(names.end(), more.begin(), more.end());
  return names;
}

std::vector<std::string> PartsOfPose::GetUseChangePartsNameList() const {
  std::vector<std::string> names;
  for (const ZRChangeParts::MODEL& parts : zr_change_parts_list)
    if (parts.is_active) names.push_back(parts.name);
  return names;
}

// Gives the name of the joint's group, not of the part, so two joints in use from one group yield
// that name twice.
std::vector<std::string> PartsOfPose::GetUseExPartsGroupNameList() const {
  std::vector<std::string> names;
  for (const ZRPartsJoint::MODEL& joint : zr_parts_joint_list)
    if (joint.joint_type != ZRPartsJoint::JointType::NOT_USE) names.push_back(joint.zr_ex_parts_gorup_name);
  return names;
}

// An empty name stands for a group in which no arrangement holds, so it is passed over.
std::vector<std::string> PartsOfPose::GetUseTranseformPartsNameList() const {
  std::vector<std::string> names;
  for (const ZRTransformParts::SNAPSHOT_MODEL& parts : zr_transform_parts_sp_model_list)
    if (!parts.active_obj_name.empty()) names.push_back(parts.active_obj_name);
  return names;
}

int PartsOfPose::GetCost(int package_id) const {
  return GetCostWithParts(package_id, GetUseAllPartsNameList());
}

// GetMissingParts does the search; the callback writes a log line with package and part name and
// adds nothing to the result.
std::vector<MissingZRObjData> PartsOfPose::CheckMissingParts(int package_id) const {
  return GetMissingParts(package_id, GetUseAllPartsNameList(), [&](const std::string& parts_name) {
    VekDbg::LogErrorFormat("CheckMissingParts:該当なし:zr_package_id={0} parts_name={1}",
                           {std::to_string(package_id), parts_name});
  });
}

// A name without a row in this package is dropped, so there may be fewer ids than names. Repeats
// stay: 7, 3, 7 comes out as 3, 7, 7.
std::vector<int> PartsOfPose::GetZRpartsIdList(int package_id) const {
  const auto& table = MDataMgr::Instance().GetMZRPartsModelMgr();
  std::vector<int> ids;
  for (const std::string& parts_name : GetUseAllPartsNameList())
    if (const auto row = table.GetFindData_byName(package_id, parts_name)) ids.push_back(row->zr_parts_idx);
  std::ranges::sort(ids);
  return ids;
}

// Each list is compared place by place, so the same entries in another order count as different.
bool PartsOfPose::IsValEqual(const PartsOfPose& other) const {
  return AreValEqual(zr_parts_joint_list, other.zr_parts_joint_list) &&
         AreValEqual(zr_change_parts_list, other.zr_change_parts_list) &&
         AreValEqual(zr_transform_parts_sp_model_list, other.zr_transform_parts_sp_model_list);
}

// ---- Taking a pose ----------------------------------------------------------------------------

namespace {

// Appends and never clears, so it can be called once for each group on the same pose.
void TakeJoints(ZRObj& figure, const std::vector<Ref<ZRPartsJoint>>& joints, PartsOfPose& parts) {
  for (const Ref<ZRPartsJoint>& joint : joints)
    if (joint) parts.zr_parts_joint_list.push_back(joint->CreateModel(figure));
}

void TakeChangeParts(const ZRObj& figure, PartsOfPose& parts) {
  for (const Ref<ZRChangeParts>& entry : figure._zr_change_parts_list)
    if (entry) parts.zr_change_parts_list.push_back(entry->CreateModel());
}

// What GetZRPartsJoint returns is added unchecked; TakeJoints passes over empty entries.
std::vector<Ref<ZRPartsJoint>> JointsOfGroup(const ZRExPartsGroup& group) {
  std::vector<Ref<ZRPartsJoint>> joints;
  for (const Ref<ZRParts>& parts : group._zr_parts_list)
    if (parts) joints.push_back(parts->GetZRPartsJoint());
  return joints;
}

}  // namespace

// The pose isn't marked as a preset, and it has no picture name until Save sets one.
ZRPose::Ptr ZRPose::CreatePose_fromZRObj(ZRObj& figure, const std::string& name, int slot_num) {
  const auto pose = std::make_shared<ZRPose>();
  pose->_name = name;
  pose->_slot_num = slot_num;
  pose->_zr_pose_element_list = figure.CreateBodyPoseElementList();
  TakeJoints(figure, figure._zr_parts_joint_list, pose->_parts);
  TakeChangeParts(figure, pose->_parts);
  pose->_parts.zr_transform_parts_sp_model_list = ZRTransformParts::CreateSnapshotModel(figure);
  return pose;
}

// Name and slot keep their defaults, an empty name and -1. Joints are reached through the part
// groups, not through the figure's own joint list as in CreatePose_fromZRObj.
ZRPose::Ptr ZRPose::CreatePose_fromZRObj_Editor(ZRObj& figure) {
  const auto pose = std::make_shared<ZRPose>();
  pose->_is_preset_pose = true;
  if (figure._bone_root)
    for (Component* component : figure._bone_root->GetAllBelow<Component>(true)) {
      SceneObject& bone = component->Owner();
      // The walk goes over components, so an object turns up once for each one it has. Counting it
      // at its first component alone keeps a bone with three components from being added three
      // times.
      const bool is_first = bone.Get<Component>() == component;
      if (is_first && (bone.Get<ZRBoneObj>() || bone.Get<ZRParts>()))
        pose->_zr_pose_element_list.push_back(
            ZRPoseElement::CreateZRPoseElement(bone, figure.GetObjLocalPath(bone)));
    }
  for (const Ref<ZRExPartsGroup>& group : figure._zr_parts_group_list)
    if (group) TakeJoints(figure, JointsOfGroup(*group), pose->_parts);
  TakeChangeParts(figure, pose->_parts);
  pose->_parts.zr_transform_parts_sp_model_list = ZRTransformParts::CreateSnapshotModel(figure);
  return pose;
}

// A group name that the figure doesn't know is skipped, and one given twice adds its joints twice.
// The bone list stays empty, so ApplyPose with such a pose moves nothing.
std::shared_ptr<ZRPose_Funnel> ZRPose_Funnel::CreatePoseFunnel_fromZRObj_Editor(
    ZRObj& figure, const std::vector<std::string>& group_names) {
  const auto pose = std::make_shared<ZRPose_Funnel>();
  pose->_is_preset_pose = true;
  for (const std::string& name : group_names)
    if (const Ref<ZRExPartsGroup> group = figure.GetFindZRPartsGroup(name))
      TakeJoints(figure, JointsOfGroup(*group), pose->_parts);
  pose->_parts.zr_transform_parts_sp_model_list = ZRTransformParts::CreateSnapshotModel(figure);
  return pose;
}

// ---- Applying it ------------------------------------------------------------------------------

void ZRPose::ApplyPose(const ZRObj& figure) const {
  // A bone that the figure can't find is skipped and the rest are still set, so a pose may come
  // from a figure with other bones.
  for (size_t i = 0; i < _zr_pose_element_list.size(); ++i)
    if (const Ref<SceneObject> bone = figure.GetFindPoseObj(_zr_pose_element_list[i]._obj_path, i))
      _zr_pose_element_list[i].Apply(*bone);
}

// Walks the bones of the first pose. A bone that either pose or the figure lacks stays where it
// is. With amount 0.25, a position going from 2 to 6 becomes 3.
void ZRPose::MotionPose(const ZRObj& figure, const ZRPose& from, const ZRPose& to, float amount) {
  for (size_t i = 0; i < from._zr_pose_element_list.size(); ++i) {
    const ZRPoseElement& start = from._zr_pose_element_list[i];
    const ZRPoseElement* end = to.GetFindPoseElement(start._obj_path, i);
    // The second pose is asked before the figure: without an end there is no bone either, so `end`
    // can't be null past the next check.
    const Ref<SceneObject> bone = end != nullptr ? figure.GetFindPoseObj(start._obj_path, i) : nullptr;
    if (!bone) continue;
    bone->SetLocalRotation(Lerp(start._rot, end->_rot, amount));
    bone->SetLocalPosition(Lerp(start._pos, end->_pos, amount));
  }
}

// Lists taken from like figures mostly agree in order, so one comparison at `order` usually spares
// the search. Otherwise the first entry with this path wins. The pointer goes into the list and is
// good until the list changes.
const ZRPoseElement* ZRPose::GetFindPoseElement(std::string_view path, size_t order) const {
  if (order < _zr_pose_element_list.size() && _zr_pose_element_list[order]._obj_path == path)
    return &_zr_pose_element_list[order];
  const auto found = std::ranges::find(_zr_pose_element_list, path, &ZRPoseElement::_obj_path);
  return found == _zr_pose_element_list.end() ? nullptr : &*found;
}

// Matched by part name, first entry first; null when the pose has no such part. The pointer lasts
// as long as the list is unchanged.
const ZRPartsJoint::MODEL* ZRPose::GetZRPartsJoint(const ZRParts& part) const {
  const auto found =
      std::ranges::find(_parts.zr_parts_joint_list, part.GetName(), &ZRPartsJoint::MODEL::parts_name);
  return found == _parts.zr_parts_joint_list.end() ? nullptr : &*found;
}

// Bones are paired by their place in the list and their paths aren't compared, so both poses
// should list their bones in the same order.
bool ZRPose::IsValEqual(const ZRPose& other) const {
  return AreValEqual(_zr_pose_element_list, other._zr_pose_element_list) &&
         AreValEqual(_parts.zr_parts_joint_list, other._parts.zr_parts_joint_list) &&
         AreValEqual(_parts.zr_change_parts_list, other._parts.zr_change_parts_list);
}

// ---- Documents --------------------------------------------------------------------------------

std::string ZRPose::s_GetUniqueName(bool is_preset, const std::string& name, int slot_num) {
  // A preset "Stand" in no slot becomes "_is_preset:1_Stand_-1"; a user's "Stand" in slot 2
  // becomes "_is_preset:0_Stand_2".
  return "_is_preset:" + std::string(is_preset ? "1" : "0") + "_" + name + "_" + std::to_string(slot_num);
}

bool ZRPose::Save(const std::string& file_path) {
  // Set before CreateModel, so that the document written below already names its picture: "a.json"
  // gives "a.jpg". The picture itself isn't written here, and the name stays set even when writing
  // fails.
  _img_file = boost::replace_all_copy(VekPath::GetFileName(file_path), ".json", ".jpg");
  VekDbg::Log("PoseSave:" + file_path);
  return WriteDocument(CreateModel(), file_path);
}

// Copies the pose and empties the copy through the overload below, so this pose keeps its data.
ZRPose::MODEL ZRPose::CreateModel() const& {
  return ZRPose(*this).CreateModel();
}

// Moves names and lists out instead of copying them, so the pose is not to be used for them
// afterwards.
ZRPose::MODEL ZRPose::CreateModel() && {
  MODEL model;
  // The cast picks the base part of the model, so one assignment moves all three part lists and
  // leaves the other fields alone.
  static_cast<PartsOfPose&>(model) = std::move(_parts);
  model.name = std::move(_name);
  model.zr_pose_element_list.reserve(_zr_pose_element_list.size());
  for (ZRPoseElement& element : _zr_pose_element_list)
    model.zr_pose_element_list.push_back(std::move(element).CreateModel());
  model.img_file = std::move(_img_file);
  model.slot_num = _slot_num;
  return model;
}

ZRPose::Ptr ZRPose::CreateLoad_fromFile(const std::string& file_path) {
  const auto model = ReadSavedRecord<MODEL>(file_path);
  return model ? model->toZRPose() : nullptr;
}

ZRPose::Ptr ZRPose::CreateLoad_fromJson(const std::string& text) {
  const ModelPtr model = MODEL::Create_fromJsonStr(text);
  return model ? model->toZRPose() : nullptr;
}

// The text has the same form as that of any pose; bones it happens to hold are taken over too.
std::shared_ptr<ZRPose_Funnel> ZRPose_Funnel::CreateLoadFunnel_fromJson(const std::string& text) {
  const ModelPtr model = MODEL::Create_fromJsonStr(text);
  return model ? model->toZRPose_Funnel() : nullptr;
}

// The asset is looked up by the pose's name, so `_name` must be set first.
void ZRPose::LoadImage(ABMgr::Handle& handle) {
  _img = handle.LoadAsset<Texture>(_name);
}

ZRPose::ModelPtr ZRPose::MODEL::Create_fromJsonStr(const std::string& text) {
  return ParseSavedRecord<MODEL>(text, "A pose");
}

namespace {

// One body serves both kinds, as ZRPose_Funnel adds no fields of its own. The model is copied
// from, not emptied, so one document can give several independent poses.
template <class Pose>
std::shared_ptr<Pose> ToPose(const ZRPose::MODEL& model) {
  const auto pose = std::make_shared<Pose>();
  pose->_name = model.name;
  pose->_is_preset_pose = model.is_preset_pose;
  pose->_slot_num = model.slot_num;
  // Takes the base part of the model, which is the three part lists.
  pose->_parts = model;
  pose->_zr_pose_element_list.reserve(model.zr_pose_element_list.size());
  for (const ZRPoseElement::MODEL& element : model.zr_pose_element_list)
    pose->_zr_pose_element_list.push_back(element.toZRPoseElement());
  return pose;
}

}  // namespace

ZRPose::Ptr ZRPose::MODEL::toZRPose() const {
  return ToPose<ZRPose>(*this);
}

std::shared_ptr<ZRPose_Funnel> ZRPose::MODEL::toZRPose_Funnel() const {
  return ToPose<ZRPose_Funnel>(*this);
}

// The base has to be named in the second call: this method hides that of PartsOfPose, and a plain
// IsValEqual(other) would call itself without end. Unlike ZRPose::IsValEqual, this counts
// arrangements.
bool ZRPose::MODEL::IsValEqual(const MODEL& other) const {
  return AreValEqual(zr_pose_element_list, other.zr_pose_element_list) && PartsOfPose::IsValEqual(other);
}

}  // namespace tovrik

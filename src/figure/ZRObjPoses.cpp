// How a figure takes poses, and what it uses for them.
#include "src/content/MDataMgr.h"
#include "src/core/AppRoot.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilFile.h"
#include "src/figure/ZRBoneObj.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

// ---- Finding poses ----------------------------------------------------------------------------

const ZRObj::PoseList& ZRObj::GetZRPoseList_Preset() const {
  // Lets a figure without a package still return a reference; being static, it outlives the call.
  static const PoseList none;
  return _zr_package ? _zr_package->_zr_pose_list : none;
}

// Gives a copy, presets first and the user's after them, so changing it leaves both lists alone.
ZRObj::PoseList ZRObj::GetZRPoseList_All() const {
  PoseList poses = GetZRPoseList_Preset();
  poses.insert(poses.end(), _user_zr_pose_list.begin(), _user_zr_pose_list.end());
  return poses;
}

ZRPose::Ptr ZRObj::GetZRPose_Preset(const std::string& name) const {
  const auto found = std::ranges::find(GetZRPoseList_Preset(), name, &ZRPose::_name);
  return found == GetZRPoseList_Preset().end() ? nullptr : *found;
}

// Searches the user's list alone. Presets carry slot -1 and are not found here.
ZRPose::Ptr ZRObj::GetUserZRPose_bySlotNum(int slot_num) const {
  const auto found = std::ranges::find(_user_zr_pose_list, slot_num, &ZRPose::_slot_num);
  return found == _user_zr_pose_list.end() ? nullptr : *found;
}

// The user's poses are searched first, so one of them hides a preset of the same name;
// GetZRPose_Preset still reaches that preset.
ZRPose::Ptr ZRObj::GetFindZRPose(const std::string& name) const {
  for (const PoseList* poses : {&_user_zr_pose_list, &GetZRPoseList_Preset()})
    for (const ZRPose::Ptr& pose : *poses)
      if (pose->_name == name || pose->GetUniqueName() == name) return pose;
  return nullptr;
}

std::string ZRObj::GetZRPoseDirPath_User(const std::string& zr_name) {
  return VekPath::GetDataPath("ZR_Data/" + zr_name);
}

// For zr_name "abc" and slot 3 this ends in ZR_Data/abc/pose_slot_3.json. One slot has one path,
// so saving to it again aims at the same file.
std::string ZRObj::s_GetZRPosePath_User(const std::string& zr_name, int slot_num) {
  return GetZRPoseDirPath_User(zr_name) + "/pose_slot_" + std::to_string(slot_num) + ".json";
}

std::string ZRObj::GetZRBGThumbnailPath() const {
  return VekPath::GetDataPath("ZR_Data/Img/" + GetZRName() + ".jpg");
}

void ZRObj::LoadPoseAll_User() {
  _user_zr_pose_list = s_LoadPoseAll_User(GetZRName());
}

ZRObj::PoseList ZRObj::s_LoadPoseAll_User(const std::string& zr_name) {
  PoseList poses;
  const std::string folder = GetZRPoseDirPath_User(zr_name);
  // Takes files by their ending and not by slot, so any name that ends in .json is read. One that
  // fails to load is logged and left out, and the rest still load.
  for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*\\.json$")) {
    const std::string path = folder + "/" + file;
    if (const ZRPose::Ptr pose = ZRPose::CreateLoad_fromFile(path))
      poses.push_back(pose);
    else
      VekDbg::LogError("User ZRPose Not Found:" + path);
  }
  return poses;
}

ZRPose::Ptr ZRObj::CreateZRPose(const std::string& name, int slot_num) {
  return ZRPose::CreatePose_fromZRObj(*this, name, slot_num);
}

// Writes the file without touching _user_zr_pose_list; LoadPoseAll_User reads it in.
bool ZRObj::SaveZRPose_User2(const std::string& name, int slot_num) {
  return CreateZRPose(name, slot_num)->Save(GetZRPosePath_User(slot_num));
}

// ---- Taking them ------------------------------------------------------------------------------

void ZRObj::SetZRPose(const ZRPose::Ptr& pose, bool is_use_check) {
  // The collider is fitted last, as its bounds depend on the bones and parts that the pose has
  // just set.
  SetPose(pose, is_use_check);
  UpdateBoundsBoxCollider();
}

void ZRObj::SetZRPose(const std::string& name) {
  if (const ZRPose::Ptr pose = GetFindZRPose(name))
    SetZRPose(pose, true);
  else
    VekDbg::LogError("NotFoundPose:" + name);
}

// Goes straight to SetPose, so the bounds box collider stays as it was.
void ZRObj::SetPoseFunnel(const std::shared_ptr<ZRPose_Funnel>& pose, bool is_use_check) {
  SetPose(pose, is_use_check);
}

// The pose must not be null. Raising _pose_changes makes a running StartLoadChangePoseMotion stop
// at its next frame instead of moving the bones away from this pose.
void ZRObj::SetPose(const ZRPose::Ptr& pose, bool is_use_check) {
  SetupApplyPoseParts(*pose, is_use_check);
  _now_zr_pose = pose;
  _coming_pose = nullptr;
  ++_pose_changes;
}

void ZRObj::FinishPoseMotion() {
  // Held in a local, because SetPose clears _coming_pose while it still works with a reference to
  // the pose it was given.
  if (const ZRPose::Ptr pose = _coming_pose) SetZRPose(pose, true);
}

// Blends from a snapshot of the figure to the target, one step a frame. Joints and swapped parts
// wait until the blend is over, when SetupApplyPoseParts puts them on.
Task ZRObj::StartLoadChangePoseMotion(ZRPose::Ptr target, float seconds, Action end_action) {
  const Ref<ZRObj> self = *this;
  // Takes a new number, which also ends an earlier motion. If that one holds 5 and this one makes
  // it 6, the earlier one sees the difference after its next wait and returns.
  const int change = ++_pose_changes;
  _coming_pose = target;
  // The start is taken from the figure as it stands, not from _now_zr_pose, so a motion begun
  // halfway through another does not jump.
  const ZRPose::Ptr start = CreateZRPose(_now_zr_pose ? _now_zr_pose->_name : "", -1);
  const double start_time = Time::Now();
  // Where frames are slow it ends early rather than late.
  const float frame_limit = seconds * static_cast<float>(AppRoot::GetFPS()) * 2;
  // With 0.5 seconds at 60 FPS the limit is 60 passes, and usually the clock ends the loop first.
  // With 0 seconds the limit is 0, so the division below is never reached and the target is set at
  // once.
  for (int frame = 0; static_cast<float>(frame) < frame_limit; ++frame) {
    const float amount = static_cast<float>(Time::Now() - start_time) / seconds;
    if (amount >= 1) break;
    ZRPose::MotionPose(*this, *start, *target, amount);
    co_await NextFrame{};
    // The figure may be gone after the wait, so self is tested before the member is read. The end
    // action runs here as well, so it does not tell that the target was reached.
    if (!self || _pose_changes != change) {
      Run(end_action);
      co_return;
    }
  }
  // The loop leaves before it draws an amount of 1, so the exact end is set here.
  ZRPose::MotionPose(*this, *start, *target, 1);
  _now_zr_pose = target;
  _coming_pose = nullptr;
  SetupApplyPoseParts(*target, true);
  UpdateBoundsBoxCollider();
  Run(end_action);
}

// ---- Parts of a pose --------------------------------------------------------------------------

MZRPartsModelMgr::RowPtr ZRObj::GetPartsRow(const std::string& parts_name) const {
  // Rows are looked up by package id and name together, so without a package there are none.
  if (!_zr_package) return nullptr;
  return MDataMgr::Instance().GetMZRPartsModelMgr().GetFindData_byName(_zr_package->GetId(), parts_name);
}

namespace {

// The part's row, or none and a line in the log.
MZRPartsModelMgr::RowPtr Expected(MZRPartsModelMgr::RowPtr row, const std::string& parts_name,
                                  const ZRObj& figure) {
  // Hands the row through unchanged, so a lookup can be wrapped in place; the caller still has to
  // test for null.
  if (!row)
    VekDbg::LogFormat("excel data not found parts_name={0},package_id={1}",
                      {parts_name, figure._zr_package ? std::to_string(figure._zr_package->GetId()) : ""});
  return row;
}

}  // namespace

// The order is arrangements, bones, joints, swapped parts, then defaults for groups whose
// arrangement is not owned. The flag is_use_check governs joints and swapped parts only;
// arrangements are checked for ownership regardless.
void ZRObj::SetupApplyPoseParts(const ZRPose& pose, bool is_use_check) {
  const std::vector<std::string> missing_groups = ApplyTransformParts(pose._parts);
  // Bones come after their arrangements: the user may have turned them since.
  pose.ApplyPose(*this);
  ApplyJoints(pose._parts, is_use_check);
  ApplyChangeParts(pose._parts, is_use_check);
  // Of several default arrangements the last is taken.
  for (const std::string& group : missing_groups)
    for (const Ref<ZRTransformParts>& candidate : GetFindZRTransformPartsList_fromGroupName(group)) {
      // Where no candidate is both default and owned, the group keeps what it had, as
      // ApplyTransformParts did not switch it.
      const auto row = GetPartsRow(candidate->GetName());
      if (row && row->IsDefaultParts() && row->IsOwned()) SetUseTransformParts(group, candidate->GetName());
    }
}

void ZRObj::ApplyJoints(const PartsOfPose& parts, bool is_use_check) {
  std::vector<Ref<ZRPartsJoint>> joints;
  // An entry is pushed for every record, even an empty one, so that the same index fits both lists
  // in the loop below.
  for (const ZRPartsJoint::MODEL& record : parts.zr_parts_joint_list) joints.push_back(record.Apply(*this));
  if (!is_use_check) return;
  // Now that all hang where they belong, whatever hangs on a missing part goes with it.
  for (size_t i = 0; i < joints.size(); ++i) {
    const Ref<ZRPartsJoint>& joint = joints[i];
    const ZRPartsJoint::MODEL& record = parts.zr_parts_joint_list[i];
    // An earlier pass may already have taken this joint off along with its relations.
    if (!joint || !joint->IsUse()) continue;
    // A part in a group is owned under the group's name. One outside any group gets no row, so it
    // is logged and stays on.
    const Ref<ZRExPartsGroup> group = GetFindZRPartsGroup_fromPartsName(record.parts_name);
    const std::string owned_name = group ? group->GetName() : record.parts_name;
    const auto row = Expected(group ? GetPartsRow(owned_name) : nullptr, owned_name, *this);
    if (row && !row->IsOwned()) RemoveUseJoint_RelationAll(*joint->GetZRParts());
  }
}

void ZRObj::ApplyChangeParts(const PartsOfPose& parts, bool is_use_check) {
  std::vector<std::string> missing_groups;
  for (const ZRChangeParts::MODEL& record : parts.zr_change_parts_list) {
    record.Apply(*this);
    // A record that is not active puts nothing on, so there is nothing to own.
    if (!is_use_check || !record.is_active) continue;
    const auto row = Expected(GetPartsRow(record.name), record.name, *this);
    if (row && !row->IsOwned()) Util::AddList_NoDuplication(missing_groups, record.group_name);
  }
  for (const std::string& group : missing_groups)
    for (const Ref<ZRChangeParts>& candidate : GetFindZRChangePartsList_fromGroupName(group)) {
      // The first default that is owned ends the search, unlike the arrangements, where the last
      // one stays.
      const auto row = GetPartsRow(candidate->GetName());
      if (!row || !row->IsDefaultParts() || !row->IsOwned()) continue;
      SetUseChangeParts(group, candidate->GetName());
      break;
    }
}

// Whatever the pose is used for, only what the user owns. Gives the groups of the others.
std::vector<std::string> ZRObj::ApplyTransformParts(const PartsOfPose& parts) {
  std::vector<std::string> missing_groups;
  for (const ZRTransformParts::SNAPSHOT_MODEL& record : parts.zr_transform_parts_sp_model_list) {
    // Three ways out: without a row the group is logged and left alone, an owned arrangement is
    // switched on, and one not owned only notes its group, for which the caller seeks a default.
    const auto row = GetPartsRow(record.active_obj_name);
    if (!row)
      VekDbg::LogErrorFormat(
          "<color=red>excel data not found or Pose Data Not Found</color> parts_name={0},package_id={1}",
          {record.active_obj_name, _zr_package ? std::to_string(_zr_package->GetId()) : ""});
    else if (row->IsOwned())
      SetUseTransformParts(record.group_name, record.active_obj_name);
    else
      Util::AddList_NoDuplication(missing_groups, record.group_name);
  }
  return missing_groups;
}

// ---- Parts that are swapped, and arrangements -------------------------------------------------

namespace {

// Leaves empty refs out, which FirstActive relies on when it uses its entries unchecked.
template <class T>
std::vector<Ref<T>> PartsOfGroup(const std::vector<Ref<T>>& parts, const std::string& group_name) {
  std::vector<Ref<T>> found;
  for (const Ref<T>& entry : parts)
    if (entry && entry->_group_name == group_name) found.push_back(entry);
  return found;
}

template <class T>
Ref<T> PartsOfName(const std::vector<Ref<T>>& parts, const std::string& name) {
  for (const Ref<T>& entry : parts)
    if (entry && entry->GetName() == name) return entry;
  return nullptr;
}

// By their own switch: the figure may be hidden, as behind the AR view, and still has them.
template <class T>
Ref<T> FirstActive(const std::vector<Ref<T>>& parts) {
  for (const Ref<T>& entry : parts)
    if (entry->IsEnabled() && entry->Owner().IsActiveSelf()) return entry;
  return nullptr;
}

}  // namespace

// Switches the whole group, so at most the named part is on. In a group of A and B, the name B
// turns A off and B on; a name that is not in the group turns both off.
void ZRObj::SetUseChangeParts(const std::string& group_name, const std::string& parts_name) {
  for (const Ref<ZRChangeParts>& parts : GetFindZRChangePartsList_fromGroupName(group_name))
    parts->Owner().SetActive(parts->GetName() == parts_name);
}

void ZRObj::SetUseTransformParts(const std::string& group_name, const std::string& parts_name) {
  for (const Ref<ZRTransformParts>& parts : GetFindZRTransformPartsList_fromGroupName(group_name)) {
    const bool is_used = parts->GetName() == parts_name;
    // Runs even if this arrangement is already active, and before its object is switched on.
    if (is_used) parts->Apply();
    parts->Owner().SetActive(is_used);
  }
}

Ref<ZRChangeParts> ZRObj::GetFindZRChangeParts(const std::string& name) const {
  return PartsOfName(_zr_change_parts_list, name);
}
Ref<ZRTransformParts> ZRObj::GetFindZRTransformParts(const std::string& name) const {
  return PartsOfName(_zr_transform_parts, name);
}
ZRObj::List<ZRChangeParts> ZRObj::GetFindZRChangePartsList_fromGroupName(
    const std::string& group_name) const {
  return PartsOfGroup(_zr_change_parts_list, group_name);
}
ZRObj::List<ZRTransformParts> ZRObj::GetFindZRTransformPartsList_fromGroupName(
    const std::string& group_name) const {
  return PartsOfGroup(_zr_transform_parts, group_name);
}
Ref<ZRChangeParts> ZRObj::GetFindActiveZRChangeParts_fromGroupName(const std::string& group_name) const {
  return FirstActive(GetFindZRChangePartsList_fromGroupName(group_name));
}
Ref<ZRTransformParts> ZRObj::GetFindActiveZRTransformParts_fromGroupName(
    const std::string& group_name) const {
  return FirstActive(GetFindZRTransformPartsList_fromGroupName(group_name));
}

// ---- What it uses -----------------------------------------------------------------------------

int ZRObj::GetCost() {
  // Without a package the id is 0. Other types take their cost from the package table, while a ZR
  // is priced by a fresh snapshot of what it has on now.
  const int package_id = _zr_package ? _zr_package->GetId() : 0;
  if (!IsZRType_ZR()) return MDataMgr::Instance().GetMZRPackageModelMgr().GetCost(package_id);
  const std::string pose_name = _now_zr_pose ? _now_zr_pose->_name : "";
  VekDbg::Log("_now_zr_pose.GetName() : " + pose_name);
  return CreateZRPose(pose_name, -1)->GetCost(package_id);
}

std::vector<std::string> ZRObj::GetUsePartsHashTagIdsList() const {
  std::vector<std::string> hash_tag_ids;
  // Shared by lists of different types, hence the generic lambda. It adds one string per used part
  // that has a row, so equal strings can appear more than once.
  const auto add = [&](const auto& list, auto&& is_used) {
    for (const auto& parts : list)
      if (parts && is_used(*parts))
        if (const auto row = GetPartsRow(parts->GetName())) hash_tag_ids.push_back(row->hash_tag_ids);
  };
  // Asks for active in the scene, unlike FirstActive, so parts of a hidden figure do not count.
  const auto is_active = [](const ZRPartsBase& parts) { return parts.Owner().IsActive(); };
  add(_zr_change_parts_list, is_active);
  add(_zr_transform_parts, is_active);
  add(_zr_parts_list, is_active);
  add(_zr_parts_group_list, [](const ZRExPartsGroup& group) { return group.IsUse(); });
  return hash_tag_ids;
}

std::vector<int> ZRObj::GetUseZRPartsIdList() {
  // The id is needed below, so a missing package gives an empty list.
  if (!IsZRType_ZR() || !_zr_package) return {};
  return CreateZRPose("", -1)->_parts.GetZRpartsIdList(_zr_package->GetId());
}

}  // namespace tovrik

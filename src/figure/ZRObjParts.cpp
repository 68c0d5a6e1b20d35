// What a figure does with the parts that it can put on.
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

// ---- Looking them up --------------------------------------------------------------------------

namespace {

// Walks the list in order and gives the first entry that fits. Empty refs are skipped before the
// condition runs, so a condition may take its argument by reference without a check.
template <class T, class Condition>
Ref<T> FindIn(const std::vector<Ref<T>>& list, Condition&& fits) {
  for (const Ref<T>& entry : list)
    if (entry && fits(*entry)) return entry;
  return nullptr;
}

}  // namespace

Ref<ZRExPartsGroup> ZRObj::GetFindZRPartsGroup(const std::string& name) const {
  return FindIn(_zr_parts_group_list, [&](const ZRExPartsGroup& group) { return group.GetName() == name; });
}

Ref<ZRExPartsGroup> ZRObj::GetFindZRPartsGroup_fromPartsName(const std::string& parts_name) const {
  return FindIn(_zr_parts_group_list,
                [&](const ZRExPartsGroup& group) { return bool(group.GetFindZRParts(parts_name)); });
}

// Groups are asked first, so a part inside a group wins over one of the same name in
// _zr_parts_list.
Ref<ZRParts> ZRObj::GetFindZRParts(const std::string& name) const {
  if (const Ref<ZRExPartsGroup> group = GetFindZRPartsGroup_fromPartsName(name))
    return group->GetFindZRParts(name);
  return FindIn(_zr_parts_list, [&](const ZRParts& parts) { return parts.GetName() == name; });
}

Ref<ZRPartsJoint> ZRObj::GetFindZRPartsJoint(const std::string& parts_name) const {
  // A joint without a part is passed over before its name is compared.
  return FindIn(_zr_parts_joint_list, [&](const ZRPartsJoint& joint) {
    return joint.GetZRParts() && joint.GetPartsName() == parts_name;
  });
}

Ref<ZRPartsJoint> ZRObj::GetFindZRPartsJoint_fromParentObj(Ref<SceneObject> obj) const {
  // Without this check an empty obj would match a joint in use whose attach object is empty too.
  if (!obj) return nullptr;
  return FindIn(_zr_parts_joint_list,
                [&](const ZRPartsJoint& joint) { return joint.IsUse() && joint.GetAttachObj() == obj; });
}

Ref<ZRParts> ZRObj::GetFindZRParts_fromParentObj(Ref<SceneObject> obj) const {
  const Ref<ZRPartsJoint> joint = GetFindZRPartsJoint_fromParentObj(obj);
  return joint ? joint->GetZRParts() : nullptr;
}

// Does not ask IsUse, unlike the search by parent object: being attached to the point is enough.
Ref<ZRPartsJoint> ZRObj::GetFindZRPartsJoint_fromZRPartsJointPoint(Ref<ZRPartsJointPoint> point) const {
  if (!point) return nullptr;
  return FindIn(_zr_parts_joint_list, [&](const ZRPartsJoint& joint) {
    const Ref<SceneObject> attached = joint.GetAttachObj();
    return attached && attached->Get<ZRPartsJointPoint>() == point;
  });
}

// ---- Putting on -------------------------------------------------------------------------------

Ref<ZRPartsJoint> ZRObj::SetUseJointParts_tmp(const std::string& parts_name, Ref<SceneObject> parent,
                                              Vec3 offset_pos, Quat offset_rot) {
  const Ref<ZRParts> parts = GetFindZRParts(parts_name);
  return parts ? parts->SetUse_ParentType(parent, offset_pos, offset_rot) : nullptr;
}

void ZRObj::SetUseZRPartsGroup(ZRExPartsGroup& group, const std::string& joint_parent_path,
                               bool is_child_remove, bool is_attach_resolve) {
  // Removing the children wins over resolving: the other groups are put back only when
  // is_attach_resolve is set and is_child_remove is not.
  if (!is_attach_resolve || is_child_remove)
    return SetUseZRPartsGroup_NonRssolve(group, joint_parent_path, is_child_remove);
  // The backup has to come before the swap, as the swap takes off joints whose attachment the
  // strings describe. The group just put on is left out of the restore, or its old place would
  // overwrite the new one.
  BackupZRExPartsGroupAttach();
  SetUseZRPartsGroup_NonRssolve(group, joint_parent_path, false);
  RestorZRExPartsGroupAttach(group);
}

void ZRObj::SetUseZRPartsGroup_NonRssolve(ZRExPartsGroup& group, const std::string& joint_parent_path,
                                          bool is_child_remove) {
  // The group comes off before the path is looked up. If the path leads to no joint point, the
  // method ends with the group taken off and nothing put on.
  group.RemoveUseParts(*this, is_child_remove);
  const Ref<SceneObject> parent = Util::GetFindGameObj(Owner(), joint_parent_path);
  const Ref<ZRPartsJointPoint> point = parent ? parent->Get<ZRPartsJointPoint>() : nullptr;
  if (!point) return;
  // Clears the points of this kind on the whole figure, not just the one found, so the new part is
  // the only one on that kind.
  RemoveUseJoint_fromJointPointKindName(*point);
  if (const Ref<ZRParts> parts = group.GetParts_fromJointPoint(point))
    SetUseJointParts_tmp(parts->GetName(), parent, Vec3(0), NO_ROTATION);
}

void ZRObj::BackupZRExPartsGroupAttach() {
  _zr_ex_parts_group_attach_map.clear();
  for (const Ref<ZRExPartsGroup>& group : _zr_parts_group_list)
    if (group) _zr_ex_parts_group_attach_map.emplace_back(group, group->CreateAttachString(*this));
}

void ZRObj::RestorZRExPartsGroupAttach(Ref<ZRExPartsGroup> excluded) {
  // Walks a copy, so the loop stays valid even if applying a string leads to a new backup, which
  // clears the member.
  for (const auto& [group, text] : std::vector(_zr_ex_parts_group_attach_map))
    if (group && group != excluded && !text.empty()) group->ApplyAttachString(*this, text);
}

// ---- Taking off -------------------------------------------------------------------------------

void ZRObj::RemoveUseJoint(Ref<ZRParts> parts, bool is_child_remove) {
  const Ref<ZRPartsJoint> joint = parts ? parts->GetZRPartsJoint() : nullptr;
  if (!joint || !joint->IsUse()) return;
  // No longer in use while its children go, so that parts which hang on each other come to an end.
  joint->ClearParentConstraint();
  // Each joint point below the part is asked for what hangs on it, and that part is taken off the
  // same way, to any depth. A point with nothing on it gives an empty part, which the check at the
  // top turns into a return.
  if (is_child_remove)
    for (const ZRPartsJointPoint* point : parts->Owner().GetAllBelow<ZRPartsJointPoint>())
      RemoveUseJoint(GetFindZRParts_fromParentObj(point->Owner()), true);
  joint->RemoveUseJoint();
}

void ZRObj::RemoveUseJoint_fromJointPointKindName(const ZRPartsJointPoint& point) {
  for (ZRPartsJointPoint* other : Owner().GetAllBelow<ZRPartsJointPoint>(true)) {
    if (other->_kind_name != point._kind_name) continue;
    if (const Ref<ZRPartsJoint> joint = GetFindZRPartsJoint_fromZRPartsJointPoint(other))
      joint->RemoveUseJoint();
  }
}

void ZRObj::RemoveUseJoint_fromKindName(const std::string& kind_name) {
  // First all are found: the way up to the figure leads over those that go.
  std::vector<Ref<ZRPartsJoint>> joints;
  for (const Ref<ZRPartsJoint>& joint : _zr_parts_joint_list)
    if (joint && joint->IsUse() && joint->GetZRParts() && joint->GetJointPointKindName() == kind_name)
      joints.push_back(joint);
  for (const Ref<ZRPartsJoint>& joint : joints) joint->RemoveUseJoint();
}

void ZRObj::RemoveUseJoint_RelationAll(const ZRParts& parts) {
  const Ref<ZRPartsJoint> joint = parts.GetZRPartsJoint();
  if (!joint) return;
  // The name is read while the joint still hangs, since it is found by way of what the joint is
  // attached to.
  const std::string kind_name = joint->GetJointPointKindName();
  if (kind_name.empty())
    joint->RemoveUseJoint();  // it stands free: no other goes with it
  else
    RemoveUseJoint_fromKindName(kind_name);
}

void ZRObj::UpdateCheckRemoveUseParts() {
  for (const Ref<ZRExPartsGroup>& group : _zr_parts_group_list) {
    const Ref<ZRParts> parts = group ? group->GetFindUseZRParts() : nullptr;
    const Ref<ZRPartsJoint> joint = parts ? parts->GetZRPartsJoint() : nullptr;
    if (!joint || !joint->IsUse()) continue;
    // A WORLD joint is judged by its own object, the others by the object they are attached to.
    // With nothing to watch, the group stays on.
    const Ref<SceneObject> watched =
        joint->_joint_type == ZRPartsJoint::JointType::WORLD ? Ref(joint->Owner()) : joint->GetAttachObj();
    if (watched && !watched->IsActive()) group->RemoveUseParts(*this, true);
  }
}

}  // namespace tovrik

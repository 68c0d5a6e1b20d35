/*
 * Hangs a part on an object through a follower on its child "Root", sets it free or puts it away,
 * and records its pose. The joint type and the follower belong together, so the methods that hang
 * or let go change both. For saving, CreateModel reads the bones as they stand and then the
 * follower. For loading, MODEL::Apply finds the part by name, toZRPartsJoint fills the joint, and
 * the joint's own Apply then shows and moves the part.
 */
#include "src/figure/ZRPartsJoint.h"

#include "engine/anim/Constraints.h"
#include "engine/core/ComponentType.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

ENGINE_COMPONENT(ZRPartsJoint)

Ref<ZRPartsJoint> ZRPartsJoint::GetFindZRPartsJoint(Ref<SceneObject> obj) {
  // None for none lets GetJointPointKindName end its walk at a joint that hangs on nothing.
  return obj ? obj->GetAbove<ZRPartsJoint>() : nullptr;
}

Ref<ZRParts> ZRPartsJoint::GetZRParts() const {
  return Get<ZRParts>();
}

Ref<ZRObj> ZRPartsJoint::GetZRObj() const {
  const Ref<ZRParts> parts = GetZRParts();
  return parts ? parts->_zr_obj : nullptr;
}

std::string ZRPartsJoint::GetPartsName() const {
  const Ref<ZRParts> parts = GetZRParts();
  return parts ? parts->GetName() : "";
}

Ref<SceneObject> ZRPartsJoint::GetAttachObj() const {
  return _parent_component ? _parent_component->GetParentObj() : nullptr;
}

std::string ZRPartsJoint::GetJointPointKindName_Self() const {
  const Ref<SceneObject> attached = GetAttachObj();
  // A part can hang on an object that is no joint point; its kind is then "".
  const Ref<ZRPartsJointPoint> point = attached ? attached->Get<ZRPartsJointPoint>() : nullptr;
  return point ? point->_kind_name : "";
}

std::string ZRPartsJoint::GetJointPointKindName() const {
  constexpr int STEP_LIMIT = 100;  // parts that a damaged document has hung on each other have no end
  Ref<const ZRPartsJoint> joint = *this;
  for (int step = 0; step < STEP_LIMIT; ++step) {
    // For a sword on a gauntlet on an arm, the first pass finds the gauntlet's joint and the
    // second finds no carrier for the arm's point, so the gauntlet's joint names the kind.
    const Ref<ZRPartsJoint> carrier = GetFindZRPartsJoint(joint->GetAttachObj());
    if (!carrier) return joint->GetJointPointKindName_Self();
    joint = carrier;
  }
  // Reached after 100 carriers without an end, as when two parts hang on each other.
  return "";
}

// ---- Hanging and letting go -------------------------------------------------------------------

void ZRPartsJoint::SetJointData_Parent(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot) {
  // Takes the root and follower that are there, so hanging a part again and again doesn't pile up
  // followers.
  ParentVek& follower = Util::CreateOrGetGameObj("Root", Owner()).GetOrAdd<ParentVek>();
  follower.SetParent(parent, offset_pos, offset_rot);
  // Moves the part at once, so that it can be shown straight after this.
  follower.Apply();
  SetParentComponent(follower);
}

// Just notes the follower and moves nothing, which toZRPartsJoint relies on.
void ZRPartsJoint::SetParentComponent(ParentVek& follower) {
  _joint_type = JointType::PARENT_CONSTRAINT;
  _parent_component = follower;
}

void ZRPartsJoint::SetParentWorldFree() {
  // Destroys the follower, where ClearParentConstraint leaves it on the root without a parent. The
  // reference must be dropped too, since GetAttachObj and Apply go by it.
  if (_parent_component) SceneObject::DestroyComponent(*_parent_component);
  _parent_component = nullptr;
  _joint_type = JointType::WORLD;
}

void ZRPartsJoint::SetParentWorldFree(Vec3 position, Quat rotation) {
  // Free first: a follower still in place could move the root again when next applied.
  SetParentWorldFree();
  SetPos(position);
  SetRot(rotation);
}

void ZRPartsJoint::ClearParentConstraint() {
  if (_parent_component) _parent_component->ClearParent();
  _parent_component = nullptr;
  _joint_type = JointType::NOT_USE;
}

void ZRPartsJoint::RemoveUseJoint() {
  // Lets go of this part alone; parts that hang on it are not touched here.
  ClearParentConstraint();
  Owner().SetActive(false);
}

Vec3 ZRPartsJoint::GetPos() const {
  // Position and rotation are local to the root's parent. Without a root, reading gives zero and
  // no rotation, and setting does nothing.
  const Ref<SceneObject> root = RootObj();
  return root ? root->LocalPosition() : Vec3(0);
}

Quat ZRPartsJoint::GetRot() const {
  const Ref<SceneObject> root = RootObj();
  return root ? root->LocalRotation() : NO_ROTATION;
}

void ZRPartsJoint::SetPos(Vec3 position) {
  if (const Ref<SceneObject> root = RootObj()) root->SetLocalPosition(position);
}

void ZRPartsJoint::SetRot(Quat rotation) {
  if (const Ref<SceneObject> root = RootObj()) root->SetLocalRotation(rotation);
}

// ---- Records ----------------------------------------------------------------------------------

void ZRPartsJoint::Update_PartsPose() {
  if (_parent_component) _parent_component->Apply();  // what it hangs on may have moved in this frame
  // The set of bones is built on the first call and kept; their paths start at the part, which is
  // where Apply looks them up.
  if (!_posable_bones) _posable_bones.emplace(RootObj(), Owner());
  _zr_pose_element_list = _posable_bones->Take();
}

ZRPartsJoint::MODEL ZRPartsJoint::CreateModel(const ZRObj& figure) {
  // Overwrites the pose list, so elements loaded but not yet applied are lost here.
  Update_PartsPose();
  MODEL model{.parts_name = GetPartsName(), .joint_type = _joint_type};
  const Ref<ZRParts> parts = GetZRParts();
  if (parts && parts->_zr_ex_parts_group) model.zr_ex_parts_gorup_name = parts->_zr_ex_parts_group->GetName();
  for (const ZRPoseElement& element : _zr_pose_element_list)
    model.zr_pose_element_list.push_back(element.CreateModel());
  // The follower is saved for a hanging part alone, matching what IsValEqual compares.
  if (_joint_type == JointType::PARENT_CONSTRAINT && _parent_component)
    model.parent_component_model = std::make_shared<ParentVek::MODEL>(_parent_component->CreateModel(figure));
  return model;
}

void ZRPartsJoint::Apply() {
  // A joint not in use hides its part, yet the bones below are still posed.
  Owner().SetActive(IsUse());
  for (const ZRPoseElement& element : _zr_pose_element_list) {
    // A bone that is missing is logged and skipped; the others still get their pose.
    if (const Ref<SceneObject> bone = Util::GetFindGameObj(Owner(), element._obj_path))
      element.Apply(*bone);
    else
      VekDbg::LogErrorFormat("ZRPartsJoint Apply :Not Found Obj path:{0}", {element._obj_path});
  }
  // Last, so that a stored pose can't shift the part away from what it hangs on.
  if (_parent_component) _parent_component->Apply();
}

// ---- For authoring ----------------------------------------------------------------------------

void ZRPartsJoint::SetData_Editor(SceneObject& part, SceneObject& base) {
  // Has to come before the test below, which reads the follower's parent. If none is found, the
  // earlier one stays.
  if (const Ref<ParentVek> follower = part.GetBelow<ParentVek>(true)) _parent_component = follower;
  if (IsUseParentComponent())
    _joint_type = JointType::PARENT_CONSTRAINT;
  else
    _joint_type = Owner().IsActive() ? JointType::WORLD : JointType::NOT_USE;
  // Uses a set of its own instead of _posable_bones, whose paths start at the part and not at the
  // base.
  _zr_pose_element_list = PosableBones(RootObj(), base).Take();
}

bool ZRPartsJoint::IsUseParentComponent() const {
  return Owner().IsActive() && GetAttachObj();
}

bool ZRPartsJoint::IsUseParentConstraint_s(const ParentConstraint& constraint) {
  // The count is tested before the first source is read; further sources don't matter.
  return constraint.SourceCount() > 0 && constraint.Source(0).object;
}

bool ZRPartsJoint::IsUseParentConstraint_del() const {
  const Ref<ParentConstraint> constraint = Owner().GetBelow<ParentConstraint>();
  return constraint && IsUseParentConstraint_s(*constraint);
}

// ---- As it is saved ---------------------------------------------------------------------------

Ref<ZRPartsJoint> ZRPartsJoint::MODEL::Apply(ZRObj& figure) const {
  const Ref<ZRParts> parts = figure.GetFindZRParts(parts_name);
  const Ref<ZRPartsJoint> joint = parts ? toZRPartsJoint(parts->Owner(), figure) : nullptr;
  if (joint)
    joint->Apply();
  else
    VekDbg::Log("Not Found ZRParts PartsName:" + parts_name);
  return joint;
}

Ref<ZRPartsJoint> ZRPartsJoint::MODEL::toZRPartsJoint(SceneObject& part, const ZRObj& figure) const {
  const Ref<ZRPartsJoint> joint = part.Get<ZRPartsJoint>();
  if (!joint) return nullptr;
  // Puts the joint back to NOT_USE, which is what remains if no case below fits. A record that
  // says PARENT_CONSTRAINT but has no follower ends so, and the joint's Apply then hides the part.
  joint->ClearParentConstraint();
  joint->_zr_pose_element_list.clear();
  for (const ZRPoseElement::MODEL& element : zr_pose_element_list)
    joint->_zr_pose_element_list.push_back(element.toZRPoseElement());
  // The follower was let go above, so SetParentWorldFree has none to destroy and merely sets the
  // type.
  if (joint_type == JointType::WORLD)
    joint->SetParentWorldFree();
  else if (parent_component_model && joint_type == JointType::PARENT_CONSTRAINT)
    joint->SetParentComponent(parent_component_model->toParentVek(part, figure));
  else if (joint_type == JointType::PARENT_CONSTRAINT)
    VekDbg::Log("未サポートの古いデータあり:" + part.Path());
  return joint;
}

bool ZRPartsJoint::MODEL::IsValEqual(const MODEL& other) const {
  if (joint_type != other.joint_type) return false;
  if (joint_type == JointType::PARENT_CONSTRAINT) {
    const auto& own = parent_component_model;
    const auto& others = other.parent_component_model;
    // If either follower is missing, the pointers are compared: both missing is equal, one missing
    // is not. With both there, their contents decide.
    if (!own || !others ? own != others : !own->IsValEqual(*others)) return false;
  }
  return AreValEqual(zr_pose_element_list, other.zr_pose_element_list);
}

std::string ZRPartsJoint::MODEL::ToString() const {
  // Without a follower the colon stays, as in "Sword:".
  return parts_name + ":" + (parent_component_model ? parent_component_model->ToString() : "");
}

}  // namespace tovrik

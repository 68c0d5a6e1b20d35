/*
 * Finds which part of a figure's group is in use, hangs parts on points or sets them free, and
 * turns the place of a part into text and back. Setup has to run first: it hands the figure to the
 * group and from there to the parts, and hanging, letting go and table rows all go through that
 * figure. Use is not stored in a flag but read from whether the part's object is active. The
 * hanging itself is done by the joint, so the methods here mostly choose a part, then pass on to
 * it.
 */
#include "src/figure/ZRParts.h"

#include "engine/core/ComponentType.h"
#include "src/content/MDataMgr.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/figure/ZRObj.h"

#include <boost/algorithm/string.hpp>

namespace tovrik {

ENGINE_COMPONENT_BASE(ZRPartsBase)
ENGINE_COMPONENT(ZRPartsJointPoint)
ENGINE_COMPONENT(ZRParts)
ENGINE_COMPONENT(ZRExPartsGroup)
ENGINE_COMPONENT(ZRFunnelFloat)

// ---- All kinds of parts -----------------------------------------------------------------------

MZRPartsModelMgr::RowPtr ZRPartsBase::GetMZRPartsModel() const {
  // The two failures differ: a missing set-up is logged, a figure without a package quietly gives
  // none. The row is found by package id and object name together, so renaming the object changes
  // which row it gets.
  if (!_zr_obj) {
    VekDbg::LogFormat("{0}:Setup()が実行されていない", {Type().name});
    return nullptr;
  }
  if (!_zr_obj->_zr_package) return nullptr;
  return MDataMgr::Instance().GetMZRPartsModelMgr().GetFindData_byName(_zr_obj->_zr_package->GetId(),
                                                                       GetName());
}

MZRPartsModel::PARTS_TYPE ZRPartsBase::GetPartsType() const {
  const auto row = GetMZRPartsModel();
  // A part without a row counts as NONE, so callers needn't check for the row themselves.
  return row ? row->parts_type : MZRPartsModel::PARTS_TYPE::NONE;
}

bool ZRPartsBase::IsPartsType_Funnel() const {
  const MZRPartsModel::PARTS_TYPE type = GetPartsType();
  return type == MZRPartsModel::PARTS_TYPE::FUNNEL_PARTS ||
         type == MZRPartsModel::PARTS_TYPE::FUNNEL_BASE_PARTS;
}

// ---- Parts to put on --------------------------------------------------------------------------

void ZRParts::Setup(Ref<ZRObj> owner, Ref<ZRExPartsGroup> group) {
  Setup(owner);
  _zr_ex_parts_group = group;
}

Ref<ZRPartsJoint> ZRParts::GetZRPartsJoint() const {
  return Get<ZRPartsJoint>();
}

bool ZRParts::IsTargetJointPoint(Ref<ZRPartsJointPoint> point) const {
  // The check of the point matters because the list may hold empty entries: none would otherwise
  // match one of those.
  return point && std::ranges::count(_can_zr_parts_joint_point_list, point) > 0;
}

Ref<SceneObject> ZRParts::GetFindCanZRJointPartsPointObj(const std::string& name) const {
  // Compares the name of the point's object, not its _point_name.
  for (const Ref<ZRPartsJointPoint>& point : _can_zr_parts_joint_point_list)
    if (point && point->Owner().Name() == name) return point->Owner();
  return nullptr;
}

Ref<ZRPartsJoint> ZRParts::SetUse_ParentType(Ref<SceneObject> parent, Vec3 offset_pos, Quat offset_rot) {
  // The joint is looked up by name through the figure, so before Setup nothing is hung and none is
  // returned.
  const Ref<ZRPartsJoint> joint = _zr_obj ? _zr_obj->GetFindZRPartsJoint(GetName()) : nullptr;
  if (!joint) return nullptr;
  // Hung first and shown after, so that the part is already in its place when its object becomes
  // active.
  joint->SetJointData_Parent(parent, offset_pos, offset_rot);
  joint->Owner().SetActive(true);
  return joint;
}

Ref<ZRPartsJoint> ZRParts::SetUse_ParentWorldType() {
  const Ref<ZRPartsJoint> joint = _zr_obj ? _zr_obj->GetFindZRPartsJoint(GetName()) : nullptr;
  if (!joint) return nullptr;
  // Gives the part no new position; a caller that wants it at a certain place sets that on the
  // returned joint.
  joint->SetParentWorldFree();
  joint->Owner().SetActive(true);
  return joint;
}

void ZRParts::RemoveUseJoint() {
  if (const Ref<ZRPartsJoint> joint = _zr_obj ? _zr_obj->GetFindZRPartsJoint(GetName()) : nullptr)
    joint->RemoveUseJoint();
}

ZRParts::MODEL ZRParts::CreateModel(SceneObject& base) const {
  MODEL model{.parts_name = GetName(), .disp_name = _disp_name};
  if (_zr_ex_parts_group) model.zr_ex_parts_group_name = _zr_ex_parts_group->GetName();
  // Paths run from base. toZRParts resolves them from the figure's object, so that has to be the
  // base if the model is to be read back.
  for (const Ref<ZRPartsJointPoint>& point : _can_zr_parts_joint_point_list)
    if (point) model.can_zr_joint_point_path_list.push_back(Util::GetLocalObjPath(base, point->Owner()));
  return model;
}

Ref<ZRParts> ZRParts::MODEL::toZRParts(ZRObj& figure) const {
  // Group "Arms" and part "Shield" give "Ex_PartsGroups/Arms/Shield", so the objects must stand in
  // exactly that order below the figure.
  const auto parts = Util::GetFindGameObjComponent<ZRParts>(
      figure.Owner(), "Ex_PartsGroups/" + zr_ex_parts_group_name + "/" + parts_name);
  if (!parts) return nullptr;
  parts->Setup(figure, figure.GetFindZRPartsGroup(zr_ex_parts_group_name));
  parts->_disp_name = disp_name;
  // Emptied first, so that the model replaces the points instead of adding to them. Paths that
  // lead to no point are left out, and the list may end up shorter than the model's.
  parts->_can_zr_parts_joint_point_list.clear();
  for (const std::string& path : can_zr_joint_point_path_list)
    if (const auto point = Util::GetFindGameObjComponent<ZRPartsJointPoint>(figure.Owner(), path))
      parts->_can_zr_parts_joint_point_list.push_back(point);
  return parts;
}

// ---- Groups -----------------------------------------------------------------------------------

namespace {

// Gives the first match in list order and skips empty entries, so the conditions can take a part
// by reference. With several parts active, this order decides which one counts as in use.
template <class Condition>
Ref<ZRParts> FindParts(const ZRExPartsGroup& group, Condition&& fits) {
  for (const Ref<ZRParts>& parts : group._zr_parts_list)
    if (parts && fits(*parts)) return parts;
  return nullptr;
}

// Bounds the climbs towards the parent: steps 0 to 99 look at the starting object and at most 99
// above it.
constexpr int WAY_LIMIT = 100;

}  // namespace

void ZRExPartsGroup::Setup(Ref<ZRObj> owner) {
  // The group needs the figure for its own row; the loop then gives each part both the figure and
  // this group.
  ZRPartsBase::Setup(owner);
  for (const Ref<ZRParts>& parts : _zr_parts_list)
    if (parts) parts->Setup(owner, *this);
}

Ref<ZRParts> ZRExPartsGroup::GetFindUseZRParts() const {
  return FindParts(*this, [](const ZRParts& parts) { return parts.IsUse(); });
}

Ref<ZRParts> ZRExPartsGroup::GetFindZRParts(const std::string& name) const {
  return FindParts(*this, [&](const ZRParts& parts) { return parts.GetName() == name; });
}

Ref<ZRParts> ZRExPartsGroup::GetParts_fromJointPoint(Ref<ZRPartsJointPoint> point) const {
  return FindParts(*this, [&](const ZRParts& parts) { return parts.IsTargetJointPoint(point); });
}

Ref<ZRPartsJointPoint> ZRExPartsGroup::GetFindUseZRPartsJointPoint(const std::string& point_name) const {
  for (const Ref<ZRParts>& parts : _zr_parts_list) {
    // Looks through all active parts, not just the first one that GetFindUseZRParts would give.
    if (!parts || !parts->IsUse()) continue;
    for (ZRPartsJointPoint* point : parts->Owner().GetAllBelow<ZRPartsJointPoint>(true))
      if (point->_point_name == point_name) return point;
  }
  return nullptr;
}

ZRPartsJoint::JointType ZRExPartsGroup::GetUseParsJointType() const {
  const Ref<ZRParts> used = GetFindUseZRParts();
  const Ref<ZRPartsJoint> joint = used ? used->GetZRPartsJoint() : nullptr;
  return joint ? joint->_joint_type : ZRPartsJoint::JointType::NOT_USE;
}

Ref<ZRParts> ZRExPartsGroup::GetFunnelFloatParts() const {
  const Ref<ZRFunnelFloat> mark = Owner().GetBelow<ZRFunnelFloat>(true);
  // The mark has to sit on the same object as the part; a mark on an object without one gives
  // none.
  return mark ? mark->Get<ZRParts>() : nullptr;
}

void ZRExPartsGroup::RemoveUseParts(ZRObj& owner, bool is_child_remove) {
  for (const Ref<ZRParts>& parts : _zr_parts_list) owner.RemoveUseJoint(parts, is_child_remove);
}

Ref<ZRParts> ZRExPartsGroup::SetParentWorldFree(ZRObj& owner) {
  // Part and pose are noted before anything is let go: use is read from active objects, so a part
  // that has been hidden is no longer found.
  const Ref<ZRParts> used = GetFindUseZRParts();
  const Ref<ZRPartsJoint> used_joint = used ? used->GetZRPartsJoint() : nullptr;
  const Vec3 position = used_joint ? used_joint->GetPos() : Vec3(0);
  const Quat rotation = used_joint ? used_joint->GetRot() : NO_ROTATION;
  RemoveUseParts(owner, false);
  const Ref<ZRParts> floating = GetFunnelFloatParts();
  const Ref<ZRParts> target = floating ? floating : used;
  if (!target) return nullptr;
  const Ref<ZRPartsJoint> joint = target->SetUse_ParentWorldType();
  // With nothing in use, position is merely the default Vec3(0); the floating part then keeps the
  // pose it has.
  if (used && joint) {
    joint->SetPos(position);
    joint->SetRot(rotation);
  }
  return target;
}

std::string ZRExPartsGroup::CreateAttachString(const ZRObj& owner) const {
  const Ref<ZRParts> used = GetFindUseZRParts();
  const Ref<ZRPartsJoint> joint = used ? used->GetZRPartsJoint() : nullptr;
  // Nothing in use gives "", which ApplyAttachString takes as nothing to do.
  return joint ? ParentVek::CreateAttachString(owner, joint->GetAttachObj()) : "";
}

void ZRExPartsGroup::ApplyAttachString(ZRObj& owner, const std::string& text) {
  // The text says where to hang, not what: it goes to the part in use now, and without one nothing
  // happens.
  const Ref<ZRParts> used = GetFindUseZRParts();
  if (!used || text.empty()) return;
  // Hanging a part anew resets its offset to zero. If it is already on that place, applying its
  // follower again keeps the offset.
  const auto stays_on = [joint = used->GetZRPartsJoint()](const Ref<SceneObject>& place) {
    // Callers check the place first. A free joint hangs on none, and none compared with none would
    // match and lead on to a follower that isn't there.
    if (!joint || joint->GetAttachObj() != place) return false;
    joint->_parent_component->Apply();  // as the user has turned it
    return true;
  };
  if (!IsAttachPathString(text)) {
    // The joint knows its follower already, or takes this one.
    const Ref<SceneObject> parent = Util::GetFindGameObj(owner.Owner(), text);
    if (parent && !stays_on(parent)) used->SetUse_ParentType(parent, Vec3(0), NO_ROTATION);
    return;
  }
  std::vector<std::string> fields;
  boost::split(fields, text, boost::is_any_of(":"));
  // "#ZRExPartsGroup:Arms:Grip" gives three fields: the mark, group "Arms" and point "Grip". The
  // test above looks at the start alone, so a text that breaks off after the group gets here with
  // two.
  if (fields.size() < 3) return;
  const Ref<ZRExPartsGroup> carrier = owner.GetFindZRPartsGroup(fields[1]);
  // The point must be on a part that the carrier has in use; if that part has been taken off, this
  // one stays where it is.
  const Ref<ZRPartsJointPoint> point = carrier ? carrier->GetFindUseZRPartsJointPoint(fields[2]) : nullptr;
  if (point && !stays_on(point->Owner()))
    owner.SetUseZRPartsGroup_NonRssolve(*this, owner.GetObjLocalPath(point->Owner()), false);
}

void ZRExPartsGroup::UpdateZRPartsList_Editor() {
  const std::vector<ZRParts*> all = Owner().GetAllBelow<ZRParts>(true);
  _zr_parts_list.assign(all.begin(), all.end());
}

bool ZRExPartsGroup::IsUse_Editor() const {
  // Asks the objects below, not _zr_parts_list, so the answer doesn't depend on the list being up
  // to date.
  return static_cast<bool>(Owner().GetBelow<ZRParts>());
}

ZR_PARTS_TYPE ZRExPartsGroup::GetZRPartsType(Ref<SceneObject> obj) {
  for (int step = 0; step < WAY_LIMIT && obj; ++step, obj = obj->Parent()) {
    if (obj->Get<ZRExPartsGroup>()) return ZR_PARTS_TYPE::ZR_EX_PARTS_GROUP;
    // The same for both; whoever asks wants to know about parts to put on.
    if (obj->Get<ZRTransformParts>() || obj->Get<ZRChangeParts>()) return ZR_PARTS_TYPE::ZR_TRANS_FORM_PARTS;
    // Comes after the other tests, so a part on the figure's own object still counts, while
    // nothing above the figure does.
    if (obj->Get<ZRObj>()) break;
  }
  return ZR_PARTS_TYPE::NONE;
}

Ref<ZRExPartsGroup> ZRExPartsGroup::GetZRExPartsGroup_OnThePathToTheParent(Ref<SceneObject> obj) {
  for (int step = 0; step < WAY_LIMIT && obj; ++step, obj = obj->Parent()) {
    if (const Ref<ZRExPartsGroup> group = obj->Get<ZRExPartsGroup>()) return group;
    // A transform or change part ends the climb as well: what stands below one belongs to it, even
    // if a group follows further up.
    if (obj->Get<ZRTransformParts>() || obj->Get<ZRChangeParts>() || obj->Get<ZRObj>()) break;
  }
  return nullptr;
}

}  // namespace tovrik

/*
 * Works out how a posable bone may turn: about which axes, to what angle for a given target, and
 * with which joints above it. The searches climb from the bone's parent towards the root, and
 * GetLimbJointList takes its end from GetNextTopZRBoneObjOrRootZRBoneObj. Directions for the
 * single axis are stored in the parent's space and given out in the world's.
 */
#include "src/figure/ZRBoneObj.h"

#include "engine/anim/RotationLimits.h"
#include "engine/core/ComponentType.h"
#include "src/core/util/UtilGeometry.h"
#include "src/figure/ZRObj.h"
#include "src/figure/ZRParts.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(ZRBoneObj)

// What has limits but no control point moves only with others.
void ZRBoneObj::Setup() {
  if (_ctrl_point_type == CTRL_POINT_TYPE::NONE && Get<RotationLimit>())
    _ctrl_point_type = CTRL_POINT_TYPE::HIDDEN;
}

bool ZRBoneObj::IsZRPartsBone() const {
  return static_cast<bool>(Owner().GetAbove<ZRParts>());
}

BoolVec3 ZRBoneObj::GetCalcCtrlRotAxis() const {
  using enum AXIS_TYPE;
  const AXIS_TYPE axis = _multi_hinge2_axis_type;
  // The single axis goes before a hinge, and a hinge before the free setting. A reversed axis
  // counts like the plain one.
  if (axis != NONE) return {axis == X || axis == RevX, axis == Y || axis == RevY, axis == Z || axis == RevZ};
  if (const Ref<HingeLimit> hinge = Get<HingeLimit>())
    return {hinge->_axis.x != 0, hinge->_axis.y != 0, hinge->_axis.z != 0};
  return _ui_enable_axis;
}

Vec3 ZRBoneObj::GetMultiHinge2Axis() const {
  switch (_multi_hinge2_axis_type) {
    case AXIS_TYPE::X:
      return Owner().Right();
    case AXIS_TYPE::Y:
      return Owner().Up();
    case AXIS_TYPE::Z:
      return Owner().Forward();
    case AXIS_TYPE::RevX:
      return -Owner().Right();
    case AXIS_TYPE::RevY:
      return -Owner().Up();
    case AXIS_TYPE::RevZ:
      return -Owner().Forward();
    default:
      return Vec3(0);
  }
}

Vec3 ZRBoneObj::GetMultiHinge2ZeroAngleDir() const {
  const Ref<SceneObject> parent = Owner().Parent();
  return parent ? parent->DirectionToWorld(_multi_hinge2_zero_angle_dir) : _multi_hinge2_zero_angle_dir;
}

void ZRBoneObj::SetMultiHinge2ZeroAngleDir(Vec3 direction) {
  const Ref<SceneObject> parent = Owner().Parent();
  _multi_hinge2_zero_angle_dir = parent ? parent->DirectionToLocal(direction) : direction;
}

float ZRBoneObj::GetCalcNowMultiHinge2Angle(Vec3 target) const {
  const Ref<SceneObject> parent = Owner().Parent();
  // Measured in the parent's space, so the bone's own rotation plays no part. About Z, a way of
  // (0, 1, 0) gives atan2(1, 0), or 90 degrees, and a maximum of 45 cuts that to 45.
  const Vec3 way = (parent ? parent->ToLocal(target) : target) - Owner().LocalPosition();
  float angle = 0;
  if (_multi_hinge2_axis_type == AXIS_TYPE::X) angle = std::atan2(way.z, way.y);
  if (_multi_hinge2_axis_type == AXIS_TYPE::Y) angle = std::atan2(way.z, way.x);
  if (_multi_hinge2_axis_type == AXIS_TYPE::Z) angle = std::atan2(way.y, way.x);
  angle = glm::degrees(angle);
  Util::Clamp(angle, _multi_hinge2_limit.min, _multi_hinge2_limit.max);
  return angle;
}

Ref<ZRBoneObj> ZRBoneObj::GetNextTopZRBoneObjOrRootZRBoneObj() const {
  constexpr int STEP_LIMIT = 100;
  const Ref<ZRObj> figure = ZRUtil::GetFindZRObj(Owner());
  Ref<SceneObject> object = Owner().Parent();
  for (int step = 0; step < STEP_LIMIT && object; ++step, object = object->Parent()) {
    const Ref<ZRBoneObj> bone = object->Get<ZRBoneObj>();
    // The figure's root bone ends the search even when it isn't marked as a top.
    if (bone && (bone->_is_ctrl_point_top || (figure && object == figure->_bone_root))) return bone;
  }
  return nullptr;
}

std::vector<Ref<SceneObject>> ZRBoneObj::GetLimbJointList() const {
  std::vector<Ref<SceneObject>> joints;
  const Ref<ZRBoneObj> top = GetNextTopZRBoneObjOrRootZRBoneObj();
  if (!top) return joints;
  for (Ref<SceneObject> object = Owner().Parent(); object; object = object->Parent()) {
    if (object->Get<RotationLimit>()) joints.push_back(object);
    // Tested after the joint was added, so the top itself is included if it has limits.
    if (object == top->Owner()) break;
  }
  // They were collected from the parent upwards; callers get the one nearest the top first.
  std::ranges::reverse(joints);
  return joints;
}

}  // namespace tovrik

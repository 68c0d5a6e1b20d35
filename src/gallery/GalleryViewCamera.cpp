/*
 * Holds a base place and limits for the camera and brings a moved camera back within them.
 * CalcWorldPosLocalRot measures how far the owner has turned and gone from the base, clamps that
 * and returns the result; UpdateCamPosRot applies it.
 */
#include "src/gallery/GalleryViewCamera.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilGeometry.h"

#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>

namespace tovrik {

ENGINE_COMPONENT(GalleryViewCamera)

void GalleryViewCamera::OnCreated() {
  // A camera set beforehand is kept; the one beside this component is only the fallback.
  if (!_cam) _cam = Get<Camera>();
}

void GalleryViewCamera::OnFrame() {
  if (_debug_limit_frame) UpdateCamPosRot();
}

void GalleryViewCamera::Setup(Ref<Camera> camera) {
  _cam = camera;
  ResetPosRot();
}

void GalleryViewCamera::ResetPosRot() {
  _cam->Owner().SetLocalPosition(_base_pos);
  _cam->Owner().SetLocalRotation(_base_rot);
}

void GalleryViewCamera::SetData_fromGalleryViewCamera_CamData(const GalleryViewCamera_CamData& data) {
  _base_pos = data.base_pos;
  _base_rot = data.base_rot;
  _limit_rot_y = data.limit_rot_y;
  _limit_rot_x = data.limit_rot_x;
  _limit_move_z = data.limit_move_z;
  ResetPosRot();
}

GalleryViewCamera_CamData GalleryViewCamera::CreateData() const {
  return {_base_pos, _base_rot, _limit_rot_y, _limit_rot_x, _limit_move_z};
}

// Only the base is taken over; the limits stay and from now on count from the new base.
void GalleryViewCamera::UpdateSamplingCamDataValue() {
  _base_pos = _cam->Owner().LocalPosition();
  _base_rot = _cam->Owner().LocalRotation();
}

void GalleryViewCamera::UpdateCamPosRot() {
  Vec3 position;
  Quat rotation;
  // Both values are worked out before either is set, because the calculation reads the owner's
  // present rotation and position.
  CalcWorldPosLocalRot(position, rotation);
  if (_debug_disable_limit) return;
  Owner().SetLocalRotation(rotation);
  Owner().SetPosition(position);
}

void GalleryViewCamera::CalcWorldPosLocalRot(Vec3& world_position, Quat& local_rotation) const {
  const Ref<SceneObject> parent = Owner().Parent();
  const Mat4 parent_to_world = parent ? parent->LocalToWorld() : Mat4(1);
  const Mat4 base_to_world = glm::translate(Mat4(1), _base_pos) * glm::mat4_cast(_base_rot) * parent_to_world;
  const Vec3 right = Owner().Right(), up = Owner().Up();

  const Vec3 base_right = _base_rot * Vec3(glm::row(parent_to_world, 0));
  const Vec3 base_up = _base_rot * Vec3(glm::row(parent_to_world, 1));
  float yaw = MathUtil::SignedAngle_ProjectOnPlane(base_right, right, up);
  float pitch = MathUtil::SignedAngle_ProjectOnPlane(base_up, up, right);
  // With the default limits of -30 to 30, a pitch of 45 becomes 30 and a yaw of -10 stays. No roll
  // is added to the base rotation.
  Util::Clamp(pitch, _limit_rot_x.min, _limit_rot_x.max);
  Util::Clamp(yaw, _limit_rot_y.min, _limit_rot_y.max);
  local_rotation = _base_rot * FromEuler({pitch, yaw, 0});

  float way = (glm::inverse(base_to_world) * Vec4(Owner().Position(), 1)).z;
  Util::Clamp(way, _limit_move_z.min, _limit_move_z.max);
  world_position = Vec3(base_to_world * Vec4(0, 0, way, 1));
}

}  // namespace tovrik

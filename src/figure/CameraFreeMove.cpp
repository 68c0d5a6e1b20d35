/*
 * Moves the camera and the point it looks at together, at once. ResetVal and MovePos raise the
 * move count, by which a timed move notices that it was overtaken; RotLookPosCenter_old calls
 * Place directly and leaves the count alone. The field of view is kept in the Camera beside it.
 */
#include "src/figure/CameraFreeMove.h"

#include "engine/core/ComponentType.h"

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(CameraFreeMove)

void CameraFreeMove::Startup() {
  ResetFOV();
}

void CameraFreeMove::ResetVal(Vec3 camera_position, Vec3 look_at_point) {
  ++_move_count;
  Place(camera_position, look_at_point);
}

void CameraFreeMove::Place(Vec3 camera_position, Vec3 look_at_point) {
  Owner().SetPosition(camera_position);
  _to_look_at_pos = look_at_point;
  // Straight up and down there are many ways to look, and the present one stays.
  const Vec3 way = Normalized(look_at_point - camera_position);
  // LookAt is left out only when the way is within about a quarter of a degree of vertical and the
  // camera already faces nearly along it.
  if (std::abs(way.y) < 0.99999f || glm::dot(way, Owner().Forward()) < 0.999f) Owner().LookAt(look_at_point);
}

void CameraFreeMove::ResetCam() {
  ResetVal({0, 0, -2}, Vec3(0));
  ResetFOV();
}

void CameraFreeMove::ResetFOV() {
  cam()->_field_of_view = static_cast<float>(_default_fov);
}

void CameraFreeMove::MovePos(float x, float y, float z) {
  ++_move_count;
  // Camera and point shift by the same way, so distance and direction between them stay.
  const Vec3 way = Owner().DirectionToWorld({x, y, z});
  Owner().SetPosition(Owner().Position() + way);
  _to_look_at_pos += way;
}

void CameraFreeMove::RotLookPosCenter_old(Quat rotation, bool is_world) {
  constexpr float POLE = 0.99f;  // it stops before it looks straight up or down
  const Quat view = Owner().Rotation();
  // Turns a rotation about the camera's axes into the same one about the world's, since the offset
  // below is in world space.
  const Quat turn = is_world ? rotation : view * rotation * glm::inverse(view);
  const Vec3 from = Owner().Position() - _to_look_at_pos;
  const Vec3 to = turn * from;
  const float height = std::abs(Normalized(to).y);
  // Beyond the limit only turns toward the pole are refused: from 0.98 to 0.995 is dropped, from
  // 0.995 to 0.992 passes, so the camera can't get stuck there.
  if (height > POLE && height > std::abs(Normalized(from).y)) return;
  Place(_to_look_at_pos + to, _to_look_at_pos);
}

void CameraFreeMove::UpdateFOV(int slider_value) {
  // With limits of 20 and 60, a slider at 20 gives 60 degrees and one at 50 gives 30.
  cam()->_field_of_view =
      static_cast<float>(std::clamp(_max_fov + _min_fov - slider_value, _min_fov, _max_fov));
}

int CameraFreeMove::CalcSliderValFromFOV() const {
  return _max_fov + _min_fov - static_cast<int>(std::lround(cam()->_field_of_view));
}

}  // namespace tovrik

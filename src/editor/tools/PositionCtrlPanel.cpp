/*
 * Drags a target along one axis or by a free handle in the middle. A drag first records where the
 * target stands and how far from it the finger took hold. Each later step finds the point below
 * the finger on the axis or plane through that starting place and takes the offset off again, so
 * the target doesn't jump to the finger.
 */
#include "src/editor/tools/PositionCtrlPanel.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(PositionCtrlPanel)

namespace {

// Such an axis has no length on the screen to move along.
bool IsTowardsEye(Vec3 axis, Vec3 sight) {
  // 0.98 is the cosine of about 11.5 degrees, and the absolute value covers both ends of the axis.
  // Only the sight is normalised here, so the axis has to come in with unit length.
  return std::abs(glm::dot(axis, glm::normalize(sight))) > 0.98f;
}

}  // namespace

Ref<PositionCtrlPanel> PositionCtrlPanel::CreateAndSetupObject(SceneObject& target,
                                                               VekEvent::VekEventMgr& chain, bool is_world) {
  auto& panel = Resources::Load<Template>(RESOURCE)->Instantiate<PositionCtrlPanel>();
  panel._is_world = is_world;
  panel.Setup(target, chain);
  return panel;
}

void PositionCtrlPanel::FollowTarget() {
  Owner().SetPosition(_target->Position());
  Owner().SetRotation(_is_world ? NO_ROTATION : _target->Rotation());
  if (const Ref<Camera> camera = Camera::Main()) _free_obj->SetRotation(camera->Owner().Rotation());
}

Ref<SceneObject> PositionCtrlPanel::GetHandle(int handle) const {
  if (handle < FREE) return ObjCtrlPanel::GetHandle(handle);
  return handle == FREE ? _free_obj : nullptr;
}

float PositionCtrlPanel::GetDistance(int handle, const Camera& camera, Vec2 pixels) const {
  constexpr float BEGIN = 0.05f, END = 0.2f;  // as the template has it
  if (handle == FREE) return GetDistanceToLine(camera, pixels, Owner().Position(), Owner().Position());
  const Vec3 axis = GetUnitAxis(handle);
  // Infinitely far, so that this axis is never the nearest one to the finger.
  if (IsTowardsEye(Owner().DirectionToWorld(axis), Owner().Position() - camera.Owner().Position()))
    return std::numeric_limits<float>::infinity();
  return GetDistanceToLine(camera, pixels, Owner().ToWorld(axis * BEGIN), Owner().ToWorld(axis * END));
}

// In the plane at the height of the start.
Vec3 PositionCtrlPanel::GetFloorPointBelow(const Camera& camera, const Ray& ray) const {
  constexpr float FLAT = 0.1f;   // from there on the floor is a line, on which it moves to the sides
  constexpr float FARTHEST = 4;  // times as far as it was: towards the horizon a pixel is a mile
  const Vec3 sight = _start_pos - ray.origin;
  const float slope = glm::normalize(sight).y;
  if (std::abs(slope) < FLAT) {
    const Vec3 facing = camera.Owner().Forward();
    // Here the ray meets the plane through the start that faces the camera. Only x and z are taken
    // from it, so the height stays.
    const Vec3 point = ray.At(glm::dot(sight, facing) / glm::dot(ray.direction, facing));
    return {point.x, _start_pos.y, point.z};
  }
  // The ray has to fall or rise at least a quarter as steeply as the sight to the start, and to
  // the same side. With the start 2 below the camera and a slope of -0.4, it is 5 away and the
  // least is 0.1: a ray whose y is -0.02 counts as -0.1 and ends at 20 instead of 100.
  const float least = std::abs(slope) / FARTHEST;
  const float down = slope < 0 ? std::min(ray.direction.y, -least) : std::max(ray.direction.y, least);
  const Vec3 point = ray.At(sight.y / down);
  return {point.x, _start_pos.y, point.z};
}

Vec3 PositionCtrlPanel::GetPointBelow(const Camera& camera, Vec2 pixels) const {
  const Ray ray = camera.ScreenToRay(pixels);
  const Vec3 to_ray = ray.origin - _start_pos;
  if (_held == FREE) {
    if (_is_free_over_floor) return GetFloorPointBelow(camera, ray);
    const Vec3 facing = camera.Owner().Forward();
    return ray.At(-glm::dot(to_ray, facing) / glm::dot(ray.direction, facing));
  }
  const Vec3 axis = Owner().DirectionToWorld(GetUnitAxis(_held));
  const float slant = glm::dot(axis, ray.direction), across = 1 - slant * slant;
  // Along the sight `across` nears zero and the division below would blow up. Drag takes the
  // offset off again, so the target goes back to its starting place.
  if (IsTowardsEye(axis, ray.direction)) return _start_pos + _grab_offset;
  // The point of the axis nearest to the ray. With a slant of 0 it is simply as far along as the
  // ray's origin.
  return _start_pos + axis * ((glm::dot(to_ray, axis) - slant * glm::dot(to_ray, ray.direction)) / across);
}

void PositionCtrlPanel::BeginDrag(const Camera& camera, Vec2 pixels) {
  _start_pos = _target->Position();
  // Cleared first, since GetPointBelow may add the offset, and one from an earlier drag would get
  // into the new one.
  _grab_offset = Vec3(0);
  _grab_offset = GetPointBelow(camera, pixels) - _start_pos;
}

void PositionCtrlPanel::Drag(const Camera& camera, Vec2 pixels) {
  _target->SetPosition(GetPointBelow(camera, pixels) - _grab_offset);
}

}  // namespace tovrik

#include "src/editor/tools/PositionCtrlPanel.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(PositionCtrlPanel)

namespace {

// Such an axis has no length on the screen to move along.
bool IsTowardsEye(Vec3 axis, Vec3 sight) {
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
  if (IsTowardsEye(Owner().DirectionToWorld(axis), Owner().Position() - camera.Owner().Position()))
    return std::numeric_limits<float>::infinity();
  return GetDistanceToLine(camera, pixels, Owner().ToWorld(axis * BEGIN), Owner().ToWorld(axis * END));
}

Vec3 PositionCtrlPanel::GetPointBelow(const Camera& camera, Vec2 pixels) const {
  const Ray ray = camera.ScreenToRay(pixels);
  const Vec3 to_ray = ray.origin - _start_pos;
  if (_held == FREE) {
    const Vec3 facing = camera.Owner().Forward();
    return ray.At(-glm::dot(to_ray, facing) / glm::dot(ray.direction, facing));
  }
  const Vec3 axis = Owner().DirectionToWorld(GetUnitAxis(_held));
  const float slant = glm::dot(axis, ray.direction), across = 1 - slant * slant;
  if (IsTowardsEye(axis, ray.direction)) return _start_pos + _grab_offset;
  return _start_pos + axis * ((glm::dot(to_ray, axis) - slant * glm::dot(to_ray, ray.direction)) / across);
}

void PositionCtrlPanel::BeginDrag(const Camera& camera, Vec2 pixels) {
  _start_pos = _target->Position();
  _grab_offset = Vec3(0);
  _grab_offset = GetPointBelow(camera, pixels) - _start_pos;
}

void PositionCtrlPanel::Drag(const Camera& camera, Vec2 pixels) {
  _target->SetPosition(GetPointBelow(camera, pixels) - _grab_offset);
}

}  // namespace tovrik

/*
 * Turns a target about its own axes by rings. Each step of a drag converts the finger's way since
 * the last step into degrees about the held ring's axis, then hands them to the turn action or,
 * without one, puts them on the target's local rotation.
 */
#include "src/editor/tools/RotationCtrlPanel2.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "src/core/util/MathUtil.h"

#include <glm/gtc/constants.hpp>

namespace tovrik {

ENGINE_COMPONENT(RotationCtrlPanel2)

constexpr float RADIUS = 0.2f;  // as the template has it

Ref<RotationCtrlPanel2> RotationCtrlPanel2::CreateAndSetupObject(SceneObject& target,
                                                                 VekEvent::VekEventMgr& chain,
                                                                 const std::string& resource) {
  auto& panel = Resources::Load<Template>(resource)->Instantiate<RotationCtrlPanel2>();
  panel.Setup(target, chain);
  return panel;
}

// With the target's rotation on the panel, a handle's unit axis means the same direction in both,
// which Drag relies on.
void RotationCtrlPanel2::FollowTarget() {
  Owner().SetPosition(_target->Position());
  Owner().SetRotation(_target->Rotation());
}

float RotationCtrlPanel2::GetDistance(int handle, const Camera& camera, Vec2 pixels) const {
  constexpr int PIECES = 32;
  constexpr float BEHIND = 8;  // where two rings cross, the front one is meant
  // Shifting the components of a coordinate axis gives another at right angles: (1, 0, 0) becomes
  // (0, 0, 1). With the cross product they span the ring's plane.
  const Vec3 axis = GetUnitAxis(handle), across(axis.y, axis.z, axis.x), side = glm::cross(axis, across);
  const auto point = [&](int piece) {
    const float angle = glm::two_pi<float>() * static_cast<float>(piece) / PIECES;
    return Owner().ToWorld((across * std::cos(angle) + side * std::sin(angle)) * RADIUS);
  };
  const Vec3 to_camera = camera.Owner().Position() - Owner().Position();
  float nearest = std::numeric_limits<float>::infinity();
  for (int piece = 0; piece < PIECES; ++piece) {
    const Vec3 from = point(piece), to = point(piece + 1);
    // The far half counts as 8 further off: a piece there at 3 becomes 11 and loses to a front one
    // at 7.
    const bool is_behind = glm::dot(from - Owner().Position(), to_camera) < 0;
    nearest = std::min(nearest, GetDistanceToLine(camera, pixels, from, to) + (is_behind ? BEHIND : 0));
  }
  return nearest;
}

float RotationCtrlPanel2::GetTurn(const Camera& camera, Vec2 from, Vec2 to) const {
  constexpr float EDGE_ON = 0.25f;
  const Vec3 center = Owner().Position(), axis = Owner().DirectionToWorld(GetUnitAxis(_held));
  const auto way_to = [&](Vec2 pixels) {
    const Ray ray = camera.ScreenToRay(pixels);
    return ray.At(glm::dot(center - ray.origin, axis) / glm::dot(ray.direction, axis)) - center;
  };
  const Vec3 sight = glm::normalize(center - camera.Owner().Position());
  // 0.25 is the sine of about 14.5 degrees between the sight and the ring's plane. Flatter than
  // that, rays run almost along the plane, and the division in way_to gives wild points.
  if (std::abs(glm::dot(sight, axis)) > EDGE_ON)
    return MathUtil::SignedAngle_ProjectOnPlane(way_to(from), way_to(to), axis);
  // Seen from the edge, the ring's front rolls along with the finger.
  const Vec3 rolling = glm::normalize(glm::cross(axis, -sight));
  const float radius = glm::length(Owner().ToWorld(Vec3(RADIUS, 0, 0)) - center);
  const Vec2 middle = camera.WorldToScreen(center);
  const Vec2 way = Vec2(camera.WorldToScreen(center + rolling * radius)) - middle;
  // Moving by the ring's radius on the screen makes one radian: with a radius of 100 pixels, 50
  // along it give 0.5, about 28.6 degrees. Movement across it counts for nothing, and the lower
  // bound of 1 keeps a tiny ring from dividing by almost zero.
  return glm::degrees(glm::dot(to - from, way) / std::max(glm::dot(way, way), 1.0f));
}

void RotationCtrlPanel2::BeginDrag(const Camera&, Vec2 pixels) {
  _last_pixels = pixels;
}

void RotationCtrlPanel2::Drag(const Camera& camera, Vec2 pixels) {
  // The exchange hands over the last place and stores the new one, so a step turns only by what
  // was moved since.
  const float degrees = GetTurn(camera, std::exchange(_last_pixels, pixels), pixels);
  const Vec3 axis = GetUnitAxis(_held);
  // Multiplied on the right, the turn is about the target's own axis, not its parent's.
  if (_turn_act)
    _turn_act(axis, degrees);
  else
    _target->SetLocalRotation(_target->LocalRotation() * AngleAxis(degrees, axis));
}

}  // namespace tovrik

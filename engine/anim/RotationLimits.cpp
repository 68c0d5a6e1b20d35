/*
 * Cuts a bone's rotation to what its limit allows and tells how far it may turn on from there.
 * RotationLimit takes the rest rotation off before it asks a subclass, so these see only the turn
 * away from the rest. Limited and Ways measure that turn by the same angles, and so agree on where
 * the range ends.
 */
#include "engine/anim/RotationLimits.h"

#include "engine/core/ComponentType.h"

#include <glm/gtc/constants.hpp>

namespace engine {

ENGINE_COMPONENT_BASE(RotationLimit)
ENGINE_COMPONENT(AngleLimit)
ENGINE_COMPONENT(HingeLimit)

namespace {

// About the axis, between half a turn back and half a turn on.
float TwistOf(Quat turn, Vec3 axis) {
  // The doubled angle may go beyond half a turn: 270 degrees comes out of the remainder as -90.
  const float angle = 2 * std::atan2(glm::dot(Vec3(turn.x, turn.y, turn.z), axis), turn.w);
  return std::remainder(angle, glm::two_pi<float>());
}

Vec3 AnyAcross(Vec3 axis) {
  return glm::normalize(glm::cross(axis, std::abs(axis.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0)));
}

// A turn as a lean, which takes the axis elsewhere, after a twist about the axis.
struct LeanAndTwist {
  LeanAndTwist(Quat turn, Vec3 axis) : leaning_axis(turn * axis), twist(TwistOf(turn, axis)) {
    const Vec3 across = glm::cross(axis, leaning_axis);
    const float length = glm::length(across);
    lean = std::atan2(length, glm::dot(axis, leaning_axis));
    // Without a lean, or at half a turn, the cross product vanishes and gives no direction, so any
    // one across the axis serves.
    lean_about = length > 1e-5f ? across / length : AnyAcross(axis);
  }

  Vec3 leaning_axis;
  Vec3 lean_about;
  float lean;
  float twist;
};

}  // namespace

JointWays RotationLimit::WaysFrom(Quat rotation) const {
  JointWays ways = Ways(glm::inverse(_rest) * rotation);
  for (JointWay& way : ways) way.axis = _rest * way.axis;
  return ways;
}

Quat AngleLimit::Limited(Quat turn) const {
  const Vec3 axis = Normalized(_axis);
  const LeanAndTwist now(turn, axis);
  const float lean = std::min(now.lean, glm::radians(_limit)), most = glm::radians(_twist_limit);
  return glm::angleAxis(lean, now.lean_about) * glm::angleAxis(std::clamp(now.twist, -most, most), axis);
}

JointWays AngleLimit::Ways(Quat turn) const {
  const LeanAndTwist now(turn, Normalized(_axis));
  // At a lean of 30 degrees with a limit of 45, 15 are left outward; leaning back is left open.
  JointWays ways{{now.lean_about, -JointWay::ANY_ANGLE, glm::radians(_limit) - now.lean},
                 {now.leaning_axis},
                 {glm::cross(now.leaning_axis, now.lean_about)}};
  if (const float most = glm::radians(_twist_limit); _twist_limit < 180) {
    ways[1].min = -most - now.twist;
    ways[1].max = most - now.twist;
  }
  return ways;
}

Quat HingeLimit::Limited(Quat turn) const {
  const Vec3 axis = Normalized(_axis);
  const float angle = TwistOf(turn, axis);
  return glm::angleAxis(_use_limits ? std::clamp(angle, glm::radians(_min), glm::radians(_max)) : angle,
                        axis);
}

JointWays HingeLimit::Ways(Quat turn) const {
  const Vec3 axis = Normalized(_axis);
  if (!_use_limits) return {{axis}};
  const float angle = TwistOf(turn, axis);
  // From 30 degrees within -45 to 90, the room is -75 to 60.
  return {{axis, glm::radians(_min) - angle, glm::radians(_max) - angle}};
}

}  // namespace engine

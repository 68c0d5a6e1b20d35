/*
 * Folds angles into several ranges, measures directions and turns, and picks the nearest of
 * several directions. The directions between two points all start from UnfoldedAngle and differ
 * only in the fold or unit that follows. Nothing is kept between calls.
 */
#include "src/core/util/MathUtil.h"

#include <algorithm>

namespace tovrik {

namespace {

float FoldAbove180(float angle) {
  // Mirrors at 180 instead of wrapping, which loses the side: 200 gives 160. Negative angles pass
  // unchanged.
  return angle <= 180 ? angle : 360 - angle;
}

float UnfoldedAngle(Vec2 from, Vec2 to) {
  // Taking `to` from `from` and adding 90 puts 0 at the top: straight up is atan2(-1, 0) = -90,
  // plus 90. The result runs from -90 to 270, and 270 is right. Equal points give 90.
  return glm::degrees(std::atan2(from.y - to.y, from.x - to.x)) + 90;
}

}  // namespace

Quat MathUtil::ResetRot(Quat rotation, int axis) {
  Vec3 angles = engine::ToEuler(rotation);
  if (axis == X) angles.x = 0;
  if (axis == Y) angles.y = 0;
  if (axis == Z) angles.z = 0;
  return engine::FromEuler(angles);
}

Vec3 MathUtil::GetNearVec3(Vec3 vector, const std::vector<Vec3>& candidates) {
  // The dot product also grows with a candidate's length, so only candidates of equal length are
  // compared by direction alone. On a tie the first one wins.
  const auto nearest = std::max_element(candidates.begin(), candidates.end(), [&](Vec3 a, Vec3 b) {
    return glm::dot(vector, a) < glm::dot(vector, b);
  });
  return nearest == candidates.end() ? Vec3(0) : *nearest;
}

Vec3 MathUtil::GetNearWorldVec3(Vec3 vector) {
  return GetNearVec3(vector, {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}});
}

float MathUtil::ConvAngle180(float angle) {
  return FoldAbove180(std::fmod(angle, 360.0f));
}

void MathUtil::ConvAngle180(Vec3& angles) {
  angles = {FoldAbove180(angles.x), FoldAbove180(angles.y), FoldAbove180(angles.z)};
}

void MathUtil::ConvAngle180_center(Vec3& angles) {
  for (int i = 0; i < 3; ++i) {
    // fmod keeps the sign: 560 becomes 200 and then -160, while -200 stays.
    angles[i] = std::fmod(angles[i], 360.0f);
    if (angles[i] > 180) angles[i] -= 360;
  }
}

void MathUtil::ConvAngle360(float* angle) {
  if (*angle < 0) *angle += 360;
}

float MathUtil::ConvAngle360(float angle) {
  return angle < 0 ? angle + 360 : FoldAbove180(angle);
}

float MathUtil::getAngle180(float angle) {
  // floor takes off whole turns on either side of zero: -200 becomes 160, and 540 becomes 180,
  // which stays.
  angle -= 360 * std::floor(angle / 360);
  return angle > 180 ? angle - 360 : angle;
}

float MathUtil::ClampAngle(float angle, float min, float max) {
  // Counts the turns from the point opposite the middle of the range, where the nearest copy
  // changes. For -30 to 30, an angle of 200 gives a shift of 360 and is clamped to 330.
  const float shift = 360 * std::floor((angle - ((min + max) / 2 - 180)) / 360);
  return glm::clamp(angle, min + shift, max + shift);
}

float MathUtil::getFromToAngle(Vec2 from, Vec2 to) {
  const float angle = UnfoldedAngle(from, to);
  return angle < 0 ? angle + 360 : angle;
}

float MathUtil::getFromToAngle180(Vec2 from, Vec2 to) {
  return getAngle180(UnfoldedAngle(from, to));
}

float MathUtil::getFromToRad(Vec2 from, Vec2 to) {
  return glm::radians(UnfoldedAngle(from, to));
}

float MathUtil::SignedAngle_ProjectOnPlane(Vec3 from, Vec3 to, Vec3 axis) {
  const float axis_square = glm::dot(axis, axis);
  // An axis of no length has no plane and would divide by zero; the vectors are then compared as
  // they are.
  if (axis_square >= std::numeric_limits<float>::min()) {
    from -= axis * (glm::dot(from, axis) / axis_square);
    to -= axis * (glm::dot(to, axis) / axis_square);
  }
  const float lengths = glm::length(from) * glm::length(to);
  if (lengths < 1e-15f) return 0;
  // Rounding can push the cosine a little past 1, where acos gives NaN.
  const float angle = glm::degrees(std::acos(glm::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)));
  // With the axis along z, from x to y gives 90 and from y to x gives -90.
  return glm::dot(axis, glm::cross(from, to)) < 0 ? -angle : angle;
}

}  // namespace tovrik

/*
 * Builds rotations from angles and directions, reads the angles back, and blends, compares and
 * projects. Normalized turns a vector too short to have a direction into zero, and the functions
 * that build rotations from directions test for exactly that zero, so a missing direction gives no
 * rotation or another axis instead of NaN. ToEuler takes apart the product that FromEuler puts
 * together, so the order of turns in the two must change together.
 */
#include "engine/base/Math.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Brings an angle into [0, 360): 450 gives 90, and -90 gives 270.
float Circle(float degrees) {
  const float turned = std::fmod(degrees, 360.0f);
  const float positive = turned < 0 ? turned + 360.0f : turned;
  // A tiny negative angle such as -0.000001 rounds to exactly 360 when 360 is added.
  return positive >= 360.0f ? 0.0f : positive;
}

}  // namespace

// Joined by corners, as centres and extents can't be: -1..1 and 2..4 on one axis give -1..4, so
// centre 1.5 and extent 2.5.
void Bounds::Grow(const Bounds& other) {
  *this = FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

// A fresh Bounds is a point at the origin, and growing it keeps the origin inside.
void Bounds::Grow(Vec3 point) {
  Grow(Bounds{point, Vec3(0)});
}

bool Bounds::Contains(Vec3 point) const {
  return glm::all(glm::lessThanEqual(glm::abs(point - center), extents));
}

Quat FromEuler(Vec3 degrees) {
  const Vec3 half = glm::radians(degrees) / 2.0f;
  const Quat x(std::cos(half.x), std::sin(half.x), 0, 0);
  const Quat y(std::cos(half.y), 0, std::sin(half.y), 0);
  const Quat z(std::cos(half.z), 0, 0, std::sin(half.z));
  // The rightmost factor turns first.
  return glm::normalize(y * x * z);
}

Vec3 ToEuler(Quat q) {
  q = glm::normalize(q);
  const float sin_x = 2 * (q.w * q.x - q.y * q.z);
  // Begins about 0.08 degrees from the vertical, where both arguments of the atan2 calls below
  // shrink towards zero. It also keeps a sine that was rounded past 1 away from asin.
  if (std::abs(sin_x) > 0.999999f) {
    // Straight up or down: only y - z (or y + z) is defined, so all of it is told as y.
    return {sin_x > 0 ? 90.0f : 270.0f, Circle(glm::degrees(2 * std::atan2(q.y, q.w))), 0};
  }
  const float x = std::asin(sin_x);
  const float y = std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y));
  const float z = std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z));
  return {Circle(glm::degrees(x)), Circle(glm::degrees(y)), Circle(glm::degrees(z))};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  const Vec3 z = Normalized(forward);
  if (z == Vec3(0)) return NO_ROTATION;
  Vec3 x = Normalized(glm::cross(up, z));
  // `up` is zero or lies along `forward`, so another has to do. For a look straight up it is (0,
  // 0, -1), for one straight down (0, 0, 1); in both cases x stays (1, 0, 0).
  if (x == Vec3(0)) x = Normalized(glm::cross(std::abs(z.y) > 0.5f ? Vec3(0, 0, -z.y) : Vec3(0, 1, 0), z));
  return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quat FromTo(Vec3 from, Vec3 to) {
  const Vec3 a = Normalized(from);
  const Vec3 b = Normalized(to);
  if (a == Vec3(0) || b == Vec3(0)) return NO_ROTATION;
  const float dot = glm::dot(a, b);
  // For opposite directions both the cross product and 1 + dot vanish, so there is no axis to
  // read. Any axis at right angles to `a` will do, and `side` is chosen so as not to be nearly
  // parallel to it.
  if (dot < -0.999999f) {
    const Vec3 side = std::abs(a.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0);
    return AngleAxis(180, glm::cross(a, side));
  }
  const Vec3 axis = glm::cross(a, b);
  // Normalising halves the angle: at 90 degrees this is 1 and an axis of length 1, which become
  // cos 45 and sin 45.
  return glm::normalize(Quat(1 + dot, axis.x, axis.y, axis.z));
}

Quat AngleAxis(float degrees, Vec3 axis) {
  const Vec3 unit = Normalized(axis);
  if (unit == Vec3(0)) return NO_ROTATION;
  return glm::angleAxis(glm::radians(degrees), unit);
}

bool Near(Vec3 a, Vec3 b) {
  // Compares squares, which saves the root: 0.00001 squared is about 1e-10.
  return glm::dot(a - b, a - b) < 9.9999994e-11f;
}
bool Near(Vec2 a, Vec2 b) {
  return glm::dot(a - b, a - b) < 9.9999994e-11f;
}
bool Near(Quat a, Quat b) {
  // q and -q turn alike, yet count as different here, since their product is -1.
  return glm::dot(a, b) > 0.999999f;
}

Vec3 Normalized(Vec3 vector) {
  const float length = glm::length(vector);
  return length > 0.00001f ? vector / length : Vec3(0);
}

Vec2 Normalized(Vec2 vector) {
  const float length = glm::length(vector);
  return length > 0.00001f ? vector / length : Vec2(0);
}

float Lerp(float from, float to, float amount) {
  return from + (to - from) * std::clamp(amount, 0.0f, 1.0f);
}
Vec3 Lerp(Vec3 from, Vec3 to, float amount) {
  return from + (to - from) * std::clamp(amount, 0.0f, 1.0f);
}

Quat Lerp(Quat from, Quat to, float amount) {
  const float t = std::clamp(amount, 0.0f, 1.0f);
  // Of q and -q, which are the same rotation, the one on the side of `from` gives the shorter way.
  const Quat near_to = glm::dot(from, to) < 0 ? -to : to;
  return glm::normalize(from * (1 - t) + near_to * t);
}

Color Lerp(Color from, Color to, float amount) {
  return {Lerp(from.r, to.r, amount), Lerp(from.g, to.g, amount), Lerp(from.b, to.b, amount),
          Lerp(from.a, to.a, amount)};
}

Mat4 PerspectiveProjection(float vertical_fov, float aspect, float near_plane, float far_plane) {
  return glm::perspectiveLH_NO(glm::radians(vertical_fov), aspect, near_plane, far_plane);
}

Mat4 OrthographicProjection(float half_height, float aspect, float near_plane, float far_plane) {
  const float half_width = half_height * aspect;
  return glm::orthoLH_NO(-half_width, half_width, -half_height, half_height, near_plane, far_plane);
}

}  // namespace engine

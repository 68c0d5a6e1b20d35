/*
 * Finds where a ray meets a triangle's plane, then whether that point lies within the two edges
 * from the first corner.
 */
#include "engine/base/Triangle.h"

namespace engine {

std::optional<TriangleHit> HitTriangle(const Ray& ray, const std::array<Vec3, 3>& corners) {
  const Vec3 a = corners[1] - corners[0], b = corners[2] - corners[0];
  const Vec3 normal = glm::cross(a, b), way = ray.origin - corners[0];
  // Positive when the ray meets the side that the normal points to. Neither vector has unit
  // length; the divisions below cancel that.
  const float facing = -glm::dot(ray.direction, normal);
  if (facing == 0) return std::nullopt;
  const float distance = glm::dot(way, normal) / facing;
  if (distance < 0) return std::nullopt;
  const Vec3 across = glm::cross(way, ray.direction);
  // The hit is corners[0] + u * a + v * b; a sum above 1 lies beyond the third side.
  const float u = glm::dot(b, across) / facing, v = -glm::dot(a, across) / facing;
  if (u < 0 || v < 0 || u + v > 1) return std::nullopt;
  return TriangleHit{distance, facing < 0};
}

}  // namespace engine

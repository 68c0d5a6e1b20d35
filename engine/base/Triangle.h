// Triangles, as rays meet them.
#pragma once

#include "engine/base/Math.h"

#include <array>
#include <optional>

namespace engine {

struct TriangleHit {
  float distance = 0;  // in lengths of the ray's direction
  bool is_from_behind = false;
};

// None where the ray passes it, or runs along it.
std::optional<TriangleHit> HitTriangle(const Ray& ray, const std::array<Vec3, 3>& corners);

}  // namespace engine

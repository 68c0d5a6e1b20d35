/*
 * Describes solid forms as functions from a point to a distance, below zero inside and above zero
 * outside, and turns such a function into triangles. The simple forms capture their arguments by
 * value, and the combining functions wrap other fields in a new one, so a whole body becomes one
 * nested call per point. Skin samples that call on a grid, first in large cubes and then in small
 * ones, sets one corner in each cell the surface crosses and joins neighbouring corners.
 */
#include "content/sculptor/Field.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace sculptor {

namespace {

// Central differences along each axis, scaled to length one. They point outwards, where the field
// grows. A flat spot has no direction, so up stands in and nothing is divided by zero.
Vec3 SlopeAt(const Where& field, Vec3 point, float step) {
  Vec3 slope;
  for (int i = 0; i < 3; ++i) {
    Vec3 way(0);
    way[i] = step;
    slope[i] = field(point + way) - field(point - way);
  }
  const float length = glm::length(slope);
  return length > 0 ? slope / length : Vec3(0, 1, 0);
}

// Equal to the plain minimum once a and b differ by the distance or more. The dip is deepest where
// they are equal: a = b = 0 with distance 0.04 gives -0.01, a quarter of it.
float SmoothMin(float a, float b, float distance) {
  if (distance <= 0) return std::min(a, b);
  const float near = std::max(distance - std::abs(a - b), 0.0f) / distance;
  return std::min(a, b) - near * near * distance / 4;
}

}  // namespace

Where BallAt(Vec3 center, float radius) {
  return [=](Vec3 p) { return glm::length(p - center) - radius; };
}

// Exact along the three axes, an estimate elsewhere: radii (1, 2, 1) at (0, 3, 0) give 1.5 * 0.5 /
// 0.75 = 1. The centre has no slope and takes the smallest radius instead.
Where EggAt(Vec3 center, Vec3 radii) {
  return [=](Vec3 p) {
    const Vec3 q = p - center;
    const float near = glm::length(q / radii);
    const float slope = glm::length(q / (radii * radii));
    return slope > 0 ? near * (near - 1) / slope : -std::min({radii.x, radii.y, radii.z});
  };
}

// The two ends must differ, as the squared length between them is a divisor. Clamping the part
// makes round caps.
Where Limb(Vec3 from, float from_radius, Vec3 to, float to_radius) {
  return [=](Vec3 p) {
    const Vec3 way = to - from;
    const float part = std::clamp(glm::dot(p - from, way) / glm::dot(way, way), 0.0f, 1.0f);
    return glm::length(p - from - way * part) - glm::mix(from_radius, to_radius, part);
  };
}

// The size is the full one, rounding included: the core shrinks by the rounding and the last term
// grows it back.
Where BoxAt(Vec3 center, Vec3 size, float rounding) {
  return [=](Vec3 p) {
    const Vec3 out = glm::abs(p - center) - size / 2.0f + rounding;
    return glm::length(glm::max(out, Vec3(0))) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - rounding;
  };
}

Where Before(Vec3 point, Vec3 normal) {
  return [=, unit = glm::normalize(normal)](Vec3 p) { return glm::dot(point - p, unit); };
}

// Needs at least one field, as the first is the starting value.
Where Flow(float distance, std::vector<Where> fields) {
  return [=, fields = std::move(fields)](Vec3 p) {
    float result = fields.front()(p);
    for (size_t i = 1; i < fields.size(); ++i) result = SmoothMin(result, fields[i](p), distance);
    return result;
  };
}

// Taking away is the larger of field and negated taken, written as a negated minimum so that
// SmoothMin can round the edge.
Where Without(Where field, Where taken, float rounding) {
  return [=](Vec3 p) { return -SmoothMin(-field(p), taken(p), rounding); };
}

Where Inside(Where field, Where limit, float rounding) {
  return [=](Vec3 p) { return -SmoothMin(-field(p), -limit(p), rounding); };
}

// Turns the point back instead of the form forward, which leaves distances as they were.
Where Turned(Where field, Vec3 center, Vec3 degrees) {
  return [=, back = glm::inverse(engine::FromEuler(degrees))](Vec3 p) {
    return field(center + back * (p - center));
  };
}

Where MirroredToo(Where field) {
  return [=](Vec3 p) { return field({std::abs(p.x), p.y, p.z}); };
}

Shape Skin(const Where& field, float size) {
  // Finds the surface's cells from coarse to fine: what is far from it needs no closer look. Distances may be
  // a little wrong, so the look goes a little further than they say.
  struct Cell {
    glm::ivec3 place;
    int width;
  };
  // The size must be above zero or this never ends. With 0.02 the width becomes 256, since 128 *
  // 0.02 = 2.56 is still too short.
  int width = 1;
  while (static_cast<float>(width) * size < 3.0f) width *= 2;
  std::vector<Cell> open;
  for (int i = 0; i < 8; ++i) open.push_back({{(i & 1) - 1, (i >> 1 & 1) - 1, (i >> 2 & 1) - 1}, width});
  for (Cell& cell : open) cell.place *= width;
  std::vector<glm::ivec3> cells;
  while (!open.empty()) {
    const Cell cell = open.back();
    open.pop_back();
    const float half = static_cast<float>(cell.width) * size / 2;
    const Vec3 middle = Vec3(cell.place) * size + half;
    // Half the width times the root of three reaches from the middle to a corner of the cube.
    if (std::abs(field(middle)) > half * 1.7321f * 1.5f + size) continue;
    if (cell.width == 1) {
      cells.push_back(cell.place);
      continue;
    }
    const int next = cell.width / 2;
    for (int i = 0; i < 8; ++i)
      open.push_back({cell.place + glm::ivec3(i & 1, i >> 1 & 1, i >> 2 & 1) * next, next});
  }

  using Key = std::array<int, 3>;
  std::map<Key, float> values;
  // Neighbouring cells share grid corners, so each value is computed once and kept.
  const auto value = [&](glm::ivec3 at) {
    const auto [place, is_new] = values.try_emplace({at.x, at.y, at.z});
    if (is_new) place->second = field(Vec3(at) * size);
    return place->second;
  };
  Shape shape;
  std::map<Key, uint32_t> corner_of;  // one in each cell that the surface goes through
  for (const glm::ivec3 cell : cells) {
    Vec3 sum(0);
    int crossings = 0;
    for (int a = 0; a < 8; ++a)
      for (int axis = 0; axis < 3; ++axis) {
        // Takes only the axes on which a is at the low end, so each of the twelve edges comes up
        // once.
        if (a >> axis & 1) continue;
        const int b = a | 1 << axis;
        const glm::ivec3 from = cell + glm::ivec3(a & 1, a >> 1 & 1, a >> 2 & 1);
        const glm::ivec3 to = cell + glm::ivec3(b & 1, b >> 1 & 1, b >> 2 & 1);
        const float at_from = value(from), at_to = value(to);
        if ((at_from < 0) == (at_to < 0)) continue;
        // Values 0.01 and -0.03 cross at 0.01 / 0.04, a quarter of the way. The signs differ here,
        // so the divisor is not zero.
        sum += glm::mix(Vec3(from), Vec3(to), at_from / (at_from - at_to));
        ++crossings;
      }
    if (crossings == 0) continue;
    Vec3 point = sum * (size / static_cast<float>(crossings));
    const float step = size * 0.2f;
    for (int i = 0; i < 3; ++i) {  // onto the surface
      // Holding each step to half a cell keeps a misjudged distance from throwing the corner far
      // away.
      const float off = std::clamp(field(point), -size / 2, size / 2);
      point -= SlopeAt(field, point, step) * off;
    }
    corner_of[{cell.x, cell.y, cell.z}] = static_cast<uint32_t>(shape.corners.size());
    shape.corners.push_back({point, SlopeAt(field, point, step), Vec2(0), {}});
  }
  for (const auto& [key, corner] : corner_of) {
    const glm::ivec3 cell(key[0], key[1], key[2]);
    for (int axis = 0; axis < 3; ++axis) {
      // The edge that leaves the cell's first corner has four cells around it.
      glm::ivec3 along(0), u(0), v(0);
      along[axis] = 1;
      u[(axis + 1) % 3] = 1;
      v[(axis + 2) % 3] = 1;
      if ((value(cell) < 0) == (value(cell + along) < 0)) continue;
      const auto find = [&](glm::ivec3 at) {
        const auto found = corner_of.find({at.x, at.y, at.z});
        // A missing neighbour is replaced by the cell's own corner, which leaves a triangle
        // without area instead of a bad index.
        return found == corner_of.end() ? corner : found->second;
      };
      const uint32_t a = corner, b = find(cell - u), c = find(cell - u - v), d = find(cell - v);
      // Over the shorter diagonal.
      const auto far = [&](uint32_t i, uint32_t k) {
        return glm::length(shape.corners[i].position - shape.corners[k].position);
      };
      if (far(a, c) < far(b, d)) {
        shape.triangles.push_back({{a, b, c}});
        shape.triangles.push_back({{a, c, d}});
      } else {
        shape.triangles.push_back({{a, b, d}});
        shape.triangles.push_back({{b, c, d}});
      }
    }
  }
  return shape;
}

}  // namespace sculptor

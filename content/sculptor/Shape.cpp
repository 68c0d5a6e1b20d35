/*
 * Changes shapes made of corners and triangles: moves, bends, colors, cuts and joins them. Apart
 * from +=, which adds in place, the operations leave their shape alone and return a changed copy,
 * so calls can be chained. Triangles name corners by number, so whatever adds or drops corners has
 * to keep those numbers right. Painted, Lined and Without all rest on Split, which cuts triangles
 * along the border of a field that is negative inside.
 */
#include "content/sculptor/Shape.h"

#include <limits>
#include <map>

namespace sculptor {

namespace {

// Something without length has no direction and gets straight up, rather than a division by zero.
Vec3 Unit(Vec3 vector) {
  const float length = glm::length(vector);
  return length > 1e-12f ? vector / length : Vec3(0, 1, 0);
}

}  // namespace

Color Mixed(Color from, Color to, float amount) {
  return engine::Lerp(from, to, amount);
}

// The added triangles count from their own first corner, so their numbers move up by as many
// corners as were here before.
Shape& Shape::operator+=(const Shape& other) {
  const auto first = static_cast<uint32_t>(corners.size());
  corners.insert(corners.end(), other.corners.begin(), other.corners.end());
  for (Triangle triangle : other.triangles) {
    for (uint32_t& corner : triangle.corners) corner += first;
    triangles.push_back(triangle);
  }
  return *this;
}

Shape Shape::Moved(Vec3 way) const {
  Shape result = *this;
  for (Corner& corner : result.corners) corner.position += way;
  return result;
}

Shape Shape::Turned(Vec3 degrees) const {
  const Quat turn = engine::FromEuler(degrees);
  Shape result = *this;
  for (Corner& corner : result.corners) {
    corner.position = turn * corner.position;
    corner.normal = turn * corner.normal;
  }
  return result;
}

// Turns what points along +y towards `to` and puts the origin at `from`. The length stays as it
// was: nothing is stretched to reach `to`.
Shape Shape::Aimed(Vec3 from, Vec3 to) const {
  const Quat turn = engine::FromTo({0, 1, 0}, to - from);
  Shape result = *this;
  for (Corner& corner : result.corners) {
    corner.position = from + turn * corner.position;
    corner.normal = turn * corner.normal;
  }
  return result;
}

Shape Shape::Scaled(Vec3 factors) const {
  Shape result = *this;
  for (Corner& corner : result.corners) {
    corner.position *= factors;
    // Normals are divided where places are multiplied, or they would lean off a stretched surface.
    // Stretched by 2 along x, a normal of (0.71, 0.71, 0) becomes (0.45, 0.89, 0). No factor may
    // be 0.
    corner.normal = Unit(corner.normal / factors);
  }
  return result;
}

Shape Shape::Bent(const std::function<Vec3(Vec3)>& bend) const {
  Shape result = *this;
  for (Corner& corner : result.corners) {
    // The normal follows from how two directions along the surface are bent.
    const Vec3 normal = corner.normal;
    // The helper axis must not run along the normal, or the cross product would vanish; hence x
    // for normals that are close to upright.
    const Vec3 along = Unit(glm::cross(normal, std::abs(normal.y) < 0.7f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
    const Vec3 across = glm::cross(normal, along);
    constexpr float STEP = 1e-3f;
    const Vec3 place = corner.position;
    const Vec3 bent_along = bend(place + along * STEP) - bend(place - along * STEP);
    const Vec3 bent_across = bend(place + across * STEP) - bend(place - across * STEP);
    corner.position = bend(place);
    corner.normal = Unit(glm::cross(bent_along, bent_across));
    // The cross product may point inwards, as when the bend mirrors. Where a point just outside
    // the surface ends up tells which side is right.
    const Vec3 outwards = bend(place + normal * STEP) - corner.position;
    if (glm::dot(corner.normal, outwards) < 0) corner.normal = -corner.normal;
  }
  return result;
}

Shape Shape::Colored(Color color) const {
  Shape result = *this;
  for (Corner& corner : result.corners) corner.color = color;
  return result;
}

Shape Shape::Tinted(Color color) const {
  return Colored([=](const Corner& corner) {
    return Color{corner.color.r * color.r, corner.color.g * color.g, corner.color.b * color.b, 1};
  });
}

// Triangles keep only a pointer, so the finish has to live as long as the shapes made with it.
Shape Shape::In(const Finish& finish) const {
  Shape result = *this;
  for (Triangle& triangle : result.triangles) triangle.finish = &finish;
  return result;
}

// Adds one entry to `is_inside` per triangle of the result, in the same order, so callers pass it
// empty. A triangle whose corners are all on one side stays whole, even if the border dips into it
// between them.
Shape Shape::Split(const Where& inside, std::vector<bool>& is_inside) const {
  std::vector<float> values;
  for (const Corner& corner : corners) {
    const float value = inside(corner.position);
    // A corner right on the border counts as just outside, so each has a clear side.
    values.push_back(std::abs(value) < 1e-7f ? 1e-7f : value);
  }
  Shape result;
  result.corners = corners;
  std::map<std::pair<uint32_t, uint32_t>, uint32_t> cuts;
  const auto cut = [&](uint32_t a, uint32_t b) {
    if (a > b) std::swap(a, b);
    // Neighbours share the corner on their common edge, so the surface stays closed there.
    const auto [place, is_new] = cuts.try_emplace({a, b}, static_cast<uint32_t>(result.corners.size()));
    if (!is_new) return place->second;
    float low = 0, high = 1;
    // Halving works for curved fields too, as it needs only the sign. After twelve steps the place
    // is known to 1/4096 of the edge.
    for (int i = 0; i < 12; ++i) {
      const float middle = (low + high) / 2;
      const bool same =
          (inside(glm::mix(corners[a].position, corners[b].position, middle)) < 0) == (values[a] < 0);
      (same ? low : high) = middle;
    }
    const float part = (low + high) / 2;
    result.corners.push_back({glm::mix(corners[a].position, corners[b].position, part),
                              Unit(glm::mix(corners[a].normal, corners[b].normal, part)),
                              glm::mix(corners[a].uv, corners[b].uv, part),
                              Mixed(corners[a].color, corners[b].color, part)});
    return place->second;
  };
  const auto add = [&](uint32_t a, uint32_t b, uint32_t c, const Finish* finish, bool in) {
    result.triangles.push_back({{a, b, c}, finish});
    is_inside.push_back(in);
  };
  for (const Triangle& triangle : triangles) {
    std::array<uint32_t, 3> c = triangle.corners;
    const auto in = [&](size_t i) { return values[c[i]] < 0; };
    if (in(0) == in(1) && in(1) == in(2)) {
      add(c[0], c[1], c[2], triangle.finish, in(0));
      continue;
    }
    // The corner that is alone comes first.
    while (in(1) != in(2)) std::rotate(c.begin(), c.begin() + 1, c.end());
    // The lone corner keeps a triangle of its own; the four-sided rest is split into two.
    const uint32_t ab = cut(c[0], c[1]);
    const uint32_t ac = cut(c[0], c[2]);
    add(c[0], ab, ac, triangle.finish, in(0));
    add(ab, c[1], c[2], triangle.finish, in(1));
    add(ab, c[2], ac, triangle.finish, in(1));
  }
  return result;
}

Shape Shape::Painted(const Where& inside, Color color, const Finish* finish) const {
  std::vector<bool> is_inside;
  Shape result = Split(inside, is_inside);
  // Corners on the border belong to both sides: the inner side gets copies.
  std::map<uint32_t, uint32_t> copies;
  // One copy serves all inner triangles at a corner. The outer ones keep the old corner with its
  // color, so the colors meet sharply instead of blending.
  for (size_t i = 0; i < result.triangles.size(); ++i) {
    if (!is_inside[i]) continue;
    if (finish != nullptr) result.triangles[i].finish = finish;
    for (uint32_t& corner : result.triangles[i].corners) {
      const auto [place, is_new] = copies.try_emplace(corner, static_cast<uint32_t>(result.corners.size()));
      if (is_new) {
        result.corners.push_back(result.corners[corner]);
        result.corners.back().color = color;
      }
      corner = place->second;
    }
  }
  return result;
}

// `border` should measure distance, as `width` is compared with its values: with 0.1, the line
// covers those from -0.05 to 0.05. After both cuts, a triangle's middle tells which part it
// belongs to.
Shape Shape::Lined(const Where& border, float width, Color color) const {
  // Two borders instead of one around a thin band, which would lie between the corners unseen.
  const Where outer = [&](Vec3 place) { return border(place) - width / 2; };
  const Where inner = [&](Vec3 place) { return border(place) + width / 2; };
  std::vector<bool> in_outer, in_inner;
  const Shape split = Split(outer, in_outer).Split(inner, in_inner);
  Shape line, rest;
  line.corners = rest.corners = split.corners;
  for (Corner& corner : line.corners) corner.color = color;
  for (const Triangle& triangle : split.triangles) {
    const Vec3 middle =
        (split.corners[triangle.corners[0]].position + split.corners[triangle.corners[1]].position +
         split.corners[triangle.corners[2]].position) /
        3.0f;
    (std::abs(border(middle)) < width / 2 ? line : rest).triangles.push_back(triangle);
  }
  return rest + line;
}

// Corners are numbered anew as they are met, so those used only by removed triangles are dropped.
Shape Shape::Without(const Where& inside) const {
  std::vector<bool> is_inside;
  const Shape split = Split(inside, is_inside);
  Shape result;
  std::map<uint32_t, uint32_t> kept;
  for (size_t i = 0; i < split.triangles.size(); ++i) {
    if (is_inside[i]) continue;
    Triangle triangle = split.triangles[i];
    for (uint32_t& corner : triangle.corners) {
      const auto [place, is_new] = kept.try_emplace(corner, static_cast<uint32_t>(result.corners.size()));
      if (is_new) result.corners.push_back(split.corners[corner]);
      corner = place->second;
    }
    result.triangles.push_back(triangle);
  }
  return result;
}

Shape Shape::Colored(const std::function<Color(const Corner&)>& color) const {
  Shape result = *this;
  for (Corner& corner : result.corners) corner.color = color(corner);
  return result;
}

// Looks along z: only x and y count. From (-1, 0) to (1, 4), a corner at (0, 1) gets (0.5, 0.25).
// The two points have to differ in both directions.
Shape Shape::Projected(Vec2 from, Vec2 to) const {
  Shape result = *this;
  for (Corner& corner : result.corners) corner.uv = (Vec2(corner.position) - from) / (to - from);
  return result;
}

// Triangles may be stored going round either way; the normals of their corners decide which side
// is the front.
std::array<uint32_t, 3> Shape::Around(const Triangle& triangle) const {
  std::array<uint32_t, 3> around = triangle.corners;
  const Corner &a = corners[around[0]], &b = corners[around[1]], &c = corners[around[2]];
  const Vec3 front = glm::cross(b.position - a.position, c.position - a.position);
  if (glm::dot(front, a.normal + b.normal + c.normal) < 0) std::swap(around[1], around[2]);
  return around;
}

// Without corners this stays at the largest float, and Max at its negative.
Vec3 Shape::Min() const {
  Vec3 result(std::numeric_limits<float>::max());
  for (const Corner& corner : corners) result = glm::min(result, corner.position);
  return result;
}

// The greatest is the least of the mirrored shape, mirrored back.
Vec3 Shape::Max() const {
  return -Scaled(-1).Min();
}

}  // namespace sculptor

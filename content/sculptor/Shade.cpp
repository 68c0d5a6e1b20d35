/*
 * Finds out by rays how much stands around a surface, to darken its corners or to drop triangles
 * nobody can see. Both jobs look along the directions of Ways, turned to the normal of the place.
 * Shade measures each corner, lets covered corners take the values of their neighbours, and cuts
 * edges in passes where the shade between their ends would be wrong; only then does it change the
 * colors. Shades keeps the values under the same numbers as the shape's corners, so whoever adds a
 * corner has to add to both.
 */
#include "content/sculptor/Shade.h"

#include <cmath>
#include <functional>
#include <map>
#include <optional>

namespace sculptor {

// Made once and then shared. The distance from the axis grows with the square root of i, so seen
// from above the directions fill a disc evenly: they crowd around +z just as much as light from
// there counts more. Heights go from 0.995 for the first to 0.10 for the last. Callers can
// therefore simply count hits, without weights.
const std::vector<Vec3>& Ways() {
  static const std::vector<Vec3> ways = [] {
    constexpr int COUNT = 48;
    std::vector<Vec3> result;
    for (int i = 0; i < COUNT; ++i) {
      const float height = std::sqrt(1 - (static_cast<float>(i) + 0.5f) / COUNT);
      const float angle = static_cast<float>(i) * 2.39996f;
      const float across = std::sqrt(1 - height * height);
      result.emplace_back(across * std::cos(angle), across * std::sin(angle), height);
    }
    return result;
  }();
  return ways;
}

namespace {

// Where on the way a triangle is met: 0 to 1.
std::optional<float> Crossing(const std::array<Vec3, 3>& corners, Vec3 from, Vec3 way) {
  // Solves for the two shares u and v of the edges and for the distance along the way at once.
  // Both sides of a triangle count, as only a `size` near zero, a way parallel to it, is turned
  // down. Something exactly at the start or the end isn't met.
  const Vec3 a = corners[1] - corners[0], b = corners[2] - corners[0];
  const Vec3 p = glm::cross(way, b);
  const float size = glm::dot(a, p);
  if (std::abs(size) < 1e-12f) return std::nullopt;
  const Vec3 t = from - corners[0];
  const float u = glm::dot(t, p) / size;
  const Vec3 q = glm::cross(t, a);
  const float v = glm::dot(way, q) / size;
  const float distance = glm::dot(b, q) / size;
  if (u < 0 || v < 0 || u + v > 1 || distance <= 0 || distance >= 1) return std::nullopt;
  return distance;
}

}  // namespace

// The tree only offers candidates, in no order relied on here, so the nearest is kept. The cross
// product is the front of the triangle: if it points along the way, the way comes out through the
// back. This needs a tree whose triangles go round consistently.
std::optional<Met> FirstMet(const engine::TriangleTree& tree, Vec3 from, Vec3 way) {
  std::optional<Met> first;
  tree.VisitNear(from, from + way, [&](const std::array<Vec3, 3>& corners, int number) {
    const std::optional<float> part = Crossing(corners, from, way);
    if (part && (!first || *part < first->part))
      first = {*part, glm::dot(glm::cross(corners[1] - corners[0], corners[2] - corners[0]), way) > 0,
               static_cast<size_t>(number)};
  });
  return first;
}

namespace {

// How much of what a place could see is near: 0 to 1. None where something lies on it.
std::optional<float> Hidden(const engine::TriangleTree& tree, Vec3 place, Vec3 up, float reach) {
  const Quat turn = engine::FromTo({0, 0, 1}, up);
  // A little off the surface, or it would meet the triangles the place itself lies on.
  const Vec3 from = place + up * (reach * 0.02f);
  // Covered means that the way straight up comes out of something, or meets something very near.
  // With a reach of 1, that is anything up to 0.17 above the place: 0.02 from the start and 0.15
  // of the way.
  const std::optional<Met> above = FirstMet(tree, from, up * reach);
  if (above && (above->is_left || above->part < 0.15f)) return std::nullopt;
  // Corners stand too far apart for sharp shades: each tells what is so around it.
  const float around = reach * 0.15f;
  size_t hits = 0;
  for (size_t i = 0; i < Ways().size(); ++i) {
    const auto number = static_cast<float>(i);
    // Spreads the starts over a disc: the root keeps them from crowding in its middle. If
    // something stands between the place and a start, the ray begins at the place instead, so that
    // none starts behind a wall.
    const float angle = number * 1.7f, out = around * std::sqrt(std::fmod(number * 0.618f, 1.0f));
    const Vec3 aside = turn * Vec3(std::cos(angle) * out, std::sin(angle) * out, 0);
    const Vec3 start = FirstMet(tree, from, aside) ? from : from + aside;
    hits += FirstMet(tree, start, turn * Ways()[i] * reach).has_value();
  }
  return static_cast<float>(hits) / static_cast<float>(Ways().size());
}

// Whoever looks out from inside something solid leaves one more thing than he enters, wherever he looks.
bool IsEnclosed(const engine::TriangleTree& tree, Vec3 place, Vec3 up, float reach) {
  // Each triangle left counts 1 and each one entered -1, so other bodies further along cancel out:
  // out, in, out makes 1. One direction without a surplus is enough to be open. The reach has to
  // lead beyond the whole shape, or a way could end inside another part and count too few.
  const Quat turn = engine::FromTo({0, 0, 1}, up);
  const Vec3 from = place + up * 2e-4f;
  return std::all_of(Ways().begin(), Ways().end(), [&](Vec3 way) {
    const Vec3 ray = turn * way * reach;
    int left = 0;
    tree.VisitNear(from, from + ray, [&](const std::array<Vec3, 3>& corners) {
      if (!Crossing(corners, from, ray)) return;
      left += glm::dot(glm::cross(corners[1] - corners[0], corners[2] - corners[0]), ray) > 0 ? 1 : -1;
    });
    return left > 0;
  });
}

}  // namespace

// Takes triangles only; the corners stay, so the numbers in the remaining triangles still hold.
// All tests are made against the shape as it was at first, so the order of removal doesn't matter.
void RemoveEnclosed(Shape& shape) {
  engine::MeshData data;
  // The normals here are mere fillers: which side is the front is told by the order of the
  // corners, which Around sets right below.
  for (const Corner& corner : shape.corners) data.vertices.push_back({corner.position, Vec3(0, 1, 0)});
  for (const Shape::Triangle& triangle : shape.triangles) {
    // What can be seen through encloses nothing, though it can itself be enclosed and go.
    if (triangle.finish->opacity < 1) continue;
    const auto corners = shape.Around(triangle);
    data.indices.insert(data.indices.end(), corners.begin(), corners.end());
  }
  const auto tree = engine::TriangleTree::Make(engine::Mesh(std::move(data)));
  if (!tree) return;
  const float reach = glm::length(shape.Max() - shape.Min());
  std::vector<bool> corners;
  for (const Corner& corner : shape.corners)
    corners.push_back(IsEnclosed(*tree, corner.position, corner.normal, reach));
  // Shares of the three corners, each adding up to 1: about the middle of the triangle, then the
  // middles of its edges.
  constexpr Vec3 INNER[] = {{0.34f, 0.33f, 0.33f}, {0.5f, 0.5f, 0}, {0, 0.5f, 0.5f}, {0.5f, 0, 0.5f}};
  std::erase_if(shape.triangles, [&](const Shape::Triangle& triangle) {
    const auto [a, b, c] = triangle.corners;
    if (!corners[a] || !corners[b] || !corners[c]) return false;
    // Its middle may still look out between them.
    const Corner &x = shape.corners[a], &y = shape.corners[b], &z = shape.corners[c];
    return std::all_of(std::begin(INNER), std::end(INNER), [&](Vec3 part) {
      return IsEnclosed(*tree, x.position * part.x + y.position * part.y + z.position * part.z,
                        glm::normalize(x.normal * part.x + y.normal * part.y + z.normal * part.z), reach);
    });
  });
}

namespace {

// The shade at a shape's corners. What lies under something is never seen, but would spread darkness around:
// it takes that of its neighbours.
class Shades {
 public:
  explicit Shades(std::function<std::optional<float>(const Corner&)> look) : _look(std::move(look)) {}

  // Has to be called once per corner, in the order of the shape's corners. A covered one counts as
  // 0 until Spread gives it a value.
  void Add(const Corner& corner) {
    const std::optional<float> hidden = _look(corner);
    _hidden.push_back(hidden.value_or(0));
    _is_covered.push_back(!hidden);
  }
  // Goes inwards from the known corners, one ring per round. A round reads only what was known
  // before it, so the order of triangles doesn't matter. A neighbour counts once for each triangle
  // shared: 0.2 through two triangles and 0.5 through one make 0.3. Corners joined to no known one
  // keep what they had. Since what is covered stays marked, a later call works these values out
  // anew.
  void Spread(const std::vector<Shape::Triangle>& triangles) {
    std::vector<bool> is_known(_hidden.size());
    for (size_t i = 0; i < is_known.size(); ++i) is_known[i] = !_is_covered[i];
    for (bool has_changed = true; has_changed;) {
      has_changed = false;
      std::map<uint32_t, std::pair<float, int>> sums;
      for (const Shape::Triangle& triangle : triangles)
        for (const uint32_t to : triangle.corners)
          for (const uint32_t from : triangle.corners)
            if (!is_known[to] && is_known[from]) {
              sums[to].first += _hidden[from];
              ++sums[to].second;
            }
      for (const auto& [corner, sum] : sums) {
        _hidden[corner] = sum.first / static_cast<float>(sum.second);
        is_known[corner] = has_changed = true;
      }
    }
  }
  // Whether a corner there, at that part of the edge, would tell more than those at its ends.
  bool IsNeeded(const Corner& between, uint32_t a, uint32_t b, float part = 0.5f) const {
    // Covered places need no corner. Otherwise, with 0.2 and 0.6 at the ends, 0.3 is expected at a
    // quarter of the way, and only a shade under 0.24 or over 0.36 asks for one.
    const std::optional<float> hidden = _look(between);
    return hidden && std::abs(*hidden - glm::mix(_hidden[a], _hidden[b], part)) > 0.06f;
  }
  float At(size_t corner) const { return _hidden[corner]; }

 private:
  std::function<std::optional<float>(const Corner&)> _look;
  std::vector<float> _hidden;
  std::vector<bool> _is_covered;
};

using Edge = std::pair<uint32_t, uint32_t>;

// Flat strips, such as the sides of posts. Corners along them that are joined to far ends would leave threads
// thinner than a pixel, each with a shade of its own: so they are joined across.
class Strips {
 public:
  // Refers to the shape instead of copying it, so corners added later are found too. The shape has
  // to outlive this.
  Strips(const Shape& shape, float width) : _shape(shape), _width(width) {}

  // A piece of one: the edge inside of it, and the long ones at its sides.
  struct Piece {
    Edge inner;
    std::array<Edge, 2> sides;
  };
  // Twice a triangle's area divided by its edge is its height over that edge, so both triangles
  // may rise at most `_width` from the edge they share. Of the sides a-c and b-c the shorter one
  // is the strip's end; the longer one and the one opposite it run along the strip.
  std::vector<Piece> Pieces() const {
    std::vector<Piece> pieces;
    VisitPairs(_shape.triangles, [&](const Pair& pair) {
      const auto& [a, b, c, d] = pair.corners;
      const Vec3 front = Front(a, b, c), other = Front(b, a, d);
      if (!IsFlat(front, other) || std::max(glm::length(front), glm::length(other)) > _width * Length(a, b))
        return;
      const bool is_turned = Length(a, c) < Length(b, c);
      pieces.push_back({{a, b}, {is_turned ? Edge(b, c) : Edge(a, c), is_turned ? Edge(a, d) : Edge(b, d)}});
    });
    return pieces;
  }

  // Swaps the shared edge of two triangles for the one between their other corners. A triangle
  // changed in this round is left alone until the next, as the pairs were gathered before. Each
  // swap shortens the sum of all edges, so this comes to an end.
  void JoinAcross(std::vector<Shape::Triangle>& triangles) const {
    for (bool has_changed = true; has_changed;) {
      has_changed = false;
      std::vector<bool> is_new(triangles.size());
      VisitPairs(triangles, [&](const Pair& pair) {
        const auto& [a, b, c, d] = pair.corners;
        if (is_new[pair.left] || is_new[pair.right] || !IsBetter(a, b, c, d)) return;
        triangles[pair.left].corners = {a, d, c};
        triangles[pair.right].corners = {d, b, c};
        is_new[pair.left] = is_new[pair.right] = has_changed = true;
      });
    }
  }

 private:
  // Two triangles of one finish: a, b, c and b, a, d.
  struct Pair {
    std::array<uint32_t, 4> corners;
    size_t left, right;
  };
  template <class Visit>
  void VisitPairs(const std::vector<Shape::Triangle>& triangles, Visit&& visit) const {
    // Neighbours that face the same way run along their shared edge in opposite directions, which
    // is how the other one is found. Only corners with the same number count as shared, not those
    // that merely lie in the same place. Taking edges from the lower number to the higher yields
    // each pair once.
    std::map<Edge, std::pair<uint32_t, size_t>> sides;
    for (size_t i = 0; i < triangles.size(); ++i) {
      const auto [a, b, c] = _shape.Around(triangles[i]);
      sides[{a, b}] = {c, i};
      sides[{b, c}] = {a, i};
      sides[{c, a}] = {b, i};
    }
    for (const auto& [edge, left] : sides) {
      const auto right = sides.find({edge.second, edge.first});
      if (edge.first > edge.second || right == sides.end()) continue;
      const auto& [d, other] = right->second;
      if (triangles[left.second].finish == triangles[other].finish)
        visit({{edge.first, edge.second, left.first, d}, left.second, other});
    }
  }

  Vec3 At(uint32_t corner) const { return _shape.corners[corner].position; }
  float Length(uint32_t a, uint32_t b) const { return glm::distance(At(a), At(b)); }
  // As long as the triangle is large, twice.
  Vec3 Front(uint32_t a, uint32_t b, uint32_t c) const { return glm::cross(At(b) - At(a), At(c) - At(a)); }
  // Allows for less than one degree between the two. A triangle without area is never flat, as
  // nothing is greater than 0 here.
  static bool IsFlat(Vec3 front, Vec3 other) {
    return glm::dot(front, other) > 0.9999f * glm::length(front) * glm::length(other);
  }

  // Joined from c to d, in place of from a to b.
  bool IsBetter(uint32_t a, uint32_t b, uint32_t c, uint32_t d) const {
    // The new edge has to be clearly shorter, and both new triangles have to face forward with
    // some area left. Otherwise the four corners form a dent, and one triangle would fold over the
    // other.
    const Vec3 front = Front(a, b, c), other = Front(b, a, d);
    const float least = 0.001f * glm::length(front + other);
    return Length(c, d) < 0.7f * Length(a, b) && IsFlat(front, other) &&
           glm::dot(Front(a, d, c), glm::normalize(front)) > least &&
           glm::dot(Front(d, b, c), glm::normalize(front)) > least;
  }

  const Shape& _shape;
  const float _width;
};

}  // namespace

// Changes the shape itself: it may gain corners and triangles, and colors are multiplied, so a
// second call darkens further. `reach` says how far away things still count, and also how fine the
// cuts get.
void Shade(Shape& shape, const Mat4& place, const engine::TriangleTree& tree, float reach, float strength,
           float darkest) {
  Shades shades([&](const Corner& corner) -> std::optional<float> {
    const std::optional<float> hidden = Hidden(tree, Vec3(place * Vec4(corner.position, 1)),
                                               glm::normalize(glm::mat3(place) * corner.normal), reach);
    if (!hidden) return std::nullopt;
    return std::min(*hidden, darkest);
  });
  for (const Corner& corner : shape.corners) shades.Add(corner);
  shades.Spread(shape.triangles);

  // Edges get a corner in their middle where the shade there isn't what lies between those of their ends.
  const Strips strips(shape, reach * 0.125f);
  for (int pass = 0; pass < 6; ++pass) {
    std::map<Edge, uint32_t> middles;  // 0: none is needed
    // Sorted, so that both triangles at an edge find the same middle and no crack opens between
    // them. 0 can stand for none, as new corners always come after those already there.
    const auto middle = [&](uint32_t a, uint32_t b) -> uint32_t& { return middles[std::minmax(a, b)]; };
    const auto length = [&](uint32_t a, uint32_t b) {
      return glm::distance(shape.corners[a].position, shape.corners[b].position);
    };
    const auto at = [&](uint32_t a, uint32_t b, float part) -> Corner {
      const Corner &from = shape.corners[a], &to = shape.corners[b];
      return {glm::mix(from.position, to.position, part),
              glm::normalize(glm::mix(from.normal, to.normal, part)), glm::mix(from.uv, to.uv, part),
              Mixed(from.color, to.color, part)};
    };
    const auto cut = [&](uint32_t a, uint32_t b) {
      const Corner between = at(a, b, 0.5f);
      middle(a, b) = static_cast<uint32_t>(shape.corners.size());
      shape.corners.push_back(between);
      shades.Add(between);
    };
    const auto is_needed = [&](uint32_t a, uint32_t b) {
      // On a long way much can come and go, though its middle looks as expected.
      constexpr std::array PARTS{0.5f, 0.25f, 0.75f};
      // With a reach of 1, edges under 0.25 are left alone, those up to 2 are looked at in their
      // middle and longer ones also at their quarters. The cut itself always goes through the
      // middle; the next pass sees to the halves.
      return length(a, b) >= reach * 0.25f &&
             std::any_of(PARTS.begin(), PARTS.begin() + (length(a, b) > reach * 2 ? 3 : 1),
                         [&](float part) { return shades.IsNeeded(at(a, b, part), a, b, part); });
    };
    // A corner inside of a strip would tell no more than those at its sides.
    const std::vector<Strips::Piece> pieces = strips.Pieces();
    for (const Strips::Piece& piece : pieces) middles[piece.inner] = 0;
    for (const Shape::Triangle& triangle : shape.triangles)
      for (size_t i = 0; i < 3; ++i) {
        const uint32_t a = triangle.corners[i], b = triangle.corners[(i + 1) % 3];
        // The 0 is noted before looking, so the triangle on the other side doesn't ask again; a
        // cut then replaces it.
        if (!middles.contains(std::minmax(a, b)) && (middle(a, b) = 0, is_needed(a, b))) cut(a, b);
      }
    // A cut on one long side of a strip asks for one on the other, so that JoinAcross finds two
    // corners to join. That may be the side of the next strip, hence the repeating until no corner
    // is added.
    for (size_t known = 0; known != shape.corners.size();) {
      known = shape.corners.size();
      for (const Strips::Piece& piece : pieces)
        for (const size_t i : {0, 1}) {
          const auto [a, b] = piece.sides[i];
          const auto [c, d] = piece.sides[1 - i];
          if (middle(a, b) != 0 && middle(c, d) == 0 && length(c, d) > length(a, b) * 0.6f) cut(c, d);
        }
    }
    std::vector<Shape::Triangle> triangles;
    for (const Shape::Triangle& triangle : shape.triangles) {
      std::array<uint32_t, 3> c = triangle.corners;
      std::array<uint32_t, 3> m{middle(c[0], c[1]), middle(c[1], c[2]), middle(c[2], c[0])};
      const auto add = [&](uint32_t x, uint32_t y, uint32_t z) {
        triangles.push_back({{x, y, z}, triangle.finish});
      };
      const auto turn = [&] {
        std::rotate(c.begin(), c.begin() + 1, c.end());
        std::rotate(m.begin(), m.begin() + 1, m.end());
      };
      // One, two or three cut edges make two, three or four triangles. Turning brings the cut edge
      // to the front, or the uncut one to the end, and keeps the way the corners go round.
      const auto count = 3 - std::count(m.begin(), m.end(), 0u);
      if (count == 0) add(c[0], c[1], c[2]);
      if (count == 1) {
        while (m[0] == 0) turn();
        add(c[0], m[0], c[2]);
        add(m[0], c[1], c[2]);
      }
      if (count == 2) {
        while (m[2] != 0) turn();
        add(m[0], c[1], m[1]);
        add(c[0], m[0], m[1]);
        add(c[0], m[1], c[2]);
      }
      if (count == 3) {
        add(c[0], m[0], m[2]);
        add(m[0], c[1], m[1]);
        add(m[2], m[1], c[2]);
        add(m[0], m[1], m[2]);
      }
    }
    // Every cut adds triangles, so an equal number means that nothing was cut and further passes
    // would change nothing.
    if (triangles.size() == shape.triangles.size()) break;
    strips.JoinAcross(triangles);
    shape.triangles = std::move(triangles);
    // New corners may be covered, and old covered ones may have new neighbours.
    shades.Spread(shape.triangles);
  }
  std::vector<float> strengths(shape.corners.size());
  for (const Shape::Triangle& triangle : shape.triangles)
    for (const uint32_t corner : triangle.corners) strengths[corner] = strength * triangle.finish->shade;
  // A warm shade: grey would look like dirt.
  for (size_t i = 0; i < shape.corners.size(); ++i) {
    // With strength 0.5, a finish's shade of 1 and 0.6 hidden, dark is 0.3: red keeps 0.745, green
    // 0.7 and blue 0.715. Red loses least, which makes it warm.
    const float dark = strengths[i] * shades.At(i);
    Color& color = shape.corners[i].color;
    color = {color.r * (1 - dark * 0.85f), color.g * (1 - dark), color.b * (1 - dark * 0.95f), color.a};
  }
}

}  // namespace sculptor

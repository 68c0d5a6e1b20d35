#include "content/sculptor/Shade.h"

#include <cmath>
#include <map>
#include <optional>

namespace sculptor {

namespace {

// Evenly around +z, more of them upright.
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

// Where on the way a triangle is met: 0 to 1.
std::optional<float> Crossing(const std::array<Vec3, 3>& corners, Vec3 from, Vec3 way) {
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

// How much of what a place could see is near: 0 to 1.
float Hidden(const engine::TriangleTree& tree, Vec3 place, Vec3 up, float reach) {
  const Quat turn = engine::FromTo({0, 0, 1}, up);
  const Vec3 from = place + up * (reach * 0.02f);
  size_t hits = 0;
  for (const Vec3 way : Ways()) {
    const Vec3 ray = turn * way * reach;
    bool is_hit = false;
    tree.VisitNear(from, from + ray, [&](const std::array<Vec3, 3>& corners) {
      is_hit = is_hit || Crossing(corners, from, ray);
    });
    hits += is_hit;
  }
  return static_cast<float>(hits) / static_cast<float>(Ways().size());
}

// Whoever looks out from inside something solid leaves one more thing than he enters, wherever he looks.
bool IsEnclosed(const engine::TriangleTree& tree, Vec3 place, Vec3 up, float reach) {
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

void RemoveEnclosed(Shape& shape) {
  engine::MeshData data;
  for (const Corner& corner : shape.corners) data.vertices.push_back({corner.position, Vec3(0, 1, 0)});
  for (const Shape::Triangle& triangle : shape.triangles) {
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

void Shade(Shape& shape, const Mat4& place, const engine::TriangleTree& tree, float reach, float strength,
           float darkest) {
  const auto hidden_at = [&](const Corner& corner) {
    return std::min(Hidden(tree, Vec3(place * Vec4(corner.position, 1)),
                           glm::normalize(glm::mat3(place) * corner.normal), reach),
                    darkest);
  };
  std::vector<float> hidden;
  for (const Corner& corner : shape.corners) hidden.push_back(hidden_at(corner));

  // Edges get a corner in their middle where the shade there isn't what lies between those of their ends.
  using Edge = std::pair<uint32_t, uint32_t>;
  for (int pass = 0; pass < 6; ++pass) {
    std::map<Edge, uint32_t> middles;  // 0: none is needed
    const auto middle = [&](uint32_t a, uint32_t b) {
      const auto [known, is_new] = middles.try_emplace(std::minmax(a, b), 0);
      if (!is_new) return known->second;
      const Corner from = shape.corners[a], to = shape.corners[b];
      if (glm::length(from.position - to.position) < reach * 0.25f) return 0u;
      const Corner between{(from.position + to.position) / 2.0f, glm::normalize(from.normal + to.normal),
                           (from.uv + to.uv) / 2.0f, Mixed(from.color, to.color, 0.5f)};
      const float found = hidden_at(between);
      if (std::abs(found - (hidden[a] + hidden[b]) / 2) < 0.12f) return 0u;
      known->second = static_cast<uint32_t>(shape.corners.size());
      shape.corners.push_back(between);
      hidden.push_back(found);
      return known->second;
    };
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
    if (triangles.size() == shape.triangles.size()) break;
    shape.triangles = std::move(triangles);
  }
  // A warm shade: grey would look like dirt.
  for (size_t i = 0; i < shape.corners.size(); ++i) {
    const float dark = strength * hidden[i];
    Color& color = shape.corners[i].color;
    color = {color.r * (1 - dark * 0.85f), color.g * (1 - dark), color.b * (1 - dark * 0.95f), color.a};
  }
}

}  // namespace sculptor

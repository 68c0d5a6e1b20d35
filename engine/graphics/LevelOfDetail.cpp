#include "engine/graphics/LevelOfDetail.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr size_t FEWEST = 100;  // triangles that are worth it
// How far each may lie off the one before, of the mesh's size.
constexpr std::array<float, 5> STEPS{0.001f, 0.002f, 0.004f, 0.008f, 0.016f};
constexpr float ROUNDING = 0.05f;   // of the mesh's size
constexpr float BRIGHTNESS = 0.2f;  // as much of the rounding makes white of black
constexpr float WORTH = 0.75f;      // at most so many are left of the one before

// One for each place, whatever meets there.
std::vector<float> Brightnesses(std::span<const MeshVertex> vertices) {
  std::vector<Vec3> places;
  for (const MeshVertex& vertex : vertices) places.push_back(vertex.position);
  std::vector<unsigned int> place_of(vertices.size());
  meshopt_generateVertexRemap(place_of.data(), nullptr, places.size(), places.data(), places.size(),
                              sizeof(Vec3));
  std::vector<float> sums(vertices.size()), counts(vertices.size()), result;
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Pixel& color = vertices[i].color;
    sums[place_of[i]] += static_cast<float>(color.r + color.g + color.b) / (3 * 255);
    ++counts[place_of[i]];
  }
  for (const unsigned int place : place_of) result.push_back(sums[place] / counts[place]);
  return result;
}

// Pushed outwards, so that where the surface turns counts as much as where it is: light shows it. What is
// bright is pushed further: else the shade near a post's ends would spread along all of it.
std::vector<Vec3> RoundedPlaces(std::span<const MeshVertex> vertices) {
  std::optional<Bounds> box;
  for (const MeshVertex& vertex : vertices) Include(box, {vertex.position, Vec3(0)});
  const float way = ROUNDING * 2 * std::max({box->extents.x, box->extents.y, box->extents.z});
  const std::vector<float> brightnesses = Brightnesses(vertices);
  std::vector<Vec3> places = Outwards(vertices);
  for (size_t i = 0; i < places.size(); ++i)
    places[i] = vertices[i].position + places[i] * (way * (1 + BRIGHTNESS * brightnesses[i]));
  return places;
}

LevelOfDetail Coarser(const LevelOfDetail& than, const std::vector<Vec3>& places, float step) {
  const float* first_place = &places.front().x;
  const float size = meshopt_simplifyScale(first_place, places.size(), sizeof(Vec3));
  LevelOfDetail result;
  float largest = 0;
  for (const Submesh& part : than.submeshes) {
    const size_t first = result.indices.size();
    result.indices.resize(first + part.count);
    float error = 0;
    const size_t count =
        meshopt_simplify(result.indices.data() + first, than.indices.data() + part.first, part.count,
                         first_place, places.size(), sizeof(Vec3), 0, step, 0, &error);
    result.indices.resize(first + count);
    result.submeshes.push_back({static_cast<uint32_t>(first), static_cast<uint32_t>(count)});
    largest = std::max(largest, error);
  }
  result.error = than.error + largest * size;
  return result;
}

}  // namespace

std::vector<LevelOfDetail> MakeLevelsOfDetail(const MeshData& mesh) {
  std::vector<LevelOfDetail> all;
  const auto has_place = [](const MeshVertex& vertex) {
    return std::isfinite(glm::dot(vertex.position + vertex.normal, Vec3(1)));
  };
  if (mesh.indices.size() < FEWEST * 3 || !std::ranges::all_of(mesh.vertices, has_place)) return all;
  const std::vector<Vec3> places = RoundedPlaces(mesh.vertices);
  LevelOfDetail latest{mesh.indices, mesh.submeshes};
  for (const float step : STEPS) {
    LevelOfDetail next = Coarser(latest, places, step);
    if (static_cast<float>(next.indices.size()) > static_cast<float>(latest.indices.size()) * WORTH) continue;
    latest = next;
    all.push_back(std::move(next));
  }
  return all;
}

}  // namespace engine

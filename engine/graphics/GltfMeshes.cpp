/*
 * Builds engine meshes from the meshes of a parsed model. MeshOf reads the shown parts one after
 * another into one MeshData: vertices, then triangles, then shapes, with `first_vertex` telling
 * where the part begins. For a skinned mesh, BindBones then replaces the file's joint numbers with
 * places in the mesh's own short list of bones. Levels of detail are made from the finished data,
 * which then moves into the Mesh. Results are kept by mesh and skin.
 */
#include "engine/graphics/GltfMeshes.h"

#include "engine/graphics/LevelOfDetail.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <numeric>

namespace engine::gltf {

bool IsShown(const tinygltf::Primitive& part) {
  return part.mode == TINYGLTF_MODE_TRIANGLES || part.mode == TINYGLTF_MODE_TRIANGLE_STRIP ||
         part.mode == TINYGLTF_MODE_TRIANGLE_FAN;
}

// Calls set(vertex, numbers) for each of the part's vertices that the attribute tells something of.
void Meshes::ReadAttribute(const std::map<std::string, int>& attributes, const std::string& name,
                           size_t count, const std::function<void(size_t, Vec4)>& set) {
  const auto found = attributes.find(name);
  if (found == attributes.end()) return;
  _file.ForEachRow(found->second, [&](size_t row, const Row& numbers) {
    // The count comes from the positions; a longer attribute would write past the part's vertices.
    // A shorter one leaves the other vertices as they are.
    if (row >= count) throw std::runtime_error("a mesh has more of one thing than vertices");
    set(row, Vec4(numbers[0], numbers[1], numbers[2], numbers[3]));
  });
}

void Meshes::ReadVertices(const tinygltf::Primitive& part, std::vector<MeshVertex>& vertices,
                          std::vector<std::array<int, 4>>& joints) {
  const auto positions = part.attributes.find("POSITION");
  if (positions == part.attributes.end()) throw std::runtime_error("a mesh has no positions");
  const size_t first = vertices.size();
  const size_t count = _file.CountOf(positions->second);
  vertices.resize(first + count);
  joints.resize(first + count);
  // Taken after the resize, which may move the vertices. `joints` grows alongside, so that one
  // index fits both.
  const std::span<MeshVertex> own = std::span(vertices).subspan(first);
  const auto read = [&](const std::string& name, auto&& set) {
    ReadAttribute(part.attributes, name, count, [&](size_t i, Vec4 value) { set(own[i], value); });
  };
  read("POSITION", [](MeshVertex& vertex, Vec4 value) { vertex.position = Mirrored(Vec3(value)); });
  read("NORMAL", [](MeshVertex& vertex, Vec4 value) { vertex.normal = Mirrored(Vec3(value)); });
  std::vector<Layout> layouts = _materials.LayoutsOf(part.material);
  // Fills up to two: without pictures the vertices get sets 0 and 1, with one layout the second
  // pair takes set 1 unchanged.
  for (int set = static_cast<int>(layouts.size()); set < 2; ++set) layouts.push_back({set});
  for (size_t i = 0; i < 2; ++i)
    read("TEXCOORD_" + std::to_string(layouts[i].set), [&](MeshVertex& vertex, Vec4 value) {
      // The layout is applied in the file's coordinates and the flip follows: v = 0.25 with an
      // offset of 0.5 gives 0.75, and then 0.25.
      const Vec2 uv = layouts[i].At(Vec2(value));
      // Our pictures begin at the bottom.
      (i == 0 ? vertex.uv : vertex.second_uv) = {uv.x, 1 - uv.y};
    });
  read("COLOR_0", [](MeshVertex& vertex, Vec4 value) {
    const Color seen = SeenColor({value.x, value.y, value.z});
    const auto byte = [](float number) { return static_cast<uint8_t>(std::lround(number * 255)); };
    vertex.color = {byte(seen.r), byte(seen.g), byte(seen.b), 255};
  });
  read("WEIGHTS_0", [](MeshVertex& vertex, Vec4 value) { vertex.weights = value; });
  ReadAttribute(part.attributes, "JOINTS_0", count, [&](size_t i, Vec4 value) {
    // Numbers that can't be a joint become -1, NaN among them. BindBones throws for them later,
    // but just where the joint has weight.
    for (int k = 0; k < 4; ++k)
      joints[first + i][static_cast<size_t>(k)] =
          value[k] >= 0 && value[k] < 65536 ? static_cast<int>(value[k]) : -1;
  });
  if (part.attributes.contains("JOINTS_1")) _file.AddUnused("more than four bones at a vertex");
}

void Meshes::ReadTriangles(const tinygltf::Primitive& part, size_t first_vertex, MeshData& data) {
  const size_t vertex_count = data.vertices.size() - first_vertex;
  std::vector<uint32_t> corners(part.indices < 0 ? vertex_count : _file.CountOf(part.indices));
  if (part.indices < 0)
    std::iota(corners.begin(), corners.end(), 0);
  else
    _file.ForEachRow(part.indices, [&](size_t row, const Row& numbers) {
      // Written as a negated range, so that NaN fails too.
      if (!(numbers[0] >= 0 && numbers[0] < static_cast<double>(vertex_count)))
        throw std::runtime_error("a triangle has a corner that isn't there");
      corners[row] = static_cast<uint32_t>(numbers[0]);
    });
  const size_t first_index = data.indices.size();
  const auto add = [&](size_t a, size_t b, size_t c) {  // the other way round, as x is turned over
    // Corners count from the part's first vertex, the mesh's indices from its own, so
    // `first_vertex` is added.
    for (const size_t corner : {a, c, b})
      data.indices.push_back(static_cast<uint32_t>(first_vertex) + corners[corner]);
  };
  if (part.mode == TINYGLTF_MODE_TRIANGLES) {
    if (corners.size() % 3 != 0) throw std::runtime_error("a mesh has half a triangle");
    for (size_t i = 0; i < corners.size(); i += 3) add(i, i + 1, i + 2);
  } else {
    const bool is_fan = part.mode == TINYGLTF_MODE_TRIANGLE_FAN;
    // In a strip every second triangle runs the other way, so its last two corners are swapped:
    // corners 0 to 3 give (0, 1, 2) and (1, 3, 2), before `add` turns them round. Fewer than three
    // corners give no triangle.
    for (size_t i = 0; i + 2 < corners.size(); ++i)
      is_fan ? add(0, i + 1, i + 2) : add(i, i + 1 + i % 2, i + 2 - i % 2);
  }
  // Each shown part gets a submesh, even without triangles, so that the nth submesh belongs to the
  // nth shown part.
  data.submeshes.push_back(
      {static_cast<uint32_t>(first_index), static_cast<uint32_t>(data.indices.size() - first_index)});
}

void Meshes::ReadShapes(const tinygltf::Mesh& source, const tinygltf::Primitive& part, size_t first_vertex,
                        MeshData& data) {
  const tinygltf::Value* names =
      source.extras.Has("targetNames") ? &source.extras.Get("targetNames") : nullptr;
  for (size_t i = 0; i < part.targets.size(); ++i) {
    // Parts share shapes by number: the first part that has target i names the shape, and later
    // parts add their moves to it. As i goes up by one, it can't skip a shape.
    if (i == data.shapes.size()) {
      const bool has_name =
          names != nullptr && i < names->ArrayLen() && names->Get(static_cast<int>(i)).IsString();
      data.shapes.push_back(
          {has_name ? names->Get(static_cast<int>(i)).Get<std::string>() : "Shape" + std::to_string(i + 1),
           {}});
    }
    const size_t count = data.vertices.size() - first_vertex;
    // Joins the position and the normal of a vertex in one move. A zero row makes no entry, which
    // keeps shapes small.
    std::map<size_t, ShapeKey::Move> moves;
    const auto read = [&](const char* name, Vec3 ShapeKey::Move::*part_of_move) {
      ReadAttribute(part.targets[i], name, count, [&](size_t vertex, Vec4 value) {
        if (Vec3(value) != Vec3(0)) moves[vertex].*part_of_move = Mirrored(Vec3(value));
      });
    };
    read("POSITION", &ShapeKey::Move::position);
    read("NORMAL", &ShapeKey::Move::normal);
    for (auto& [vertex, move] : moves) {
      move.vertex = static_cast<uint32_t>(first_vertex + vertex);
      data.shapes[i].moves.push_back(move);
    }
  }
}

const SkinnedMesh& Meshes::MeshOf(int index, int skin) {
  // The skin is part of the key, since the bone numbers in the vertices depend on it. If reading
  // throws, the entry stays without a mesh until Forget clears the map.
  const auto [place, is_new] = _meshes.try_emplace({index, skin});
  SkinnedMesh& result = place->second;
  if (!is_new) return result;
  const tinygltf::Mesh& source = At(_file.Content().meshes, index, "mesh");
  try {
    MeshData data;
    std::vector<std::array<int, 4>> joints;
    for (const tinygltf::Primitive& part : source.primitives) {
      if (!IsShown(part)) continue;
      const size_t first_vertex = data.vertices.size();
      ReadVertices(part, data.vertices, joints);
      ReadTriangles(part, first_vertex, data);
      ReadShapes(source, part, first_vertex, data);
    }
    // Has to come before the data moves into the Mesh, as it writes the bones into the vertices.
    if (skin >= 0) BindBones(skin, joints, data, result);
    data.levels_of_detail = MakeLevelsOfDetail(data);
    result.mesh = std::make_shared<Mesh>(std::move(data));
    result.mesh->SetName(source.name);
  } catch (const std::exception& error) {
    throw std::runtime_error("the mesh " + source.name + ": " + error.what());
  }
  return result;
}

// Of a skin's bones, the mesh keeps those that move it.
void Meshes::BindBones(int skin_index, const std::vector<std::array<int, 4>>& joints, MeshData& data,
                       SkinnedMesh& result) {
  const tinygltf::Skin& skin = At(_file.Content().skins, skin_index, "skin");
  std::vector<Mat4> bones_from_mesh(skin.joints.size(), Mat4(1));
  if (skin.inverseBindMatrices >= 0)
    _file.ForEachRow(skin.inverseBindMatrices, [&](size_t row, const Row& numbers) {
      // Matrices beyond the skin's joints are ignored.
      if (row >= bones_from_mesh.size()) return;
      // Column by column: number 13 lands in [3][1], the y of the translation.
      for (int i = 0; i < 16; ++i)
        bones_from_mesh[row][i / 4][i % 4] = static_cast<float>(numbers[static_cast<size_t>(i)]);
      bones_from_mesh[row] = Mirrored(bones_from_mesh[row]);
    });

  std::map<int, size_t> places;  // by number in the skin
  std::vector<float> sums;
  for (size_t i = 0; i < data.vertices.size(); ++i) {
    for (size_t k = 0; k < 4; ++k) {
      const float weight = data.vertices[i].weights[static_cast<int>(k)];
      // Joint numbers without weight may be nonsense, so they are skipped before they are looked
      // up.
      if (weight == 0) continue;
      const int node = At(skin.joints, joints[i][k], "bone");
      // A new bone gets the next free place: if joints 7 and 2 come first, they become bones 0 and
      // 1. `bones_from_mesh`, `joints` and `sums` grow together in this order.
      const auto [place, is_new] = places.try_emplace(joints[i][k], places.size());
      if (is_new) {
        if (place->second == Mesh::MAX_BONES) throw std::runtime_error("too many bones move one mesh");
        // Works from the right: first the file's matrix, then the node's inner scale.
        data.bones_from_mesh.push_back(glm::scale(Mat4(1), Vec3(At(_inner_scales, node, "bone"))) *
                                       bones_from_mesh[static_cast<size_t>(joints[i][k])]);
        result.joints.push_back(node);
        sums.push_back(0);
      }
      data.vertices[i].bones[k] = static_cast<uint8_t>(place->second);
      sums[place->second] += weight;
    }
  }
  if (sums.empty()) throw std::runtime_error("no bone moves a skinned mesh");
  // `sums` has the order of `result.joints`, so the position of the largest sum gives the node. Of
  // equal sums the first wins.
  result.heaviest =
      result.joints[static_cast<size_t>(std::max_element(sums.begin(), sums.end()) - sums.begin())];
}

}  // namespace engine::gltf

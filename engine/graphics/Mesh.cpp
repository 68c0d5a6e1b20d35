/*
 * Checks raw mesh data, completes it and copies it to the GPU when it is first bound. The
 * constructor fills in defaults, runs the checks, then works out normals, bone boxes and the box
 * of the whole; those later steps index vertices without looking, so the checks must come first.
 * Pushed shapes and built-in solids pass through the same constructor and so keep the same rules.
 */
#include "engine/graphics/Mesh.h"

#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>
#include <boost/container_hash/hash.hpp>
#include <glm/gtc/constants.hpp>

#include <cmath>
#include <cstddef>
#include <map>
#include <unordered_map>

namespace engine {

// For turns, sizes and shifts, not for perspective. Summing the old extents times the absolute
// matrix entries encloses the moved box without visiting its corners: extents (1, 2, 3) turned by
// 90 degrees round z become (2, 1, 3).
Bounds Moved(const Bounds& box, const Mat4& matrix) {
  const glm::mat3 turn(matrix);
  const glm::mat3 reach(glm::abs(turn[0]), glm::abs(turn[1]), glm::abs(turn[2]));
  return {Vec3(matrix * Vec4(box.center, 1)), reach * box.extents};
}

void Include(std::optional<Bounds>& box, const Bounds& more) {
  if (box)
    box->Grow(more);
  else
    box = more;
}

// Any number but ALL must be a valid place in `submeshes`, as it isn't checked here.
Submesh RangeOf(int submesh, std::span<const Submesh> submeshes, std::span<const uint32_t> indices) {
  if (submesh == Submesh::ALL) return {0, static_cast<uint32_t>(indices.size())};
  return submeshes[static_cast<size_t>(submesh)];
}

namespace {

struct PlaceHash {
  size_t operator()(Vec3 place) const {
    size_t hash = 0;
    for (int i = 0; i < 3; ++i) boost::hash_combine(hash, place[i]);
    return hash;
  }
};

}  // namespace

// Adds up the normals of all vertices at exactly the same position and gives each of them the
// normalized sum: at a cube's corner (1, 0, 0), (0, 1, 0) and (0, 0, 1) all become about (0.58,
// 0.58, 0.58). The result has one entry per vertex in the same order, as Bind needs for an
// attribute.
std::vector<Vec3> Outwards(std::span<const MeshVertex> vertices) {
  std::unordered_map<Vec3, Vec3, PlaceHash> sums(vertices.size());
  for (const MeshVertex& vertex : vertices)
    sums.try_emplace(vertex.position, 0).first->second += vertex.normal;
  std::vector<Vec3> outwards;
  outwards.reserve(vertices.size());
  for (const MeshVertex& vertex : vertices) {
    const Vec3 outward = Normalized(sums.find(vertex.position)->second);
    // Opposite normals cancel out, as on two sides of a thin sheet; there the vertex keeps its
    // own.
    outwards.push_back(outward == Vec3(0) ? vertex.normal : outward);
  }
  return outwards;
}

Mesh::Mesh(MeshData data) : _data(std::move(data)) {
  // Defaults come before the checks, so that the one range over all indices is tested like a given
  // one. Without bones an identity matrix becomes bone 0, which MeasureBones needs for vertices
  // that name no other.
  if (_data.submeshes.empty()) _data.submeshes.push_back({0, static_cast<uint32_t>(_data.indices.size())});
  if (_data.bones_from_mesh.empty()) _data.bones_from_mesh.emplace_back(1);
  Check();
  AddNormals();
  MeasureBones();
  std::optional<Bounds> box;
  for (const MeshVertex& vertex : _data.vertices) Include(box, {vertex.position, Vec3(0)});
  _box = box.value_or(Bounds{});
}

void Mesh::Check() const {
  // One NaN or infinity spoils the whole sum, so a single test covers ten numbers.
  for (const MeshVertex& vertex : _data.vertices)
    if (!std::isfinite(glm::dot(vertex.position, Vec3(1)) + glm::dot(vertex.normal, Vec3(1)) +
                       glm::dot(vertex.weights, Vec4(1))))
      throw std::invalid_argument("a vertex has no place");
  for (const uint32_t index : _data.indices)
    if (index >= _data.vertices.size())
      throw std::invalid_argument("a triangle has a corner that isn't there");
  // Added in 64 bits: with first 4294967295 and count 3, a 32-bit sum would wrap round to 2 and
  // pass.
  for (const Submesh& submesh : _data.submeshes)
    if (submesh.count % 3 != 0 || uint64_t{submesh.first} + submesh.count > _data.indices.size())
      throw std::invalid_argument("a submesh has triangles that aren't there");
  for (const ShapeKey& shape : _data.shapes)
    for (const ShapeKey::Move& move : shape.moves)
      if (move.vertex >= _data.vertices.size() ||
          !std::isfinite(glm::dot(move.position, Vec3(1)) + glm::dot(move.normal, Vec3(1))))
        throw std::invalid_argument("the shape " + shape.name + " moves what isn't there");
  if (_data.bones_from_mesh.size() > MAX_BONES)
    throw std::invalid_argument("a mesh has more than " + std::to_string(MAX_BONES) + " bones");
}

// Adds each triangle's cross product to its three corners. Its length is twice the area, so large
// triangles count for more. Corners (0, 0, 0), (0, 1, 0), (1, 1, 0) give (0, 0, -1).
void Mesh::AddNormals() {
  std::vector<Vec3> sums(_data.vertices.size(), Vec3(0));
  for (size_t i = 0; i + 2 < _data.indices.size(); i += 3) {
    const uint32_t* corner = &_data.indices[i];
    const Vec3 start = _data.vertices[corner[0]].position;
    const Vec3 across =
        glm::cross(_data.vertices[corner[1]].position - start, _data.vertices[corner[2]].position - start);
    for (int k = 0; k < 3; ++k) sums[corner[k]] += across;
  }
  for (size_t i = 0; i < sums.size(); ++i) {
    Vec3& normal = _data.vertices[i].normal;
    // Normals that came with the data are kept. A vertex without triangles, or with none that have
    // an area, points up, so that none is left at zero.
    if (normal != Vec3(0)) continue;
    const float length = glm::length(sums[i]);
    normal = length > 0 ? sums[i] / length : Vec3(0, 1, 0);
  }
}

// Scales weights to add up to 1: (2, 1, 1, 0) becomes (0.5, 0.25, 0.25, 0). With none, the vertex
// hangs wholly on its first bone. Bone numbers are checked here and not in Check, because only
// those with a weight count.
void Mesh::MeasureBones() {
  const size_t count = _data.bones_from_mesh.size();
  _bone_boxes.resize(count);
  for (MeshVertex& vertex : _data.vertices) {
    const float sum = vertex.weights.x + vertex.weights.y + vertex.weights.z + vertex.weights.w;
    vertex.weights = sum > 0 ? vertex.weights / sum : Vec4(1, 0, 0, 0);
    for (int i = 0; i < 4; ++i) {
      if (vertex.weights[i] == 0) continue;
      const size_t bone = vertex.bones[static_cast<size_t>(i)];
      if (bone >= count) throw std::invalid_argument("a vertex hangs on a bone that isn't there");
      Include(_bone_boxes[bone], {Vec3(_data.bones_from_mesh[bone] * Vec4(vertex.position, 1)), Vec3(0)});
    }
  }
}

// Weights beyond the shapes are ignored, and shapes beyond the weights stay unpushed. Nothing
// holds a weight between 0 and 1. The result has the form baked in, no shapes of its own, and its
// own boxes and GPU copy.
std::shared_ptr<Mesh> Mesh::Shaped(std::span<const float> weights) const {
  MeshData data{_data.vertices,        _data.indices, _data.submeshes, _data.bones_from_mesh, {},
                _data.levels_of_detail};
  for (size_t i = 0; i < std::min(weights.size(), _data.shapes.size()); ++i) {
    if (weights[i] == 0) continue;
    for (const ShapeKey::Move& move : _data.shapes[i].moves) {
      data.vertices[move.vertex].position += move.position * weights[i];
      data.vertices[move.vertex].normal += move.normal * weights[i];
    }
  }
  auto shaped = std::make_shared<Mesh>(std::move(data));
  shaped->SetName(Name());
  return shaped;
}

// ---- On the GPU -------------------------------------------------------------------------------

namespace {

// Leaves the new buffer bound. Bind relies on that, as SetAttribute ties an attribute to whichever
// array buffer is bound at that moment.
template <class T>
GpuObject Upload(GLenum target, const std::vector<T>& items) {
  GpuObject buffer(GpuObject::Kind::Buffer);
  glBindBuffer(target, buffer.Name());
  glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof(T)), items.data(), GL_STATIC_DRAW);
  return buffer;
}

// With `is_part` a byte of 255 arrives in the shader as 1.0, as colours need; without it as 255.0,
// as bone numbers need.
void SetAttribute(Gpu::Attribute attribute, int count, GLenum type, size_t stride, size_t offset,
                  bool is_part = false) {
  glEnableVertexAttribArray(attribute);
  glVertexAttribPointer(attribute, count, type, is_part, static_cast<GLsizei>(stride),
                        reinterpret_cast<const void*>(offset));
}

}  // namespace

void Mesh::Bind() const {
  if (_gpu.vertex_array) return Gpu::BindVertexArray(_gpu.vertex_array.Name());
  // Has to be bound before the uploads, as the vertex array records the index buffer and the
  // attributes set up below.
  _gpu.vertex_array = GpuObject(GpuObject::Kind::VertexArray);
  Gpu::BindVertexArray(_gpu.vertex_array.Name());
  _gpu.indices = Upload(GL_ELEMENT_ARRAY_BUFFER, _data.indices);
  _gpu.vertices = Upload(GL_ARRAY_BUFFER, _data.vertices);
  constexpr size_t STEP = sizeof(MeshVertex);
  SetAttribute(Gpu::POSITION, 3, GL_FLOAT, STEP, offsetof(MeshVertex, position));
  SetAttribute(Gpu::NORMAL, 3, GL_FLOAT, STEP, offsetof(MeshVertex, normal));
  SetAttribute(Gpu::UV, 2, GL_FLOAT, STEP, offsetof(MeshVertex, uv));
  SetAttribute(Gpu::INSIDE, 2, GL_FLOAT, STEP, offsetof(MeshVertex, second_uv));
  SetAttribute(Gpu::COLOR, 4, GL_UNSIGNED_BYTE, STEP, offsetof(MeshVertex, color), true);
  SetAttribute(Gpu::JOINTS, 4, GL_UNSIGNED_BYTE, STEP, offsetof(MeshVertex, bones));
  SetAttribute(Gpu::WEIGHTS, 4, GL_FLOAT, STEP, offsetof(MeshVertex, weights));
  _gpu.outwards = Upload(GL_ARRAY_BUFFER, Outwards(_data.vertices));
  SetAttribute(Gpu::TANGENT, 3, GL_FLOAT, sizeof(Vec3), 0);
}

// ---- Built-in shapes --------------------------------------------------------------------------

namespace {

// One unit square, `normal` towards the viewer.
void AddSquare(MeshData& data, Vec3 center, Vec3 normal, Vec3 up) {
  const Vec3 right = glm::cross(normal, up);
  const auto first = static_cast<uint32_t>(data.vertices.size());
  for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
    data.vertices.push_back(
        {center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f), normal, corner, corner});
  for (const uint32_t index : {0, 1, 2, 0, 2, 3}) data.indices.push_back(first + index);
}

MeshData Cube() {
  MeshData data;
  for (const Vec3 normal : {Vec3(1, 0, 0), Vec3(-1, 0, 0), Vec3(0, 0, 1), Vec3(0, 0, -1)})
    AddSquare(data, normal / 2.0f, normal, {0, 1, 0});
  // Top and bottom need another `up`: with (0, 1, 0) the cross product in AddSquare would be zero.
  AddSquare(data, {0, 0.5f, 0}, {0, 1, 0}, {0, 0, 1});
  AddSquare(data, {0, -0.5f, 0}, {0, -1, 0}, {0, 0, -1});
  return data;
}

MeshData Sphere() {
  constexpr uint32_t RINGS = 24;
  constexpr uint32_t SECTORS = 48;
  MeshData data;
  // Both ends are included: the last sector repeats the first place with u at 1 instead of 0, so
  // that a texture closes without running backwards.
  for (uint32_t ring = 0; ring <= RINGS; ++ring) {
    for (uint32_t sector = 0; sector <= SECTORS; ++sector) {
      const Vec2 uv(static_cast<float>(sector) / SECTORS, 1 - static_cast<float>(ring) / RINGS);
      const float down = glm::pi<float>() * (1 - uv.y);
      const float around = glm::two_pi<float>() * uv.x;
      const Vec3 normal(std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around));
      data.vertices.push_back({normal / 2.0f, normal, uv, uv});
      if (ring == RINGS || sector == SECTORS) continue;
      const uint32_t here = ring * (SECTORS + 1) + sector;
      const uint32_t below = here + SECTORS + 1;
      for (const uint32_t index : {here, here + 1, below, below, here + 1, below + 1})
        data.indices.push_back(index);
    }
  }
  return data;
}

// What an outline sweeps round the y axis: distances from it, and heights.
MeshData Swept(const std::vector<Vec2>& outline, uint32_t sectors) {
  // Vertices are stored column by column, so `i + count` is the same outline point one sector on.
  // Normals stay zero here and are filled in by the mesh's constructor.
  MeshData data;
  const auto count = static_cast<uint32_t>(outline.size());
  for (uint32_t sector = 0; sector <= sectors; ++sector) {
    const float around = glm::two_pi<float>() * static_cast<float>(sector) / static_cast<float>(sectors);
    for (const Vec2 point : outline)
      data.vertices.push_back({{point.x * std::cos(around), point.y, point.x * std::sin(around)}});
    if (sector == sectors) break;
    for (uint32_t i = sector * count; i + 1 < (sector + 1) * count; ++i)
      for (const uint32_t index : {i, i + 1, i + count, i + count, i + 1, i + count + 1})
        data.indices.push_back(index);
  }
  return data;
}

MeshData Ring() {
  constexpr int SIDES = 8;
  constexpr float HALF_WIDTH = 0.012f;
  std::vector<Vec2> outline;
  for (int i = 0; i <= SIDES; ++i) {
    const float angle = -glm::two_pi<float>() * static_cast<float>(i) / SIDES;
    outline.push_back(Vec2(0.5f, 0) + HALF_WIDTH * Vec2(std::cos(angle), std::sin(angle)));
  }
  return Swept(outline, 64);
}

}  // namespace

// Holds meshes weakly: a name gives the same mesh while somebody uses it, and a newly built one
// after the last user let go. An unknown name gives null. Nothing locks the map, so calls must not
// overlap.
std::shared_ptr<Mesh> Mesh::BuiltIn(std::string_view name) {
  static auto& made = *new std::map<std::string, std::weak_ptr<Mesh>, std::less<>>;
  std::weak_ptr<Mesh>& known = made[std::string(name)];
  if (auto mesh = known.lock()) return mesh;
  MeshData data;
  if (name == "cube")
    data = Cube();
  else if (name == "sphere")
    data = Sphere();
  else if (name == "ring")
    data = Ring();
  else if (name == "cone")
    data = Swept({{0, 0.5f}, {0.5f, -0.5f}, {0, -0.5f}}, 24);
  else if (name == "quad")
    AddSquare(data, Vec3(0), {0, 0, -1}, {0, 1, 0});
  else
    return nullptr;
  auto mesh = std::make_shared<Mesh>(std::move(data));
  mesh->SetName(std::string(name));
  known = mesh;
  return mesh;
}

void JsonFormat<std::shared_ptr<Mesh>>::Read(std::shared_ptr<Mesh>& field, const boost::json::value& value,
                                             const JsonContext&) {
  std::string name;
  ReadValue(name, value);
  field = name.empty() ? nullptr : Mesh::BuiltIn(name);
  if (!field && !name.empty()) throw JsonError("there is no built-in mesh \"" + name + "\"");
}

}  // namespace engine

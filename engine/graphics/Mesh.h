// The shape of a model.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/graphics/GpuObject.h"
#include "engine/graphics/Texture.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MeshVertex {
  Vec3 position{0};
  Vec3 normal{0};  // none: worked out from the triangles
  Vec2 uv{0};
  Vec2 second_uv{0};
  Pixel color;
  std::array<uint8_t, 4> bones{};
  Vec4 weights{0};
};

// A blend shape: a form that the mesh can be pushed to, told by what differs.
struct ShapeKey {
  struct Move {
    uint32_t vertex = 0;
    Vec3 position{0};
    Vec3 normal{0};
  };
  std::string name;
  std::vector<Move> moves;
};

// A range of the indices that is drawn with one material.
struct Submesh {
  static constexpr int ALL = -1;  // in place of a number: all triangles
  uint32_t first = 0;
  uint32_t count = 0;
};

// Fewer triangles over the same corners, for where the mesh is small in a picture.
struct LevelOfDetail {
  std::vector<uint32_t> indices;
  std::vector<Submesh> submeshes;  // as many as the mesh has
  float error = 0;                 // how far they lie off the mesh at most
};

struct MeshData {
  std::vector<MeshVertex> vertices;
  std::vector<uint32_t> indices;   // three a triangle, clockwise as seen from its front
  std::vector<Submesh> submeshes;  // none: one with everything
  // From the mesh into each bone, as they stood when they were bound. None: one bone moves all.
  std::vector<Mat4> bones_from_mesh;
  std::vector<ShapeKey> shapes;
  std::vector<LevelOfDetail> levels_of_detail;  // the finest first
};

// Never changes once it is made; a copy on the GPU comes with the first drawing.
class Mesh : public Asset {
 public:
  static constexpr size_t MAX_BONES = 256;

  explicit Mesh(MeshData data);  // throws when an index leads nowhere or a number is none

  // "cube", "quad" (one unit each), "sphere", "cone" or "ring" (one unit across, upright; the ring is thin);
  // fields of templates name them so.
  static std::shared_ptr<Mesh> BuiltIn(std::string_view name);

  const std::vector<MeshVertex>& Vertices() const { return _data.vertices; }
  const std::vector<uint32_t>& Indices() const { return _data.indices; }
  const std::vector<Submesh>& Submeshes() const { return _data.submeshes; }
  const std::vector<Mat4>& BonesFromMesh() const { return _data.bones_from_mesh; }
  const Bounds& Box() const { return _box; }
  const std::vector<ShapeKey>& Shapes() const { return _data.shapes; }
  const std::vector<LevelOfDetail>& LevelsOfDetail() const { return _data.levels_of_detail; }
  // This mesh with each of its shapes pushed so far: 0 not at all, 1 all the way.
  std::shared_ptr<Mesh> Shaped(std::span<const float> weights) const;
  // Around the vertices that a bone moves, as seen from it; none where it moves nothing.
  const std::vector<std::optional<Bounds>>& BoneBoxes() const { return _bone_boxes; }

  // For the renderer: binds the mesh for drawing.
  void Bind() const;

 private:
  void Check() const;
  void AddNormals();
  void MeasureBones();

  MeshData _data;
  Bounds _box;
  std::vector<std::optional<Bounds>> _bone_boxes;
  struct GpuCopy {
    GpuObject vertex_array, vertices, outwards, indices;
  };
  mutable GpuCopy _gpu;
};

// Normals without hard edges: corners at such an edge are several vertices at one place.
std::vector<Vec3> Outwards(std::span<const MeshVertex> vertices);
Submesh RangeOf(int submesh, std::span<const Submesh> submeshes, std::span<const uint32_t> indices);
// Where a box lies after a change of place.
Bounds Moved(const Bounds& box, const Mat4& matrix);
// Grows a box that may have nothing in it yet.
void Include(std::optional<Bounds>& box, const Bounds& more);

template <>
struct JsonFormat<std::shared_ptr<Mesh>> {
  static void Read(std::shared_ptr<Mesh>& field, const boost::json::value& value, const JsonContext& context);
};

}  // namespace engine

// The meshes of a model file.
#pragma once

#include "engine/graphics/GltfMaterials.h"
#include "engine/graphics/Mesh.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine::gltf {

// Lines and points have nothing that light could fall on.
bool IsShown(const tinygltf::Primitive& part);

struct SkinnedMesh {
  std::shared_ptr<Mesh> mesh;
  std::vector<int> joints;  // nodes, in the mesh's order
  int heaviest = -1;        // the node with the most weight
};

class Meshes {
 public:
  // `inner_scales` has for each node how much larger than itself is what hangs on it.
  Meshes(File& file, const Materials& materials, const std::vector<float>& inner_scales)
      : _file(file), _materials(materials), _inner_scales(inner_scales) {}

  // Keeps what it made. `skin` is negative for a mesh that no bones bend.
  const SkinnedMesh& MeshOf(int index, int skin);
  // After damage, which is told again when the mesh is used.
  void Forget() { _meshes.clear(); }

 private:
  void ReadAttribute(const std::map<std::string, int>& attributes, const std::string& name, size_t count,
                     const std::function<void(size_t, Vec4)>& set);
  void ReadVertices(const tinygltf::Primitive& part, std::vector<MeshVertex>& vertices,
                    std::vector<std::array<int, 4>>& joints);
  void ReadTriangles(const tinygltf::Primitive& part, size_t first_vertex, MeshData& data);
  void ReadShapes(const tinygltf::Mesh& source, const tinygltf::Primitive& part, size_t first_vertex,
                  MeshData& data);
  void BindBones(int skin_index, const std::vector<std::array<int, 4>>& joints, MeshData& data,
                 SkinnedMesh& result);

  File& _file;
  const Materials& _materials;
  const std::vector<float>& _inner_scales;
  std::map<std::pair<int, int>, SkinnedMesh> _meshes;  // by mesh and skin
};

}  // namespace engine::gltf

/*
 * Copies the positions and indices of a mesh and builds Bullet's hierarchy over them, for
 * VisitNear to search.
 */
#include "engine/physics/TriangleTree.h"

namespace engine {

std::shared_ptr<const TriangleTree> TriangleTree::Make(const Mesh& mesh) {
  if (mesh.Indices().size() < 3) return nullptr;
  auto tree = std::make_shared<TriangleTree>();
  for (const MeshVertex& vertex : mesh.Vertices()) tree->_positions.push_back(vertex.position);
  tree->_indices.assign(mesh.Indices().begin(), mesh.Indices().end());
  // Bullet keeps pointers into both vectors, not copies, so they must be filled before this and
  // stay unchanged afterwards.
  tree->_arrays = std::make_unique<btTriangleIndexVertexArray>(
      static_cast<int>(tree->_indices.size() / 3), tree->_indices.data(), static_cast<int>(3 * sizeof(int)),
      static_cast<int>(tree->_positions.size()), &tree->_positions.data()->x, static_cast<int>(sizeof(Vec3)));
  tree->_shape = std::make_unique<btBvhTriangleMeshShape>(tree->_arrays.get(), true);
  return tree;
}

}  // namespace engine

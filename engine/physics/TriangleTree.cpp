#include "engine/physics/TriangleTree.h"

#include "engine/core/Log.h"

namespace engine {

std::shared_ptr<const TriangleTree> TriangleTree::Make(std::span<const Vec3> positions,
                                                       std::span<const uint32_t> indices) {
  auto tree = std::make_shared<TriangleTree>();
  tree->_positions.assign(positions.begin(), positions.end());
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const auto corners = indices.subspan(i, 3);
    if (std::ranges::any_of(corners, [&](uint32_t corner) { return corner >= positions.size(); })) {
      Log::Warning("a mesh to be hit has triangles without corners");
      break;
    }
    for (const uint32_t corner : corners) {
      const Vec3 position = positions[corner];
      if (tree->_indices.empty()) tree->_bounds.center = position;
      tree->_bounds.Grow(position);
      tree->_indices.push_back(static_cast<int>(corner));
    }
  }
  if (tree->_indices.empty()) return nullptr;
  tree->_arrays = std::make_unique<btTriangleIndexVertexArray>(
      static_cast<int>(tree->_indices.size() / 3), tree->_indices.data(), static_cast<int>(3 * sizeof(int)),
      static_cast<int>(tree->_positions.size()), &tree->_positions.data()->x, static_cast<int>(sizeof(Vec3)));
  tree->_shape = std::make_unique<btBvhTriangleMeshShape>(tree->_arrays.get(), true);
  return tree;
}

}  // namespace engine

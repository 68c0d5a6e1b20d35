// Levels of detail: fewer triangles that stand in for a mesh where it is small in a picture.
#pragma once

#include "engine/graphics/Mesh.h"

namespace engine {

// Each with clearly fewer triangles than the one before; none for a mesh that has few anyway.
std::vector<LevelOfDetail> MakeLevelsOfDetail(const MeshData& mesh);

}  // namespace engine

// Draws what stands in the world, for one camera after the other.
#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/graphics/WorldRenderer.h"

#include <span>

namespace engine {

// Used by the renderers of meshes. One matrix puts the whole mesh into the world, several are those of its
// bones.
void DrawModel(const View& view, const Mesh& mesh, const WorldPart& part, std::span<const Mat4> matrices);

// Whether anything may be seen there, wherever the camera looks.
bool HasWorld(const Camera& camera);

// Draws what models show in a box once more, with another material.
void DrawOver(const View& view, const Bounds& place, const Material& material);

// Whether one looks at what has this material, or through it, as through a pane.
bool IsLookedAt(const Material& material);
// Adds the depths of see-through models that one looks at: their own materials write none.
void DrawSeeThroughDepths(const View& view);

}  // namespace engine

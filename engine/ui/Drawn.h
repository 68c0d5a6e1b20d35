// What the UI layers show, for whoever judges a picture.
#pragma once

#include "engine/ui/Graphic.h"

#include <functional>

namespace engine {

// Calls `see` for all that the last frame has drawn on the screen, back to front.
void VisitDrawn(
    const std::function<void(const Graphic& graphic, const FlatMesh& mesh, const Texture* texture)>& see);

}  // namespace engine

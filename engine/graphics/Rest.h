// An app that rests: a frame that would look as the last one is neither drawn nor shown. Where only some UI
// has changed, only the pixels around that are drawn.
#pragma once

#include "engine/base/Math.h"
#include "engine/graphics/Appearance.h"

#include <optional>
#include <vector>

namespace engine {

struct View;

// What layers show, piece by piece from back to front.
struct ShownPiece {
  Box2 pixels;  // it touches no others
  Appearance looks;
};
using ShownPieces = std::vector<ShownPiece>;

// The pixels around all that isn't as before, in a few boxes; none: nothing has changed.
std::vector<Box2> ChangedPixels(const ShownPieces& before, const ShownPieces& now);

// UI layers join here: they tell what they show, for each camera, and once without camera for the overlays.
// While nobody does, every frame is drawn.
void SetLayerAppearance(void (*add_pieces)(const View& view, ShownPieces& all));
// What is drawn just now is seen within these pixels alone; none: anywhere.
const std::optional<Box2>& DrawnPixels();
// Nobody sees the window, and nothing is drawn but films.
void SetHidden(bool is_hidden);

}  // namespace engine

// An app that rests: a frame that would look as the last one is neither drawn nor shown.
#pragma once

namespace engine {

class Appearance;
struct View;

// UI layers join here: they tell all that their looks depend on, for each camera, and once without camera for
// the overlays. While nobody does, every frame is drawn.
void SetLayerAppearance(void (*add_appearance)(const View& view, Appearance& all));
// Nobody sees the window, and nothing is drawn but films.
void SetHidden(bool is_hidden);

}  // namespace engine

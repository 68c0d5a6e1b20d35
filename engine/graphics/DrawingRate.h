// For tests, which look at few frames, and benches, which measure all.
#pragma once

namespace engine {

// One frame of so many is drawn, and any that is looked at. Gives the number before.
int SetFramesADrawing(int frames);
// Whether a moving world may be drawn smaller (DynamicResolution.h). That depends on the clock, so by itself
// only a window without a graphics card does it.
void SetDynamicResolution(bool is_on);
// Anti-aliasing also of what doesn't rest. Gives what was before.
bool SetSmoothEdges(bool is_on);

}  // namespace engine

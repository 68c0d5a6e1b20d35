// For tests, which look at few frames, and benches, which measure all.
#pragma once

#include <cstdint>

namespace engine {

// One frame of so many is drawn, and any that is looked at. Gives the number before.
int SetFramesADrawing(int frames);
// How many were drawn since the start: those that look as the one before aren't.
int64_t DrawnFrames();
// Whether what is left out, frames or parts of them, is drawn all the same, and an error is logged where it
// looks otherwise.
void SetChecksRest(bool is_on);
// Whether a moving world may be drawn smaller (DynamicResolution.h). That depends on the clock, so by itself
// only a window without a graphics card does it.
void SetDynamicResolution(bool is_on);
// Anti-aliasing also of what doesn't rest. Gives what was before.
bool SetSmoothEdges(bool is_on);

}  // namespace engine

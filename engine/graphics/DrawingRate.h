// For tests, which look at few frames, and benches, which measure all.
#pragma once

namespace engine {

// One frame of so many is drawn, and any that is looked at. Gives the number before.
int SetFramesADrawing(int frames);

}  // namespace engine

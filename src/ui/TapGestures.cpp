/*
 * Computes one step of a drag, tells it and keeps its end as the start of the next.
 */
#include "src/ui/TapGestures.h"

#include "src/core/ProjectDefine.h"

namespace tovrik {

void TapGestures::DragStep(const Act_Move& action, Vec2 previous, Vec2 current) {
  Vec2 delta = current - previous;
  for (int axis = 0; axis < 2; ++axis)
    if (std::abs(delta[axis]) < ProjectDefine::drag_margin[axis]) delta[axis] = 0;
  Tell(action, delta, _touch_pos_ary[0], current);
  // The whole position is kept, so movements within the dead zone are dropped and don't add up
  // over several steps.
  _touch_pos_ary[0] = current;
}

}  // namespace tovrik

// How lists that recycle their views choose them.
#pragma once

#include "engine/ui/UiDrawing.h"
#include "src/core/Common.h"

#include <cstddef>
#include <vector>

namespace tovrik {

// How far a list is seen to go on below its viewport.
inline float SeenBelow(const Ref<SceneObject>& viewport) {
  const Ref<Mask> mask = viewport ? viewport->Get<Mask>() : nullptr;
  return mask ? mask->_beyond.y : 0;
}

// Gives each row a view of its own: one that shows it already, so that nothing flickers when other rows come
// or go, else the next that is left. There are at least as many views as rows.
template <class Shows>
std::vector<size_t> MatchViews(size_t row_count, size_t view_count, Shows&& shows) {
  std::vector<size_t> view_of(row_count, view_count);
  std::vector<bool> is_taken(view_count, false);
  for (size_t row = 0; row < row_count; ++row)
    for (size_t view = 0; view < view_count; ++view)
      if (!is_taken[view] && shows(row, view)) {
        view_of[row] = view;
        is_taken[view] = true;
        break;
      }
  size_t next = 0;
  for (size_t& view : view_of) {
    if (view < view_count) continue;
    while (is_taken[next]) ++next;
    view = next++;
  }
  return view_of;
}

}  // namespace tovrik

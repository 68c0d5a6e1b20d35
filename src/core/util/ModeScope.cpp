/*
 * Ends a mode at most once: End empties `_page` before anything else, so the destructor after an
 * explicit End does nothing, and neither does an End called from within `_put_back`.
 */
#include "src/core/util/ModeScope.h"

#include "engine/base/Log.h"

namespace tovrik {

ModeScope::ModeScope(Component& page, Action put_back) : _page(page), _put_back(std::move(put_back)) {}

void ModeScope::End() {
  const Ref<Component> page = std::exchange(_page, nullptr);
  if (!page || !page->Owner().IsActive()) return;
  Guard("the end of a mode", [this] {
    while (!_data_list.empty()) Restore();
    Run(_put_back);
  });
}

}  // namespace tovrik

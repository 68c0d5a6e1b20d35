#include "src/ui/widgets/ContentHeight.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(ContentHeight)

// Told by the layout itself, which then goes on with the view: so the first frame is right, too.
void ContentHeight::OnRectChanged() {
  const Ref<ScrollView> view = Owner().GetAbove<ScrollView>();
  if (!view) return;  // still being read
  const float height = Owner().Rect().Height();
  view->Owner().GetOrAdd<LayoutElement>().SetPreferred({-1, std::min(height, _most)});
}

}  // namespace tovrik

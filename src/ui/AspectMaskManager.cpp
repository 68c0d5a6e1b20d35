#include "src/ui/AspectMaskManager.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(AspectMaskManager)

void AspectMaskManager::SetSortingOrder(int order) {
  Get<UiLayer>()->_order = order > 0 ? order : -1;
}

// As photos are cut: 4 to 5, out of the middle.
void AspectMaskManager::OnRectChanged() {
  if (!_frame_obj) return;  // still being read
  const Vec2 screen = Owner().Rect().Size();
  _frame_obj->Rect().SetSize({std::min(screen.x, screen.y * 0.8f), std::min(screen.y, screen.x * 1.25f)});
}

}  // namespace tovrik

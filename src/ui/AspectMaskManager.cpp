/*
 * Keeps the frame of a photo mask at the photo's size whenever its rect changes.
 */
#include "src/ui/AspectMaskManager.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(AspectMaskManager)

void AspectMaskManager::SetSortingOrder(int order) {
  Get<UiLayer>()->_order = order > 0 ? order : -1;
}

// A screen of 1080 by 1920 gives 1080 by 1350.
Vec2 AspectMaskManager::PhotoSize(Vec2 screen) {
  return {std::min(screen.x, screen.y * 0.8f), std::min(screen.y, screen.x * 1.25f)};
}

void AspectMaskManager::OnRectChanged() {
  if (_frame_obj) _frame_obj->Rect().SetSize(PhotoSize(Owner().Rect().Size()));  // none: still being read
}

}  // namespace tovrik

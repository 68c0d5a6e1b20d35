/*
 * Sets the anchors once, at the start, to the safe area as fractions of the screen. On a width of
 * 2000, a safe area from 100 to 1900 gives 0.05 and 0.95.
 */
#include "src/ui/widgets/SafeAreaAdjuster.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "platform/SafeArea.h"

namespace tovrik {

ENGINE_COMPONENT(SafeAreaAdjuster)

void SafeAreaAdjuster::OnStart() {
  const Vec2 screen = Renderer::ScreenSize();
  const Box2 safe = platform::SafeArea::Pixels();
  Owner().Rect().SetAnchors(
      {left ? safe.x / screen.x : 0, bottom ? safe.y / screen.y : 0},
      {right ? (safe.x + safe.width) / screen.x : 1, top ? (safe.y + safe.height) / screen.y : 1});
}

}  // namespace tovrik

/*
 * Takes a touch only if it lies in a circle around the middle of the rectangle, with half its
 * width as the radius.
 */
#include "src/ui/widgets/CircleButton.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"

namespace tovrik {

ENGINE_COMPONENT(CircleButton)

bool CircleButton::IsHit(Vec2 pixels, Ref<Camera> camera) const {
  if (_camera) camera = _camera;
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!camera && !layer) return false;
  const auto seen = [&](Vec3 point) {
    return camera ? Vec2(camera->WorldToScreen(point)) : layer->WorldToScreen(point);
  };
  // Compared on the screen, so scaling counts: 200 by 100 pixels give a radius of 100.
  const std::array<Vec3, 4> corners = Owner().Rect().WorldCorners();
  const Vec3 center = (corners[0] + corners[2]) / 2.0f;
  const Vec3 left = (corners[0] + corners[1]) / 2.0f;
  return glm::distance(pixels, seen(center)) < glm::distance(seen(left), seen(center));
}

}  // namespace tovrik

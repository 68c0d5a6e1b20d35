/*
 * Scales an object in proportion to the height that the camera sees at its place, so that its
 * share of the screen stays the same.
 */
#include "src/editor/tools/UI3D.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/figure/CamUtil.h"

namespace tovrik {

ENGINE_COMPONENT(UI3D)

// 0 while there is no camera, or in its very place.
static float SeenHeight(const SceneObject& object) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return 0;
  return CamUtil::GetCalcFrustumHeight(camera->Owner().Position(), camera->_field_of_view, object.Position());
}

void UI3D::Startup() {
  // A scale of 2 at a height of 4 is kept as 0.5; at a height of 8 it gives 4.
  if (const float height = SeenHeight(Owner()); height > 0) _base_scale = Owner().LocalScale() / height;
}

void UI3D::SetBaseScale(Vec3 base_scale) {
  _base_scale = base_scale;
  UpdateTransform();
}

void UI3D::UpdateTransform() {
  if (_base_scale == Vec3(0)) return;
  if (const float height = SeenHeight(Owner()); height > 0) Owner().SetLocalScale(_base_scale * height);
}

}  // namespace tovrik

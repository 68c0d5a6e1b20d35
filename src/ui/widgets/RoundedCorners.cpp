/*
 * Gives an image its own copy of a material and hands it the radius and the size of the rectangle.
 */
#include "src/ui/widgets/RoundedCorners.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(RoundedCorners)

void RoundedCorners::OnCreated() {
  const Ref<Image> image = Get<Image>();
  if (!image) return;
  auto material = image->GetMaterial();
  if (!material) material = Resources::Load<Material>("UI/Common/UI_RoundedCorners");
  if (!material) return;
  // Radius and size belong to one image; set on a shared material, they would change the others
  // that use it.
  _runtime_material = material->Copy("UI_RoundedCorners(Clone)");
  image->SetMaterial(_runtime_material);
  Update();
  // The values are set, so no update is needed in each frame.
  SetEnabled(false);
}

void RoundedCorners::Update() {
  const Ref<Image> image = Get<Image>();
  if (!image || !_runtime_material) return;
  _runtime_material->Set("_Radius", static_cast<float>(Radius));
  _runtime_material->Set("_RectWidth", image->Owner().Rect().Width());
  _runtime_material->Set("_RectHeight", image->Owner().Rect().Height());
}

}  // namespace tovrik

/*
 * Shrinks the object along one axis until its sides have the photo's ratio, starting from the
 * scale stored by Init.
 */
#include "src/gallery/uncalled/DecalProjectorScaller.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"

namespace tovrik {

ENGINE_COMPONENT(DecalProjectorScaller)

void DecalProjectorScaller::Init() {
  _decalProjector = Get<DecalProjector>();
  // Kept apart from the current scale, so repeated updates don't shrink it further.
  _firstScale = Owner().LocalScale();
  UpdatePivotAndOffset();
}

void DecalProjectorScaller::UpdatePivotAndOffset() {
  const auto material = _decalProjector ? _decalProjector->_material : nullptr;
  const auto photo = material ? material->GetTexture("_decal_tex") : nullptr;
  if (!photo) return;
  const float ratio = static_cast<float>(photo->Width()) / static_cast<float>(photo->Height());
  // Photo 1600 by 800 on scale 1 by 1: wider is 2, giving 1 by 0.5.
  const float wider = ratio / (_firstScale.x / _firstScale.y);
  Owner().SetLocalScale(_firstScale * Vec3(std::min(wider, 1.0f), std::min(1 / wider, 1.0f), 1));
}

void DecalProjectorScaller::SetSize(Vec3 size) {
  if (_decalProjector) _decalProjector->_size = size;
  UpdatePivotAndOffset();
}

}  // namespace tovrik

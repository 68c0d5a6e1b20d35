/*
 * Fits a box collider to a renderer's bounds in the object's own space, reusing a collider that is
 * already there.
 */
#include "src/figure/MeshHitData.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilGeometry.h"

namespace tovrik {

ENGINE_COMPONENT(MeshHitData)

void MeshHitData::UpdateCollider() {
  if (!_renderer) return;
  constexpr float SHARE = 0.8f;
  _collider = Owner().GetOrAdd<BoxCollider>();
  const Bounds box = Util::GetLocalBounds(Owner(), _renderer->WorldBounds());
  _collider->SetCenter(box.center);
  // The centre stays, so a side of 1 becomes 0.8 and loses 0.1 at each end.
  _collider->SetSize(box.Size() * SHARE);
}

}  // namespace tovrik

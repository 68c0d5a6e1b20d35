/*
 * Casts a ray through the touched pixel for each camera with an enabled pointer and no target, and
 * merges the colliders it meets into the hits already listed.
 */
#include "engine/ui/PhysicsPointer.h"

#include "engine/core/ComponentType.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(PhysicsPointer)

void PhysicsPointer::AddHits(std::vector<PointerHit>& hits, Vec2 pixels) {
  std::vector<Ref<Camera>> drawn_before;
  for (Camera* camera : Camera::All()) {
    const Ref<PhysicsPointer> pointer = camera->Get<PhysicsPointer>();
    if (pointer && pointer->IsEnabled() && !camera->_target) {
      const uint32_t layers = pointer->_layers & camera->_culling_mask;
      if (const auto hit = Physics::RayCast(camera->ScreenToRay(pixels), camera->_far, layers)) {
        // The camera itself joins `drawn_before` only afterwards, so its own UI hits stay in
        // front.
        const auto behind = std::ranges::find_if(hits, [&](const PointerHit& other) {
          return std::ranges::count(drawn_before, other.camera) != 0;
        });
        hits.insert(behind, {hit->object, *camera});
      }
    }
    drawn_before.emplace_back(*camera);
  }
}

}  // namespace engine

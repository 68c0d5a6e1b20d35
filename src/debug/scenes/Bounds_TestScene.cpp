/*
 * Merges the world bounds of the box colliders under the owner each frame and stretches the shown
 * object over the result.
 */
#include "src/debug/scenes/Bounds_TestScene.h"

#include "engine/core/ComponentType.h"
#include "engine/physics/Collider.h"

namespace tovrik {

ENGINE_COMPONENT(Bounds_TestScene)

void Bounds_TestScene::OnFrame() {
  const std::vector<BoxCollider*> boxes = Owner().GetAllBelow<BoxCollider>();
  if (boxes.empty()) return;
  // Starts anew from a real box, so last frame's bounds don't linger.
  _bounds = boxes.front()->WorldBounds();
  for (const BoxCollider* box : boxes) _bounds.Grow(box->WorldBounds());
  _shown->SetPosition(_bounds.center);
  _shown->SetLocalScale(_bounds.Size());
}

}  // namespace tovrik

// Picking: touches on things in the world.
#pragma once

#include "engine/core/LayerMask.h"
#include "engine/physics/Physics.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

// Beside a camera: touches reach the colliders that it sees. They stand behind the UI layers of the camera
// and of those that draw after it, and before all others. Switched off, touches pass.
class PhysicsPointer : public Component {
 public:
  // Puts the colliders under a point in their place among what was hit, which comes front-most first.
  static void AddHits(std::vector<PointerHit>& hits, Vec2 pixels);

  LayerMask _layers = LayerMask::All();

  ENGINE_DESCRIBE(PhysicsPointer, Component, _layers)
};

}  // namespace engine

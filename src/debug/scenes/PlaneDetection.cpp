/*
 * Casts a ray from the spot where the first finger lifts and leaves a copy of the ball at the
 * first hit, turned as the hit says.
 */
#include "src/debug/scenes/PlaneDetection.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"

namespace tovrik {

ENGINE_COMPONENT(PlaneDetection)

void PlaneDetection::OnCreated() {
  _raycastManager = Get<platform::ArRaycastManager>();
}

void PlaneDetection::OnFrame() {
  const std::vector<Touch>& touches = Input::Touches();
  // Waiting for the lift gives one ball per tap, not one per frame.
  if (touches.empty() || touches.front().phase != TouchPhase::Ended || !sphere) return;
  std::vector<platform::ArHit> hits;
  if (!_raycastManager->Raycast(touches.front().position, hits)) return;
  SceneObject& ball = sphere->Copy(Owner());
  ball.SetPosition(hits.front().position);
  ball.SetRotation(hits.front().rotation);
  // The pattern may be switched off to stay out of sight, but its copies must show.
  ball.SetActive(true);
}

}  // namespace tovrik

// A camera that does what another one does.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"

namespace tovrik {

// Keeps what makes its picture a layer over the other's: its culling mask, what it clears, and its depth.
class SyncCamera : public Component {
 public:
  void OnCreated() override;
  void OnFollow() override;  // with the other in the same frame

  Ref<Camera> _target_cam;  // none: the main camera
  Ref<Camera> _cam;

  ENGINE_DESCRIBE(SyncCamera, Component, _target_cam)
};

}  // namespace tovrik

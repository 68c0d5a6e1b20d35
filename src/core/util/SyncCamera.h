// A camera that does what another one does.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/core/Common.h"

namespace tovrik {

// Keeps its own culling mask.
class SyncCamera : public Component {
 public:
  void OnCreated() override;
  void OnFixedStep() override;

  Ref<Camera> _target_cam;  // none: the main camera
  Ref<Camera> _cam;

  ENGINE_DESCRIBE(SyncCamera, Component, _target_cam)
};

}  // namespace tovrik

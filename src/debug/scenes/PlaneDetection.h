// Puts a ball to where a finger has tapped the floor or a table.
#pragma once

#include "platform/ArSession.h"
#include "src/core/Common.h"

namespace tovrik {

// Stands beside the raycast manager.
class PlaneDetection : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;

  Ref<SceneObject> sphere;  // is copied; may be none

 private:
  Ref<platform::ArRaycastManager> _raycastManager;

  ENGINE_DESCRIBE(PlaneDetection, Component, sphere)
};

}  // namespace tovrik

// The camera's moves, each on a key.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Camera;
}

namespace tovrik {

// Has the children "Sphere" and "Cube".
class CamUtil_TestScene : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;

 private:
  void PlaceBesideCube(SceneObject& camera) const;
  void PlaceBeforeCube(Camera& camera) const;

  Ref<SceneObject> _target_obj;
  Vec3 _v{0};  // where the sphere stood at first

  ENGINE_DESCRIBE(CamUtil_TestScene, Component)
};

}  // namespace tovrik

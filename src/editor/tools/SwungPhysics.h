// A figure that is pushed sways on its feet, and comes to rest again.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Its child "obj" is the body that sways; a target turns as the body does.
class SwungPhysics : public Component {
 public:
  void Startup(Ref<SceneObject> target);
  void Swung(Vec3 direction, float power);
  void ResetPos();  // at rest at once
  void UpdateApply();

  void OnFrame() override;

 private:
  Ref<SceneObject> _swung_obj;
  Ref<SceneObject> _target_obj;
  Vec3 _tilt{0};  // degrees about the axes of its parent
  Vec3 _speed{0};

  ENGINE_DESCRIBE(SwungPhysics, Component)
};

}  // namespace tovrik

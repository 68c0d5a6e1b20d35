// Shows the box around all boxes of an object.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class Bounds_TestScene : public Component {
 public:
  void OnFrame() override;

 private:
  Bounds _bounds;
  Ref<SceneObject> _shown;  // a see-through cube

  ENGINE_DESCRIBE(Bounds_TestScene, Component, _shown)
};

}  // namespace tovrik

// A button that is round for fingers too.
#pragma once

#include "engine/ui/Button.h"
#include "src/core/Common.h"

namespace tovrik {

class CircleButton : public Button {
 public:
  bool IsHit(Vec2 pixels, Ref<Camera> camera) const override;

  // ---- No screen calls these ----
  // The camera that shows it; none: that of the layer.
  void Init(Ref<Camera> camera) { _camera = camera; }

 private:
  Ref<Camera> _camera;

  ENGINE_DESCRIBE(CircleButton, Button)
};

}  // namespace tovrik

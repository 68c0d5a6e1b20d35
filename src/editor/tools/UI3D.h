// Keeps a handle in the scene equally large on the screen, however far the camera is.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class UI3D : public Component {
 public:
  // Its scale for each unit of height that the main camera sees at its place.
  void SetBaseScale(Vec3 base_scale);
  void SetBaseScale(float x, float y, float z) { SetBaseScale(Vec3(x, y, z)); }
  void UpdateTransform();

  // With the camera where it has moved to in this frame.
  void OnLateFrame() override { UpdateTransform(); }

  // ---- No screen calls these ----
  // The size that it has on the screen now is the one to keep.
  void Startup();

 private:
  Vec3 _base_scale{0};  // 0: not set, the object keeps its own scale

  ENGINE_DESCRIBE(UI3D, Component, _base_scale)
};

}  // namespace tovrik

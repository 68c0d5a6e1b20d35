// Rounds the corners of an image, whatever its size.
#pragma once

#include "engine/ui/Image.h"
#include "src/core/Common.h"

namespace tovrik {

// Gives the image a material of its own. Switch it on while the radius changes.
class RoundedCorners : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override { Update(); }
  void OnRectChanged() override { Update(); }

  int Radius = 0;

 private:
  void Update();

  std::shared_ptr<Material> _runtime_material;

  ENGINE_DESCRIBE(RoundedCorners, Component, Radius)
};

}  // namespace tovrik

// Changes what a projector lays over the things before it.
#pragma once

#include "engine/graphics/DecalProjector.h"
#include "src/core/Common.h"

namespace tovrik {

class DecalProjectorTest : public Component {
 public:
  // ---- No screen calls these ----
  void Init(std::shared_ptr<Material> material, std::shared_ptr<Texture> texture);
  void SetMaterial(std::shared_ptr<Material> material);
  void SetTexture(std::shared_ptr<Texture> texture);
  void SetSize(float x, float y, float z);

 private:
  Ref<DecalProjector> _decalProjector;

  ENGINE_DESCRIBE(DecalProjectorTest, Component, _decalProjector)
};

}  // namespace tovrik

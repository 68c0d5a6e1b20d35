// Puts a photo where a model has a place for one.
#pragma once

#include "engine/graphics/Material.h"
#include "src/core/Common.h"

namespace tovrik {

// On the object that shows it. The photo keeps its shape: what is left of the place has the back's colour.
class DecalImageScaller : public Component {
 public:
  void Init();  // takes the object's own material
  // In its place; the back keeps its colour.
  void SetMaterial(std::shared_ptr<Material> material);
  void SetMaterialTex(std::shared_ptr<Texture> photo);

 private:
  std::shared_ptr<Material> _decalMaterial;

  ENGINE_DESCRIBE(DecalImageScaller, Component)
};

}  // namespace tovrik

/*
 * Passes a material, a texture and a size on to the projector that the scene has set.
 */
#include "src/debug/scenes/DecalProjectorTest.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Material.h"

namespace tovrik {

ENGINE_COMPONENT(DecalProjectorTest)

void DecalProjectorTest::Init(std::shared_ptr<Material> material, std::shared_ptr<Texture> texture) {
  // The material goes first, because SetTexture writes into whichever one the projector holds at
  // that moment.
  SetMaterial(std::move(material));
  SetTexture(std::move(texture));
}

void DecalProjectorTest::SetMaterial(std::shared_ptr<Material> material) {
  _decalProjector->_material = std::move(material);
}

void DecalProjectorTest::SetTexture(std::shared_ptr<Texture> texture) {
  // The material is shared, so its other users get the new picture too.
  _decalProjector->_material->Set("_decal_tex", std::move(texture));
}

void DecalProjectorTest::SetSize(float x, float y, float z) {
  _decalProjector->_size = {x, y, z};
}

}  // namespace tovrik

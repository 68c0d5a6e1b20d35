#include "src/gallery/DecalImageScaller.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/ModelRenderer.h"

namespace tovrik {

ENGINE_COMPONENT(DecalImageScaller)

namespace {

// The picture lies over all of it, as one sees it from the front: models needn't bring coordinates for it.
std::shared_ptr<Mesh> LaidOut(const Mesh& place) {
  MeshData data{place.Vertices(), place.Indices(), place.Submeshes(), {}, {}, {}};
  const Vec3 min = place.Box().Min(), size = glm::max(place.Box().Size(), Vec3(1e-6f));
  for (MeshVertex& vertex : data.vertices) {
    const Vec3 part = (vertex.position - min) / size;
    vertex.uv = {1 - part.x, part.y};
  }
  return std::make_shared<Mesh>(std::move(data));
}

}  // namespace

void DecalImageScaller::Init() {
  const Ref<ModelRenderer> renderer = Get<ModelRenderer>();
  if (!renderer) return;
  if (!renderer->SharedMaterials().empty()) _decalMaterial = renderer->OwnMaterials().front();
  if (renderer->_mesh) renderer->_mesh = LaidOut(*renderer->_mesh);
}

void DecalImageScaller::SetMaterial(std::shared_ptr<Material> material) {
  const Ref<ModelRenderer> renderer = Get<ModelRenderer>();
  if (!renderer || !material) return;
  if (_decalMaterial) material->SetColor("_back_color", _decalMaterial->GetColor("_back_color"));
  if (renderer->_mesh) {
    const Vec3 size = renderer->_mesh->Box().Size() * Owner().LocalScale();
    if (size.y > 0) material->Set("_place_ratio", size.x / size.y);
  }
  renderer->SetMaterials({material});
  _decalMaterial = std::move(material);
}

void DecalImageScaller::SetMaterialTex(std::shared_ptr<Texture> photo) {
  if (!_decalMaterial) return;
  if (photo)
    _decalMaterial->Set("_photo_ratio",
                        static_cast<float>(photo->Width()) / static_cast<float>(photo->Height()));
  _decalMaterial->Set("_decal_tex", std::move(photo));
}

}  // namespace tovrik

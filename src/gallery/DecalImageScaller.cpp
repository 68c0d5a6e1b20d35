/*
 * Fits a photo into a place on a model by giving the material two ratios, width to height: the
 * place's and the photo's. Init spreads the mesh's coordinates over the whole picture, SetMaterial
 * measures the place on that mesh, and SetMaterialTex adds the photo. They belong in this order,
 * because the photo goes to the material held at that moment and isn't carried over to a later
 * one.
 */
#include "src/gallery/DecalImageScaller.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/ModelRenderer.h"

#include <cmath>
#include <optional>
#include <utility>

namespace tovrik {

ENGINE_COMPONENT(DecalImageScaller)

namespace {

// The ways over the model that are the picture's width and height; none where it has no coordinates.
std::optional<std::pair<Vec3, Vec3>> SidesOf(const Mesh& place) {
  const std::vector<MeshVertex>& vertices = place.Vertices();
  const std::vector<uint32_t>& indices = place.Indices();
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const MeshVertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
    const Vec2 b_uv = b.uv - a.uv, c_uv = c.uv - a.uv;
    const float area = b_uv.x * c_uv.y - b_uv.y * c_uv.x;
    // A triangle with no area in the picture can't tell the directions; the first one that has
    // some decides for the whole mesh.
    if (std::abs(area) < 1e-6f) continue;
    const Vec3 to_b = b.position - a.position, to_c = c.position - a.position;
    // Solves the two edges for one full picture width and height. If an edge 1 long covers half
    // the width and another 1 long half the height, area is 0.25 and each side comes out as 0.5 /
    // 0.25 = 2.
    return std::pair((to_b * c_uv.y - to_c * b_uv.y) / area, (to_c * b_uv.x - to_b * c_uv.x) / area);
  }
  return std::nullopt;
}

// The picture fills the place, by the model's own coordinates. Without any it lies over all of it, as one
// sees it from the front.
std::shared_ptr<Mesh> LaidOut(const Mesh& place) {
  MeshData data{place.Vertices(), place.Indices(), place.Submeshes(), {}, {}, {}};
  if (!SidesOf(place)) {
    // The lower limit keeps a flat model, whose box has no depth, from dividing by zero.
    const Vec3 min = place.Box().Min(), size = glm::max(place.Box().Size(), Vec3(1e-6f));
    for (MeshVertex& vertex : data.vertices) {
      const Vec3 part = (vertex.position - min) / size;
      vertex.uv = {1 - part.x, part.y};
    }
    return std::make_shared<Mesh>(std::move(data));
  }
  Vec2 min = data.vertices.front().uv, max = min;
  for (const MeshVertex& vertex : data.vertices) {
    min = glm::min(min, vertex.uv);
    max = glm::max(max, vertex.uv);
  }
  // Coordinates from 0.2 to 0.6 become 0 to 1, so 0.4 lands at 0.5. SidesOf has found a triangle
  // with area, so neither span is zero.
  for (MeshVertex& vertex : data.vertices) vertex.uv = (vertex.uv - min) / (max - min);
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
  // Read from the old material before it is replaced at the end.
  if (_decalMaterial) material->SetColor("_back_color", _decalMaterial->GetColor("_back_color"));
  if (const auto sides = renderer->_mesh ? SidesOf(*renderer->_mesh) : std::nullopt) {
    const Vec3 scale = Owner().LocalScale();
    // The object's scale counts too: sides 2 and 1 long, with the height scaled by 2, give a ratio
    // of 1.
    material->Set("_place_ratio", glm::length(sides->first * scale) / glm::length(sides->second * scale));
  }
  renderer->SetMaterials({material});
  _decalMaterial = std::move(material);
}

void DecalImageScaller::SetMaterialTex(std::shared_ptr<Texture> photo) {
  if (!_decalMaterial) return;
  // Read before the photo is moved away below; 1200 by 800 gives 1.5. Without a photo the old
  // ratio stays and the texture is cleared.
  if (photo)
    _decalMaterial->Set("_photo_ratio",
                        static_cast<float>(photo->Width()) / static_cast<float>(photo->Height()));
  _decalMaterial->Set("_decal_tex", std::move(photo));
}

}  // namespace tovrik

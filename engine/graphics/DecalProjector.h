// Lays a picture over the models that stand in a box, as a slide projector would.
#pragma once

#include "engine/graphics/WorldRenderer.h"

namespace engine {

// It shines along the object's forward axis, and through what stands in the box.
class DecalProjector : public WorldRenderer {
 public:
  Bounds WorldBounds() const override;
  void AddParts(std::vector<WorldPart>& parts) const override;
  void Draw(const View& view, const WorldPart& part) const override;
  void AddAppearance(Appearance& all) const override;

  // Of the shader "Decal", or another that has its properties; the picture is "_decal_tex". The projector's
  // own: it tells the shader where the box is.
  std::shared_ptr<Material> _material;
  Vec3 _size{1};
  Vec3 _pivot{0};  // the box's middle, as seen from the object

 private:
  Mat4 BoxToWorld() const;

  ENGINE_DESCRIBE(DecalProjector, WorldRenderer, _material, _size, _pivot)
};

}  // namespace engine

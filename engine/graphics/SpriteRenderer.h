// A picture that stands in the world.
#pragma once

#include "engine/graphics/WorldRenderer.h"

namespace engine {

// What sprites and particles are drawn with when nothing else is said.
const Material& StandardSpriteMaterial();

// Pictures in the world, drawn together.
struct SpriteBatch {
  std::vector<FlatVertex> corners;
  std::vector<uint16_t> indices;
  // `area` is what is shown of the texture, in pixels. It stands with its lower left corner at `start`, its
  // lower edge along `right` and its left edge along `up`.
  void Add(const Texture& texture, const Box2& area, Vec3 start, Vec3 right, Vec3 up, Color color);
};

// Its pivot stands on the object; seen from both sides.
class SpriteRenderer : public WorldRenderer {
 public:
  static constexpr float UNITS = 0.01f;  // world units for one of a sprite's own

  Bounds WorldBounds() const override;
  void AddAppearance(Appearance& all) const override;
  void AddParts(std::vector<WorldPart>& parts) const override;
  void Draw(const View& view, const WorldPart& part) const override;

  std::shared_ptr<Sprite> _sprite;
  Color _color;
  bool _flip_x = false;
  std::shared_ptr<Material> _material;  // none: the usual one for sprites

  ENGINE_DESCRIBE(SpriteRenderer, WorldRenderer, _sprite, _color, _flip_x, _material)

 private:
  Box2 Area() const;  // in the object's own units
};

}  // namespace engine

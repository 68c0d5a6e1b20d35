/*
 * Draws a sprite as one quad, placed so that the sprite's pivot lies on the object. Area gives the
 * rectangle in the object's units that bounds, appearance and drawing all go by. AddParts offers a
 * part only while there is a texture, and Draw relies on that: it follows both pointers unchecked.
 */
#include "engine/graphics/SpriteRenderer.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Mesh.h"

namespace engine {

ENGINE_COMPONENT(SpriteRenderer)

const Material& StandardSpriteMaterial() {
  // Never deleted, so it can still be used while other static objects are destroyed.
  static const auto& material = *new Material(Shader::Find("Sprite"));
  return material;
}

void SpriteBatch::Add(const Texture& texture, const Box2& area, Vec3 start, Vec3 right, Vec3 up,
                      Color color) {
  const Vec2 picture(texture.Width(), texture.Height());
  const auto first = static_cast<uint16_t>(corners.size());
  for (const Vec2 inside : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 0), Vec2(1, 1)}) {
    const Vec2 uv = (Vec2(area.x, area.y) + Vec2(area.width, area.height) * inside) / picture;
    corners.push_back({start + right * inside.x + up * inside.y, uv, ToPixel(color), inside});
  }
  // Corners go lower left, upper left, lower right, upper right; the two triangles share the
  // diagonal from 1 to 2.
  for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
}

Box2 SpriteRenderer::Area() const {
  const Vec2 size = _sprite ? _sprite->Size() * UNITS : Vec2(0);
  const Vec2 pivot = _sprite ? _sprite->pivot : Vec2(0);
  // Flipping mirrors about the pivot: with a width of 2 and a pivot at 0.25 the left edge is at
  // -0.5, flipped at -1.5.
  return {-(_flip_x ? 1 - pivot.x : pivot.x) * size.x, -pivot.y * size.y, size.x, size.y};
}

Bounds SpriteRenderer::WorldBounds() const {
  const Box2 area = Area();
  return Moved({Vec3(area.Center(), 0), Vec3(area.width, area.height, 0) / 2.0f}, Owner().LocalToWorld());
}

void SpriteRenderer::AddAppearance(Appearance& all) const {
  if (!_sprite) return all.Add(false);
  all.Add(_sprite->texture.get());
  all.Add(_sprite->area);
  all.Add(Area());
  all.Add(_material.get());
  all.Add(_flip_x);
  all.Add(_color);
  all.Add(Owner().LocalToWorld());
}

void SpriteRenderer::AddParts(std::vector<WorldPart>& parts) const {
  if (_sprite && _sprite->texture)
    parts.push_back({this, _material ? _material.get() : &StandardSpriteMaterial()});
}

void SpriteRenderer::Draw(const View& view, const WorldPart& part) const {
  const Box2 area = Area();
  const glm::mat3 axes(Owner().LocalToWorld());
  // A flipped picture starts at its right edge and runs left, which mirrors it without other
  // texture coordinates.
  const Vec3 right = axes[0] * (_flip_x ? -area.width : area.width);
  SpriteBatch batch;
  batch.Add(*_sprite->texture, _sprite->area,
            Owner().ToWorld({_flip_x ? area.x + area.width : area.x, area.y, 0}), right,
            axes[1] * area.height, _color);
  Renderer::DrawFlat(view, batch.corners, batch.indices, *part.material, _sprite->texture.get());
}

}  // namespace engine

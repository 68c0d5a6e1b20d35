/*
 * Turns sprites and textures into quads or fans within the object's rectangle. Image::BuildMesh
 * chooses by mode: sliced and tiled images take the whole box, while plain and filled ones may
 * first shrink it to the sprite's proportions. The fills cut box and texture at the same points in
 * 0..1, so a partly filled picture is cropped and not squeezed.
 */
#include "engine/ui/Image.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(Image)
ENGINE_COMPONENT(RawImage)

namespace {

constexpr int MOST_TILES = 10'000;  // more must be a mistake

Box2 UvOf(const Sprite& sprite) {
  const Vec2 size(sprite.texture->Width(), sprite.texture->Height());
  return {sprite.area.x / size.x, sprite.area.y / size.y, sprite.area.width / size.x,
          sprite.area.height / size.y};
}

// The part of a box between two points in 0..1.
Box2 Part(const Box2& box, Vec2 from, Vec2 to) {
  return {box.x + from.x * box.width, box.y + from.y * box.height, (to.x - from.x) * box.width,
          (to.y - from.y) * box.height};
}

}  // namespace

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
  if (_sprite == sprite) return;
  _sprite = std::move(sprite);
  MarkChanged();
  // Another sprite can change the wanted size, so the layout has to hear of it too.
  Layout::MarkChanged(*this);
}

void Image::SizeToSprite() {
  if (_sprite) Owner().Rect().SetSize(_sprite->Size());
}

LayoutSize Image::WantedSize(Axis axis) const {
  if (!_sprite) return {};
  const int i = static_cast<int>(axis);
  if (_mode == ImageMode::Plain || _mode == ImageMode::Filled) return {0, _sprite->Size()[i], 0};
  // The middle can stretch or repeat, so just the borders count: 12 and 20 at 2 pixels per unit
  // ask for 16.
  return {0, (_sprite->border[i] + _sprite->border[i + 2]) / _sprite->pixels_per_unit, 0};
}

const Texture* Image::MainTexture() const {
  return _sprite ? _sprite->texture.get() : nullptr;
}

void Image::BuildMesh(FlatMesh& mesh, float /*pixels_per_unit*/) {
  Box2 box = Owner().Rect().Box();
  if (!_sprite) {
    if (_mode == ImageMode::Filled) return BuildFilled(mesh, box);
    return mesh.AddQuad(box, {0, 0, 1, 1}, ToPixel(_color));
  }
  if (!_sprite->texture) return;
  if (_mode == ImageMode::Sliced) return BuildSliced(mesh, box);
  if (_mode == ImageMode::Tiled) return BuildTiled(mesh, box);

  const Vec2 size = _sprite->Size();
  if (_keep_aspect && size.x > 0 && size.y > 0) {
    // The smaller ratio wins: a sprite of 100 by 50 in a box of 200 by 200 is shown as 200 by 100,
    // with 50 free below and above.
    const Vec2 shown = size * std::min(box.width / size.x, box.height / size.y);
    const Vec2 middle = box.Center();
    box = {middle.x - shown.x / 2, middle.y - shown.y / 2, shown.x, shown.y};
  }
  if (_mode == ImageMode::Filled) return BuildFilled(mesh, box);
  mesh.AddQuad(box, UvOf(*_sprite), ToPixel(_color));
}

void Image::BuildSliced(FlatMesh& mesh, const Box2& box) const {
  const Vec2 size(box.width, box.height);
  const Vec2 sprite_size(_sprite->area.width, _sprite->area.height);
  std::array<Vec2, 4> places{Vec2(0), Vec2(0), Vec2(1), Vec2(1)};  // in 0..1 of the rectangle
  std::array<Vec2, 4> cuts = places;                               // and of the sprite
  for (int i = 0; i < 2; ++i) {
    const float low = _sprite->border[i], high = _sprite->border[i + 2];
    // An empty sprite or rectangle would divide by zero below, so nothing is drawn.
    if (sprite_size[i] <= 0 || size[i] <= 0) return;
    cuts[1][i] = low / sprite_size[i];
    cuts[2][i] = 1 - high / sprite_size[i];
    // Where there is no room for both borders they shrink alike.
    const float length = size[i] * _sprite->pixels_per_unit;
    // Borders of 30 and 10 with room for 20 get scale 0.5: they meet at 0.75 and the middle
    // vanishes.
    const float scale = low + high > length ? length / (low + high) : 1;
    places[1][i] = low * scale / length;
    places[2][i] = 1 - high * scale / length;
  }
  const Box2 uv = UvOf(*_sprite);
  for (size_t x = 0; x < 3; ++x)
    for (size_t y = 0; y < 3; ++y) {
      const Vec2 from(places[x].x, places[y].y), to(places[x + 1].x, places[y + 1].y);
      // Leaves out bands without extent, such as an absent border or a middle squeezed to nothing.
      if (to.x <= from.x || to.y <= from.y) continue;
      mesh.AddQuad(Part(box, from, to), Part(uv, {cuts[x].x, cuts[y].y}, {cuts[x + 1].x, cuts[y + 1].y}),
                   ToPixel(_color));
    }
}

void Image::BuildTiled(FlatMesh& mesh, const Box2& box) const {
  const Vec2 tile = _sprite->Size();
  if (tile.x <= 0 || tile.y <= 0 || box.width / tile.x * box.height / tile.y > MOST_TILES) return;
  const Box2 uv = UvOf(*_sprite);
  for (float y = 0; y < box.height; y += tile.y)
    for (float x = 0; x < box.width; x += tile.x) {
      // The last tile of a row or column is cut together with its texture: tiles of 40 in a width
      // of 100 end with one of 20.
      const Vec2 shown(std::min(tile.x, box.width - x), std::min(tile.y, box.height - y));
      mesh.AddQuad({box.x + x, box.y + y, shown.x, shown.y}, Part(uv, Vec2(0), shown / tile),
                   ToPixel(_color));
    }
}

void Image::BuildFilled(FlatMesh& mesh, const Box2& box) const {
  const float amount = std::clamp(_fill_amount, 0.0f, 1.0f);
  if (amount <= 0) return;
  const Box2 uv = _sprite ? UvOf(*_sprite) : Box2{0, 0, 1, 1};
  Vec2 from(0), to(1);
  switch (_fill_way) {
    case FillWay::Right:
      to.x = amount;
      break;
    case FillWay::Left:
      from.x = 1 - amount;
      break;
    case FillWay::Up:
      to.y = amount;
      break;
    case FillWay::Down:
      from.y = 1 - amount;
      break;
    case FillWay::Clockwise:
    case FillWay::Counterclockwise:
      return BuildRound(mesh, box, uv, amount);
  }
  mesh.AddQuad(Part(box, from, to), Part(uv, from, to), ToPixel(_color));
}

// A fan around the middle: from the top, past each corner on the way, to where the amount ends.
void Image::BuildRound(FlatMesh& mesh, const Box2& box, const Box2& uv, float amount) const {
  const auto add = [&](Vec2 point) {
    const Box2 place = Part(box, Vec2(0), point), texel = Part(uv, Vec2(0), point);
    mesh.vertices.push_back({Vec3(place.x + place.width, place.y + place.height, 0),
                             Vec2(texel.x + texel.width, texel.y + texel.height), ToPixel(_color)});
  };
  add(Vec2(0.5f));
  // The steps are the top, the four corners and the top again. Amount 0.5 gives points at 0,
  // 0.125, 0.375 and 0.5, which make three triangles.
  for (const float turn : {0.0f, 0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
    const float angle = std::min(turn, amount) * 2 * glm::pi<float>();
    const Vec2 direction(_fill_way == FillWay::Clockwise ? std::sin(angle) : -std::sin(angle),
                         std::cos(angle));
    // Stretches the direction until its larger part is 0.5, so the point lies on the rectangle's
    // edge and not on a circle; at 0.125 both parts are equal and it lands in a corner.
    add(Vec2(0.5f) + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y))));
    const auto last = static_cast<uint16_t>(mesh.vertices.size() - 1);
    // The first point on the edge has none before it to form a triangle with.
    if (last > 1)
      for (const int index : {0, last - 1, last + 0}) mesh.indices.push_back(static_cast<uint16_t>(index));
    if (turn >= amount) break;
  }
}

void RawImage::SetArea(Box2 area) {
  _area = area;
  MarkChanged();
}

void RawImage::BuildMesh(FlatMesh& mesh, float /*pixels_per_unit*/) {
  // The area is already in 0..1, so it serves as texture coordinates whatever the texture's size.
  mesh.AddQuad(Owner().Rect().Box(), _area, ToPixel(_color));
}

}  // namespace engine

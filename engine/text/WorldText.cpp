/*
 * Draws a text as flat pictures in the world, placed around its owner's position. Arrange lays the
 * text out when something it depends on has changed, and both WorldBounds and Draw go through it,
 * so they agree on the box. Draw then fetches each glyph's picture from the shared atlas and puts
 * them all into one batch.
 */
#include "engine/text/WorldText.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/GlyphAtlas.h"

namespace engine {

ENGINE_COMPONENT(WorldText)

namespace {

// Letters come in one size, whatever the distance.
constexpr int PIXELS = 64;

// One for each glyph. What even an empty atlas has no room for is missing at the end.
std::vector<const GlyphPicture*> PicturesOf(const TextLayout& layout) {
  std::vector<const GlyphPicture*> pictures;
  for (const bool is_last_try : {false, true}) {
    pictures.clear();
    for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
      const GlyphPicture* picture = GlyphAtlas::Current().Find({glyph.face, glyph.glyph, PIXELS * 64});
      // Stopping at the first gap keeps picture i in step with glyph i, which Draw relies on.
      if (picture == nullptr) break;
      pictures.push_back(picture);
    }
    if (is_last_try || pictures.size() == layout.Glyphs().size()) break;
    // The second round looks up all glyphs again, since pictures found before the atlas was
    // restarted can't be relied on.
    GlyphAtlas::StartAnew();
  }
  return pictures;
}

}  // namespace

const WorldText::Arranged& WorldText::Arrange() const {
  const TextFormat format{.size = _size, .alignment = _alignment, .wrap = false};
  // Colour isn't compared: it doesn't move letters, so a change of it costs no new layout.
  if (_arranged && _arranged->text == _text && _arranged->font == _font && _arranged->format == format)
    return *_arranged;
  _arranged = Arranged{_text, _font, format, TextLayout(StyledText::Plain(_text), _font), {}};
  const Vec2 size(_arranged->layout.PreferredWidth(format), _arranged->layout.PreferredHeight(format, 0));
  // The area is just as large as the text, so alignment here shifts the lines against each other;
  // the pivot below places the whole.
  _arranged->layout.Arrange(format, size);
  // The alignments stand in three rows of three, from the top left.
  const int place = static_cast<int>(_alignment);
  // TopLeft gives (0, 1), so the text hangs down to the right of the origin; Center gives (0.5,
  // 0.5).
  const Vec2 pivot = Vec2(place % 3, 2 - place / 3) / 2.0f;
  _arranged->box = {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
  return *_arranged;
}

Bounds WorldText::WorldBounds() const {
  const Box2& box = Arrange().box;
  const Bounds local{Vec3(box.Center(), 0), Vec3(box.width, box.height, 0) / 2.0f};
  return Moved({local.center * SpriteRenderer::UNITS, local.extents * SpriteRenderer::UNITS},
               Owner().LocalToWorld());
}

void WorldText::AddParts(std::vector<WorldPart>& parts) const {
  if (!_text.empty()) parts.push_back({this, &StandardSpriteMaterial()});
}

void WorldText::Draw(const View& view, const WorldPart& part) const {
  const Arranged& arranged = Arrange();
  const std::vector<const GlyphPicture*> pictures = PicturesOf(arranged.layout);
  // Asked for after the pictures, as finding them may start the atlas anew.
  const std::shared_ptr<Texture> texture = GlyphAtlas::Current().GetTexture();
  const glm::mat3 axes = glm::mat3(Owner().LocalToWorld()) * SpriteRenderer::UNITS;
  SpriteBatch batch;
  for (size_t i = 0; i < pictures.size(); ++i) {
    const TextLayout::Glyph& glyph = arranged.layout.Glyphs()[i];
    const Box2 area(pictures[i]->x, pictures[i]->y, pictures[i]->width, pictures[i]->height);
    // From the atlas's pixels to the glyph's size: at size 32 a picture is drawn at half its
    // pixels.
    const float scale = glyph.size / PIXELS;
    const Vec2 corner = Vec2(arranged.box.x, arranged.box.y) + glyph.position +
                        Vec2(pictures[i]->left, pictures[i]->bottom) * scale;
    // Coloured pictures such as emoji take the text's alpha but not its tint.
    batch.Add(*texture, area, Owner().Position() + axes * Vec3(corner, 0), axes[0] * area.width * scale,
              axes[1] * area.height * scale, pictures[i]->has_colors ? Color{}.WithAlpha(_color.a) : _color);
  }
  Renderer::DrawFlat(view, batch.corners, batch.indices, *part.material, texture.get());
}

}  // namespace engine

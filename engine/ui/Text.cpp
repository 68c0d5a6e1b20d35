/*
 * Turns a string into a mesh of letter quads that show pictures from a shared glyph atlas. The
 * work is kept in stages in _shape: styled and shaped text, lines arranged for an area, and a mesh
 * for a colour, box and scale. Each stage is made when first needed and redone only when what it
 * depends on changes; TextChanged drops them all. Text and RichText differ in how they make styled
 * text from the string, and RichText can also find the link at a point.
 */
#include "engine/ui/Text.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Scene.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/UiLayer.h"

namespace engine {

ENGINE_COMPONENT_BASE(TextGraphic)
ENGINE_COMPONENT(Text)
ENGINE_COMPONENT(RichText)

namespace {

// Above this, quarters of a pixel can't be seen any more.
constexpr float MAX_QUARTERED_SIZE = 48;

Pixel PixelOf(const TextStyle& style, Color own, bool has_colors) {
  // Pictures with colours of their own take neither the style's colour nor the text's, only the
  // alpha of both.
  const Color color = has_colors ? Color{} : style.color.value_or(own);
  return ToPixel(color.WithAlpha(own.a * style.alpha));
}

// An atlas is large. What isn't seen needn't keep an old one alive, and is built anew when it's shown.
const FrameHook RELEASE_OLD_ATLAS(FrameStep::FrameEnd, [] {
  if (!GlyphAtlas::TakeChange()) return;
  for (TextGraphic* text : Scenes::GetAll<TextGraphic>(true))
    if (!text->IsActiveAndEnabled()) text->ShapeAnew();
});

}  // namespace

void TextGraphic::SetText(std::string text) {
  if (text == _text) return;
  _text = std::move(text);
  TextChanged();
}

void TextGraphic::SetFont(std::shared_ptr<Font> font) {
  if (font == _font) return;
  _font = std::move(font);
  TextChanged();
}

void TextGraphic::SetLanguage(const std::string& language) {
  if (language == _language) return;
  _language = language;
  TextChanged();
}

void TextGraphic::SetSize(float size) {
  TextFormat format = Format();
  format.size = size;
  // SetFormat ends early when nothing differs, so setting the same size again costs no new layout.
  SetFormat(format);
}

void TextGraphic::SetAlignment(TextAlignment alignment) {
  TextFormat format = Format();
  format.alignment = alignment;
  SetFormat(format);
}

TextFormat TextGraphic::Format() const {
  return {_size, _alignment, _wrap, _overflow, _line_spacing, _best_fit, _min_size, _max_size};
}

void TextGraphic::SetFormat(const TextFormat& format) {
  if (format == Format()) return;
  _size = format.size;
  _alignment = format.alignment;
  _wrap = format.wrap;
  _overflow = format.overflow;
  _line_spacing = format.line_spacing;
  _best_fit = format.best_fit;
  _min_size = format.min_size;
  _max_size = format.max_size;
  TextChanged();  // sizes in tags are relative to the text's own
}

void TextGraphic::TextChanged() {
  // Layout, mesh and letters go together here. Shaped makes them anew when something next asks.
  _shape = nullptr;
  MarkChanged();
  Layout::MarkChanged(*this);
}

// Mostly it's the colour, which needs no new layout.
void TextGraphic::OnFieldsChanged() {
  // The shape remembers the format it was made with, which is how a changed format is told from a
  // mere change of colour.
  if (_shape && _shape->format != Format()) return TextChanged();
  MarkChanged();
}

// ---- Layout -----------------------------------------------------------------------------------

TextGraphic::Shape& TextGraphic::Shaped() const {
  if (!_shape) _shape.reset(new Shape{TextLayout(Styled(), _font, _language), Format()});
  return *_shape;
}

float TextGraphic::PreferredWidth() const {
  return Shaped().layout.PreferredWidth(Format());
}

float TextGraphic::PreferredHeight() const {
  // The height depends on where lines wrap, so the width has to be settled before this is asked.
  return Shaped().layout.PreferredHeight(Format(), Owner().Rect().Width());
}

LayoutSize TextGraphic::WantedSize(Axis axis) const {
  return {0, axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight(), 0};
}

const TextLayout& TextGraphic::Arranged() const {
  const Vec2 area = Owner().Rect().Size();
  Shape& shape = Shaped();
  // Comparing the area is enough: a new format set through SetFormat drops the whole shape.
  if (shape.arranged_area != area) {
    shape.layout.Arrange(Format(), area);
    shape.arranged_area = area;
  }
  return shape.layout;
}

// ---- The mesh ---------------------------------------------------------------------------------

void TextGraphic::BuildMesh(FlatMesh& mesh, float pixels_per_unit) {
  UpdateMesh(pixels_per_unit);
  // A copy of the kept mesh, so changes made through Vertices are in it as long as UpdateMesh
  // finds no reason to build again.
  mesh = _shape->mesh;
}

const std::vector<TextGraphic::Letter>& TextGraphic::Letters() {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  const float scale = MeshScale();
  // Prefers the scale of the mesh, then the layer's, then 1. Taking another scale than BuildMesh
  // gets would make that build again and lose what effects did to the vertices.
  UpdateMesh(scale > 0 ? scale : layer ? layer->PixelsPerUnit() : 1);
  return _shape->letters;
}

std::span<FlatVertex> TextGraphic::Vertices(int mesh) {
  // Called to bring the mesh up to date. All letters are in mesh 0; other numbers get an empty
  // span.
  Letters();
  return mesh == 0 ? std::span<FlatVertex>(_shape->mesh.vertices) : std::span<FlatVertex>();
}

void TextGraphic::RebuildMesh() {
  // Only the key goes, so the layout is kept while the next UpdateMesh writes all vertices afresh.
  if (_shape) _shape->mesh_key.reset();
  MarkChanged();
}

void TextGraphic::UpdateMesh(float pixels_per_unit) {
  // Where it stands on the screen changes the last digits. Effects mustn't lose their work by that.
  std::optional<MeshKey>& built_for = Shaped().mesh_key;
  // Built for 2 and now asked for 2.001, it goes on with 2. The comparison is with the scale it
  // was built for, so a slow drift still adds up to a new build.
  if (built_for && std::abs(pixels_per_unit / built_for->pixels_per_unit - 1) < 0.001f)
    pixels_per_unit = built_for->pixels_per_unit;
  const MeshKey key{_color, Owner().Rect().Box(), pixels_per_unit};
  if (built_for == key) return;
  bool is_built = TryBuild(pixels_per_unit, 1);
  // With an atlas of its own even the longest text fits in, if need be less sharp.
  for (float sharpness = 1; !is_built && sharpness > 0.05f; sharpness /= 2) {
    // Up to five tries, each with a fresh atlas, at sharpness 1, 0.5, 0.25, 0.125 and 0.0625.
    GlyphAtlas::StartAnew();
    is_built = TryBuild(pixels_per_unit, sharpness);
  }
  built_for = key;
}

// False when the atlas has no room for all letters.
bool TextGraphic::TryBuild(float pixels_per_unit, float sharpness) {
  const TextLayout& layout = Arranged();
  const Box2 area = Owner().Rect().Box();
  // Letters stand on whole pixels of the screen, as the object stands now.
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  const Vec2 grid = layer ? layer->ScreenToLocal(Owner(), Vec2(0)) : Vec2(0);

  struct Placed {
    const GlyphPicture* picture;
    int character;
    bool is_marker;
    Vec2 corner;
    float scale;  // pixels to a unit
  };
  // All pictures are found before the mesh is touched, so a full atlas leaves the earlier mesh as
  // it was.
  std::vector<Placed> placed;
  placed.reserve(layout.Glyphs().size());
  GlyphAtlas& atlas = GlyphAtlas::Current();
  for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
    const float pixels = std::min(glyph.size * pixels_per_unit * sharpness, GlyphAtlas::MAX_SIZE);
    // Written this way round it also skips a size that isn't a number. A glyph size of 0 ends here
    // too, before the next line divides by it.
    if (!(pixels >= 1)) continue;
    // Taken from the pixels really used, so a letter with a capped or less sharp picture keeps its
    // size in units: at size 20, 2 pixels a unit and sharpness 0.5, a picture for 20 pixels is
    // stretched over 20 units.
    const float scale = pixels / glyph.size;
    const Vec2 origin = (glyph.position + Vec2(area.x, area.y) - grid) * scale;
    const int steps = pixels <= MAX_QUARTERED_SIZE ? 4 : 1;
    // Small letters go to quarters: 10.3 becomes 10.25, which asks the atlas for the picture
    // shifted by one quarter and puts it at pixel 10. Large ones go to whole pixels and always use
    // the unshifted picture.
    const float x = std::round(origin.x * static_cast<float>(steps)) / static_cast<float>(steps);
    const TextStyle& style = layout.StyleOf(layout.Characters()[static_cast<size_t>(glyph.character)]);
    const GlyphPicture* picture =
        atlas.Find({glyph.face, glyph.glyph, static_cast<int>(std::lround(pixels * 64)),
                    static_cast<int>((x - std::floor(x)) * 4), style.italic});
    if (!picture) return false;
    // Nothing to draw, as for a space. Its character keeps the white space entry that it gets
    // below.
    if (picture->width == 0) continue;
    const Vec2 corner(std::floor(x) + static_cast<float>(picture->left),
                      std::round(origin.y) + static_cast<float>(picture->bottom));
    // Dividing by the scale and adding the grid undoes the way to pixels, so the corner is back in
    // the object's own units.
    placed.push_back({picture, glyph.character, glyph.is_marker, corner / scale + grid, scale});
  }

  FlatMesh& mesh = _shape->mesh;
  std::vector<Letter>& letters = _shape->letters;
  _shape->texture = atlas.GetTexture();
  _shape->corner = layer ? std::optional(grid) : std::nullopt;
  mesh.vertices.clear();
  mesh.indices.clear();
  // Every character counts as white space until one of its glyphs is drawn.
  letters.assign(layout.Characters().size(), {true, 0, 0});
  for (const Placed& each : placed) {
    const auto character = static_cast<size_t>(each.character);
    const GlyphPicture& picture = *each.picture;
    const Vec2 size(picture.width, picture.height);
    Letter& letter = letters[character];
    // Only the first glyph of a character sets the entry, so it points at the first vertex of the
    // first quad. Markers are drawn but don't count as the letter.
    if (letter.is_white_space && !each.is_marker) letter = {false, 0, static_cast<int>(mesh.vertices.size())};
    AddBox({each.corner.x, each.corner.y, size.x / each.scale, size.y / each.scale},
           {static_cast<float>(picture.x), static_cast<float>(picture.y), size.x, size.y},
           PixelOf(layout.StyleOf(layout.Characters()[character]), _color, picture.has_colors));
  }
  for (const TextLayout::Stroke& stroke : layout.Strokes()) {
    const TextStyle& style = layout.Styled().parts[static_cast<size_t>(stroke.style)].style;
    const auto snapped = [&](float y) {
      return std::round((y + area.y - grid.y) * pixels_per_unit) / pixels_per_unit + grid.y;
    };
    // A stroke is at least one pixel thick: 0.2 units at 2 pixels a unit round to 0, become 1
    // pixel and so 0.5 units.
    const float height = std::max(1.0f, std::round(stroke.box.height * pixels_per_unit)) / pixels_per_unit;
    AddBox({stroke.box.x + area.x, snapped(stroke.box.y), stroke.box.width, height},
           {GlyphAtlas::WHITE.x, GlyphAtlas::WHITE.y, 0, 0}, PixelOf(style, _color, false));
  }
  return true;
}

void TextGraphic::AddBox(const Box2& box, const Box2& texture_pixels, Pixel color) {
  // Turns atlas pixels into shares of the texture's size. TryBuild has to set the shape's texture
  // before it adds the first box.
  const Vec2 texture(_shape->texture->Width(), _shape->texture->Height());
  _shape->mesh.AddQuad(box,
                       {texture_pixels.x / texture.x, texture_pixels.y / texture.y,
                        texture_pixels.width / texture.x, texture_pixels.height / texture.y},
                       color);
}

// ---- Plain and rich ---------------------------------------------------------------------------

StyledText Text::Styled() const {
  return StyledText::Plain(_text);
}

StyledText RichText::Styled() const {
  return StyledText::FromTags(_text, _size);
}

std::optional<std::string> RichText::LinkAt(Vec2 pixels) const {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!layer) return std::nullopt;
  const Box2 area = Owner().Rect().Box();
  // Character boxes count from the corner of the text's rectangle, while ScreenToLocal counts from
  // the object's origin.
  const Vec2 point = layer->ScreenToLocal(Owner(), pixels) - Vec2(area.x, area.y);
  const TextLayout& layout = Arranged();
  for (const TextLayout::Character& character : layout.Characters()) {
    const int link = layout.StyleOf(character).link;
    // Characters without a link or without a line are passed over, and the first box that holds
    // the point decides.
    if (link >= 0 && character.line >= 0 && character.box.Contains(point))
      return layout.Styled().links[static_cast<size_t>(link)];
  }
  return std::nullopt;
}

}  // namespace engine

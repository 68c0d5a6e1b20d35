/*
 * Draws glyphs with FreeType when they're first asked for, and packs them onto one texture. Find
 * returns a stored picture, or lets Draw make one, MakeRoom choose its place and the texture take
 * its pixels. A full texture is doubled up to MAX_WIDTH; after that Find returns null until
 * StartAnew puts an empty atlas in place. Growing and starting anew both raise the flag that
 * TakeChange reads and clears.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/core/Engine.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace engine {

namespace {

// Letters have white without cover around them, so that they can be drawn between pixels.
constexpr Pixel EMPTY{255, 255, 255, 0};

struct Drawn {
  std::vector<Pixel> pixels;  // rows from below
  GlyphPicture picture;
};

void PutRow(const FT_Bitmap& bitmap, int row, Pixel* into) {
  const unsigned char* from = bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch;
  for (unsigned x = 0; x < bitmap.width; ++x) {
    if (bitmap.pixel_mode == FT_PIXEL_MODE_GRAY) {
      into[x] = {255, 255, 255, from[x]};
    } else if (const unsigned alpha = from[4 * x + 3]; alpha > 0) {  // multiplied with its alpha, blue first
      // Divides the alpha out again: 64 at alpha 128 becomes 127. Pixels with alpha 0 are skipped,
      // as they'd divide by zero, and stay EMPTY.
      const auto part = [&](unsigned value) {
        return static_cast<uint8_t>(std::min(255u, value * 255 / alpha));
      };
      into[x] = {part(from[4 * x + 2]), part(from[4 * x + 1]), part(from[4 * x]),
                 static_cast<uint8_t>(alpha)};
    }
  }
}

// Empty for white space, and for what the font can't draw.
Drawn Draw(const GlyphLook& look) {
  FT_Face face = look.face->drawer;
  Drawn drawn;
  // Fonts of coloured pictures have them in one size only.
  const bool has_colors = !FT_IS_SCALABLE(face) && FT_HAS_COLOR(face);
  // At 72 dpi a point is a pixel, so a size of 1536 means 24 pixels. Coloured fonts take their
  // first fixed size and are scaled at the end. FreeType returns nonzero for an error.
  if (has_colors ? FT_Select_Size(face, 0) : FT_Set_Char_Size(face, 0, look.size, 72, 72)) return drawn;
  if (FT_Load_Glyph(face, look.glyph, has_colors ? FT_LOAD_COLOR : FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
    return drawn;
  FT_GlyphSlot slot = face->glyph;
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    if (look.italic) {
      // In 16.16 fixed point, 0x3800 is 0.21875: a point 100 above the baseline moves right by
      // about 22.
      const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
      FT_Outline_Transform(&slot->outline, &slant);
    }
    // Outlines are measured in 1/64 pixel, so quarter 3 moves by 48, or 0.75 pixels. This must
    // come before rendering, which fixes the cover of each pixel.
    FT_Outline_Translate(&slot->outline, look.quarter * 16, 0);
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return drawn;
  const FT_Bitmap& bitmap = slot->bitmap;
  const bool is_known = bitmap.pixel_mode == FT_PIXEL_MODE_GRAY || bitmap.pixel_mode == FT_PIXEL_MODE_BGRA;
  if (bitmap.width == 0 || bitmap.rows == 0 || !is_known) return drawn;

  GlyphPicture& picture = drawn.picture;
  // The border adds a pixel on each side, so the picture starts one further left and below. With
  // bitmap_top 10 and 12 rows, the glyph's bottom is at -2 and the picture's at -3.
  picture = {0,
             0,
             static_cast<int>(bitmap.width) + 2,
             static_cast<int>(bitmap.rows) + 2,
             slot->bitmap_left - 1,
             slot->bitmap_top - static_cast<int>(bitmap.rows) - 1,
             has_colors};
  drawn.pixels.assign(static_cast<size_t>(picture.width * picture.height), EMPTY);
  // FreeType's rows come from above, ours from below. With 3 rows the picture is 5 high: row 0
  // goes to 3, row 2 to 1, and 0 and 4 stay empty.
  for (int row = 0; row < static_cast<int>(bitmap.rows); ++row)
    PutRow(bitmap, row, &drawn.pixels[static_cast<size_t>((picture.height - 2 - row) * picture.width + 1)]);
  if (!has_colors) return drawn;

  // For 24 pixels wanted from a font of 96, this is 0.25, and a picture 100 wide becomes 25.
  const float scale = static_cast<float>(look.size) / 64 / static_cast<float>(face->size->metrics.y_ppem);
  const auto scaled = [&](int length) {
    return static_cast<int>(std::lround(static_cast<float>(length) * scale));
  };
  const Texture whole(picture.width, picture.height, std::move(drawn.pixels));
  // At least one pixel, since Find takes a width of 0 for nothing to draw.
  const auto small = whole.Scaled(std::max(1, scaled(picture.width)), std::max(1, scaled(picture.height)));
  picture.width = small->Width();
  picture.height = small->Height();
  picture.left = scaled(picture.left);
  picture.bottom = scaled(picture.bottom);
  drawn.pixels.assign(small->Pixels().begin(), small->Pixels().end());
  return drawn;
}

std::unique_ptr<GlyphAtlas>& TheAtlas() {
  static auto& atlas = *new std::unique_ptr<GlyphAtlas>;
  return atlas;
}

// The static pointer is never destroyed, so this is what frees the atlas at the end.
const FrameHook SHUTDOWN(FrameStep::Shutdown, [] { TheAtlas().reset(); });

}  // namespace

GlyphAtlas& GlyphAtlas::Current() {
  if (!TheAtlas()) StartAnew();
  return *TheAtlas();
}

void GlyphAtlas::StartAnew() {
  // Frees the old pictures, so pointers that Find returned before must not be used after this.
  TheAtlas() = std::make_unique<GlyphAtlas>();
  _has_changed = true;
}

GlyphAtlas::GlyphAtlas() : _texture(std::make_shared<Texture>(MIN_WIDTH, MIN_WIDTH, EMPTY)) {
  constexpr int PATCH = 4;
  _texture->SetPixels(0, 0, PATCH, PATCH, std::vector<Pixel>(PATCH * PATCH));
  // The extra pixel to the right and above keeps letters from touching the patch.
  _shelves.push_back({0, PATCH, PATCH + 1});
  _top = PATCH + 1;
}

size_t GlyphAtlas::Hash::operator()(const GlyphLook& look) const {
  // Size starts at bit 3, quarter takes bits 1 and 2, italic bit 0. They don't overlap while
  // quarter is 0 to 3.
  const uint64_t numbers = uint64_t{look.glyph} << 32 | static_cast<uint64_t>(look.size) << 3 |
                           static_cast<uint64_t>(look.quarter) << 1 | static_cast<uint64_t>(look.italic);
  return std::hash<uint64_t>()(numbers * 0x9E3779B97F4A7C15u) ^ std::hash<const void*>()(look.face);
}

const GlyphPicture* GlyphAtlas::Find(const GlyphLook& look) {
  const auto found = _pictures.find(look);
  if (found != _pictures.end()) return &found->second;
  Drawn drawn = Draw(look);
  GlyphPicture& picture = drawn.picture;
  // White space takes no room but is stored below all the same, so it isn't drawn again.
  if (picture.width > 0) {
    // Nothing is stored on failure, so the same look would be drawn again at the next call.
    if (!MakeRoom(picture)) return nullptr;
    _texture->SetPixels(picture.x, picture.y, picture.width, picture.height, drawn.pixels);
  }
  // Elements of an unordered_map don't move when it grows, so the pointer holds as long as this
  // atlas.
  return &_pictures.emplace(look, picture).first->second;
}

// Shelf packing: letters stand in rows of about their height.
bool GlyphAtlas::MakeRoom(GlyphPicture& picture) {
  Shelf* best = nullptr;
  for (Shelf& shelf : _shelves) {
    const bool fits = shelf.height >= picture.height && shelf.used + picture.width <= _texture->Width();
    // A picture 20 high goes on shelves up to 20 + 5 + 4 = 29 high; on a higher one it would waste
    // too much.
    const bool wastes_little = shelf.height <= picture.height + picture.height / 4 + 4;
    if (fits && wastes_little && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    while (_top + picture.height > _texture->Height() || picture.width > _texture->Width())
      if (!Grow()) return false;
    // The pointer is good only until the next shelf is added, which may move them all.
    best = &_shelves.emplace_back(Shelf{_top, picture.height, 0});
    _top += picture.height;
  }
  picture.x = best->used;
  picture.y = best->y;
  best->used += picture.width;
  return true;
}

// What was built with the smaller texture keeps it.
bool GlyphAtlas::Grow() {
  if (_texture->Width() >= MAX_WIDTH) return false;
  auto larger = std::make_shared<Texture>(_texture->Width() * 2, _texture->Height() * 2, EMPTY);
  // The old pixels keep their place, so x and y of stored pictures stay right.
  larger->SetPixels(0, 0, _texture->Width(), _texture->Height(), _texture->Pixels());
  _texture = std::move(larger);
  return _has_changed = true;
}

}  // namespace engine

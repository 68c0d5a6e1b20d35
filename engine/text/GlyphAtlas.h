// A texture atlas: the pictures of all letters on screen, side by side on one texture.
#pragma once

#include "engine/graphics/Texture.h"
#include "engine/text/Font.h"

#include <unordered_map>
#include <utility>

namespace engine {

// How one glyph is drawn: in whole and quarter pixels, so that letters keep their distances and stay sharp.
struct GlyphLook {
  const FontFace* face = nullptr;
  uint32_t glyph = 0;
  int size = 0;     // of an em, in 1/64 pixels
  int quarter = 0;  // how far its origin stands right of a whole pixel
  bool italic = false;
  bool operator==(const GlyphLook&) const = default;
};

struct GlyphPicture {
  int x = 0, y = 0, width = 0, height = 0;  // on the atlas; nothing to see when empty
  int left = 0, bottom = 0;                 // of the picture, from the glyph's origin
  bool has_colors = false;
};

// When it's full, a new one is started; whoever shows letters of the old one keeps its texture until it's
// built anew. A texture only ever gains letters, so nothing that was built with it goes wrong.
class GlyphAtlas {
 public:
  static constexpr int MIN_WIDTH = 1024;
  static constexpr int MAX_WIDTH = 2048;
  static constexpr float MAX_SIZE = 256;  // pixels; larger letters are drawn from this size

  static GlyphAtlas& Current();
  static void StartAnew();
  // Whether there is another texture since the last call.
  static bool TakeChange() { return std::exchange(_has_changed, false); }

  GlyphAtlas();
  // None when there's no room left.
  const GlyphPicture* Find(const GlyphLook& look);
  const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
  // The middle of a patch of plain white, in pixels.
  static constexpr Vec2 WHITE{2, 2};

 private:
  struct Hash {
    size_t operator()(const GlyphLook& look) const;
  };
  struct Shelf {
    int y, height, used;
  };
  bool MakeRoom(GlyphPicture& picture);
  bool Grow();

  std::shared_ptr<Texture> _texture;
  std::unordered_map<GlyphLook, GlyphPicture, Hash> _pictures;
  std::vector<Shelf> _shelves;
  int _top = 0;  // of the highest shelf
  inline static bool _has_changed = false;
};

}  // namespace engine

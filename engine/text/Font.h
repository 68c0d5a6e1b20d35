// Fonts, by name: "Font/<name>" is a small document that lists font files of the system, for what differs
// from the default font.
#pragma once

#include "engine/assets/Asset.h"

#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// One font file, opened at its first use and kept.
class FontFace {
 public:
  // By its path below the system's font folder. None and one log line when it can't be used.
  static const FontFace* Find(const std::string& path);

  uint32_t GlyphOf(char32_t letter) const;  // 0: none
  float Advance(uint32_t glyph) const;      // in ems

  FT_FaceRec_* drawer = nullptr;
  hb_font_t* shaper = nullptr;  // measures in 1/UNITS of an em
  static constexpr int UNITS = 4096;
};

// A letter is taken from the first file that has it.
class Font : public Asset {
 public:
  Font() = default;  // the default font
  static std::shared_ptr<Font> Read(const AssetFile& file);
  // "Font/<name>", or the default one and a log line: never none.
  static std::shared_ptr<Font> Named(const std::string& name);
  static const std::shared_ptr<Font>& Default();

  // For one UTF-16 unit too: half a surrogate pair has none.
  bool HasGlyph(char32_t letter) const;
  // The first face if none has the letter; none only when the machine has no font at all.
  const FontFace* FaceFor(char32_t letter, bool bold) const;
  float LineHeight() const { return _files.line_height; }  // in ems

 private:
  struct Files {
    std::vector<std::string> regular{"opentype/noto/NotoSansCJK-Regular.ttc",
                                     "truetype/noto/NotoColorEmoji.ttf", "truetype/dejavu/DejaVuSans.ttf"};
    std::vector<std::string> bold{"opentype/noto/NotoSansCJK-Bold.ttc", "truetype/noto/NotoColorEmoji.ttf",
                                  "truetype/dejavu/DejaVuSans-Bold.ttf"};
    float line_height = 1.35f;
    BOOST_DESCRIBE_CLASS(Files, (), (regular, bold, line_height), (), ())
  };
  struct Faces {
    std::vector<const FontFace*> list;
    bool opened = false;
  };
  const std::vector<const FontFace*>& FacesOf(bool bold) const;

  Files _files;
  mutable Faces _faces[2];  // regular, bold
};

}  // namespace engine

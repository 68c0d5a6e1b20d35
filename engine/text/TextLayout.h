// Where each letter of a text stands. Needs no scene and no screen.
#pragma once

#include "engine/text/Font.h"
#include "engine/text/StyledText.h"

#include <boost/describe.hpp>

#include <functional>

namespace engine {

enum class TextAlignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
BOOST_DESCRIBE_ENUM(TextAlignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom,
                    BottomRight)

// What happens to text that its area has no room for: it's shown all the same, left out, or left out with
// "..." in its place. The first line is always shown.
enum class TextOverflow { Overflow, Cut, Ellipsis };
BOOST_DESCRIBE_ENUM(TextOverflow, Overflow, Cut, Ellipsis)

struct TextFormat {
  float size = 24;
  TextAlignment alignment = TextAlignment::TopLeft;
  bool wrap = true;
  TextOverflow overflow = TextOverflow::Overflow;
  float line_spacing = 1;  // times the font's own
  // The largest size between min_size and max_size with which all fits in, in place of `size`.
  bool best_fit = false;
  float min_size = 10;
  float max_size = 40;
  bool operator==(const TextFormat&) const = default;
};

// Shapes the text once; it can then be arranged in areas of any size at little cost. Places are layout units
// from the area's lower left corner.
class TextLayout {
 public:
  struct Character {
    int index = 0;  // of its first UTF-16 unit in the text, without tags
    int style = 0;  // place in Styles()
    bool is_white_space = false;
    int line = -1;  // -1: left out for want of room
    Box2 box;       // as wide as the way to the next one, as high as its line
  };
  struct Line {
    int first = 0;  // characters, white space at the end and line feeds included
    int end = 0;
    float width = 0;  // without white space at the end
    Box2 box;
    float baseline = 0;
    bool has_marker = false;
  };
  struct Glyph {
    const FontFace* face = nullptr;
    uint32_t glyph = 0;
    int character = 0;       // several may share one, and one may have several
    bool is_marker = false;  // one of the dots that stand for what was left out
    Vec2 position{0};        // of its origin on the baseline
    float size = 0;
  };
  // A line under or through the text.
  struct Stroke {
    int style = 0;
    Box2 box;
  };

  TextLayout() = default;
  // The language ("zh-TW") chooses the forms of letters that Chinese, Japanese and Korean share; empty is the
  // usual one.
  TextLayout(StyledText text, std::shared_ptr<Font> font, const std::string& language = "");
  // Asked for each text; Japanese while none is set.
  static void SetUsualLanguage(std::function<std::string()> language);

  void Arrange(const TextFormat& format, Vec2 area);
  const std::vector<Line>& Lines() const { return _lines; }
  const std::vector<Character>& Characters() const { return _characters; }
  const std::vector<Glyph>& Glyphs() const { return _glyphs; }
  const std::vector<Stroke>& Strokes() const { return _strokes; }
  const StyledText& Styled() const { return _text; }
  const TextStyle& StyleOf(const Character& character) const {
    return _text.parts[static_cast<size_t>(character.style)].style;
  }
  float Size() const { return _size; }  // what best fit has chosen

  // What it would take without any wrapping, and the height in a given width. Don't depend on an area.
  float PreferredWidth(const TextFormat& format) const;
  float PreferredHeight(const TextFormat& format, float width) const;

 private:
  enum class Break : uint8_t { None, Allowed, Forced };
  // Sizes in ems, the style's scale included.
  struct Shape {
    float advance = 0;
    Break after = Break::None;
    bool joined = false;  // drawn as one with the character before
    int first_glyph = 0;
    int glyph_count = 0;
  };
  struct ShapedGlyph {
    const FontFace* face;
    uint32_t glyph;
    Vec2 offset;
  };
  struct Broken {
    std::vector<Line> lines;
    float width = 0;
    float height = 0;
    bool split_word = false;
  };

  void SplitCharacters();
  void FindBreaks();
  void ShapeAll();
  void ShapeRun(int first, int end, const FontFace& face, bool is_east_asian);
  char32_t LetterAt(int character) const;
  Broken BreakLines(const TextFormat& format, float size, float width) const;
  void EndLine(Broken& broken, int first, int end, const TextFormat& format, float size) const;
  float FittingSize(const TextFormat& format, Vec2 area) const;
  // Half of this stands above and below a line's letters; it needn't fit in.
  float Leading(const TextFormat& format, float size) const;
  void LeaveOut(const TextFormat& format, Vec2 area);
  void Shorten(Line& line, const TextFormat& format, float room) const;
  void PlaceGlyphs(const Line& line);
  void PlaceMarker(const Line& line, float x);
  void PlaceStrokes(const Line& line);

  StyledText _text;
  std::shared_ptr<Font> _font;
  std::string _language;
  std::vector<Character> _characters;
  std::vector<Shape> _shapes;  // one a character
  std::vector<ShapedGlyph> _shaped;

  float _size = 0;
  std::vector<Line> _lines;
  std::vector<Glyph> _glyphs;
  std::vector<Stroke> _strokes;
};

}  // namespace engine

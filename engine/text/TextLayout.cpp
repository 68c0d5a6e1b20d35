/*
 * Turns a styled text into lines of placed glyphs and strokes. The constructor does what depends
 * on text, font and language alone: it cuts the text into characters, marks where lines may end,
 * then shapes runs of one face into advances and offsets in ems. These steps need that order,
 * since forced breaks also end runs. Arrange multiplies the ems by a size, breaks lines, evens or
 * shortens them, and then gives them their places, so it can be repeated without shaping anew.
 * _characters and _shapes share their indexes, and a line is a range of them. The break iterator
 * and shaping buffer are shared by all layouts.
 */
#include "engine/text/TextLayout.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"

#include <hb.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

namespace engine {

namespace {

// The square that a Japanese letter fills stands this far above the baseline: lines are centred by it.
constexpr float ASCENT = 0.88f;
// All three are in ems of the scaled letter: the thickness, then the heights of the strokes'
// middles above the baseline. With an em of 50, the underline is 3 thick and reaches from -8.5 to
// -5.5.
constexpr float STROKE = 0.06f;
constexpr float UNDERLINE = -0.14f;
constexpr float STRIKE = 0.36f;
// For widths that were summed in another order.
constexpr float TOLERANCE = 0.05f;

std::function<std::string()> usual_language;

// Where lines may end, by the strict Japanese rules: small kana and punctuation start none.
UBreakIterator* LineBreaks() {
  // Opened at first use and kept, so a failure is logged once. FindBreaks then marks no breaks,
  // and BreakLines parts the text between any two characters that aren't joined.
  static UBreakIterator* breaks = [] {
    UErrorCode error = U_ZERO_ERROR;
    UBreakIterator* opened = ubrk_open(UBRK_LINE, "ja@lb=strict", nullptr, 0, &error);
    if (U_FAILURE(error)) Log::Error(std::string("lines can't be broken: ") + u_errorName(error));
    return opened;
  }();
  return breaks;
}

// Joins the letter before it in one drawing, so it must come from the same font.
bool IsAddition(char32_t letter) {
  // Covers variation selectors, joiners and combining marks. ShapeAll keeps these on the face of
  // the letter before them.
  const auto c = static_cast<UChar32>(letter);
  return u_hasBinaryProperty(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
         u_hasBinaryProperty(c, UCHAR_GRAPHEME_EXTEND);
}

// Quotation marks and dots are narrow among Latin letters and wide among Japanese ones; most others don't
// care.
std::optional<bool> IsEastAsian(char32_t letter) {
  // Three answers: a kana gives true, "A" gives false, and a digit or a quotation mark gives none,
  // so that ShapeAll lets it follow its neighbour. The second line adds the Korean jamo, which lie
  // below the first range.
  if (letter >= 0x2E80 && letter < 0x1F000) return true;
  if (u_isalpha(static_cast<UChar32>(letter))) return letter >= 0x1100 && letter < 0x1200;
  return std::nullopt;
}

}  // namespace

void TextLayout::SetUsualLanguage(std::function<std::string()> language) {
  // Layouts that exist already keep the language they were built with, as the constructor stores
  // the answer.
  usual_language = std::move(language);
}

TextLayout::TextLayout(StyledText text, std::shared_ptr<Font> font, const std::string& language)
    : _text(std::move(text)), _font(font ? std::move(font) : Font::Default()), _language(language) {
  if (_language.empty()) _language = usual_language ? usual_language() : "ja";
  SplitCharacters();
  FindBreaks();
  ShapeAll();
}

// Makes one character of each code point, so a surrogate pair is one character whose index is that
// of its first unit. Needs at least one part, and parts sorted by start.
void TextLayout::SplitCharacters() {
  size_t part = 0;
  const auto length = static_cast<int>(_text.text.size());
  for (int i = 0; i < length;) {
    Character character;
    character.index = i;
    UChar32 letter = 0;
    U16_NEXT(_text.text.data(), i, length, letter);
    // Goes on past parts that cover nothing: with parts at 0, 3 and 3, the character at 3 gets the
    // last of them.
    while (part + 1 < _text.parts.size() &&
           _text.parts[part + 1].start <= static_cast<size_t>(character.index))
      ++part;
    character.style = static_cast<int>(part);
    // Control characters count as white space, so a line feed adds nothing to a line's visible
    // width and can't cause a wrap.
    character.is_white_space = u_isUWhiteSpace(letter) || u_iscntrl(letter);
    _characters.push_back(character);
  }
  // Whatever ShapeAll passes over keeps these defaults: no advance, no glyphs, not joined.
  _shapes.resize(_characters.size());
}

char32_t TextLayout::LetterAt(int character) const {
  UChar32 letter = 0;
  U16_GET(_text.text.data(), 0, _characters[static_cast<size_t>(character)].index,
          static_cast<int>(_text.text.size()), letter);
  return static_cast<char32_t>(letter);
}

// Stores each break on the character before it. Places come from the iterator in UTF-16 units and
// rise, so one walk over the characters is enough.
void TextLayout::FindBreaks() {
  UBreakIterator* breaks = LineBreaks();
  UErrorCode error = U_ZERO_ERROR;
  if (breaks) ubrk_setText(breaks, _text.text.data(), static_cast<int32_t>(_text.text.size()), &error);
  if (!breaks || U_FAILURE(error)) return;
  size_t character = 0;
  for (int32_t end = ubrk_next(breaks); end != UBRK_DONE; end = ubrk_next(breaks)) {
    const auto place = static_cast<size_t>(end);
    // Skipping is harmless to forced breaks: the unit before such a place is a Korean syllable or
    // a space, not a line feed.
    if (IsInKoreanWord(_text.text, place) || IsAtFrenchMark(_text.text, place)) continue;
    while (character + 1 < _characters.size() && _characters[character + 1].index < end) ++character;
    // A last letter must not be marked as forced: ShapeAll would leave it undrawn and BreakLines
    // would add an empty line. After a line feed at the end that empty line is wanted, so "a\n"
    // has two lines.
    const bool is_end =
        end == static_cast<int32_t>(_text.text.size()) && !_characters[character].is_white_space;
    const bool forced = ubrk_getRuleStatus(breaks) >= UBRK_LINE_HARD && !is_end;
    _shapes[character].after = forced ? Break::Forced : Break::Allowed;
  }
}

void TextLayout::ShapeAll() {
  const auto count = static_cast<int>(_characters.size());
  // What doesn't care follows its neighbour on the left, and at the start the first that does.
  bool is_east_asian = true;
  for (int i = 0; i < count; ++i)
    if (const auto known = IsEastAsian(LetterAt(i))) {
      is_east_asian = *known;
      break;
    }

  // What is shaped in one call. Style is part of it, so that no cluster of glyphs spans two
  // styles.
  struct Run {
    const FontFace* face = nullptr;
    bool is_east_asian = false;
    int style = 0;
    bool operator==(const Run&) const = default;
  } run;
  int first = 0;
  // Shapes what has been gathered before `end`. Without a face the characters stay empty and take
  // no room.
  const auto end_run = [&](int end) {
    if (first < end && run.face) ShapeRun(first, end, *run.face, run.is_east_asian);
    first = end;
  };
  // Whichever face has this one is the face for pictures.
  const FontFace* pictures = _font->FaceFor(U'\U0001F600', false);
  for (int i = 0; i < count; ++i) {
    const Character& character = _characters[static_cast<size_t>(i)];
    const char32_t letter = LetterAt(i);
    // Control characters and those that force a break aren't given to the font, which might draw a
    // box for them. The next run starts behind them.
    if (letter < ' ' || _shapes[static_cast<size_t>(i)].after == Break::Forced) {
      end_run(i);
      first = i + 1;
      if (letter == '\t') _shapes[static_cast<size_t>(i)].advance = 2;
      continue;
    }
    is_east_asian = IsEastAsian(letter).value_or(is_east_asian);
    // Starts with the face of the run so far: an addition keeps it unless it is the first of its
    // run and has no letter to follow.
    Run next{run.face, is_east_asian, character.style};
    // U+FE0F after a letter asks for its picture form. A heart, U+2764, followed by it goes to the
    // face for pictures if that has the heart, and U+FE0F, being an addition, stays there too.
    const bool is_picture =
        i + 1 < count && LetterAt(i + 1) == 0xFE0F && pictures && pictures->GlyphOf(letter) != 0;
    if (i == first || !IsAddition(letter))
      next.face = is_picture ? pictures : _font->FaceFor(letter, StyleOf(character).bold);
    if (next == run) continue;
    end_run(i);
    run = next;
  }
  end_run(count);
}

void TextLayout::ShapeRun(int first, int end, const FontFace& face, bool is_east_asian) {
  static hb_buffer_t* buffer = hb_buffer_create();
  const auto start = static_cast<unsigned>(_characters[static_cast<size_t>(first)].index);
  const auto length = static_cast<int>(_text.text.size());
  const int stop =
      end < static_cast<int>(_characters.size()) ? _characters[static_cast<size_t>(end)].index : length;
  hb_buffer_reset(buffer);
  // The whole text is passed with the run marked in it, so the shaper sees what stands around the
  // run, and clusters are indexes into the whole text, comparable with Character::index.
  hb_buffer_add_utf16(buffer, reinterpret_cast<const uint16_t*>(_text.text.data()), length, start,
                      stop - static_cast<int>(start));
  // Set before guessing, which fills in just what is still unset. The loop below needs clusters
  // that rise from left to right.
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer);
  // Punctuation alone belongs to no script, but has its forms too.
  if (is_east_asian && hb_buffer_get_script(buffer) == HB_SCRIPT_INVALID)
    hb_buffer_set_script(buffer, HB_SCRIPT_HAN);
  hb_buffer_set_language(buffer, hb_language_from_string(_language.c_str(), -1));
  // Letters stay apart, so that each can be moved and tinted.
  const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u},
                                   {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0u},
                                   {HB_TAG('p', 'w', 'i', 'd'), 1, 0, ~0u}};
  // The last feature, proportional widths, is left off for East Asian runs, so that their
  // punctuation keeps its full width.
  hb_shape(face.shaper, buffer, features, is_east_asian ? 2 : 3);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
  const auto ems = [](hb_position_t units) { return static_cast<float>(units) / FontFace::UNITS; };
  unsigned next = 0;
  for (int i = first; i < end; ++i) {
    const Character& character = _characters[static_cast<size_t>(i)];
    Shape& shape = _shapes[static_cast<size_t>(i)];
    const float scale = StyleOf(character).scale;
    shape.first_glyph = static_cast<int>(_shaped.size());
    float advance = 0;
    const unsigned own = next;
    // Takes the glyphs up to this character's index. A merged cluster bears the index of its first
    // character: for "e" at 0 and a combining accent at 1 all glyphs go to the "e", and the accent
    // finds none and is marked as joined.
    for (; next < count && infos[next].cluster <= static_cast<unsigned>(character.index); ++next) {
      const Vec2 offset(advance + ems(positions[next].x_offset), ems(positions[next].y_offset));
      // White space gets an advance but no glyph. Offsets and advances include the style's scale
      // from here on, so later they are multiplied by the text's size alone.
      if (!character.is_white_space) _shaped.push_back({&face, infos[next].codepoint, offset * scale});
      advance += ems(positions[next].x_advance);
    }
    shape.glyph_count = static_cast<int>(_shaped.size()) - shape.first_glyph;
    shape.advance = advance * scale;
    shape.joined = next == own && i > first;
  }
}

// ---- Lines ------------------------------------------------------------------------------------

TextLayout::Broken TextLayout::BreakLines(const TextFormat& format, float size, float width) const {
  // Fills lines greedily, but holds each wrapped line back in `above` until the next one ends, as
  // the paragraph's last line may still take letters from it.
  Broken broken;
  const auto count = static_cast<int>(_characters.size());
  int above = -1;      // the first of the line before, while its end isn't sure
  int first = 0;       // of the line
  int last_break = 0;  // the line may end before this one
  float used = 0;
  // No letter stands alone at the end: the line above gives it company, as long as it stays the longer one.
  const auto start_of_last = [&](int end) {
    // Walks back from the end until two letters, punctuation not counted, stand behind a place
    // where a line may start. Seven kana of equal width that wrapped as 6 and 1 become 5 and 2. If
    // the last line would outgrow the one above first, the old start stays.
    int letters = 0;
    float last = 0, rest = 0;
    for (int i = above; i < end; ++i) rest += _shapes[static_cast<size_t>(i)].advance;
    for (int i = end - 1; i > above; --i) {
      const auto place = static_cast<size_t>(i);
      const bool is_letter = !_characters[place].is_white_space && !_shapes[place].joined &&
                             !u_ispunct(static_cast<UChar32>(LetterAt(i)));
      letters += is_letter;
      last += _shapes[place].advance;
      rest -= _shapes[place].advance;
      if (last > rest) break;
      if (letters > 1 && (i >= first || _shapes[place - 1].after != Break::None)) return std::min(i, first);
    }
    return first;
  };
  const auto end_paragraph = [&](int end) {
    // What ends in a space is being typed, and its letters stay where they are.
    const bool is_typed = end == count && _characters.back().is_white_space;
    if (above >= 0) {
      if (!is_typed) first = start_of_last(end);
      EndLine(broken, above, first, format, size);
    }
    EndLine(broken, first, end, format, size);
    above = -1;
    first = end;
  };
  for (int i = 0; i < count; ++i) {
    const Shape& shape = _shapes[static_cast<size_t>(i)];
    const float advance = shape.advance * size;
    // A loop, since what is carried over may still be too wide with this letter. Each line keeps
    // at least one character, a joined one starts none, and white space may hang over the edge.
    while (format.wrap && i > first && !shape.joined && !_characters[static_cast<size_t>(i)].is_white_space &&
           used + advance > width + TOLERANCE) {
      // No break since the line's start means a cut inside a word. With room for 6 letters of
      // width 1, "abcd efghijkl" becomes "abcd ", "efghij" and "kl", and split_word is set at the
      // "k".
      broken.split_word |= last_break <= first;
      const int end = last_break > first ? last_break : i;
      if (above >= 0) EndLine(broken, above, first, format, size);
      above = std::exchange(first, end);
      used = 0;
      for (int k = first; k < i; ++k) used += _shapes[static_cast<size_t>(k)].advance * size;
    }
    used += advance;
    // Noted after the wrapping test, because a break behind this character is of use to later ones
    // alone.
    if (shape.after != Break::None) last_break = i + 1;
    if (shape.after == Break::Forced) {
      end_paragraph(i + 1);
      used = 0;
    }
  }
  // After a forced break at the very end this adds the empty line; a text without characters has
  // no lines at all.
  if (count > 0) end_paragraph(count);
  return broken;
}

void TextLayout::EndLine(Broken& broken, int first, int end, const TextFormat& format, float size) const {
  Line line{first, end};
  float width = 0;
  float scale = 0;
  for (int i = first; i < end; ++i) {
    const Character& character = _characters[static_cast<size_t>(i)];
    width += _shapes[static_cast<size_t>(i)].advance * size;
    // Taking the width at visible characters leaves out white space at the end, while spaces
    // between words are counted with the next letter.
    if (!character.is_white_space) line.width = width;
    scale = std::max(scale, StyleOf(character).scale);
  }
  // The empty line after a last line feed has no characters of its own, so it is as high as the
  // last character's style asks.
  if (first == end) scale = StyleOf(_characters.back()).scale;
  const float em = size * scale;
  // With an em of 20 and a line height of 1.5, leading is 10 and the box is 30 high; the baseline
  // lies 5 + 17.6 = 22.6 below its top.
  line.box.height = em + Leading(format, em);
  line.baseline = -Leading(format, em) / 2 - ASCENT * em;  // from its top, until it gets its place
  broken.width = std::max(broken.width, line.width);
  broken.height += line.box.height;
  broken.lines.push_back(line);
}

float TextLayout::Leading(const TextFormat& format, float size) const {
  return (_font->LineHeight() * format.line_spacing - 1) * size;
}

float TextLayout::PreferredWidth(const TextFormat& format) const {
  TextFormat unwrapped = format;
  unwrapped.wrap = false;
  // With best fit the preferred size is measured at the largest size, as there is no area yet to
  // fit into.
  const float size = format.best_fit ? format.max_size : format.size;
  float width = BreakLines(unwrapped, size, 0).width;
  // White space at a line's end takes no room, but alone it does: texts may be put together of letters.
  if (width == 0)
    for (const Shape& shape : _shapes) width += shape.advance * size;
  return width;
}

float TextLayout::PreferredHeight(const TextFormat& format, float width) const {
  return BreakLines(format, format.best_fit ? format.max_size : format.size, width).height;
}

float TextLayout::FittingSize(const TextFormat& format, Vec2 area) const {
  constexpr float STEP = 0.5f;
  const auto fits = [&](float size) {
    const Broken broken = BreakLines(format, size, area.x);
    // A size that cuts a word counts as too large. The leading is taken off because half of it
    // above the first line and half below the last may stick out.
    return !broken.split_word && broken.width <= area.x + TOLERANCE &&
           broken.height - Leading(format, size) <= area.y + TOLERANCE;
  };
  int low = 0;
  // Counts half steps above min_size: 10 to 40 gives 0 to 60, and the first try is step 30, size
  // 25. The search takes it that whatever is smaller than a fitting size fits too.
  int high = std::max(0, static_cast<int>((std::min(format.max_size, 1000.0f) - format.min_size) / STEP));
  while (low < high) {
    // Rounded up, or `low = middle` would make no headway once the two are neighbours. min_size
    // itself isn't tried: it is the answer when nothing larger fits.
    const int middle = (low + high + 1) / 2;
    if (fits(format.min_size + STEP * static_cast<float>(middle)))
      low = middle;
    else
      high = middle - 1;
  }
  return format.min_size + STEP * static_cast<float>(low);
}

void TextLayout::LeaveOut(const TextFormat& format, Vec2 area) {
  size_t kept = 0;
  float height = 0;
  while (kept < _lines.size()) {
    height += _lines[kept].box.height;
    // The first line stays however low the area is; for the others the outer leading needs no
    // room, as in FittingSize.
    if (kept > 0 && height - Leading(format, _size) > area.y + TOLERANCE) break;
    ++kept;
  }
  // The last line kept is shortened even if it is narrow enough, as its dots stand for the lines
  // below it.
  const bool lost_lines = kept < _lines.size();
  _lines.resize(kept);
  for (Line& line : _lines)
    if (line.width > area.x + TOLERANCE || (lost_lines && &line == &_lines.back()))
      Shorten(line, format, area.x);
}

void TextLayout::Shorten(Line& line, const TextFormat& format, float room) const {
  line.has_marker = format.overflow == TextOverflow::Ellipsis;
  float marker = 0;
  if (const FontFace* face = line.has_marker ? _font->FaceFor('.', false) : nullptr)
    marker = 3 * face->Advance(face->GlyphOf('.')) * _size;
  // Summed anew, because line.width lacks the white space at the end, which the loop takes off one
  // by one.
  float width = 0;
  for (int i = line.first; i < line.end; ++i) width += _shapes[static_cast<size_t>(i)].advance * _size;
  const auto goes = [&](int last) {
    return width + marker > room + TOLERANCE || _characters[static_cast<size_t>(last)].is_white_space ||
           (last + 1 < static_cast<int>(_shapes.size()) && last + 1 < line.end &&
            _shapes[static_cast<size_t>(last) + 1].joined);
  };
  // Takes off white space even where there is room, so that the dots follow a letter directly. The
  // line may end up empty, with nothing but its marker.
  while (line.end > line.first && goes(line.end - 1)) {
    --line.end;
    width -= _shapes[static_cast<size_t>(line.end)].advance * _size;
  }
  line.width = std::max(width, 0.0f) + marker;
}

// ---- Places -----------------------------------------------------------------------------------

void TextLayout::Arrange(const TextFormat& format, Vec2 area) {
  _size = format.best_fit ? FittingSize(format, area) : format.size;
  // Relies on the enum's order, three rows of three: Center is 4, so its column is 4 % 3 / 2 = 0.5
  // and its row, further down, 4 / 3 / 2 = 0.5 with whole division first.
  const auto column = static_cast<float>(static_cast<int>(format.alignment) % 3) / 2;  // 0 left, 1 right
  Broken broken = BreakLines(format, _size, area.x);
  _lines = std::move(broken.lines);
  // What stands in the middle has lines of about one length, and no single word left over in the last.
  const bool is_even = column == 0.5f && format.overflow == TextOverflow::Overflow && !broken.split_word;
  for (size_t first = 0, end = 0; is_even && first < _lines.size(); first = end) {  // a paragraph each
    const auto ends = [&](const Line& line) {
      return _shapes[static_cast<size_t>(line.end) - 1].after == Break::Forced;
    };
    for (end = first + 1; end < _lines.size() && !ends(_lines[end - 1]);) ++end;
    // Halves the range down to one unit to find the narrowest width that needs no more lines.
    // Lines of 100 and 20 in an area of 100 are tried at 50, which is too narrow for two lines,
    // then at 75, and so on.
    for (float least = 0, most = area.x; end - first > 1 && most - least > 1;) {
      const float width = (least + most) / 2;
      const Broken narrow = BreakLines(format, _size, width);
      // Forced breaks are the same at every width, so the paragraph's first and last characters
      // find its lines in the new breaking.
      const auto from = std::ranges::lower_bound(narrow.lines, _lines[first].first, {}, &Line::first);
      const auto to = std::ranges::lower_bound(narrow.lines, _lines[end - 1].end, {}, &Line::first);
      const bool fits = !narrow.split_word && static_cast<size_t>(to - from) == end - first;
      (fits ? most : least) = width;
      // The count is the same, so the lines are replaced in place and other paragraphs keep
      // theirs.
      if (fits) std::copy(from, to, _lines.begin() + static_cast<std::ptrdiff_t>(first));
    }
  }
  if (format.overflow != TextOverflow::Overflow) LeaveOut(format, area);

  _glyphs.clear();
  _strokes.clear();
  // Characters that LeaveOut has taken from their lines keep this -1.
  for (Character& character : _characters) character.line = -1;
  float height = 0;
  for (const Line& line : _lines) height += line.box.height;
  const auto row = static_cast<float>(static_cast<int>(format.alignment) / 3) / 2;  // 0 top, 1 bottom
  // Heights rise from the area's lower edge. Text 40 high in an area of 100 starts at 100, 70 or
  // 40 for top, middle and bottom; text that is too high sticks out evenly in the middle row.
  float top = area.y - (area.y - height) * row;
  for (size_t i = 0; i < _lines.size(); ++i) {
    Line& line = _lines[i];
    // Until now the baseline was measured from the line's top, so it must be moved before `top`
    // goes down to the next line.
    line.baseline += top;
    top -= line.box.height;
    line.box = {(area.x - line.width) * column, top, line.width, line.box.height};
    for (int k = line.first; k < line.end; ++k)
      _characters[static_cast<size_t>(k)].line = static_cast<int>(i);
    // Must come before the strokes, which read the character boxes that are set here.
    PlaceGlyphs(line);
    PlaceStrokes(line);
  }
}

void TextLayout::PlaceGlyphs(const Line& line) {
  float x = line.box.x;
  for (int i = line.first; i < line.end; ++i) {
    Character& character = _characters[static_cast<size_t>(i)];
    const Shape& shape = _shapes[static_cast<size_t>(i)];
    const float size = _size * StyleOf(character).scale;
    for (int k = shape.first_glyph; k < shape.first_glyph + shape.glyph_count; ++k) {
      const ShapedGlyph& glyph = _shaped[static_cast<size_t>(k)];
      const Vec2 position = Vec2(x, line.baseline) + glyph.offset * _size;
      _glyphs.push_back({glyph.face, glyph.glyph, i, false, position, size});
    }
    character.box = {x, line.box.y, shape.advance * _size, line.box.height};
    x += character.box.width;
  }
  if (line.has_marker) PlaceMarker(line, x);
}

void TextLayout::PlaceMarker(const Line& line, float x) {
  const FontFace* face = _font->FaceFor('.', false);
  if (face == nullptr) return;
  const uint32_t dot = face->GlyphOf('.');
  // The dots belong to the last character kept, or to the line's first if none was.
  const int character = std::max(line.end - 1, line.first);
  for (int i = 0; i < 3; ++i) {
    _glyphs.push_back({face, dot, character, true, {x, line.baseline}, _size});
    x += face->Advance(dot) * _size;
  }
}

void TextLayout::PlaceStrokes(const Line& line) {
  // Draws one kind of stroke along the line. Neighbours of one style share a stroke that grows
  // with them; another style or an unmarked character starts a new one, as colour and thickness
  // may differ.
  const auto draw = [&](bool TextStyle::*wanted, float height) {
    bool goes_on = false;
    for (int i = line.first; i < line.end; ++i) {
      const Character& character = _characters[static_cast<size_t>(i)];
      const TextStyle& style = StyleOf(character);
      const bool is_past_end = character.box.x >= line.box.x + line.width;  // white space at the end
      if (!(style.*wanted) || is_past_end) {
        goes_on = false;
        continue;
      }
      if (goes_on && _strokes.back().style == character.style) {
        _strokes.back().box.width += character.box.width;
        continue;
      }
      const float em = _size * style.scale;
      _strokes.push_back({character.style,
                          {character.box.x, line.baseline + height * em, character.box.width, STROKE * em}});
      goes_on = true;
    }
  };
  // A box is placed by its lower edge, hence half the thickness less.
  draw(&TextStyle::underline, UNDERLINE - STROKE / 2);
  draw(&TextStyle::strike, STRIKE - STROKE / 2);
}

}  // namespace engine

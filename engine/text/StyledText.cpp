/*
 * Turns text with tags such as <b> or <color=red> into UTF-16 text and a list of parts, each with
 * its start and style. TagReader walks the source once: plain runs go to Append, and at a '<'
 * TagLength measures a possible tag and Apply carries it out. What proves to be no tag is kept as
 * text. Apply only changes the current style; a new part begins when Append next adds text in a
 * style that differs. Open tags remember the style before them, from which Close takes back what
 * its tag had changed.
 */
#include "engine/text/StyledText.h"

#include "engine/core/Project.h"
#include "engine/text/Unicode.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

constexpr size_t MAX_TAG = 512;  // a link may hold an address
constexpr float MAX_SCALE = 10;

// Red is in the highest byte, alpha in the lowest.
constexpr std::pair<std::string_view, uint32_t> COLOR_NAMES[] = {
    {"black", 0x000000FF}, {"white", 0xFFFFFFFF},  {"red", 0xFF0000FF},    {"green", 0x008000FF},
    {"blue", 0x0000FFFF},  {"yellow", 0xFFFF00FF}, {"orange", 0xFF8000FF}, {"purple", 0xA020F0FF},
    {"grey", 0x808080FF},  {"gray", 0x808080FF},   {"cyan", 0x00FFFFFF},   {"magenta", 0xFF00FFFF},
};

// The whole text must be the number: "12px" gives none, nor does a leading space or plus, which
// from_chars doesn't take.
template <class Number, class... Base>
std::optional<Number> ParseNumber(std::string_view text, Base... base) {
  Number number{};
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number, base...);
  if (text.empty() || error != std::errc() || stop != end) return std::nullopt;
  return number;
}

std::optional<Color> ParseColor(std::string_view text) {
  // Asked first, so a project's colour wins over a built-in one of the same name.
  if (const Color* named = Project::FindColor(text)) return *named;
  std::optional<uint32_t> rgba;
  if (text.starts_with('#')) {
    std::string digits(text.substr(1));
    // Doubles each digit, from the back so that the places still to come don't shift: "f80"
    // becomes "ff8800", then "ff8800ff". Other lengths end as no colour.
    if (digits.size() == 3 || digits.size() == 4)
      for (size_t i = digits.size(); i-- > 0;) digits.insert(i, 1, digits[i]);
    if (digits.size() == 6) digits += "ff";
    if (digits.size() == 8) rgba = ParseNumber<uint32_t>(digits, 16);
  } else {
    for (const auto& [name, value] : COLOR_NAMES)
      if (name == text) rgba = value;
  }
  if (!rgba) return std::nullopt;
  const auto part = [&](int shift) { return static_cast<float>(*rgba >> shift & 0xFF) / 255.0f; };
  return Color{part(24), part(16), part(8), part(0)};
}

// Changes ASCII letters only, so the bytes of other UTF-8 letters stay whole.
std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter + ('a' - 'A'));
  return lower;
}

class TagReader {
 public:
  // SetValue divides by the size, so 0 or less is replaced by 1. The source is only viewed and
  // must outlive the reader.
  TagReader(std::string_view source, float size) : _source(source), _size(size > 0 ? size : 1) {}

  StyledText Read() {
    // Append looks at the last part, so there has to be one from the start.
    _result.parts.push_back({});
    while (!_source.empty() && _result.text.size() < StyledText::MAX_LENGTH) {
      const size_t text = _source.front() == '<' ? 0 : std::min(_source.find('<'), _source.size());
      if (text > 0) {
        Append(text);
      } else if (const size_t tag = TagLength(); tag > 0 && Apply(_source.substr(1, tag - 2))) {
        _source.remove_prefix(tag);
      } else {
        // Only the '<' itself becomes text; what follows is looked at afresh and may hold a tag.
        Append(1);
      }
    }
    return std::move(_result);
  }

 private:
  // What a tag has changed, to be set back by its end.
  struct Open {
    std::string name;
    TextStyle before;
  };

  // With both brackets; 0 when no tag can start here.
  size_t TagLength() const {
    // Another '<' or a line break before the '>' means no tag: in "2 < 3 <b>" the first bracket
    // gives 0, the second 3.
    const size_t end = _source.substr(0, MAX_TAG).find_first_of("<>\n", 1);
    return end != _source.npos && _source[end] == '>' ? end + 1 : 0;
  }

  void Append(size_t bytes) {
    // Keeps a huge text from being converted whole. ASCII can still run past the limit, which
    // FromTags cuts. A UTF-16 unit needs at most 3 bytes, so a letter split here lies beyond the
    // limit.
    const size_t room = (StyledText::MAX_LENGTH - _result.text.size()) * 4;  // a letter has 4 bytes at most
    Append(ToUtf16(_source.substr(0, std::min(bytes, room))));
    _source.remove_prefix(bytes);
  }

  void Append(const std::u16string& text) {
    // A part that got no text is replaced: "<b>x" gives a single bold part from 0, not an empty
    // plain one before it.
    if (_result.parts.back().style != _style) {
      if (_result.parts.back().start == _result.text.size()) _result.parts.pop_back();
      _result.parts.push_back({_result.text.size(), _style});
    }
    _result.text += text;
  }

  // False when it's no tag after all.
  bool Apply(std::string_view tag) {
    const size_t equals = std::min(tag.find('='), tag.size());
    std::string name = Lower(tag.substr(0, equals));
    std::string_view value = tag.substr(std::min(equals + 1, tag.size()));
    if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
      value = value.substr(1, value.size() - 2);
    const bool has_value = equals < tag.size();

    // Sprite tags are dropped without a trace. The name ends at the first '=', so "sprite name=x"
    // arrives as "sprite name".
    if (name == "sprite" || name.starts_with("sprite ")) return true;
    if (name == "br" || name == "br/" || name == "br /") {
      Append(u"\n");
      return true;
    }
    if (name.starts_with('/') && !has_value) return Close(name.substr(1));
    // Works on a copy, so a tag that is refused leaves the current style as it was.
    TextStyle style = _style;
    if (has_value ? !SetValue(style, name, value) : !SetSwitch(style, name)) return false;
    // Nobody nests that deep on purpose: what lies further out is then set back together with the rest.
    if (_open.size() < MAX_DEPTH) _open.push_back({std::move(name), _style});
    _style = style;
    return true;
  }

  // Opening and closing both find the field here, so a new switch needs only a line in this
  // method.
  static bool TextStyle::*SwitchOf(std::string_view name) {
    if (name == "b") return &TextStyle::bold;
    if (name == "i") return &TextStyle::italic;
    if (name == "u") return &TextStyle::underline;
    return name == "s" ? &TextStyle::strike : nullptr;
  }

  static bool SetSwitch(TextStyle& style, std::string_view name) {
    const auto changed = SwitchOf(name);
    if (changed != nullptr) style.*changed = true;
    return changed != nullptr;
  }

  bool SetValue(TextStyle& style, std::string_view name, std::string_view value) {
    if (name == "color") {
      const std::optional<Color> color = ParseColor(Lower(value));
      if (!color) return false;
      // The alpha is kept apart from the colour, so a later alpha tag can replace it alone.
      style.color = color->WithAlpha(1);
      style.alpha = color->a;
    } else if (name == "alpha") {
      const auto alpha =
          value.size() == 3 && value[0] == '#' ? ParseNumber<unsigned>(value.substr(1), 16) : std::nullopt;
      if (!alpha) return false;
      style.alpha = static_cast<float>(*alpha) / 255;
    } else if (name == "size") {
      // At size 20, "30" and "+10" both give 1.5, "-5" gives 0.75 and "50%" gives 0.5. Only the
      // plus is removed below; the minus belongs to the number.
      const bool relative = value.starts_with('+') || value.starts_with('-');
      const bool percent = value.ends_with('%');
      if (value.starts_with('+')) value.remove_prefix(1);
      if (percent) value.remove_suffix(1);
      const auto number = ParseNumber<float>(value);
      // from_chars also reads "inf" and "nan", and clamp would let a NaN through.
      if (!number || !std::isfinite(*number)) return false;
      const float scale = *number / (percent ? 100 : _size) + (relative ? 1.0f : 0.0f);
      style.scale = std::clamp(scale, 0.05f, MAX_SCALE);
    } else if (name == "link") {
      // The index of the link added next. Links stay in the list after their end tag, so indices
      // hold.
      style.link = static_cast<int>(_result.links.size());
      _result.links.emplace_back(value);
    } else {
      return false;
    }
    return true;
  }

  // Ends the last open tag of that name; those opened inside it go on. An end too many changes nothing.
  bool Close(const std::string& name) {
    // An unknown name makes the end tag plain text; a known one that isn't open is swallowed.
    const auto changed = SwitchOf(name);
    if (changed == nullptr && name != "color" && name != "alpha" && name != "size" && name != "link")
      return false;
    const auto open =
        std::find_if(_open.rbegin(), _open.rend(), [&](const Open& each) { return each.name == name; });
    if (open == _open.rend()) return true;
    const TextStyle& before = open->before;
    if (changed != nullptr) {
      // Sets back this one field only: in "<b><i>x</b>y" the y is still italic.
      _style.*changed = before.*changed;
    } else if (name == "size") {
      _style.scale = before.scale;
    } else if (name == "link") {
      _style.link = before.link;
    } else {
      // A colour tag sets alpha too, so its end restores both; the end of an alpha tag leaves the
      // colour.
      if (name == "color") _style.color = before.color;
      _style.alpha = before.alpha;
    }
    // base() of a reverse iterator points one behind its element, hence the next(). This comes
    // last because `before` refers into the erased element.
    _open.erase(std::next(open).base());
    return true;
  }

  static constexpr size_t MAX_DEPTH = 64;

  std::string_view _source;
  float _size;
  TextStyle _style;
  std::vector<Open> _open;
  StyledText _result;
};

}  // namespace

StyledText StyledText::Plain(std::string_view text) {
  StyledText plain;
  // The first cut bounds the work in bytes, the second the result in UTF-16 units.
  plain.text = ToUtf16(text.substr(0, MAX_LENGTH * 4)).substr(0, MAX_LENGTH);
  plain.parts.push_back({});
  return plain;
}

StyledText StyledText::FromTags(std::string_view text, float size) {
  StyledText styled = TagReader(text, size).Read();
  // No part starts beyond the cut, as the reader adds nothing once the limit is reached.
  styled.text.resize(std::min(styled.text.size(), MAX_LENGTH));
  return styled;
}

}  // namespace engine

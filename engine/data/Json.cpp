#include "engine/data/Json.h"

#include "engine/core/Project.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

void JsonWriter::Key(std::string_view key) {
  Separate();
  Quote(key);
  _text += _indented ? ": " : ":";
  _after_key = true;
}

void JsonWriter::Text(std::string_view text) {
  Separate();
  Quote(text);
}

namespace {

template <class T>
std::string Digits(T value) {
  if (!std::isfinite(value)) return "null";
  char digits[32];
  std::string text(digits, std::to_chars(digits, digits + sizeof(digits), value).ptr);
  if (text.find_first_of(".e") == text.npos) text += ".0";
  return text;
}

}  // namespace

void JsonWriter::Float(float value) {
  Literal(Digits(value));
}
void JsonWriter::Double(double value) {
  Literal(Digits(value));
}

void JsonWriter::Begin(char bracket) {
  Separate();
  _text += bracket;
  _first = true;
  ++_depth;
}

void JsonWriter::End(char bracket) {
  --_depth;
  if (_indented && !_first) {
    _text += '\n';
    _text.append(static_cast<size_t>(_depth) * 2, ' ');
  }
  _text += bracket;
  _first = false;
}

void JsonWriter::Literal(std::string_view text) {
  Separate();
  _text += text;
}

void JsonWriter::Separate() {
  if (_after_key) {
    _after_key = false;
    return;
  }
  if (!_first) _text += ',';
  if (_indented && _depth > 0) {
    _text += '\n';
    _text.append(static_cast<size_t>(_depth) * 2, ' ');
  }
  _first = false;
}

void JsonWriter::Quote(std::string_view text) {
  static constexpr char HEX[] = "0123456789abcdef";
  _text += '"';
  for (const char letter : text) {
    switch (letter) {
      case '"':
        _text += "\\\"";
        break;
      case '\\':
        _text += "\\\\";
        break;
      case '\n':
        _text += "\\n";
        break;
      case '\r':
        _text += "\\r";
        break;
      case '\t':
        _text += "\\t";
        break;
      case '\b':
        _text += "\\b";
        break;
      case '\f':
        _text += "\\f";
        break;
      default:
        if (static_cast<unsigned char>(letter) < 0x20) {
          _text += "\\u00";
          _text += HEX[letter >> 4];
          _text += HEX[letter & 15];
        } else {
          _text += letter;
        }
    }
  }
  _text += '"';
}

boost::json::value ParseJson(std::string_view text) {
  // Whoever reads the value goes down its levels: they must fit the stack. An object in a template has two.
  constexpr size_t MAX_DEPTH = 256;
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  boost::json::stream_parser parser({}, {.max_depth = MAX_DEPTH});
  boost::json::error_code error;
  const size_t read = parser.write_some(text.data(), text.size(), error);
  if (!error && text.find_first_not_of(" \t\r\n", read) != text.npos) error = boost::json::error::extra_data;
  if (!error) parser.finish(error);
  if (error) {
    const std::string_view before = text.substr(0, read);
    const auto line = 1 + std::ranges::count(before, '\n');
    const size_t last = before.find_last_not_of(" \t\r\n");
    const bool is_comma = last != before.npos && before[last] == ',' && read < text.size() &&
                          (text[read] == '}' || text[read] == ']');
    throw JsonError("no JSON in line " + std::to_string(line) + ": " +
                    (is_comma ? "a comma too many" : error.message()));
  }
  return parser.release();
}

void JsonFormat<Color>::Read(Color& field, const boost::json::value& value, const JsonContext&) {
  const boost::json::string* text = value.if_string();
  if (text == nullptr) return detail::ReadNumbers(&field.r, 4, "rgba", value);
  // The colours of the style are themselves read here.
  if (const Color* named = text->starts_with('#') ? nullptr : Project::FindColor(*text)) {
    field = *named;
    return;
  }
  uint32_t number = 0;
  const char* end = text->data() + text->size();
  const bool has_length = text->size() == 7 || text->size() == 9;
  if (!has_length || text->front() != '#' || std::from_chars(text->data() + 1, end, number, 16).ptr != end)
    detail::ThrowNot("a colour of the style or like \"#rrggbb\"", value);
  if (text->size() == 7) number = number << 8 | 0xFF;
  const auto part = [number](int shift) { return static_cast<float>(number >> shift & 0xFF) / 255.0f; };
  field = {part(24), part(16), part(8), part(0)};
}

namespace detail {

void ThrowNot(const char* wanted, const boost::json::value& found) {
  // No more than tells a developer what it is: errors go to the log, where a user's secrets don't belong.
  std::string shown = found.is_object()  ? "{...}"
                      : found.is_array() ? "[...]"
                                         : boost::json::serialize(found);
  if (shown.size() > 16) shown = shown.substr(0, 16) + "...";
  throw JsonError(shown + " is not " + wanted);
}

const boost::json::array& ArrayIn(const boost::json::value& value) {
  if (const auto* array = value.if_array()) return *array;
  ThrowNot("a list", value);
}

const boost::json::object& ObjectIn(const boost::json::value& value) {
  if (const auto* object = value.if_object()) return *object;
  ThrowNot("an object", value);
}

double NumberIn(const boost::json::value& value) {
  if (const double* real = value.if_double()) return *real;
  if (const int64_t* whole = value.if_int64()) return static_cast<double>(*whole);
  if (const uint64_t* large = value.if_uint64()) return static_cast<double>(*large);
  ThrowNot("a number", value);
}

void ReadNumbers(float* into, size_t count, const char* names, const boost::json::value& value) {
  if (const auto* array = value.if_array()) {
    if (array->size() != count) throw JsonError("needs " + std::to_string(count) + " numbers");
    for (size_t i = 0; i < count; ++i) into[i] = static_cast<float>(NumberIn((*array)[i]));
    return;
  }
  const boost::json::object& object = ObjectIn(value);
  for (size_t i = 0; i < count; ++i)
    if (const auto* number = object.if_contains(std::string_view(names + i, 1)))
      into[i] = static_cast<float>(NumberIn(*number));
}

void WriteNumbers(JsonWriter& out, const float* numbers, size_t count, const char* names) {
  out.BeginObject();
  for (size_t i = 0; i < count; ++i) {
    out.Key(std::string_view(names + i, 1));
    out.Float(numbers[i]);
  }
  out.EndObject();
}

}  // namespace detail

}  // namespace engine

/*
 * Turns values into JSON text and JSON text back into fields. The writer keeps two flags and a
 * depth, from which Separate decides before each key or value whether a comma, a line break or
 * nothing is due. Reading first builds the whole tree in ParseJson; the functions in detail then
 * walk it with tables of names, untyped pointers and one function per type, which may lead back to
 * them for nested values. A failure travels up as a JsonError, gathering field names and indexes
 * in front of its place.
 */
#include "engine/data/Json.h"

#include <boost/nowide/utf/utf.hpp>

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

// Works on the type as given: 0.1f becomes "0.1", while the same number widened to double would
// need many more digits. A whole 3 becomes "3.0", but 100000 comes out as "1e+05" and needs no
// addition.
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

// With _first still set nothing was written inside, so an empty list stays "[]" on one line.
// Clearing it afterwards gives the next sibling its comma: in [[],1] the inner Begin had set it.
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

// In {"a":1,"b":2} the first key finds _first set and gets no comma, the 1 finds _after_key set
// and gets nothing, and the second key gets the comma. At depth 0 no line break is written, so the
// text doesn't start with an empty line.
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

namespace {

// How long the first character is; 0 for a byte that is no part of any.
size_t LengthOfFirst(std::string_view text) {
  using Utf8 = boost::nowide::utf::utf_traits<char>;
  const char* end = text.data();
  const auto character = Utf8::decode(end, text.data() + text.size());
  const bool is_whole =
      character != boost::nowide::utf::illegal && character != boost::nowide::utf::incomplete;
  return is_whole ? static_cast<size_t>(end - text.data()) : 0;
}

}  // namespace

// Texts may come from files and from other programs. One bad byte would make all that is written unreadable,
// so U+FFFD takes its place.
void JsonWriter::Quote(std::string_view text) {
  static constexpr char HEX[] = "0123456789abcdef";
  _text += '"';
  for (size_t at = 0; at < text.size(); ++at) {
    const char letter = text[at];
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
        // The cast matters where char is signed: bytes from 0x80 up would be negative and pass for
        // control characters.
        if (static_cast<unsigned char>(letter) < 0x20) {
          _text += "\\u00";
          _text += HEX[letter >> 4];
          _text += HEX[letter & 15];
        } else if (static_cast<unsigned char>(letter) < 0x80) {
          _text += letter;
        } else if (const size_t length = LengthOfFirst(text.substr(at)); length > 0) {
          _text += text.substr(at, length);
          at += length - 1;
        } else {
          // Only this byte is replaced and the next is tried afresh, so a three-byte character cut
          // after two bytes gives two marks.
          _text += "\uFFFD";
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
  // A text that ends too early, such as "[1", fails only here, and release needs a finished
  // parser.
  if (!error) parser.finish(error);
  if (error) {
    const std::string_view before = text.substr(0, read);
    const auto line = 1 + std::ranges::count(before, '\n');
    const size_t last = before.find_last_not_of(" \t\r\n");
    // When the parser stops at a closing bracket after a comma, as in "[1,]", the message names
    // the comma instead of a general syntax error.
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
  if (const Color* named = text->starts_with('#') ? nullptr : find_named(*text)) {
    field = *named;
    return;
  }
  uint32_t number = 0;
  const char* end = text->data() + text->size();
  // An empty text fails the length test first, so front is never called on it. The comparison with
  // end refuses a wrong digit, as from_chars stops there.
  const bool has_length = text->size() == 7 || text->size() == 9;
  if (!has_length || text->front() != '#' || std::from_chars(text->data() + 1, end, number, 16).ptr != end)
    detail::ThrowNot("a colour of the style or like \"#rrggbb\"", value);
  // "#336699" gives 0x336699, here 0x336699FF, and so 0.2, 0.4, 0.6 and a full alpha of 1.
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
  if (shown.size() > 16) {
    size_t end = 16;
    while ((shown[end] & 0xC0) == 0x80) --end;  // no letter is cut in two
    shown = shown.substr(0, end) + "...";
  }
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

// A list must have exactly count numbers, but an object may leave some out, and their places in
// into keep what they held. For a colour that is its former value: {"a": 0.5} changes alpha alone.
void ReadNumbers(float* into, size_t count, const char* names, const boost::json::value& value) {
  if (const auto* array = value.if_array()) {
    if (array->size() != count) throw JsonError("needs " + std::to_string(count) + " numbers");
    for (size_t i = 0; i < count; ++i) into[i] = static_cast<float>(NumberIn((*array)[i]));
    return;
  }
  if (!value.is_object()) throw JsonError("needs " + std::to_string(count) + " numbers in a list");
  const boost::json::object& object = value.get_object();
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

uint64_t WholeNumberIn(const boost::json::value& value, int64_t least, uint64_t most) {
  const auto is_in_range = [&](auto number) {
    return std::cmp_greater_equal(number, least) && std::cmp_less_equal(number, most);
  };
  if (const int64_t* number = value.if_int64(); number != nullptr && is_in_range(*number))
    return static_cast<uint64_t>(*number);
  if (const uint64_t* large = value.if_uint64(); large != nullptr && is_in_range(*large)) return *large;
  const double* real = value.if_double();
  // 3.0 passes, 3.5 and NaN don't. The limit comes before the cast to int64_t, which is undefined
  // for doubles beyond its range; up to it doubles still hold each whole number exactly.
  if (real == nullptr || *real != std::trunc(*real) || std::abs(*real) > 9e15 ||
      !is_in_range(static_cast<int64_t>(*real)))
    ThrowNot("a whole number of its range", value);
  // The caller casts back to its own type: -1 travels as 64 set bits and becomes -1 again.
  return static_cast<uint64_t>(static_cast<int64_t>(*real));
}

void ReadRecord(std::span<const FieldToRead> fields, const boost::json::value& value,
                const JsonContext& context) {
  const boost::json::object& object = ObjectIn(value);
  // Files written by this format have the fields in order, so that most look-ups hit at once.
  auto next = object.begin();
  for (const FieldToRead& field : fields) {
    const std::string_view key(field.name);
    const boost::json::value* found = nullptr;
    // next moves on only after a hit. With fields a, b, c and keys a, c, the look-up for b finds
    // nothing and c hits at once again. At an unknown key next stays, and the fields after it are
    // looked up.
    if (next != object.end() && next->key() == key)
      found = &(next++)->value();
    else
      found = object.if_contains(key);
    if (found != nullptr) At(field.name, [&] { field.read(field.field, *found, context); });
  }
}

// Goes by the keys of the object, not by the fields, so that it notices a key without a field.
// Keys before the failing one have set their fields by then.
void ReadStrictly(std::span<const FieldToRead> fields, const boost::json::object& object,
                  const JsonContext& context) {
  for (const auto& [key, value] : object) {
    const auto field = std::ranges::find(fields, std::string_view(key), &FieldToRead::name);
    if (field == fields.end()) throw JsonError("there is no such field", std::string(key));
    At(field->name, [&, &value = value] { field->read(field->field, value, context); });
  }
}

void WriteRecord(JsonWriter& out, std::span<const FieldToWrite> fields) {
  out.BeginObject();
  for (const FieldToWrite& field : fields) {
    out.Key(field.name);
    field.write(out, field.value);
  }
  out.EndObject();
}

namespace {

// first must point to constructed elements, size bytes apart, enough for all values that are read.
// index counts in the JSON and count in memory: with has_null false, [A, null, B] fills elements 0
// and 1 and gives 2, to which the vector is then cut.
size_t ReadList(void* first, size_t size, ReadFunction* read, const boost::json::array& values,
                const JsonContext& context, bool has_null) {
  size_t index = 0, count = 0;
  try {
    for (; index < values.size(); ++index)
      if (has_null || !values[index].is_null())
        read(static_cast<char*>(first) + count++ * size, values[index], context);
  } catch (const JsonError& error) {
    // The index is that of the JSON, gaps included. An error at name in the fourth row thus grows
    // from "name" to "[3].name", and At makes it "rows[3].name".
    throw error.Inside("[" + std::to_string(index) + "]");
  }
  return count;
}

}  // namespace

void ReadItems(void* first, size_t size, ReadFunction* read, const boost::json::array& values,
               const JsonContext& context) {
  ReadList(first, size, read, values, context, true);
}

size_t ReadRecords(void* first, size_t size, ReadFunction* read, const boost::json::array& values,
                   const JsonContext& context) {
  return ReadList(first, size, read, values, context, false);
}

void WriteItems(JsonWriter& out, const void* first, size_t size, size_t count, WriteFunction* write) {
  out.BeginArray();
  for (size_t i = 0; i < count; ++i) write(out, static_cast<const char*>(first) + i * size);
  out.EndArray();
}

// The header declares these extern, so they are made here; a type added there needs its line here
// too.
template void ReadInto<bool>(void*, const boost::json::value&, const JsonContext&);
template void ReadInto<int>(void*, const boost::json::value&, const JsonContext&);
template void ReadInto<float>(void*, const boost::json::value&, const JsonContext&);
template void ReadInto<std::string>(void*, const boost::json::value&, const JsonContext&);
template void WriteFrom<bool>(JsonWriter&, const void*);
template void WriteFrom<int>(JsonWriter&, const void*);
template void WriteFrom<float>(JsonWriter&, const void*);
template void WriteFrom<std::string>(JsonWriter&, const void*);

}  // namespace detail

}  // namespace engine

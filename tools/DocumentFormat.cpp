/*
 * Turns JSON text into the same JSON, laid out anew. FormatDocument has Boost check the text
 * first, since Reader then walks it without any checks of syntax or bounds. Reader builds a tree
 * of Values that keep their tokens as typed, Sort moves names, uses and table rows into place, and
 * Writer goes down the tree and picks a layout for each Value. Sort has to run before Writer,
 * because HasName looks only at an object's first item.
 */
#include "tools/DocumentFormat.h"

#include <boost/json.hpp>

#include <algorithm>
#include <stdexcept>
#include <vector>

namespace {

constexpr size_t LONGEST_LINE = 120;
constexpr size_t STEP = 2;
// With its quotes, because keys are kept and compared the way they were typed.
constexpr std::string_view TABLE = "\"record_data\"";

// A value as it was typed.
struct Value {
  enum { Plain, Object, List } kind = Plain;
  std::string text;  // of a plain one, with its quotes
  std::string key;   // within an object, likewise
  std::vector<Value> items;

  bool Is(std::string_view name) const { return key == name; }
};

// Parses the token again, so that rows are compared by the characters that escapes mean.
std::string Unquote(const std::string& text) {
  return std::string(boost::json::parse(text).as_string());
}

// Reads what is known to be JSON: commas and colons say nothing that the brackets don't.
class Reader {
 public:
  explicit Reader(std::string_view text) : _text(text) {}

  Value Read() {
    const char first = Next();
    Value value;
    if (first != '{' && first != '[') {
      value.text = Token();
      return value;
    }
    value.kind = first == '{' ? Value::Object : Value::List;
    // Next stops at a bracket or at the start of a token, so an empty object or list ends the loop
    // at once.
    for (++_at; Next() != '}' && _text[_at] != ']';) {
      std::string key = value.kind == Value::Object ? Token() : "";
      // Only items of a list have no key here: an object's key keeps its quotes, so even "" is two
      // characters long and is checked.
      if (!key.empty() && std::ranges::count(value.items, key, &Value::key) > 0)
        throw std::runtime_error("the key " + key + " stands twice in an object");
      value.items.push_back(Read());
      value.items.back().key = std::move(key);
    }
    ++_at;
    return value;
  }

 private:
  char Next() {
    _at = _text.find_first_not_of(" \t\r\n,:", _at);
    return _text[_at];
  }

  std::string Token() {
    const size_t start = _at;
    // The callers have already moved to the token with Next, so `start` is its first character.
    if (Next() == '"') {
      // A backslash takes the next character with it, so the inner quote of "a\"b" doesn't end the
      // text.
      for (++_at; _text[_at] != '"'; ++_at) _at += _text[_at] == '\\' ? 1 : 0;
      ++_at;
    } else {
      // When the document is just 42, nothing follows the number: npos then becomes the length of
      // the text.
      _at = std::min(_text.find_first_of(" \t\r\n,:]}", _at), _text.size());
    }
    return std::string(_text.substr(start, _at - start));
  }

  std::string_view _text;
  size_t _at = 0;
};

// Items are sorted first, so a row has its final order when has_key looks at its first item. Both
// sorts are stable, which keeps all other keys, and rows with equal keys, in the order they were
// typed.
void Sort(Value& value) {
  for (Value& item : value.items) Sort(item);
  if (value.kind == Value::Object)
    std::ranges::stable_sort(value.items, {}, [](const Value& item) {
      return item.Is("\"name\"") ? 0 : item.Is("\"use\"") ? 1 : 2;
    });
  const auto has_key = [](const Value& row) { return !row.items.empty() && row.items[0].Is("\"key\""); };
  // A single row that doesn't begin with its key leaves the whole table in its order.
  if (value.Is(TABLE) && std::ranges::all_of(value.items, has_key))
    std::ranges::stable_sort(value.items, {}, [](const Value& row) { return Unquote(row.items[0].text); });
}

// `room` goes inside the braces of objects: a space gives { "a": 1 }, and table rows pass nothing
// to get {"a": 1}.
std::string OneLine(const Value& value, std::string_view room = " ") {
  if (value.kind == Value::Plain) return value.text;
  const bool is_object = value.kind == Value::Object;
  if (value.items.empty()) return is_object ? "{}" : "[]";
  std::string line;
  for (const Value& item : value.items) {
    line += line.empty() ? "" : ", ";
    if (is_object) line += item.key + ": ";
    line += OneLine(item, room);
  }
  return is_object ? "{" + std::string(room) + line + std::string(room) + "}" : "[" + line + "]";
}

// Counts characters instead of bytes: in UTF-8 the bytes after a character's first are 10xxxxxx
// and are skipped, so é is 1 wide and not 2.
size_t Width(std::string_view text) {
  return static_cast<size_t>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

bool HasName(const Value& value) {
  return !value.items.empty() && value.items[0].Is("\"name\"");
}

// Children and rows stand one below the other.
bool TakesLines(const Value& value) {
  const bool is_list = value.kind == Value::List && std::ranges::any_of(value.items, HasName);
  return is_list || (value.Is(TABLE) && !value.items.empty()) || std::ranges::any_of(value.items, TakesLines);
}

class Writer {
 public:
  // `after` is what still has to follow on the value's last line.
  void Write(const Value& value, size_t indent, size_t after) {
    // The order of the questions matters: a table would otherwise be written as a list, and the
    // test for an empty key comes late enough that it only meets objects, namely the document or
    // those in a list.
    if (value.kind == Value::Plain || value.items.empty() || Fits(value, after))
      _text += OneLine(value);
    else if (value.Is(TABLE))
      WriteRows(value);
    else if (value.kind == Value::List)
      WriteList(value, indent);
    else if (value.items.size() == 1 && value.items[0].kind != Value::Plain)
      WriteOnlyKey(value, indent, after);
    else if (value.key.empty())
      WriteObject(value, indent, after);
    else if (std::ranges::all_of(value.items, [&](const Value& item) { return IsShort(item, indent); }))
      WriteFields(value, indent, after);
    else
      WriteKeys(value, indent);
  }

  const std::string& Result() const { return _text; }

 private:
  bool Fits(const Value& value, size_t after) const {
    // With 100 columns used, a value 18 wide and 3 to follow, the sum is 121 and the value is
    // broken up.
    return !TakesLines(value) && Column() + Width(OneLine(value)) + after <= LONGEST_LINE;
  }
  static bool IsShort(const Value& item, size_t indent) {
    // Measures a field as if it had a line to itself. Two of the 6 are the ": "; at an indent of
    // 4, key and value may have 108 characters together.
    return item.kind != Value::Object && !TakesLines(item) &&
           indent + STEP + Width(item.key + OneLine(item)) + 6 <= LONGEST_LINE;
  }
  // Without a line break rfind gives npos, and npos + 1 wraps to 0, so the whole text is the line.
  size_t Column() const { return Width(std::string_view(_text).substr(_text.rfind('\n') + 1)); }
  void Line(size_t indent) { _text += "\n" + std::string(indent, ' '); }

  void WriteList(const Value& list, size_t indent) {
    _text += "[";
    for (const Value& item : list.items) {
      Line(indent + STEP);
      Write(item, indent + STEP, 1);
      if (&item != &list.items.back()) _text += ",";
    }
    Line(indent);
    _text += "]";
  }

  // A row is one line, however long.
  void WriteRows(const Value& table) {
    _text += "[";
    // Rows start at the left edge, whatever the indent of the table.
    for (const Value& row : table.items) _text += (&row == &table.items[0] ? "\n" : ",\n") + OneLine(row, "");
    _text += "\n]";
  }

  // It takes no lines of its own, so that `"set": { "Close": { "Button": {` reads as a path.
  void WriteOnlyKey(const Value& object, size_t indent, size_t after) {
    _text += "{ " + object.items[0].key + ": ";
    // Each level keeps 2 more columns free for its " }", as all these braces close on the value's
    // last line.
    Write(object.items[0], indent, after + 2);
    _text += " }";
  }

  // An object of a list: what it is stands on its first line.
  void WriteObject(const Value& object, size_t indent, size_t after) {
    _text += "{ ";
    const auto is_plain = [](const Value& item) { return item.kind == Value::Plain; };
    // Once false, it stays so: the first item that isn't plain or doesn't fit goes to a line of
    // its own, and so do all after it. Plain items without a name have no head, so only the first
    // stands beside the brace.
    bool is_head = HasName(object) || !std::ranges::all_of(object.items, is_plain);
    for (const Value& item : object.items) {
      const bool is_last = &item == &object.items.back();
      const bool is_first = &item == &object.items.front();
      const std::string key = item.key + ": ";
      const size_t rest = is_last ? after + 2 : 1;
      is_head = is_head && is_plain(item) && Column() + 1 + Width(key + item.text) + rest <= LONGEST_LINE;
      if (is_head && !is_first) _text += " ";
      if (!is_head && !is_first) Line(indent + STEP);
      _text += key;
      Write(item, indent + STEP, rest);
      _text += is_last ? " }" : ",";
    }
  }

  // As many to a line as there's room for.
  void WriteFields(const Value& object, size_t indent, size_t after) {
    _text += "{";
    for (const Value& item : object.items) {
      const bool is_last = &item == &object.items.back();
      const std::string field = item.key + ": " + OneLine(item);
      const bool has_room = Column() + 1 + Width(field) + (is_last ? after + 2 : 1) <= LONGEST_LINE;
      if (has_room || &item == &object.items.front())
        _text += " ";
      else
        Line(indent + STEP);
      _text += field + (is_last ? " }" : ",");
    }
  }

  void WriteKeys(const Value& object, size_t indent) {
    _text += "{";
    for (const Value& item : object.items) {
      Line(indent + STEP);
      _text += item.key + ": ";
      Write(item, indent + STEP, 1);
      if (&item != &object.items.back()) _text += ",";
    }
    Line(indent);
    _text += "}";
  }

  std::string _text;
};

}  // namespace

std::string FormatDocument(std::string_view text) {
  // Throws for malformed text; the parsed result isn't needed. The limit on depth also bounds the
  // recursion of Reader, Sort and Writer.
  boost::json::parse(text, {}, {.max_depth = 256});
  Value document = Reader(text).Read();
  Sort(document);
  Writer writer;
  writer.Write(document, 0, 0);
  return writer.Result() + "\n";
}

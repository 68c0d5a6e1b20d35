// Records and JSON, by the description of their fields.
//
//   struct Row { int id = 0; std::string name; BOOST_DESCRIBE_CLASS(Row, (), (id, name), (), ()) };
//   Row row = FromJson<Row>(text);
//   std::string text = ToJson(row);
//
// Keys are the field names, in declaration order. Unknown keys are ignored, absent ones leave the field as it
// is. Enumerations are written by name and read by name or number; maps are arrays of {"Key", "Value"};
// vectors are {"x", "y", "z"} and may also be read from plain arrays; a missing value (std::optional,
// shared_ptr) is null. Lists of records have no gaps: null in them is left out. A type with a form of its own
// specialises JsonFormat.
#pragma once

#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <boost/json.hpp>

#include <array>
#include <cmath>
#include <concepts>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class SceneObject;
class AssetSource;

// Says what was wrong and at which field: "rows[3].name: not a text".
class JsonError : public std::runtime_error {
 public:
  explicit JsonError(const std::string& reason, std::string place = "")
      : std::runtime_error(place.empty() ? reason : place + ": " + reason),
        _reason(reason),
        _place(std::move(place)) {}
  // The same error, seen from the value that holds the field.
  JsonError Inside(const std::string& outer) const {
    const bool joined = _place.empty() || _place.front() == '[';
    return JsonError(_reason, outer + (joined ? "" : ".") + _place);
  }
  const std::string& Reason() const { return _reason; }
  const std::string& Place() const { return _place; }

 private:
  std::string _reason;
  std::string _place;
};

// What reading may need beyond the value. Records need nothing; fields of components may name objects and
// assets.
struct JsonContext {
  const SceneObject* root = nullptr;  // paths of objects start here
  AssetSource* assets = nullptr;
  const SceneObject* owner = nullptr;  // of the component; paths that begin with a dot start here
};

enum class JsonStyle { Compact, Indented };

// Builds a JSON text value by value.
class JsonWriter {
 public:
  explicit JsonWriter(JsonStyle style) : _indented(style == JsonStyle::Indented) {}

  void BeginObject() { Begin('{'); }
  void EndObject() { End('}'); }
  void BeginArray() { Begin('['); }
  void EndArray() { End(']'); }
  void Key(std::string_view key);
  void Null() { Literal("null"); }
  void Bool(bool value) { Literal(value ? "true" : "false"); }
  void Text(std::string_view text);
  void Float(float value);  // the shortest form that reads back the same, with a ".0" for whole numbers
  void Double(double value);
  template <std::integral T>
  void Integer(T value) {
    Literal(std::to_string(value));
  }

  const std::string& Result() const { return _text; }

 private:
  void Begin(char bracket);
  void End(char bracket);
  void Literal(std::string_view text);
  void Separate();
  void Quote(std::string_view text);

  std::string _text;
  bool _indented;
  bool _first = true;
  bool _after_key = false;
  int _depth = 0;
};

template <class T>
struct JsonFormat;

template <class T>
void ReadValue(T& field, const boost::json::value& value, const JsonContext& context = {}) {
  JsonFormat<T>::Read(field, value, context);
}
template <class T>
void WriteValue(JsonWriter& out, const T& value) {
  JsonFormat<T>::Write(out, value);
}

boost::json::value ParseJson(std::string_view text);  // throws JsonError, with the line

template <class T, std::same_as<boost::json::value> Value>
T FromJson(const Value& value) {
  T result{};
  ReadValue(result, value);
  return result;
}
template <class T>
T FromJson(std::string_view text) {
  return FromJson<T>(ParseJson(text));
}
template <class T>
std::string ToJson(const T& value, JsonStyle style = JsonStyle::Indented) {
  JsonWriter out(style);
  WriteValue(out, value);
  return out.Result();
}

// Sets the fields that the object names; throws for one that the class hasn't. For documents that people
// write.
template <class T>
void ReadFields(T& record, const boost::json::object& fields, const JsonContext& context);

// ---- The formats ------------------------------------------------------------------------------

namespace detail {

[[noreturn]] void ThrowNot(const char* wanted, const boost::json::value& found);
const boost::json::array& ArrayIn(const boost::json::value& value);
const boost::json::object& ObjectIn(const boost::json::value& value);
double NumberIn(const boost::json::value& value);
void ReadNumbers(float* into, size_t count, const char* names, const boost::json::value& value);
void WriteNumbers(JsonWriter& out, const float* numbers, size_t count, const char* names);

template <class Call>
void At(const char* field, Call&& call) {
  try {
    call();
  } catch (const JsonError& error) {
    throw error.Inside(field);
  }
}

// Records, lists and maps of all types are read and written by the same functions, with one like these for
// each type in them.
using ReadFunction = void(void* field, const boost::json::value& value, const JsonContext& context);
template <class T>
void ReadInto(void* field, const boost::json::value& value, const JsonContext& context) {
  ReadValue(*static_cast<T*>(field), value, context);
}
using WriteFunction = void(JsonWriter& out, const void* value);
template <class T>
void WriteFrom(JsonWriter& out, const void* value) {
  WriteValue(out, *static_cast<const T*>(value));
}

struct FieldToRead {
  const char* name;
  void* field;
  ReadFunction* read;
};
struct FieldToWrite {
  const char* name;
  const void* value;
  WriteFunction* write;
};

void ReadRecord(std::span<const FieldToRead> fields, const boost::json::value& value,
                const JsonContext& context);
void ReadStrictly(std::span<const FieldToRead> fields, const boost::json::object& object,
                  const JsonContext& context);
void WriteRecord(JsonWriter& out, std::span<const FieldToWrite> fields);
void ReadItems(void* first, size_t size, ReadFunction* read, const boost::json::array& values,
               const JsonContext& context);
// Without null. Gives how many there are.
size_t ReadRecords(void* first, size_t size, ReadFunction* read, const boost::json::array& values,
                   const JsonContext& context);
void WriteItems(JsonWriter& out, const void* first, size_t size, size_t count, WriteFunction* write);

template <class T, template <class...> class List, class... Fields>
std::array<FieldToRead, sizeof...(Fields)> FieldsToRead([[maybe_unused]] T& record, List<Fields...>) {
  return {{{Fields::name, &(record.*Fields::pointer),
            &ReadInto<std::remove_reference_t<decltype(record.*Fields::pointer)>>}...}};
}
template <class T, template <class...> class List, class... Fields>
std::array<FieldToWrite, sizeof...(Fields)> FieldsToWrite([[maybe_unused]] const T& record, List<Fields...>) {
  return {{{Fields::name, &(record.*Fields::pointer),
            &WriteFrom<std::remove_cvref_t<decltype(record.*Fields::pointer)>>}...}};
}

// A whole number of this range; of a negative one, the bits.
uint64_t WholeNumberIn(const boost::json::value& value, int64_t least, uint64_t most);

}  // namespace detail

template <>
struct JsonFormat<bool> {
  static void Read(bool& field, const boost::json::value& value, const JsonContext&) {
    if (!value.is_bool()) detail::ThrowNot("true or false", value);
    field = value.get_bool();
  }
  static void Write(JsonWriter& out, bool value) { out.Bool(value); }
};

template <std::integral T>
struct JsonFormat<T> {
  static void Read(T& field, const boost::json::value& value, const JsonContext&) {
    field = static_cast<T>(
        detail::WholeNumberIn(value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
  static void Write(JsonWriter& out, T value) { out.Integer(value); }
};

template <std::floating_point T>
struct JsonFormat<T> {
  static void Read(T& field, const boost::json::value& value, const JsonContext&) {
    field = static_cast<T>(detail::NumberIn(value));
  }
  static void Write(JsonWriter& out, T value) {
    if constexpr (std::same_as<T, float>)
      out.Float(value);
    else
      out.Double(value);
  }
};

template <>
struct JsonFormat<std::string> {
  static void Read(std::string& field, const boost::json::value& value, const JsonContext&) {
    if (value.is_null())
      field.clear();
    else if (const boost::json::string* text = value.if_string())
      field.assign(text->data(), text->size());
    else
      detail::ThrowNot("a text", value);
  }
  static void Write(JsonWriter& out, const std::string& value) { out.Text(value); }
};

// By name; a number is read as the value that it stands for, and written for values without a name.
template <class T>
requires std::is_enum_v<T>
struct JsonFormat<T> {
  static void Read(T& field, const boost::json::value& value, const JsonContext& context) {
    if (const boost::json::string* name = value.if_string()) {
      if (!boost::describe::enum_from_string(name->c_str(), field))
        throw JsonError("there is no value \"" + std::string(name->c_str()) + "\"");
    } else {
      std::underlying_type_t<T> number{};
      ReadValue(number, value, context);
      field = static_cast<T>(number);
    }
  }
  static void Write(JsonWriter& out, T value) {
    if (const char* name = boost::describe::enum_to_string(value, nullptr))
      out.Text(name);
    else
      out.Integer(static_cast<std::underlying_type_t<T>>(value));
  }
};

template <class T>
requires(std::same_as<T, Vec2> || std::same_as<T, Vec3> || std::same_as<T, Vec4> ||
         std::same_as<T, Quat>) struct JsonFormat<T> {
  static constexpr size_t COUNT = sizeof(T) / sizeof(float);
  static void Read(T& field, const boost::json::value& value, const JsonContext&) {
    std::array<float, COUNT> numbers{};
    detail::ReadNumbers(numbers.data(), COUNT, "xyzw", value);
    if constexpr (std::same_as<T, Quat>)
      field = Quat(numbers[3], numbers[0], numbers[1], numbers[2]);
    else
      for (size_t i = 0; i < COUNT; ++i) field[static_cast<int>(i)] = numbers[i];
  }
  static void Write(JsonWriter& out, const T& value) {
    std::array<float, COUNT> numbers{value.x, value.y};
    if constexpr (COUNT > 2) numbers[2] = value.z;
    if constexpr (COUNT > 3) numbers[3] = value.w;
    detail::WriteNumbers(out, numbers.data(), COUNT, "xyzw");
  }
};

template <>
struct JsonFormat<Color> {
  // Also "#rrggbb", "#rrggbbaa" and the names of the project's colours.
  static void Read(Color& field, const boost::json::value& value, const JsonContext&);
  static void Write(JsonWriter& out, const Color& value) { detail::WriteNumbers(out, &value.r, 4, "rgba"); }
  inline static const Color* (*find_named)(std::string_view name) = nullptr;  // the project's: Project.cpp
};

template <class T>
struct JsonFormat<std::optional<T>> {
  static void Read(std::optional<T>& field, const boost::json::value& value, const JsonContext& context) {
    if (value.is_null())
      field.reset();
    else
      ReadValue(field.emplace(), value, context);
  }
  static void Write(JsonWriter& out, const std::optional<T>& value) {
    if (value)
      WriteValue(out, *value);
    else
      out.Null();
  }
};

// A record that several owners share. (Assets have a format of their own, with the asset sources.)
template <class T>
struct JsonFormat<std::shared_ptr<T>> {
  static constexpr bool IS_RECORD = true;
  static void Read(std::shared_ptr<T>& field, const boost::json::value& value, const JsonContext& context) {
    if (value.is_null()) return field.reset();
    field = std::make_shared<T>();
    ReadValue(*field, value, context);
  }
  static void Write(JsonWriter& out, const std::shared_ptr<T>& value) {
    if (value)
      WriteValue(out, *value);
    else
      out.Null();
  }
};

template <class T>
struct JsonFormat<std::vector<T>> {
  static void Read(std::vector<T>& field, const boost::json::value& value, const JsonContext& context) {
    if (value.is_null()) return field.clear();
    const boost::json::array& values = detail::ArrayIn(value);
    if constexpr (std::same_as<T, bool>) {
      field.clear();
      for (const auto& item : values) {
        bool flag = false;
        ReadValue(flag, item, context);
        field.push_back(flag);
      }
    } else {
      field.clear();
      field.resize(values.size());
      if constexpr (requires { JsonFormat<T>::IS_RECORD; })
        field.resize(detail::ReadRecords(field.data(), sizeof(T), &detail::ReadInto<T>, values, context));
      else
        detail::ReadItems(field.data(), sizeof(T), &detail::ReadInto<T>, values, context);
    }
  }
  static void Write(JsonWriter& out, const std::vector<T>& value) {
    if constexpr (std::same_as<T, bool>) {
      out.BeginArray();
      for (const bool item : value) out.Bool(item);
      out.EndArray();
    } else {
      detail::WriteItems(out, value.data(), sizeof(T), value.size(), &detail::WriteFrom<T>);
    }
  }
};

template <class T, size_t N>
struct JsonFormat<std::array<T, N>> {
  static void Read(std::array<T, N>& field, const boost::json::value& value, const JsonContext& context) {
    const boost::json::array& values = detail::ArrayIn(value);
    if (values.size() != N) throw JsonError("needs " + std::to_string(N) + " items");
    detail::ReadItems(field.data(), sizeof(T), &detail::ReadInto<T>, values, context);
  }
  static void Write(JsonWriter& out, const std::array<T, N>& value) {
    detail::WriteItems(out, value.data(), sizeof(T), N, &detail::WriteFrom<T>);
  }
};

template <class Map>
struct MapFormat {
  using Key = typename Map::key_type;
  using Mapped = typename Map::mapped_type;

  static void Read(Map& field, const boost::json::value& value, const JsonContext& context) {
    field.clear();
    if (value.is_null()) return;
    for (const boost::json::value& item : detail::ArrayIn(value)) {
      Key key{};
      Mapped mapped{};
      const std::array<detail::FieldToRead, 2> pair{
          {{"Key", &key, &detail::ReadInto<Key>}, {"Value", &mapped, &detail::ReadInto<Mapped>}}};
      detail::ReadRecord(pair, item, context);
      field.insert_or_assign(std::move(key), std::move(mapped));
    }
  }
  static void Write(JsonWriter& out, const Map& value) {
    out.BeginArray();
    for (const auto& [key, mapped] : value) {
      const std::array<detail::FieldToWrite, 2> pair{
          {{"Key", &key, &detail::WriteFrom<Key>}, {"Value", &mapped, &detail::WriteFrom<Mapped>}}};
      detail::WriteRecord(out, pair);
    }
    out.EndArray();
  }
};
template <class Key, class Value, class Less>
struct JsonFormat<std::map<Key, Value, Less>> : MapFormat<std::map<Key, Value, Less>> {};
template <class Key, class Value>
struct JsonFormat<std::unordered_map<Key, Value>> : MapFormat<std::unordered_map<Key, Value>> {};

template <Described T>
struct JsonFormat<T> {
  static constexpr bool IS_RECORD = true;
  static void Read(T& field, const boost::json::value& value, const JsonContext& context) {
    detail::ReadRecord(detail::FieldsToRead(field, FieldsOf<T>()), value, context);
  }
  static void Write(JsonWriter& out, const T& value) {
    detail::WriteRecord(out, detail::FieldsToWrite(value, FieldsOf<T>()));
  }
};

template <class T>
void ReadFields(T& record, const boost::json::object& fields, const JsonContext& context) {
  detail::ReadStrictly(detail::FieldsToRead(record, FieldsOf<T>()), fields, context);
}

// For records in documents that people write: a key that isn't a field is an error.
template <class T>
struct StrictFormat {
  static void Read(T& field, const boost::json::value& value, const JsonContext& context) {
    ReadFields(field, detail::ObjectIn(value), context);
  }
};

// Most files need these.
namespace detail {
extern template void ReadInto<bool>(void*, const boost::json::value&, const JsonContext&);
extern template void ReadInto<int>(void*, const boost::json::value&, const JsonContext&);
extern template void ReadInto<float>(void*, const boost::json::value&, const JsonContext&);
extern template void ReadInto<std::string>(void*, const boost::json::value&, const JsonContext&);
extern template void WriteFrom<bool>(JsonWriter&, const void*);
extern template void WriteFrom<int>(JsonWriter&, const void*);
extern template void WriteFrom<float>(JsonWriter&, const void*);
extern template void WriteFrom<std::string>(JsonWriter&, const void*);

}  // namespace detail

}  // namespace engine

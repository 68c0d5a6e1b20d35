// Any JSON value as a field of a record.
#pragma once

#include "engine/data/Json.h"

// Lets a record hold JSON of no fixed shape. Reading copies the value as it stands; writing goes
// by its kind and calls itself for whatever lies inside an array or an object, so it recurses as
// deep as the value is nested.
template <>
struct engine::JsonFormat<boost::json::value> {
  static void Read(boost::json::value& field, const boost::json::value& value, const JsonContext&) {
    field = value;
  }
  static void Write(JsonWriter& out, const boost::json::value& value) {
    switch (value.kind()) {
      case boost::json::kind::null:
        return out.Null();
      case boost::json::kind::bool_:
        return out.Bool(value.get_bool());
      case boost::json::kind::int64:
        return out.Integer(value.get_int64());
      // Boost's parser picks this kind only for whole numbers too large for int64.
      case boost::json::kind::uint64:
        return out.Integer(value.get_uint64());
      case boost::json::kind::double_:
        return out.Double(value.get_double());
      case boost::json::kind::string:
        return out.Text(value.get_string());
      case boost::json::kind::array:
        out.BeginArray();
        for (const auto& item : value.get_array()) Write(out, item);
        return out.EndArray();
      case boost::json::kind::object:
        out.BeginObject();
        // Boost's objects iterate in the order of insertion, so members go out as they were added
        // unless some were erased.
        for (const auto& [key, item] : value.get_object()) {
          out.Key(key);
          Write(out, item);
        }
        return out.EndObject();
    }
  }
};

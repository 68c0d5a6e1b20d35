// For enumerations that the server writes as numbers, or as numbers in a text.
#pragma once

#include "engine/data/Json.h"

#include <charconv>

namespace tovrik {

// Reads an enumeration from a JSON number or a text, and writes it as a text, which Read accepts
// again.
template <class Enum>
struct NumberTextFormat {
  static void Read(Enum& field, const boost::json::value& value, const engine::JsonContext& context) {
    int number = 0;
    if (const boost::json::string* text = value.if_string()) {
      const char* const end = text->data() + text->size();
      const auto [stop, error] = std::from_chars(text->data(), end, number);
      // The whole text has to be one number that fits an int: "12" is read, while "12a", " 12" and
      // an empty text throw.
      if (error != std::errc() || stop != end)
        throw engine::JsonError("\"" + std::string(text->c_str()) + "\" is no number");
    } else {
      engine::ReadValue(number, value, context);
    }
    // The number isn't checked against the enumeration's names, so values without a name pass
    // through.
    field = static_cast<Enum>(number);
  }
  static void Write(engine::JsonWriter& out, Enum value) {
    out.Text(std::to_string(static_cast<int>(value)));
  }
};

}  // namespace tovrik

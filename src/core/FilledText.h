// Texts with places for a name, a number and the like.
#pragma once

#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"

namespace tovrik {

struct TextValue {
  // The place as it's written in the text: "#NAME#", "{0}".
  template <class Value>
  TextValue(std::string text_place, const Value& value)
      : place(std::move(text_place)), shown(Util::ToText(value)) {}
  std::string place;
  std::string shown;
};

// The text of the key in the present language, filled in:
//   FilledText("get_lotra_point_text", {{"#NAME#", name}, {"#VALUE#", 3}})->Apply_ToUI(label);
std::shared_ptr<LocalizationTextData> FilledText(const std::string& key,
                                                 const std::vector<TextValue>& values);
// Of the master tables, and others that are at hand.
std::string FillText(std::string_view text, const std::vector<TextValue>& values);

}  // namespace tovrik

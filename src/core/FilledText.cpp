#include "src/core/FilledText.h"

#include <algorithm>

namespace tovrik {

std::shared_ptr<LocalizationTextData> FilledText(const std::string& key,
                                                 const std::vector<TextValue>& values) {
  const auto text = GetTextData(key)->Clone();
  text->text = FillText(text->text, values);
  return text;
}

// In one go: what is filled in, such as a user's name, may look like another place.
std::string FillText(std::string_view text, const std::vector<TextValue>& values) {
  std::string filled;
  while (!text.empty()) {
    const auto value =
        std::ranges::find_if(values, [&](const TextValue& each) { return text.starts_with(each.place); });
    filled += value != values.end() ? std::string_view(value->shown) : text.substr(0, 1);
    text.remove_prefix(value != values.end() ? value->place.size() : 1);
  }
  return filled;
}

}  // namespace tovrik

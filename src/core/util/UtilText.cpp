/*
 * Turns numbers into text, fills patterns with arguments and tests texts for content. Separators
 * and decimal signs follow the language that is set at the moment of the call, so a finished text
 * doesn't change with it later.
 */
#include "src/core/util/UtilText.h"

#include "engine/assets/Resources.h"
#include "engine/text/Font.h"
#include "src/core/Localization.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace tovrik::Util {

namespace {

struct Place {
  size_t index;
  size_t length;  // with its braces
};
// The text must not be empty, which the loop in FormatList ensures. The number has to fill the
// braces completely: "{12}" gives index 12 and length 4, while "{}", "{-1}" and "{1a}" give
// nothing.
std::optional<Place> ArgumentPlace(std::string_view text) {
  const size_t end = text.find('}');
  if (text.front() != '{' || end == text.npos) return std::nullopt;
  Place place{0, end + 1};
  const auto [read, error] = std::from_chars(text.data() + 1, text.data() + end, place.index);
  if (error != std::errc() || read != text.data() + end) return std::nullopt;
  return place;
}

}  // namespace

// Zeros go behind the sign: -7 with width 3 becomes "-007". A longer number is left whole, and a
// negative width counts as 0.
std::string Digits(int64_t number, int width) {
  std::string digits = std::to_string(number);
  const size_t sign = number < 0 ? 1 : 0;
  const size_t wanted = static_cast<size_t>(std::max(width, 0)) + sign;
  if (digits.size() < wanted) digits.insert(sign, wanted - digits.size(), '0');
  return digits;
}

// As the present language writes it: "1.234" in German, "1 234" in French. Spanish begins with five digits.
std::string WithSeparators(int64_t number) {
  const LocalizationType language = CurrentLanguage();
  const bool is_spanish = language == LocalizationType::Es;
  const std::string_view separator = language == LocalizationType::De                 ? "."
                                     : is_spanish || language == LocalizationType::Fr ? "\u00a0"
                                                                                      : ",";
  std::string text = std::to_string(number);
  const int sign = number < 0 ? 1 : 0;
  const int digits = static_cast<int>(text.size()) - sign;
  if (is_spanish && digits < 5) return text;
  // Works from the right, so that an insertion doesn't shift the places still to come: -1234567
  // becomes "-1234,567" and then "-1,234,567".
  for (int place = digits - 3; place > 0; place -= 3)
    text.insert(static_cast<size_t>(sign + place), separator);
  return text;
}

std::string WithDecimalSign(std::string number) {
  const LocalizationType language = CurrentLanguage();
  const bool has_comma = language == LocalizationType::De || language == LocalizationType::Fr ||
                         language == LocalizationType::Es;
  // Replaces every point, so a number that WithSeparators has already grouped with points would
  // lose them to commas.
  if (has_comma) std::ranges::replace(number, '.', ',');
  return number;
}

std::string ToText(double number) {
  char digits[400];  // the longest has 309 before the point
  // Without a precision, the fewest digits that read back as the same number are written: 0.1
  // gives "0.1" and 2.0 gives "2".
  return {digits, std::to_chars(digits, std::end(digits), number, std::chars_format::fixed).ptr};
}

std::string FormatList(std::string_view pattern, const std::vector<std::string>& arguments) {
  std::string text;
  while (!pattern.empty()) {
    size_t length = 1;
    // Double braces are tested before places, so "{{{0}}}" with the argument "a" becomes "{a}".
    // Inserted arguments aren't read again, and braces within them stay.
    if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
      text += pattern.front();
      length = 2;
    } else if (const auto place = ArgumentPlace(pattern); place && place->index < arguments.size()) {
      text += arguments[place->index];
      length = place->length;
    } else {
      text += pattern.front();
    }
    pattern.remove_prefix(length);
  }
  return text;
}

bool IsBlank(std::string_view text) {
  return text.find_first_not_of(" \t\r\n") == text.npos;
}

bool IsContainsStrAry(std::string_view text, const std::vector<std::string>& words) {
  // An empty list gives false, but an empty word is found in any text.
  return std::any_of(words.begin(), words.end(),
                     [&](const std::string& word) { return text.find(word) != text.npos; });
}

std::shared_ptr<engine::Font> LoadFont(const std::string& font_name) {
  return font_name.empty() ? nullptr : engine::Resources::Load<engine::Font>("Font/" + font_name);
}

}  // namespace tovrik::Util

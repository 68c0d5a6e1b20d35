// Texts put together from numbers and pieces.
#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Font;
}

namespace tovrik::Util {

// With zeros in front up to that many digits; a sign comes on top.
std::string Digits(int64_t number, int width);
std::string WithSeparators(int64_t number);       // "1,234"
std::string WithDecimalSign(std::string number);  // "0.5": "0,5" where the present language writes it so

// "{0}", "{1}" ... stand for the arguments, "{{" and "}}" for single braces. What is no such place, or has no
// argument, stays as it is.
std::string FormatList(std::string_view pattern, const std::vector<std::string>& arguments);

inline std::string ToText(std::string_view text) {
  return std::string(text);
}
template <std::integral T>
std::string ToText(T number) {
  return std::to_string(number);
}
std::string ToText(double number);  // with a point where it has decimals, never a power of ten
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  return FormatList(pattern, {ToText(arguments)...});
}

// Empty, or nothing but spaces and line breaks.
bool IsBlank(std::string_view text);
bool IsContainsStrAry(std::string_view text, const std::vector<std::string>& words);

// None when there is no such font.
std::shared_ptr<engine::Font> LoadFont(const std::string& font_name);

}  // namespace tovrik::Util

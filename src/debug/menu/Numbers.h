// Numbers that developers type.
#pragma once

#include <charconv>
#include <optional>
#include <string>

namespace tovrik {

// None for a text that isn't a whole number and nothing else.
inline std::optional<int> ReadNumber(const std::string& text) {
  int number = 0;
  const char* const end = text.data() + text.size();
  const auto [rest, fault] = std::from_chars(text.data(), end, number);
  if (fault != std::errc() || rest != end) return std::nullopt;
  return number;
}

}  // namespace tovrik

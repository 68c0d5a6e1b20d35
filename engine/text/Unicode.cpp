#include "engine/text/Unicode.h"

#include <unicode/unistr.h>

namespace engine {

std::u16string ToUtf16(std::string_view text) {
  const auto converted =
      icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())));
  return {converted.getBuffer(), static_cast<size_t>(converted.length())};
}

std::string ToUtf8(std::u16string_view text) {
  std::string converted;
  return icu::UnicodeString(false, text.data(), static_cast<int32_t>(text.size())).toUTF8String(converted);
}

}  // namespace engine

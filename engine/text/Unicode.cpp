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

bool IsInKoreanWord(std::u16string_view text, size_t place) {
  const auto is_syllable = [](char16_t unit) { return unit >= 0xAC00 && unit <= 0xD7A3; };
  return place > 0 && place < text.size() && is_syllable(text[place - 1]) && is_syllable(text[place]);
}

bool IsAtFrenchMark(std::u16string_view text, size_t place) {
  if (place < 2 || place >= text.size() || text[place - 1] != u' ') return false;
  return text[place - 2] == u'«' ||
         std::u16string_view(u"»!?;:").find(text[place]) != std::u16string_view::npos;
}

}  // namespace engine

/*
 * Converts between UTF-8 and UTF-16 and answers where letters begin and end and where a line must
 * not, with all places in UTF-16 units. The letter functions share one ICU iterator, which is
 * given the text anew at each call.
 */
#include "engine/text/Unicode.h"

#include <unicode/ubrk.h>
#include <unicode/unistr.h>

namespace engine {

namespace {

UBreakIterator* LetterBreaks(std::u16string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  static UBreakIterator* const breaks = ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &error);
  // The iterator refers to the caller's text without copying it, so its answers hold while that
  // text lives.
  if (breaks) ubrk_setText(breaks, text.data(), static_cast<int32_t>(text.size()), &error);
  return U_SUCCESS(error) ? breaks : nullptr;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  const auto converted =
      icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())));
  return {converted.getBuffer(), static_cast<size_t>(converted.length())};
}

std::string ToUtf8(std::u16string_view text) {
  std::string converted;
  // `false` says that the text needn't end in a zero; its units are read where they are.
  return icu::UnicodeString(false, text.data(), static_cast<int32_t>(text.size())).toUTF8String(converted);
}

size_t LetterBefore(std::u16string_view text, size_t place) {
  UBreakIterator* breaks = LetterBreaks(text);
  const int32_t before = breaks ? ubrk_preceding(breaks, static_cast<int32_t>(place)) : UBRK_DONE;
  // With nothing before the place, or no iterator, the text's start is the answer; LetterAfter
  // gives its end likewise.
  return before == UBRK_DONE ? 0 : static_cast<size_t>(before);
}

size_t LetterAfter(std::u16string_view text, size_t place) {
  UBreakIterator* breaks = LetterBreaks(text);
  const int32_t after = breaks ? ubrk_following(breaks, static_cast<int32_t>(place)) : UBRK_DONE;
  return after == UBRK_DONE ? text.size() : static_cast<size_t>(after);
}

bool IsInKoreanWord(std::u16string_view text, size_t place) {
  const auto is_syllable = [](char16_t unit) { return unit >= 0xAC00 && unit <= 0xD7A3; };
  return place > 0 && place < text.size() && is_syllable(text[place - 1]) && is_syllable(text[place]);
}

bool IsAtFrenchMark(std::u16string_view text, size_t place) {
  // In "Oui !" place 4 is kept together: a space stands before it and "!" at it. The first test
  // also guards the look two units back.
  if (place < 2 || place >= text.size() || text[place - 1] != u' ') return false;
  return text[place - 2] == u'«' ||
         std::u16string_view(u"»!?;:").find(text[place]) != std::u16string_view::npos;
}

}  // namespace engine

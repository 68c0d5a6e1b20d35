// How long the network takes a text to be: what it shows wide counts twice, and every address the same.
// No screen calls this.
#include "src/sharing/SNSUtil.h"

#include <memory>
#include <regex>

#include <unicode/brkiter.h>
#include <unicode/normalizer2.h>

namespace tovrik::SNSUtil {

namespace {

constexpr int ADDRESS_WEIGHT = 23;

bool IsNarrow(UChar32 letter) {
  return letter <= 0x10FF || (letter >= 0x2000 && letter <= 0x200D) ||
         (letter >= 0x2010 && letter <= 0x201F) || (letter >= 0x2032 && letter <= 0x2037);
}

bool IsForbidden(UChar32 letter) {
  return letter == 0xFFFE || letter == 0xFEFF || letter == 0xFFFF;
}

// One that is seen as one: an emoji may be put together from many letters.
int WeightOf(const icu::UnicodeString& sign) {
  constexpr UChar32 AS_PICTURE = 0xFE0F, KEYCAP = 0x20E3;
  int weight = 0;
  for (int32_t i = 0; i < sign.length(); i = sign.moveIndex32(i, 1)) {
    const UChar32 letter = sign.char32At(i);
    if (letter == AS_PICTURE || letter == KEYCAP || u_hasBinaryProperty(letter, UCHAR_EMOJI_PRESENTATION))
      return 2;
    weight += IsNarrow(letter) ? 1 : 2;
  }
  return weight;
}

}  // namespace

TwitterLib::TextAnalyzer TwitterLib::AnalyzeText(const std::string& text) {
  constexpr int LONGEST = 280;
  static const std::regex ADDRESS(R"(https?://[^\s]+)", std::regex::icase);
  TextAnalyzer result;
  result._weightedLength = ADDRESS_WEIGHT * static_cast<int>(std::distance(
                                                std::sregex_iterator(text.begin(), text.end(), ADDRESS), {}));

  UErrorCode error = U_ZERO_ERROR;
  const icu::UnicodeString rest = icu::Normalizer2::getNFCInstance(error)->normalize(
      icu::UnicodeString::fromUTF8(std::regex_replace(text, ADDRESS, "")), error);
  const std::unique_ptr<icu::BreakIterator> signs(
      icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
  if (U_FAILURE(error)) return {};
  bool has_forbidden = false;
  for (int32_t i = 0; i < rest.length(); ++i) has_forbidden |= IsForbidden(rest.charAt(i));
  signs->setText(rest);
  for (int32_t begin = 0, end = signs->next(); end != icu::BreakIterator::DONE;
       begin = end, end = signs->next())
    result._weightedLength += WeightOf(rest.tempSubStringBetween(begin, end));
  result._isValid = !has_forbidden && result._weightedLength > 0 && result._weightedLength <= LONGEST;
  return result;
}

}  // namespace tovrik::SNSUtil

// The app counts text in UTF-16 units, and holds it in UTF-8.
#pragma once

#include <string>
#include <string_view>

namespace engine {

// What is no valid text becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

// A letter as users see it is often made of several: it has marks, or is an emoji of a flag or a family.
size_t LetterBefore(std::u16string_view text, size_t place);  // where it begins
size_t LetterAfter(std::u16string_view text, size_t place);   // where it ends

// Korean words stay whole where lines end, though the general rules would part them behind each syllable.
bool IsInKoreanWord(std::u16string_view text, size_t place);
// French has spaces within its quotation marks and before ! ? ; and : where no line ends.
bool IsAtFrenchMark(std::u16string_view text, size_t place);

}  // namespace engine

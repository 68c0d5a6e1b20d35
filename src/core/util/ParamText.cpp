/*
 * Swaps the signs that give parameters their structure for codes, and back. Both directions go by
 * the one table, so a new pair there works for both.
 */
#include "src/core/util/ParamText.h"

namespace tovrik::Util {

namespace {

struct Code {
  char sign;
  std::string_view text;
};
// "%" needs a code of its own: a typed "%2C" becomes "%252C" and doesn't come back as a comma.
constexpr Code CODES[] = {{',', "%2C"}, {'=', "%3D"}, {'#', "%23"}, {'/', "%2F"}, {'%', "%25"}};

}  // namespace

std::string EscapeParam(std::string_view value) {
  std::string escaped;
  for (const char sign : value) {
    std::string_view written(&sign, 1);
    for (const Code& code : CODES)
      if (code.sign == sign) written = code.text;
    escaped += written;
  }
  return escaped;
}

std::string UnescapeParam(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    char sign = text.front();
    size_t length = 1;
    for (const Code& code : CODES)
      if (text.starts_with(code.text)) {
        sign = code.sign;
        length = code.text.size();
        break;
      }
    plain += sign;
    // A code is removed whole and what it gave isn't looked at again: "%252C" yields "%", then
    // "2C" letter by letter.
    text.remove_prefix(length);
  }
  return plain;
}

}  // namespace tovrik::Util

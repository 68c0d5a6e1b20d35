// What the app and the game server have to see alike of accounts.
#pragma once

#include <unicode/uniset.h>

#include <string>

namespace tovrik {

// Why the server turns a device away whose account it knows no more by it: codes of that refusal.
constexpr const char* ACCOUNT_HAS_MOVED = "ACCOUNT_HAS_MOVED";  // to another device
constexpr const char* ACCOUNT_IS_MISSING = "ACCOUNT_IS_MISSING";

// Whether nothing of a name can be seen: wide blanks, joiners and fillers count too.
inline bool IsBlankName(const std::string& name) {
  UErrorCode error = U_ZERO_ERROR;
  static const icu::UnicodeSet UNSEEN(uR"([[:White_Space:][:Cc:][:Default_Ignorable_Code_Point:]\u2800])",
                                      error);
  return UNSEEN.containsAll(icu::UnicodeString::fromUTF8(name));
}

}  // namespace tovrik

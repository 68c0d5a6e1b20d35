// What users have typed, in labels that understand tags.
#pragma once

#include <boost/algorithm/string/replace.hpp>

#include <string>

namespace tovrik::Util {

// Shows letter for letter: an empty pair of tags parts each bracket from what follows it.
inline std::string PlainText(const std::string& typed) {
  return boost::replace_all_copy(typed, "<", "<<i></i>");
}

}  // namespace tovrik::Util

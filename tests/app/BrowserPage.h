// The pages that the app opens for logins.
#pragma once

#include "platform/Storage.h"

#include <gtest/gtest.h>

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

// The browser gets a file that leads there, and that only the user can read.
inline std::string PageBehind(const std::string& file) {
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write) << file;
  const std::string text = platform::Storage::ReadFile(file).value_or("");
  const size_t start = text.find("url=") + 4;
  return boost::replace_all_copy(text.substr(start, text.find('"', start) - start), "&amp;", "&");
}

}  // namespace tovrik

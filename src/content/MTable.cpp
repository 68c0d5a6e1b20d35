/*
 * Holds the parts of the table code that don't depend on a row class: the sorting behind the key
 * index, the check for a table's file, and the conversion of text in rows to names, ids and dates.
 */
#include "src/content/MTable.h"

#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"

#include <boost/algorithm/string.hpp>

#include <charconv>
#include <numeric>

namespace tovrik {

std::vector<size_t> SortedPlaces(size_t count, const std::function<bool(size_t, size_t)>& is_less) {
  std::vector<size_t> places(count);
  std::iota(places.begin(), places.end(), size_t{0});
  // Must be stable: look-ups by key return the first match, and that has to be the first in the
  // file. Keys 5, 2, 5 give the places 1, 0, 2.
  std::ranges::stable_sort(places, is_less);
  return places;
}

void RequireInstalledTable(const std::string& install_path) {
  if (!VekPath::ExistFile(VekPath::GetInstallDataPath(install_path)))
    throw std::runtime_error(install_path + " isn't installed");
}

std::vector<std::string> SplitNames(const std::string& list) {
  std::vector<std::string> names;
  boost::split(names, list, boost::is_any_of(","));
  // Nothing is trimmed here: "a,,b" gives two names, but a part of blanks stays and SplitIds
  // reports it.
  std::erase(names, "");
  return names;
}

std::vector<int> SplitIds(const std::string& list) {
  std::vector<int> ids;
  for (std::string& text : SplitNames(list)) {
    boost::trim(text);
    const char* const end = text.data() + text.size();
    int id = 0;
    // The number must fill the whole part: "12x" reads as 12 but stops before the end, so it is
    // refused, as is a number too large for int.
    if (const auto read = std::from_chars(text.data(), end, id); read.ec == std::errc() && read.ptr == end)
      ids.push_back(id);
    else
      VekDbg::LogError("\"" + text + "\" in the list \"" + list + "\" is no id");
  }
  return ids;
}

int64_t JoinDigits(int first, int second) {
  // 12 and 3 give 1230.
  const std::string digits = std::to_string(first) + std::to_string(second) + "0";
  int64_t number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return number;
}

bool IsPast(const std::string& date) {
  const auto time = TimeUtil::TryParseDateString(date);
  return time && *time < TimeUtil::GetServerTime();
}

bool IsPastOrNow(const std::string& date) {
  const auto time = TimeUtil::TryParseDateString(date);
  // Differs from IsPast only when both times are equal.
  return time && *time <= TimeUtil::GetServerTime();
}

}  // namespace tovrik

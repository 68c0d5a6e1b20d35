// The table of contests ends, but the contests don't: whoever hands it out or goes by it adds those that come
// later. So the server and the app's downloads must come to the same.
#pragma once

#include <boost/json.hpp>

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <string>

namespace tovrik {

// A month's contest comes again half a year later, with its theme, its pictures and its rules.
constexpr int CONTESTS_OF_A_ROUND = 6;

// "2027/08/31 23:59:59" becomes "2028/02/29 23:59:59": what ends with a month always does.
inline std::string ARoundLater(const std::string& date) {
  using namespace std::chrono;
  int year_number = 0;
  unsigned month_number = 0, day_number = 0;
  if (std::sscanf(date.c_str(), "%d/%u/%u", &year_number, &month_number, &day_number) != 3) return date;
  const year_month before = year(year_number) / month(month_number);
  const year_month after = before + months(CONTESTS_OF_A_ROUND);
  const day last = (after / std::chrono::last).day();
  const bool ends_month = day(day_number) == (before / std::chrono::last).day();
  const day then = ends_month ? last : std::min(day(day_number), last);
  char text[32];
  std::snprintf(text, sizeof text, "%04d/%02u/%02u", static_cast<int>(after.year()),
                static_cast<unsigned>(after.month()), static_cast<unsigned>(then));
  return text + date.substr(std::min<size_t>(date.size(), 10));
}

inline int YearOf(int64_t unix_time) {
  using namespace std::chrono;
  return static_cast<int>(year_month_day(floor<days>(sys_seconds(seconds(unix_time)))).year());
}

// Adds what is announced until the end of next year. A table that has no whole round ends with its last row.
inline void ContinueContests(boost::json::array& rows, int64_t unix_time) {
  if (rows.size() < CONTESTS_OF_A_ROUND) return;
  const std::string end = std::to_string(YearOf(unix_time) + 2);
  while (true) {
    boost::json::object next = rows[rows.size() - CONTESTS_OF_A_ROUND].as_object();
    for (auto& [column, value] : next)
      if (column.ends_with("_time")) value = ARoundLater(std::string(value.as_string()));
    if (next.at("yokoku_start_time").as_string() >= boost::json::string_view(end)) return;
    next.at("contest_id") = rows.back().at("contest_id").as_int64() + 1;
    next.at("sort") = rows.back().at("sort").as_int64() - 1;  // lists begin with the newest
    rows.push_back(std::move(next));
  }
}

}  // namespace tovrik

// A date with time of day.
#pragma once

#include "engine/data/Json.h"

#include <chrono>
#include <compare>
#include <string>
#include <string_view>

namespace tovrik {

// A wall time to the millisecond, on the device's clock; the server's dates are of class JapanTime. In JSON
// "2023-04-01T09:05:07".
class DateTime {
 public:
  using Duration = std::chrono::milliseconds;
  using Point = std::chrono::local_time<Duration>;

  DateTime() = default;  // 0001-01-01 00:00:00, the earliest
  explicit DateTime(Point point) : _point(point) {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

  int Year() const { return static_cast<int>(Date().year()); }
  int Month() const { return static_cast<int>(static_cast<unsigned>(Date().month())); }
  int Day() const { return static_cast<int>(static_cast<unsigned>(Date().day())); }
  int Hour() const { return static_cast<int>(TimeOfDay() / std::chrono::hours(1)); }
  int Minute() const { return static_cast<int>(TimeOfDay() / std::chrono::minutes(1) % 60); }
  int Second() const { return static_cast<int>(TimeOfDay() / std::chrono::seconds(1) % 60); }
  int Millisecond() const { return static_cast<int>(TimeOfDay().count() % 1000); }
  Duration TimeOfDay() const;
  std::chrono::year_month_day Date() const;

  // Letters as usual: yyyy MM dd HH mm ss fff, M d H m s for the short forms; 'text' in quotes stands as it
  // is.
  std::string Format(std::string_view pattern) const;
  std::string ToStamp() const { return Format("yyyy/MM/dd HH:mm:ss"); }
  // Exactly that pattern; throws std::invalid_argument.
  static DateTime Parse(std::string_view text, std::string_view pattern);
  // Any of the forms that servers and files use: slashes, dashes, with or without time, ISO 8601 (a zone is
  // passed over: the wall time counts). Throws std::invalid_argument.
  static DateTime Parse(std::string_view text);

  DateTime operator+(Duration duration) const { return DateTime(_point + duration); }
  DateTime operator-(Duration duration) const { return DateTime(_point - duration); }
  Duration operator-(const DateTime& other) const { return _point - other._point; }
  auto operator<=>(const DateTime&) const = default;

  // ---- No screen calls these ----
  Point GetPoint() const { return _point; }

 private:
  Point _point{std::chrono::local_days(std::chrono::year(1) / 1 / 1)};
};

}  // namespace tovrik

template <>
struct engine::JsonFormat<tovrik::DateTime> {
  static void Read(tovrik::DateTime& field, const boost::json::value& value, const JsonContext&);
  static void Write(JsonWriter& out, const tovrik::DateTime& value);
};

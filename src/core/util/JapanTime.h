// The server's dates.
#pragma once

#include "src/core/util/DateTime.h"

namespace tovrik {

// A wall time in Japan, as the server and the master tables have all their dates. It compares with its like
// alone, never with the device's time. In JSON "yyyy/MM/dd HH:mm:ss".
class JapanTime {
 public:
  JapanTime() = default;
  explicit JapanTime(const DateTime& wall_time) : _wall_time(wall_time) {}
  JapanTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0)
      : _wall_time(year, month, day, hour, minute, second) {}

  // For the server and for files; what the user sees is TimeUtil::ToDeviceTime.
  const DateTime& InJapan() const { return _wall_time; }

  JapanTime operator+(DateTime::Duration duration) const { return JapanTime(_wall_time + duration); }
  JapanTime operator-(DateTime::Duration duration) const { return JapanTime(_wall_time - duration); }
  DateTime::Duration operator-(const JapanTime& other) const { return _wall_time - other._wall_time; }
  auto operator<=>(const JapanTime&) const = default;

 private:
  DateTime _wall_time;
};

}  // namespace tovrik

template <>
struct engine::JsonFormat<tovrik::JapanTime> {
  static void Read(tovrik::JapanTime& field, const boost::json::value& value, const JsonContext& context) {
    tovrik::DateTime wall_time;
    JsonFormat<tovrik::DateTime>::Read(wall_time, value, context);
    field = tovrik::JapanTime(wall_time);
  }
  static void Write(JsonWriter& out, const tovrik::JapanTime& value) { out.Text(value.InJapan().ToStamp()); }
};

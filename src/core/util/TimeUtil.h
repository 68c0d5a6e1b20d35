// What time it is in the app, and dates as texts.
#pragma once

#include "src/core/util/JapanTime.h"

#include <optional>
#include <string>
#include <string_view>

namespace tovrik {

// The app's clock is the device's, corrected by what the latest reply of the server told. It is read in Japan
// to be compared with the server's dates, and where the device is for what the user sees. That reply's own
// time stands still until the next one.
class TimeUtil {
 public:
  static constexpr const char* JST_TIMEZONE = " +09:00";

  static void SetServerUnixTime(int64_t seconds);
  static void SetTimeOffset(int64_t seconds);
  static int64_t GetDeviceUnixTime();
  static DateTime GetNowDateTime();  // where the device is
  static JapanTime GetNowInJapan();  // the same moment
  static JapanTime GetServerTime();  // of the latest reply
  // What the app's clock showed when the device's stood there.
  static JapanTime JapanTimeOf(std::chrono::sys_time<DateTime::Duration> device_time);
  static JapanTime DateTimeFormUnixTime(int64_t seconds);
  static DateTime ToDeviceTime(const JapanTime& time);
  // What the device's zone is ahead of UTC now.
  static std::chrono::seconds GetTimeZoneInfo();

  // The server's dates: "yyyy/MM/dd HH:mm:ss" or the same with dashes, the hour also as one digit; an empty
  // text is the server's time. Throws std::invalid_argument.
  static JapanTime ParseDateString(std::string_view text);
  static JapanTime ParseDateString(std::string_view text, std::string_view format);
  // None and an error line for a text that is no date.
  static std::optional<JapanTime> TryParseDateString(std::string_view text);
  // A length, as "01:05".
  static std::string ToMinutesText(int seconds);
  // To the nearest one, halves to the even one.
  static int ToWholeSeconds(double seconds);

  inline static int64_t _serverUnixTime = 0;
  inline static int64_t _deviceUnixTime = 0;  // when the server's came
  inline static int64_t _timeOffset = 0;

  // ---- No screen calls these ----
  static std::string ToTimeStamp(int year, int month, int day, int hour, int minute, int second);
  // A date in Japan, as UTC. Throws std::invalid_argument.
  static DateTime ToDateTimeOffset(std::string_view timeStamp);
};

namespace Util {

// The first date in a text as "yyyyMMddHHmmss"; it may stand there in that form, with slashes or with dashes.
std::optional<std::string> TryGetDateString(std::string_view text);
// Adds "?t=" and the time, so that no old copy of the page is shown.
void SetTimestampToURL(std::string& address);

}  // namespace Util

}  // namespace tovrik

/*
 * Works out the time in Japan from the device's clock and the server's last known time, and
 * converts, parses and formats dates. SetServerUnixTime notes both clocks together; JapanTimeOf
 * then adds their difference to any device time. DateTimeFormUnixTime brings Japan's offset in,
 * and ToDeviceTime takes it out again for what the user sees.
 */
#include "src/core/util/TimeUtil.h"

#include "platform/DeviceClock.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"

#include <cmath>
#include <regex>

namespace tovrik {

namespace chr = std::chrono;
using platform::DeviceClock;

namespace {

// Times beyond the year 9999 are nonsense, and too large to calculate with.
int64_t Sane(int64_t seconds) {
  constexpr int64_t LIMIT = 253'402'300'799;
  return std::clamp(seconds, -LIMIT, LIMIT);
}

// One fixed offset will do, as Japan has no daylight saving time.
constexpr chr::hours JST_OFFSET(9);

}  // namespace

void TimeUtil::SetServerUnixTime(int64_t seconds) {
  _serverUnixTime = Sane(seconds);
  // Must be read together with the server's time: any delay between the two would shift all later
  // results by as much.
  _deviceUnixTime = GetDeviceUnixTime();
}

void TimeUtil::SetTimeOffset(int64_t seconds) {
  _timeOffset = Sane(seconds);
}

int64_t TimeUtil::GetDeviceUnixTime() {
  return chr::duration_cast<chr::seconds>(DeviceClock::Now().time_since_epoch()).count();
}

DateTime TimeUtil::GetNowDateTime() {
  return ToDeviceTime(GetNowInJapan());
}

JapanTime TimeUtil::GetNowInJapan() {
  return JapanTimeOf(DeviceClock::Now());
}

// Stands still between calls of SetServerUnixTime; GetNowInJapan is the one that runs on.
JapanTime TimeUtil::GetServerTime() {
  return DateTimeFormUnixTime(_serverUnixTime - _timeOffset);
}

JapanTime TimeUtil::JapanTimeOf(DeviceClock::TimePoint device_time) {
  // If the server said 1000 when the device said 940, 60 is added, and a device time of 950 gives
  // 1010. A device clock that is wrong by a constant amount thus cancels out.
  const chr::seconds behind(_serverUnixTime - _deviceUnixTime + _timeOffset);
  return DateTimeFormUnixTime(0) + device_time.time_since_epoch() + behind;
}

JapanTime TimeUtil::DateTimeFormUnixTime(int64_t seconds) {
  // The DateTime holds the wall time itself, not UTC: 0 gives 1970/01/01 09:00:00.
  return JapanTime(DateTime(DateTime::Point(chr::seconds(seconds) + JST_OFFSET)));
}

DateTime TimeUtil::ToDeviceTime(const JapanTime& time) {
  // Subtracting two Japan times drops the nine hours and leaves the time since 1970 in UTC. The
  // zone's offset is asked for that moment and not for now, so summer time counts by the date
  // shown. 12:00 in Japan is 03:00 UTC, and 04:00 on a device one hour ahead of UTC.
  const auto since_1970 = time - DateTimeFormUnixTime(0);
  return DateTime(DateTime::Point(since_1970 + DeviceClock::ZoneOffset(DeviceClock::TimePoint(since_1970))));
}

chr::seconds TimeUtil::GetTimeZoneInfo() {
  return DeviceClock::ZoneOffset();
}

JapanTime TimeUtil::ParseDateString(std::string_view text) {
  // No text means the server's last known time and is no error, in TryParseDateString too.
  if (text.empty()) return GetServerTime();
  const bool has_dashes = text.find('-') == 4;
  // "2024/01/02 3:04:05" has 18 characters, one fewer than with a two-digit hour.
  const bool has_short_hour = text.size() == 18;
  return ParseDateString(text, std::string(has_dashes ? "yyyy-MM-dd " : "yyyy/MM/dd ") +
                                   (has_short_hour ? "H:mm:ss" : "HH:mm:ss"));
}

JapanTime TimeUtil::ParseDateString(std::string_view text, std::string_view format) {
  return JapanTime(DateTime::Parse(text, format));
}

std::optional<JapanTime> TimeUtil::TryParseDateString(std::string_view text) {
  try {
    return ParseDateString(text);
  } catch (const std::invalid_argument& error) {
    VekDbg::LogError(error.what());
    return std::nullopt;
  }
}

std::string TimeUtil::ToTimeStamp(int year, int month, int day, int hour, int minute, int second) {
  using Util::Digits;
  return Digits(year, 4) + "/" + Digits(month, 2) + "/" + Digits(day, 2) + " " + Digits(hour, 2) + ":" +
         Digits(minute, 2) + ":" + Digits(second, 2);
}

std::string TimeUtil::ToMinutesText(int seconds) {
  // Minutes run on past the hour: 3725 seconds give "62:05".
  return Util::Digits(seconds / 60, 2) + ":" + Util::Digits(seconds % 60, 2);
}

int TimeUtil::ToWholeSeconds(double seconds) {
  // Rounds to the nearest, and by default halves to the even number: 2.5 gives 2 and 3.5 gives 4.
  // The cast alone would cut off.
  return static_cast<int>(std::nearbyint(seconds));
}

DateTime TimeUtil::ToDateTimeOffset(std::string_view timeStamp) {
  try {
    // The stamp is in Japan time, and the result is in UTC: 09:00 becomes 00:00 of the same day.
    return DateTime::Parse(timeStamp) - JST_OFFSET;
  } catch (const std::invalid_argument&) {
    throw std::invalid_argument("TimeUtil.ToDateTimeOffset() タイムスタンプの値が不正です " +
                                std::string(timeStamp) + JST_TIMEZONE);
  }
}

std::optional<std::string> Util::TryGetDateString(std::string_view text) {
  // The forms are tried in this order, and the first one found anywhere in the text wins. Only the
  // count of digits is checked, so a month of 13 passes.
  for (const char* form : {R"((\d{4})/(\d\d)/(\d\d) (\d\d):(\d\d):(\d\d))",
                           R"((\d{4})-(\d\d)-(\d\d) (\d\d):(\d\d):(\d\d))", R"((\d{14}))"}) {
    std::match_results<std::string_view::const_iterator> found;
    if (!std::regex_search(text.begin(), text.end(), found, std::regex(form))) continue;
    std::string digits;
    // Group 0 is the whole match. Joining the others gives 14 digits for each form: "2024/01/02
    // 03:04:05" becomes "20240102030405".
    for (size_t i = 1; i < found.size(); ++i) digits += found[i].str();
    return digits;
  }
  return std::nullopt;
}

void Util::SetTimestampToURL(std::string& address) {
  const std::string stamp = "?t=" + TimeUtil::GetNowDateTime().Format("yyyyMMddHHmmss");
  const size_t fragment = address.find('#');
  if (fragment == address.npos) {
    address += stamp;
    return;
  }
  // Cuts off a second "#" and what follows: "a#b#c" becomes "a#b". Without one, find gives npos
  // and min keeps the full length.
  address.resize(std::min(address.find('#', fragment + 1), address.size()));
  // The stamp goes before the "#", since what follows that isn't sent to a server.
  address.insert(fragment, stamp);
}

}  // namespace tovrik

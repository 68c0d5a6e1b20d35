/*
 * Checks the clock that follows the server, and the reading, finding and writing of dates. The
 * device's clock is set to a fixed moment, so each expected time can be worked out by hand. Three
 * zones meet here: the device is two hours ahead of UTC, the server's dates are in Japan's time,
 * nine hours ahead, and some results are in UTC.
 */
#include "src/core/util/TimeUtil.h"

#include "platform/DeviceClock.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using std::chrono::seconds;

class TimeUtilTest : public testing::Test {
 protected:
  // A device two hours ahead of UTC, 10 seconds late.
  TimeUtilTest() { SetDevice(1'699'999'990); }
  // The clock belongs to the whole process, so it is given back after each test.
  ~TimeUtilTest() override { platform::DeviceClock::Set({}); }
  static void SetDevice(int64_t unix_time) {
    platform::DeviceClock::Set(platform::DeviceClock::TimePoint(seconds(unix_time)), seconds(7200));
  }
};

TEST_F(TimeUtilTest, FollowsTheServerFromReplyToReply) {
  // Before the first reply the server's time is zero, which is nine in the morning in Japan. This
  // needs a process in which no reply has come yet.
  EXPECT_EQ(TimeUtil::GetServerTime(), JapanTime(1970, 1, 1, 9));
  EXPECT_EQ(TimeUtil::GetNowDateTime(), DateTime(2023, 11, 15, 0, 13, 10));  // the device's own

  TimeUtil::SetServerUnixTime(1'700'000'000);
  SetDevice(1'699'999'990 + 60);
  // The reply showed the device to be 10 seconds late, and this is added from then on: 00:14:10 on
  // the device gives 00:14:20.
  EXPECT_EQ(TimeUtil::GetNowDateTime(), DateTime(2023, 11, 15, 0, 14, 20));
  EXPECT_EQ(TimeUtil::GetServerTime(), JapanTime(2023, 11, 15, 7, 13, 20));  // stands still

  TimeUtil::SetTimeOffset(3600);
  EXPECT_EQ(TimeUtil::GetNowDateTime(), DateTime(2023, 11, 15, 1, 14, 20));
  // The offset works in opposite directions: it puts the current time an hour forward and the
  // server's time an hour back.
  EXPECT_EQ(TimeUtil::GetServerTime(), JapanTime(2023, 11, 15, 6, 13, 20));

  // The extremes mustn't overflow. The results aren't looked at, the calls just have to return.
  TimeUtil::SetServerUnixTime(std::numeric_limits<int64_t>::max());
  TimeUtil::SetTimeOffset(std::numeric_limits<int64_t>::min());
  TimeUtil::GetNowDateTime();
  TimeUtil::GetServerTime();
}

TEST_F(TimeUtilTest, ReadsTheServersDates) {
  const JapanTime date(2023, 4, 1, 9, 5, 7);
  for (const char* text :
       {"2023/04/01 09:05:07", "2023/04/01 9:05:07", "2023-04-01 09:05:07", "2023-04-01 9:05:07"})
    EXPECT_EQ(TimeUtil::ParseDateString(text), date) << text;
  // An empty text stands for the server's time, while a text in no known form throws. Slashes and
  // dashes can't be mixed.
  EXPECT_EQ(TimeUtil::ParseDateString(""), TimeUtil::GetServerTime());
  for (const char* text : {"2023/04/01", "2023/04-01 09:05:07", "soon"})
    EXPECT_THROW(TimeUtil::ParseDateString(text), std::invalid_argument) << text;
  EXPECT_EQ(TimeUtil::ParseDateString("20230401090507", "yyyyMMddHHmmss"), date);
  EXPECT_EQ(TimeUtil::ToTimeStamp(2023, 4, 1, 9, 5, 7), "2023/04/01 09:05:07");

  EXPECT_EQ(TimeUtil::ToDateTimeOffset("2023-04-01 09:05:07"), DateTime(2023, 4, 1, 0, 5, 7));
  // The text is in Japan's time and the result in UTC, so eight in the morning falls on the day
  // before, at 23:00.
  EXPECT_EQ(TimeUtil::ToDateTimeOffset("2023/04/01 08:00:00"), DateTime(2023, 3, 31, 23));
  EXPECT_THROW(TimeUtil::ToDateTimeOffset("soon"), std::invalid_argument);
}

TEST_F(TimeUtilTest, FindsDatesInTexts) {
  const std::string found = "20230401090507";
  EXPECT_EQ(Util::TryGetDateString("x 2023-04-01 09:05:07 y"), found);
  // The date with slashes is taken here although another one stands before it.
  EXPECT_EQ(Util::TryGetDateString("2022-01-01 00:00:00 2023/04/01 09:05:07"), found);
  EXPECT_EQ(Util::TryGetDateString("id 20230401090507"), found);
  EXPECT_EQ(Util::TryGetDateString("2023/4/1"), std::nullopt);
}

TEST_F(TimeUtilTest, StampsAddresses) {
  // The stamp goes before the fragment, where it still belongs to the query. Anything from a
  // second # on is dropped. The time is the device's own.
  for (const auto& [address, stamped] : {std::pair("page.html", "page.html?t=20231115001310"),
                                         {"page.html#top", "page.html?t=20231115001310#top"},
                                         {"page.html#top#more", "page.html?t=20231115001310#top"}}) {
    std::string changed = address;
    Util::SetTimestampToURL(changed);
    EXPECT_EQ(changed, stamped);
  }
}

}  // namespace
}  // namespace tovrik

// What dates of the server decide is the same wherever the device is.
#include "platform/DeviceClock.h"
#include "src/content/MissionTables.h"
#include "src/net/IPassMgr.h"
#include "src/social/TrendDataUtil.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using namespace std::chrono_literals;

// The server's dates are kept in Japan's time, and the device clock is put one second before and
// one after the limit in three zones. Each answer must follow the instant alone.
TEST(Zones, ServersDatesComeEverywhereAtOnce) {
  const JapanTime end(2025, 6, 18, 12);
  IPass pass;
  pass.limit_date = end;
  // Nine hours before noon is 03:00, ahead of the day's start at four, so this use belongs to the
  // day before.
  pass.last_use_date = end - 9h;
  AppSNS::TrendDataUtil::SetTrendData({}, end);
  MMissionModel mission;
  mission.start_time = "2025/06/01 00:00:00";
  mission.end_time = end.InJapan().ToStamp();
  MMissionModelMgr missions;
  missions.SetRows({mission});

  for (const auto& [city, ahead] : {std::pair("Tokyo", 9h), {"Berlin", 2h}, {"Los Angeles", -7h}})
    for (const auto& [passed, is_on] : {std::pair(-1s, true), {1s, false}}) {
      SCOPED_TRACE(std::string(city) + (is_on ? " before" : " after"));
      // The reading of Japan's clock is nine hours ahead of UTC: 12:00 there is 03:00.
      const auto since_1970 = (end + passed).InJapan().GetPoint().time_since_epoch() - 9h;
      platform::DeviceClock::Set(platform::DeviceClock::TimePoint(since_1970), ahead);
      EXPECT_EQ(pass.IsValid(), is_on);
      EXPECT_EQ(pass.IsAvailable(), is_on) << "the game's day began at four in Japan";
      EXPECT_EQ(pass.GetLimitText().empty(), !is_on);
      EXPECT_EQ(AppSNS::TrendDataUtil::IsRequestTrendData(), !is_on);
      EXPECT_EQ(missions.GetActiveMissionAll().size(), is_on ? 1u : 0u);
      // Los Angeles gets 12 - 9 - 7 = -4, and 24 more give 20:00 on the day before.
      EXPECT_EQ(TimeUtil::ToDeviceTime(end).Hour(), 12 - 9 + ahead.count() + (ahead < -3h ? 24 : 0));
    }
  platform::DeviceClock::Set({});
}

}  // namespace
}  // namespace tovrik

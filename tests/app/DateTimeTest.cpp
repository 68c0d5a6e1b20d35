/*
 * Checks that dates are written in given patterns, read from several forms and refused when they
 * don't exist.
 */
#include "src/core/util/JapanTime.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

TEST(DateTime, ReadsAndWritesItsForms) {
  const DateTime date(2023, 4, 1, 9, 5, 7);
  EXPECT_EQ(date.ToStamp(), "2023/04/01 09:05:07");
  EXPECT_EQ(date.Format("yy M/d H 'Uhr' fff"), "23 4/1 9 Uhr 000");
  // April has 30 days, so this lands on 1 May at the same time.
  EXPECT_EQ((date + std::chrono::hours(24 * 30)).Format("yyyyMMddHHmmss"), "20230501090507");
  for (const char* text :
       {"2023/04/01 09:05:07", "2023-04-01 9:05:07", "2023-04-01T09:05:07", "2023-04-01T09:05:07.000+09:00"})
    EXPECT_EQ(DateTime::Parse(text), date) << text;
  EXPECT_EQ(DateTime::Parse("2023/4/1"), DateTime(2023, 4, 1));
  // 30 February is refused and not carried over into March.
  for (const char* text : {"", "2023/13/01", "2023/02/30 00:00:00", "yesterday", "2023/04/01 25:00:00"})
    EXPECT_THROW(DateTime::Parse(text), std::invalid_argument) << text;
  // A given pattern is strict: HH wants two digits, though the free form above takes "9".
  EXPECT_THROW(DateTime::Parse("2023/04/01 9:05:07", "yyyy/MM/dd HH:mm:ss"), std::invalid_argument);
  EXPECT_EQ(engine::ToJson(JapanTime(date)), "\"2023/04/01 09:05:07\"");
  EXPECT_EQ(engine::ToJson(date), "\"2023-04-01T09:05:07\"");
}

}  // namespace
}  // namespace tovrik

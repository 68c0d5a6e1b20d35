#include "tests/app/FreshDevice.h"
#include "tests/app/Storm.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// Each takes its share of the wrong answers, so that they run side by side.
class StormTest : public testing::TestWithParam<size_t> {
 protected:
  static constexpr size_t SHARES = 5;
};

// tools/Storm.cpp tries each request on its own.
TEST_P(StormTest, EndsAtHome) {
  Storm storm(std::filesystem::temp_directory_path() / ("storm" + std::to_string(::getpid())));
  const std::vector<Storm::WrongAnswer>& answers = Storm::WrongAnswers();
  for (size_t i = GetParam(); i < answers.size(); i += SHARES)
    EXPECT_EQ(storm.MeetWrongAnswers(answers[i]), "") << answers[i].name;
}

INSTANTIATE_TEST_SUITE_P(Share, StormTest, testing::Range<size_t>(0, 5));

}  // namespace
}  // namespace tovrik

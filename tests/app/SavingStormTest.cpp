#include "tests/app/SavingStorm.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace tovrik {
namespace {

TEST(SavingStormTest, LosesNothing) {
  SavingStorm storm(std::filesystem::temp_directory_path() / ("saving" + std::to_string(::getpid())), 1);
  EXPECT_EQ(storm.Run(15), "");
}

}  // namespace
}  // namespace tovrik

/*
 * Runs the storm in a temporary folder named by process id, so that parallel processes get
 * different paths.
 */
#include "tests/app/EconomyStorm.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace tovrik {
namespace {

TEST(EconomyStormTest, GivesEverythingOnce) {
  EconomyStorm storm(std::filesystem::temp_directory_path() / ("economy" + std::to_string(::getpid())), 1);
  EXPECT_EQ(storm.Run(4, 40), "");
}

}  // namespace
}  // namespace tovrik

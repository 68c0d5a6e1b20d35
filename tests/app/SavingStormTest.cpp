/*
 * Runs the storm in three settings, each with seed 1 and 15 kills, and expects an empty report.
 */
#include "tests/app/SavingStorm.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace tovrik {
namespace {

std::string Storm(SavingStorm::Forgets forgets,
                  SavingStorm::Unsaved unsaved = SavingStorm::Unsaved::Nothing) {
  // The process id keeps test processes that run side by side out of each other's folder, which
  // the storm deletes.
  const std::string name = "saving" + std::to_string(::getpid());
  return SavingStorm(std::filesystem::temp_directory_path() / name, 1, forgets, unsaved).Run(15);
}

TEST(SavingStormTest, LosesNothing) {
  EXPECT_EQ(Storm(SavingStorm::Forgets::Nothing), "");
}

TEST(SavingStormTest, LosesNothingThatTheServerForgets) {
  EXPECT_EQ(Storm(SavingStorm::Forgets::TheLast), "");
}

TEST(SavingStormTest, LosesNothingToWorkThatWasCutOff) {
  EXPECT_EQ(Storm(SavingStorm::Forgets::Nothing, SavingStorm::Unsaved::Dioramas), "");
}

}  // namespace
}  // namespace tovrik

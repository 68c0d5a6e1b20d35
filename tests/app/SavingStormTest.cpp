#include "tests/app/SavingStorm.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace tovrik {
namespace {

std::string Storm(SavingStorm::Forgets forgets) {
  const std::string name = "saving" + std::to_string(::getpid());
  return SavingStorm(std::filesystem::temp_directory_path() / name, 1, forgets).Run(15);
}

TEST(SavingStormTest, LosesNothing) {
  EXPECT_EQ(Storm(SavingStorm::Forgets::Nothing), "");
}

TEST(SavingStormTest, LosesNothingThatTheServerForgets) {
  EXPECT_EQ(Storm(SavingStorm::Forgets::TheLast), "");
}

}  // namespace
}  // namespace tovrik

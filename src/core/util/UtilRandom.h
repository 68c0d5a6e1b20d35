// Chance for looks, names and numbers that nobody has to be unable to guess.
#pragma once

#include <random>

namespace tovrik::Util {

// Either end may come.
inline int DrawNumber(int least, int most) {
  static std::mt19937 random{std::random_device{}()};
  return std::uniform_int_distribution(least, most)(random);
}

}  // namespace tovrik::Util

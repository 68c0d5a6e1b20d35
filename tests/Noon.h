// Each test process starts at noon of the same Wednesday in Japan, so that no test meets the end of a day, of
// a month or of the game's day.
#pragma once

#include <chrono>

// How far that is ahead of the machine's clock.
inline std::chrono::seconds UntilNoon() {
  using namespace std::chrono;
  return sys_days(2025y / June / 18) + 3h - floor<seconds>(system_clock::now());
}

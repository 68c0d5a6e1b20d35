// Keeps frames short while many things are built.
#pragma once

#include "engine/core/Engine.h"

#include <chrono>

namespace tovrik {

// Each frame has some time for it:
//   co_await Until{[] { return BuildingTime::IsLeft(); }};
//   const BuildingTime building;  // until it goes
class BuildingTime {
 public:
  static bool IsLeft() { return _frame != engine::Time::Frame() || _spent < MOST; }

  BuildingTime() = default;
  ~BuildingTime() {
    if (_frame != engine::Time::Frame()) _spent = {};
    _frame = engine::Time::Frame();
    _spent += Clock::now() - _start;
  }
  BuildingTime(const BuildingTime&) = delete;
  BuildingTime& operator=(const BuildingTime&) = delete;

 private:
  using Clock = std::chrono::steady_clock;
  static constexpr std::chrono::milliseconds MOST{8};

  inline static int64_t _frame = -1;
  inline static Clock::duration _spent{};
  const Clock::time_point _start = Clock::now();
};

}  // namespace tovrik

// Which build this is, for developers.
#pragma once

namespace tovrik {

struct BuildNumber {
  static constexpr int Number = 9;
};

struct SaveTimeStamp {
  static constexpr const char* TIME_STAMP = "2023-10-27 13:35:10";
};

}  // namespace tovrik

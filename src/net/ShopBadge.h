// When the server changed each tab of the shop.
#pragma once

#include "src/core/util/JapanTime.h"

#include <map>
#include <string>

namespace tovrik {

struct ShopBadge {
  // From an object of decimal keys and dates. What is neither is passed over.
  static std::map<int, JapanTime> ReadTimes(const std::string& text);

  void SetData(const std::string& text) { badge_times = ReadTimes(text); }
  std::map<int, JapanTime> badge_times;
};

}  // namespace tovrik

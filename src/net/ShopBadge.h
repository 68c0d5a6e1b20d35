// When the server changed each tab of the shop.
#pragma once

#include "src/core/util/DateTime.h"

#include <map>
#include <string>

namespace tovrik {

struct ShopBadge {
  // From an object of decimal keys and dates. What is neither is passed over.
  static std::map<int, DateTime> ReadTimes(const std::string& text);

  void SetData(const std::string& text) { badge_times = ReadTimes(text); }
  std::map<int, DateTime> badge_times;
};

}  // namespace tovrik

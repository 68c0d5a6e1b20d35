// When the server changed each tab of the shop.
#pragma once

#include "src/core/util/DateTime.h"

#include <map>
#include <string>

namespace tovrik {

struct ShopBadge {
  // An object of decimal keys and dates; throws for anything else.
  void SetData(const std::string& text);
  std::map<int, DateTime> badge_times;
};

}  // namespace tovrik

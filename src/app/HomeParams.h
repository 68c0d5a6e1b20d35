// What the home page is told; the footer's menu leads there.
#pragma once

#include "src/core/ParamsStr.h"

namespace tovrik {

struct HomeParams {
  std::optional<int> DEFUALT_MODE1;  // a tab, by its number (HomeMode)
  std::optional<int> DEFUALT_MODE2;  // on that of the contests, one of them
  std::optional<int> SHOW_USER;
  std::optional<int> SHOW_PROFILE;  // the own one, unless it's -1
  std::optional<int> PRESENT_BOX;   // 1 opens it
  BOOST_DESCRIBE_CLASS(HomeParams, (), (DEFUALT_MODE1, DEFUALT_MODE2, SHOW_USER, SHOW_PROFILE, PRESENT_BOX),
                       (), ())
};

}  // namespace tovrik

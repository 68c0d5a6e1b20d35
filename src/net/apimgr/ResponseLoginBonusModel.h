// A login bonus that is due.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace tovrik {

struct ResponseLoginBonusModel {
  int login_bonus_id = 0;
  std::string end_date;
  int reward_index = 0;
  BOOST_DESCRIBE_CLASS(ResponseLoginBonusModel, (), (login_bonus_id, end_date, reward_index), (), ())
};

}  // namespace tovrik

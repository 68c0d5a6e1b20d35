// What users get for logging in.
#pragma once

#include "server/game/Call.h"

namespace server {

// Gives what is due today, and tells which campaigns to show. Until the tutorial is over there is none.
json::array GiveLoginBonus(Call& call);

}  // namespace server

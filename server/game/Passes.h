// Passes, which bring something each day.
#pragma once

#include "server/game/Call.h"

namespace server {

// A pass that was got: it lasts so many times longer, and brings what today is due.
void ProlongPass(Call& call, int64_t pass_id, int64_t count);
// Gives what the user's passes bring today, once.
void UsePasses(Call& call);
json::array Passes(const Call& call);

}  // namespace server

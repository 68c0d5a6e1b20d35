// The present box.
#pragma once

#include "server/game/Call.h"

namespace server {

// How many presents wait that the user can take.
int64_t CountPresents(const Call& call);

}  // namespace server

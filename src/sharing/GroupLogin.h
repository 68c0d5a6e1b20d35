// The user's account at the maker's group.
#pragma once

#include "src/core/Basics.h"

namespace tovrik {

// Lets the user log in there with the browser. Gives a code by which the game server knows the account, once;
// empty when the user has given up.
TaskOf<std::string> LogInToGroup();

}  // namespace tovrik

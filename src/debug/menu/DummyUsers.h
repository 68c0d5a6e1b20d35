// Makes new users on the game server, from a device that has one already.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// With names such as "DC_001234". Gives their ids. `act_as_each` runs while each of them is logged in.
// Afterwards the device's own user is logged in again; until then nobody can touch anything. What fails leads
// to the title, where the device has its own user back.
TaskOf<std::vector<int>> DebugCreateUser(int count, std::function<Task()> act_as_each = nullptr);

}  // namespace tovrik

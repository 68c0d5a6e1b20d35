// Accounts that move to another device.
#pragma once

#include "server/game/Call.h"

namespace server {

// From the first login of the device that takes an account over, the old device no longer fits.
void EndHandOver(Call& call);
// Earlier versions kept passwords as hashes that are quick to try.
void SlowDownHashes(Database& database);

}  // namespace server

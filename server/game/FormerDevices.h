// Devices that don't have their account any more.
#pragma once

#include "server/game/Call.h"

namespace server {

// Whether the call comes from the device with that identity; the app sends a hash of it once it has an
// account.
bool IsDevice(const Call& call, const std::string& unique_str);
// From now on the user's device is a former one, or the one that was about to take the account over.
void LeaveDevice(Call& call, int64_t user_id, const char* table);
// For a call whose device nobody has. Its user has to know whether the account lives on elsewhere, or isn't
// here: it was deleted, or this server's files are new, or older than the account.
Refusal UnknownDevice(const Call& call);

}  // namespace server

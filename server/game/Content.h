// Exhibition rooms, for other subjects.
#pragma once

#include "server/game/Call.h"

namespace server {

// All galleries of a user, as records for the app.
json::array Galleries(const Call& call, int64_t user_id);
// Into the user's first slot, open to visitors; pictures are records as the app sends them, with their bytes.
void PublishRoom(Call& call, const std::string& document, const json::array& pictures);

}  // namespace server

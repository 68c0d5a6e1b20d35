// How far users are in the tutorials.
#pragma once

#include "server/game/Call.h"

namespace server {

// Where the user's tutorials go on, as the app is told.
json::object TutorialState(const Call& call);

}  // namespace server

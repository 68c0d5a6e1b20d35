// Takes an account over from another device.
#pragma once

#include "src/core/Basics.h"

namespace tovrik {

// Shows its screens on the download page, after the first connection and before the login. True when an
// account was taken over: its user file is saved then. False when the user has gone back; nothing has
// changed.
TaskOf<bool> AccountTransfer();
// After each login: the icon of an account that was taken over comes in place of the former user's.
Task FinishAccountTransfer();

}  // namespace tovrik

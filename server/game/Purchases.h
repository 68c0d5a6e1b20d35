// What is paid with money.
#pragma once

#include "server/game/Call.h"

namespace server {

// What the user has paid this month and may pay, and what he still has to pay for.
json::object PaymentState(const Call& call);

}  // namespace server

// What the game server can be asked.
#pragma once

#include <map>
#include <string>

#include "server/game/Call.h"

namespace server {

enum class Access {
  ANYONE,   // needs no user
  DEVICE,   // a registered device, logged in or not
  SESSION,  // a user who is logged in
};

struct Endpoint {
  json::object (*handler)(Call& call);
  Access access = Access::SESSION;
  // Unpacks what the body holds before the call has its turn.
  void (*unpack)(json::value& body) = nullptr;
};
using Endpoints = std::map<std::string, Endpoint>;

// One function a subject, each in a file of its own.
Endpoints AccountEndpoints();
Endpoints ContentEndpoints();
Endpoints ContestEndpoints();
Endpoints DebugEndpoints();
Endpoints ExchangeEndpoints();
Endpoints FeedEndpoints();
Endpoints HomeEndpoints();
Endpoints ItemEndpoints();
Endpoints LoginBonusEndpoints();
Endpoints LotraEndpoints();
Endpoints MissionEndpoints();
Endpoints PostEndpoints();
Endpoints PresentEndpoints();
Endpoints PurchaseEndpoints();
Endpoints RelationEndpoints();
Endpoints ShopEndpoints();
Endpoints SocialEndpoints();
Endpoints TransferEndpoints();
Endpoints TutorialEndpoints();
// All but those for developers.
Endpoints AllEndpoints();

}  // namespace server

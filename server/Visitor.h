// Who asks, and from where.
#pragma once

#include <string>

#include "server/Http.h"
#include "server/Settings.h"

namespace server {

bool IsThisMachine(const std::string& address);
// Whether a web page of somebody else asks through the user's browser. It can do so by this server's address,
// and by a name of its own that it has pointed here.
bool IsForeign(const Request& request, const Settings& settings);
// Tells those who try passwords apart: users of this machine, who share its addresses, by their numbers
// there.
std::string VisitorOf(const Request& request);

}  // namespace server

// Ends connections from outside the HTTP library, which can't do it.
#pragma once

namespace server {

// Breaks this process's connections at a local port: all, or the one to a remote port.
void BreakConnections(int local_port, int remote_port = 0);

}  // namespace server

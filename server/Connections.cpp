/*
 * Goes through the process's open descriptors, as Linux lists them under /proc, and shuts down the
 * connected sockets whose ports match.
 */
#include "server/Connections.h"

#include <arpa/inet.h>
#include <sys/socket.h>

#include <cstdlib>
#include <filesystem>

namespace server {

namespace {

int PortOf(const sockaddr_storage& address) {
  if (address.ss_family == AF_INET) return ntohs(reinterpret_cast<const sockaddr_in&>(address).sin_port);
  if (address.ss_family == AF_INET6) return ntohs(reinterpret_cast<const sockaddr_in6&>(address).sin6_port);
  // Sockets of other families, such as Unix ones, have no port.
  return 0;
}

}  // namespace

void BreakConnections(int local_port, int remote_port) {
  for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
    const int socket = std::atoi(entry.path().filename().c_str());
    sockaddr_storage local = {}, remote = {};
    socklen_t local_size = sizeof local, remote_size = sizeof remote;
    // Files, and sockets that only listen, have no remote side.
    if (getsockname(socket, reinterpret_cast<sockaddr*>(&local), &local_size) != 0 ||
        getpeername(socket, reinterpret_cast<sockaddr*>(&remote), &remote_size) != 0)
      continue;
    // The descriptor is shut down but not closed: its owner still holds the number, which could
    // otherwise be given to another file and then be closed by mistake.
    if (PortOf(local) == local_port && (remote_port == 0 || PortOf(remote) == remote_port))
      shutdown(socket, SHUT_RDWR);
  }
}

}  // namespace server

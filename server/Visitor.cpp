/*
 * Judges a request by its headers and by the connection it came over. IsForeign compares the Host
 * and Origin headers with the names this server goes by. VisitorOf takes a remote sender's address
 * as it is, but looks a local one up in the kernel's list of connections to learn which user owns
 * the other end.
 */
#include "server/Visitor.h"

#include <array>
#include <boost/asio/ip/address.hpp>
#include <boost/url/parse.hpp>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>

namespace server {

namespace {

namespace ip = boost::asio::ip;

// An end of a connection as the kernel lists it.
template <size_t SIZE>
std::string ListedEnd(const std::array<unsigned char, SIZE>& address, int port) {
  std::string text;
  char digits[16];
  for (size_t i = 0; i < SIZE; i += 4) {
    unsigned word = 0;
    std::memcpy(&word, address.data() + i, 4);
    std::snprintf(digits, sizeof digits, "%08X", word);
    text += digits;
  }
  std::snprintf(digits, sizeof digits, ":%04X", port);
  return text + digits;
}

}  // namespace

bool IsThisMachine(const std::string& address) {
  return address == "::1" || address.starts_with("127.") || address.starts_with("::ffff:127.");
}

bool IsForeign(const Request& request, const Settings& settings) {
  const std::string host = request.Header("host"), origin = request.Header("origin");
  const auto asked = boost::urls::parse_authority(host);
  if (!asked) return true;
  const auto own = boost::urls::parse_uri(settings.address);
  const std::string name = asked->host();
  // Nobody can point a plain address elsewhere, and programs needn't name any.
  const bool is_plain = name.empty() || asked->host_type() != boost::urls::host_type::name;
  const bool is_own = name == "localhost" || name == settings.host || (own && name == own->host());
  if (!is_plain && !is_own) return true;
  return !origin.empty() && origin != "http://" + host && origin != "https://" + host &&
         !(settings.address + "/").starts_with(origin + "/");
}

std::string VisitorOf(const Request& request) {
  if (!IsThisMachine(request.sender)) return request.sender;
  ip::address address = ip::make_address(request.sender);
  if (address.is_v6() && address.to_v6().is_v4_mapped())
    address = ip::make_address_v4(ip::v4_mapped, address.to_v6());
  const std::string wanted = address.is_v4() ? ListedEnd(address.to_v4().to_bytes(), request.sender_port)
                                             : ListedEnd(address.to_v6().to_bytes(), request.sender_port);
  std::ifstream connections(address.is_v4() ? "/proc/net/tcp" : "/proc/net/tcp6");
  for (std::string line; std::getline(connections, line);) {
    std::istringstream columns(line);
    std::string number, local, remote, state, queues, timer, retries, user;
    columns >> number >> local >> remote >> state >> queues >> timer >> retries >> user;
    const bool is_open = state == "01";  // else it's nobody's any more
    // From the same end, somebody else may be connected to another port.
    const bool is_here = std::strtol(remote.c_str() + remote.find(':') + 1, nullptr, 16) == request.port;
    // The sender's end is the local one in the client's own row; the server's row has the two
    // swapped.
    if (local == wanted && is_here && is_open) return "user " + user;
  }
  // Without a matching row, local senders share one name.
  return "this machine";
}

}  // namespace server

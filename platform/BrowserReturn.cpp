/*
 * Listens on a loopback port for the browser's request and turns the query in its first line into
 * a map of names and values. The constructor opens the port; Take, polled by the caller, accepts
 * connections, gathers their bytes, answers what is complete and closes it. The sockets don't
 * block, so a request that arrives in pieces waits in _connections between polls.
 */
#include "platform/BrowserReturn.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <sstream>
#include <system_error>

namespace platform {

namespace {

constexpr size_t LARGEST_REQUEST = 64 << 10;

// The length comes from curl and not from a terminator, so a %00 inside the text doesn't cut the
// result short.
std::string Unescaped(const std::string& text) {
  int length = 0;
  char* const plain = curl_easy_unescape(nullptr, text.c_str(), static_cast<int>(text.size()), &length);
  std::string result(plain, static_cast<size_t>(length));
  curl_free(plain);
  return result;
}

// From "GET /?code=1&state=2 HTTP/1.1"; none for other requests, as for the page's icon.
std::optional<std::map<std::string, std::string>> ReadReturn(const std::string& request) {
  constexpr std::string_view START = "GET /?";
  if (!request.starts_with(START)) return std::nullopt;
  std::istringstream parts(request.substr(START.size(), request.find(' ', START.size()) - START.size()));
  std::map<std::string, std::string> values;
  for (std::string part; std::getline(parts, part, '&');) {
    // Splitting comes before unescaping, so an escaped %26 or %3D stays part of its value. For
    // "flag", which has no sign, both positions are clamped to 4 and the value is empty. Of equal
    // names the last one wins.
    const size_t sign = std::min(part.find('='), part.size());
    values[Unescaped(part.substr(0, sign))] = Unescaped(part.substr(std::min(sign + 1, part.size())));
  }
  return values;
}

}  // namespace

BrowserReturn::BrowserReturn(std::string farewell_html) : _farewell_html(std::move(farewell_html)) {
  _listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  sockaddr_in place{};  // a free port
  place.sin_family = AF_INET;
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof place;
  auto* const address = reinterpret_cast<sockaddr*>(&place);
  // Port 0 lets the system choose; getsockname then writes the chosen port into place, from which
  // the address is built.
  if (_listener < 0 || bind(_listener, address, size) != 0 || listen(_listener, 8) != 0 ||
      getsockname(_listener, address, &size) != 0) {
    // Kept before close, which may change errno. The destructor doesn't run when a constructor
    // throws, so the socket has to be closed here.
    const int error = errno;
    if (_listener >= 0) close(_listener);
    throw std::system_error(error, std::generic_category(), "no address for the browser's return");
  }
  _address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/";
}

BrowserReturn::~BrowserReturn() {
  for (const Connection& connection : _connections) close(connection.socket);
  close(_listener);
}

std::optional<std::map<std::string, std::string>> BrowserReturn::Take() {
  for (int guest; (guest = accept4(_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
    _connections.push_back({guest, ""});

  std::optional<std::map<std::string, std::string>> values;
  std::erase_if(_connections, [&](Connection& connection) {
    if (values) return false;  // the next time
    char bytes[4096];
    ssize_t count = 0;
    // The size is checked after recv, so at 65536 bytes the loop ends with count above 0. Without
    // a full header such a request then counts as no longer open and is closed unanswered.
    while ((count = recv(connection.socket, bytes, sizeof bytes, 0)) > 0 &&
           connection.received.size() < LARGEST_REQUEST)
      connection.received.append(bytes, static_cast<size_t>(count));
    const bool is_complete = connection.received.find("\r\n\r\n") != std::string::npos;
    const bool is_open = count < 0 && (errno == EAGAIN || errno == EINTR);
    if (!is_complete && is_open) return false;
    if (is_complete) {
      const auto told = ReadReturn(connection.received);
      Answer(connection, told.has_value());
      if (told) values = told;
    }
    close(connection.socket);
    return true;
  });
  return values;
}

void BrowserReturn::Answer(const Connection& connection, bool is_return) const {
  const std::string& page = is_return ? _farewell_html : "";
  const std::string reply =
      std::string(is_return ? "HTTP/1.1 200 OK" : "HTTP/1.1 404 Not Found") +
      "\r\nContent-Type: text/html; charset=utf-8\r\nConnection: close\r\nContent-Length: " +
      std::to_string(page.size()) + "\r\n\r\n" + page;
  // A new connection takes a short page at once; a browser that has gone needs none.
  [[maybe_unused]] const ssize_t sent = send(connection.socket, reply.data(), reply.size(), MSG_NOSIGNAL);
}

}  // namespace platform

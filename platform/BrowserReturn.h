// How the browser leads back to the app.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// An address on this machine, to which a web page sends the user when it is done: what an address scheme of
// its own is to an app on a phone. It is there as long as the object.
class BrowserReturn {
 public:
  // The page that the browser shows in the end. Throws std::system_error when there can be no address.
  explicit BrowserReturn(std::string farewell_html);
  ~BrowserReturn();
  BrowserReturn(const BrowserReturn&) = delete;
  BrowserReturn& operator=(const BrowserReturn&) = delete;

  const std::string& Address() const { return _address; }  // "http://127.0.0.1:1234/"
  // What the page says in the address, name by name; each return is told once. To be asked each frame.
  std::optional<std::map<std::string, std::string>> Take();

 private:
  struct Connection {
    int socket;
    std::string received;
  };
  void Answer(const Connection& connection, bool is_return) const;

  std::string _farewell_html;
  std::string _address;
  int _listener = -1;
  std::vector<Connection> _connections;  // whose request isn't complete
};

}  // namespace platform

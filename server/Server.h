// All servers of one machine on one port:
//   /api/...            the game server, and its contact form
//   /switch_server/...  tells the app the addresses of the others
//   /pages/...          help, terms, laws
//   /data/...           the content folder
//   /media/...          what users sent
//   /control/...        faults, counts and settings, for tests; only from this machine
#pragma once

#include <memory>
#include <thread>
#include <vector>

#include "server/Faults.h"
#include "server/Settings.h"
#include "server/game/Game.h"

namespace server {

class Server {
 public:
  // Listens from here on; throws when a port is taken.
  explicit Server(const Settings& settings);
  ~Server();
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  int Port() const { return _port; }
  int TlsPort() const { return _tls_port; }
  std::string Address() const;
  // The file with the test authority's certificate, which a client has to trust; "" without TLS.
  std::string AuthorityFile() const;
  Faults& GetFaults() { return _faults; }

 private:
  int Listen(std::unique_ptr<httplib::Server> listener, int port);
  void AddRoutes(httplib::Server& listener);
  void AddControl(httplib::Server& listener);
  std::string AddressFor(const httplib::Request& request) const;

  const Settings _settings;
  Game _game;
  Faults _faults;
  std::vector<std::unique_ptr<httplib::Server>> _listeners;
  std::vector<std::thread> _threads;
  int _port = 0;
  int _tls_port = 0;
};

}  // namespace server

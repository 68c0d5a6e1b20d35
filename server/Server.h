// All servers of one machine on one port:
//   /api/...            the game server, its contact form, and the login of the maker's group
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
#include "server/Http2Proxy.h"
#include "server/Settings.h"
#include "server/game/Game.h"

namespace server {

class Server {
 public:
  // Listens from here on; throws when a port is taken.
  explicit Server(const Settings& settings);
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  int Port() const { return _port; }
  int TlsPort() const { return _tls_port; }  // 0 without TLS
  int Http2Port() const { return _http2 ? _http2->Port() : 0; }
  std::string Address() const;
  // The file with the test authority's certificate, which a client has to trust; "" without TLS.
  const std::string& AuthorityFile() const { return _authority_file; }
  Faults& GetFaults() { return _faults; }

 private:
  struct Listener {
    Listener(std::unique_ptr<httplib::Server> http_, int port_);
    ~Listener();

    std::unique_ptr<httplib::Server> http;
    int port;
    std::thread thread;
  };

  int Listen(std::unique_ptr<httplib::Server> listener, int port);
  void AddRoutes(httplib::Server& listener);
  void AddControl(httplib::Server& listener);
  std::string AddressFor(const httplib::Request& request) const;

  const Settings _settings;
  Game _game;
  Faults _faults;
  std::vector<std::unique_ptr<Listener>> _listeners;
  std::unique_ptr<Http2Proxy> _http2;
  std::string _authority_file;
  int _port = 0;
  int _tls_port = 0;
};

}  // namespace server

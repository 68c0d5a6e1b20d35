// All servers of one machine on one port:
//   /api/...            the game server, its contact form, and the login of the maker's group
//   /switch_server/...  tells the app the addresses of the others
//   /pages/...          help, terms, laws
//   /data/...           the content folder
//   /media/...          what users sent
//   /twitter/...        the outside network that users post to
//   /store/...          the store of the users' devices, where apps sell for money
//   /control/...        faults, counts and settings, for tests; only from this machine
#pragma once

#include <memory>
#include <vector>

#include "server/DeviceStore.h"
#include "server/Faults.h"
#include "server/Http2Proxy.h"
#include "server/Microblog.h"
#include "server/Settings.h"
#include "server/game/Game.h"

namespace server {

class HttpServer;

class Server {
 public:
  // Listens from here on; throws when a port is taken.
  explicit Server(const Settings& settings);
  ~Server();
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  int Port() const { return _port; }
  int TlsPort() const { return _tls_port; }  // 0 without TLS
  int Http2Port() const { return _http2_port; }
  std::string Address() const;
  // The file with the test authority's certificate, which a client has to trust; "" without TLS.
  const std::string& AuthorityFile() const { return _authority_file; }
  Faults& GetFaults() { return _faults; }

 private:
  struct Route {
    std::string method;
    std::string path;  // with a slash at its end it stands for all paths below
    Handler handler;
  };

  void AddTls(const Handler& answer);
  void AddRoutes();
  void AddMicroblog();
  void AddStore();
  void AddControl();
  // With the fault that a test has asked for.
  void Add(const char* method, const char* path, const Handler& handler);
  Response Answer(const Request& request) const;
  std::string AddressFor(const Request& request) const;

  const Settings _settings;
  Game _game;
  Microblog _microblog;
  DeviceStore _store;
  Faults _faults;
  std::vector<Route> _routes;
  std::string _authority_file;
  int _port = 0, _tls_port = 0, _http2_port = 0;
  std::unique_ptr<HttpServer> _http, _https;
  std::unique_ptr<Http2Proxy> _http2;
};

}  // namespace server

// All servers of one machine on one port:
//   /api/...            the game server, its contact form, and the login of the maker's group
//   /switch_server/...  tells the app the addresses of the others
//   /pages/...          help, terms, laws
//   /data/...           the content folder
//   /media/...          what users sent
//   /twitter/...        the outside network that users post to
//   /store/...          the store of the users' devices, where apps sell for money
//   /control/...        faults, counts and settings, for tests; only with --debug=1 and from this machine
#pragma once

#include <memory>
#include <string>

#include "server/Faults.h"
#include "server/Settings.h"

namespace server {

class Server {
 public:
  // Listens from here on; throws when a port is taken.
  explicit Server(const Settings& settings);
  ~Server();
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  int Port() const;
  int TlsPort() const;    // 0 without TLS
  int Http2Port() const;  // 0 without HTTP/2
  std::string Address() const;
  // The file with the test authority's certificate, which a client has to trust; "" without TLS.
  const std::string& AuthorityFile() const;
  Faults& GetFaults();

 private:
  class Site;
  const std::unique_ptr<Site> _site;
};

}  // namespace server

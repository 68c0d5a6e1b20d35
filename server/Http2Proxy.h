// Speaks HTTP/2 over TLS in front of a local server, which itself knows HTTP/1.1 only: runs nghttpx.
#pragma once

#include <sys/types.h>

#include <string>

#include "server/Certificates.h"

namespace server {

class Http2Proxy {
 public:
  // Port 0 takes any that is free. Listens from here on.
  Http2Proxy(const std::string& host, int port, int server_port, const Certificates& certificates);
  ~Http2Proxy();
  Http2Proxy(const Http2Proxy&) = delete;
  Http2Proxy& operator=(const Http2Proxy&) = delete;

  int Port() const { return _port; }

 private:
  int _port;
  pid_t _process = -1;
};

}  // namespace server

// Asks the switch server, when the build names one, which servers to use in this run.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace tovrik {

class ServerUrlMgr : public Singleton<ServerUrlMgr> {
 public:
  // Writes the answer into the connection settings. The addresses aren't settled after a failure.
  Task Setup_Enumerator();

  bool _is_server_url = false;

  // ---- No screen calls these ----
  bool IsServerUrlOK() const { return _is_server_url; }

 private:
  Task http_req(std::string url);
};

}  // namespace tovrik

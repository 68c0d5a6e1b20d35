// Managers of the older endpoints, without a server.
#pragma once

#include "src/net/apimgr/ApiMgrBase.h"

namespace tovrik {

template <class Manager>
class WithoutServer : public Manager {
 public:
  const std::string& Body() const { return this->_request_json; }
  void Receive(std::string reply) {
    this->_response_json = std::move(reply);
    this->Load();
  }
};

}  // namespace tovrik

// How the game server was asked before there was a queue; VekWebApi.h is today's way.
// No screen calls this.
#pragma once

#include "src/core/Basics.h"

#include <functional>
#include <memory>
#include <string>

namespace tovrik {

// One request at a time, beside those of the queue.
class VekWebApi_Old : public std::enable_shared_from_this<VekWebApi_Old> {
 public:
  // Ends when the request has succeeded, so after a failure perhaps never.
  Task StartRequest(std::string end_point, std::string body_json);
  // The completion runs after a failure too, and again when the user has sent the request anew.
  void StartRequest_CB(std::string end_point, std::string body_json,
                       std::function<void(VekWebApi_Old&)> completion);
  // Empty until a request has succeeded.
  std::string GetResponse() const { return _is_cmp && _is_ok ? _response : ""; }

 private:
  void Start(const std::string& end_point, const std::string& body_json, const Action& completion,
             bool tells_failure);
  void Complete(const std::string& response, bool is_ok, const Action& completion);

  std::string _response;
  bool _is_cmp = false;
  bool _is_ok = false;
};

}  // namespace tovrik

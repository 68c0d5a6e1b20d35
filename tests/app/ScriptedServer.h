// A game server that answers as a test tells it, and remembers what it was asked.
#pragma once

#include "engine/testing/TestDriver.h"

#include <boost/json.hpp>

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tovrik {

class ScriptedServer {
 public:
  struct Request {
    std::string end_point;
    boost::json::object header;
    std::string body;
    std::string raw;
  };
  struct Reply {
    int code = 0;
    std::string res = "{}";
    std::string vek_error_code;
    boost::json::object info;   // for maintenance and new versions
    boost::json::object value;  // token and the like
    boost::json::object state;  // pushed; each member a JSON text
    int status = 200;
    std::string raw;  // in place of all
  };

  ScriptedServer();
  ~ScriptedServer();

  std::string Address() const;
  // Answers the next request to the end point; the last reply stays. Without any, registering gives user 7,
  // and everything else succeeds with "{}".
  void Answer(const std::string& end_point, Reply reply);
  // Requests wait until they are let go.
  void Hold(bool is_holding);

  std::vector<Request> Requests() const;
  std::vector<std::string> EndPoints() const;  // in the order of the requests
  size_t Count(const std::string& end_point) const;

 private:
  class Listener;
  const std::unique_ptr<Listener> _listener;
};

// Steps in real time: servers don't know of the frames of a test.
void WaitForServer(engine::TestDriver& app, const std::string& what, const std::function<bool()>& holds);

}  // namespace tovrik

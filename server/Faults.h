// Faults that tests switch on, and the count of what arrived.
#pragma once

#include <boost/json.hpp>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "server/Http.h"

namespace server {

namespace json = boost::json;

// A fault is an object with these members, all optional:
//   path       beginning of the paths that it meets, as "/api/user/register"; "" all
//   times      how often it strikes (1); 0: until it is cleared
//   skip       requests that it lets pass first (0)
//   handled    true: the request is carried out and only its reply is lost (false)
// and what it does:
//   status     HTTP status; with location, the header of a redirect
//   code       result code of the game server, with message, vek_error_code and sys_info (an object)
//   broken     "base64", "gzip", "json", "value" or "state": the part of the game's reply that is spoilt;
//              "body": the whole body is missing; "half": its first lines come, as if they were all; "noise":
//              as many random bytes are in its place; "types": in a reply or a JSON file each member has a
//              value of another type; "nulls": each list of records has null in it; "res": the endpoint has
//              said nothing, though all is well
//   text       in place of the body
//   size       the body's, cut or filled up with zeros; the reply itself is in order
//   delay_ms   pause before the reply
//   cut        the connection breaks after so many bytes of the body; -1: before any reply
//   bytes_per_second  speed of the body
class Faults {
 public:
  // Throws when a member isn't one of these or has another type.
  void Add(const json::object& fault);
  void Clear();
  // Requests by path since the last call of Forget.
  json::object Counts() const;
  void Forget();

  // Counts the request and answers it with `handler`, or as the fault that meets it says.
  Response Serve(const Request& request, const Handler& handler);

 private:
  std::optional<json::object> Take(const std::string& path);

  mutable std::mutex _mutex;
  json::array _faults;
  std::map<std::string, int64_t> _counts;
};

}  // namespace server

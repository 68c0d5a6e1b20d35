// What a client asks and what it is answered, free of how they travel.
#pragma once

#include <chrono>
#include <cstdint>
#include <fstream>
#include <functional>
#include <map>
#include <string>

namespace server {

struct Request {
  std::string method;
  std::string path;                               // decoded; the parameters aren't part of it
  std::map<std::string, std::string> parameters;  // decoded
  std::map<std::string, std::string> headers;     // by their names in small letters
  std::string body;
  std::string sender;  // IP address
  int sender_port = 0;
  int port = 0;            // of this server
  bool is_secure = false;  // came by TLS, to here or to the proxy in front

  // "" when there is none.
  std::string Parameter(const std::string& name) const;
  std::string Header(const std::string& name) const;
  // The fields of a form that was sent as "multipart/form-data".
  std::map<std::string, std::string> Form() const;
};

struct Response {
  int status = 200;
  std::string type = "text/plain; charset=utf-8";
  std::string body;
  std::ifstream file;    // when it is open, it is sent in place of the body
  std::string location;  // of a redirect

  // How it travels, for tests. No thread waits meanwhile.
  std::chrono::milliseconds delay{};
  int64_t cut = -1;              // the connection ends after so many bytes of the body; -1: it doesn't
  bool is_lost = false;          // the connection ends instead
  int64_t bytes_per_second = 0;  // 0: as fast as it goes
};

Response Failure(int status, const std::string& reason);

using Handler = std::function<Response(const Request& request)>;

}  // namespace server

// Certificates for tests: an authority of our own, and a server that it vouches for.
#pragma once

#include <string>

namespace server {

struct Certificates {
  std::string authority_file;
  std::string server_file;
  std::string key_file;
};

// Makes them in `folder`, or takes those that are there. The server is `host`, "localhost" and "127.0.0.1".
Certificates MakeCertificates(const std::string& folder, const std::string& host);

}  // namespace server

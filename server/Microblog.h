// A small outside network, to which the app's users link their accounts and post. Every request is signed by
// OAuth 1.0a with HMAC-SHA1; replies are forms.
#pragma once

#include <mutex>
#include <optional>
#include <string>

#include "server/Database.h"
#include "server/Http.h"
#include "server/Settings.h"

namespace server {

// Thrown for a request that isn't in order.
struct Unaccepted {
  int status;
  std::string reason;
};

class Microblog {
 public:
  explicit Microblog(const Settings& settings);

  // What apps ask; each throws what it doesn't accept. The address is the one under which the request reached
  // the server.
  Response RequestToken(const Request& request, const std::string& address);
  Response AccessToken(const Request& request, const std::string& address);
  Response Upload(const Request& request, const std::string& address);
  Response Update(const Request& request, const std::string& address);

  // What people do. The user of that name, a new one if nobody has it, lets the app in; without a name it
  // isn't let in. Gives where the browser goes then, or the number to be typed into the app; none for a login
  // that isn't waiting.
  struct Way {
    std::string address;
    std::string pin;
  };
  std::optional<Way> Answer(const std::string& token, const std::string& name);
  std::string Timeline();  // a page's part
  std::optional<std::string> LoadMedia(const std::string& media_id);

 private:
  // The parameters of a request that is in order, with "secret" and what else stands beside its token.
  std::map<std::string, std::string> Check(const Request& request, const std::string& address,
                                           const char* token_kind);

  const Settings& _settings;
  Database _database;
  std::mutex _mutex;
};

}  // namespace server

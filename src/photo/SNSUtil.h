// Clients of the outside social networks.
#pragma once

#include "src/core/Singleton.h"

#include <string>

namespace tovrik::SNSUtil {

// Keeps the keys and tokens for Twitter in strings that the whole program shares; there is nothing
// to set up for Facebook.
class FacebookLib {
 public:
  static void Initialize() {}
};

class TwitterLib : public Singleton<TwitterLib> {
 public:
  // The strings are static, so this needs no instance; a later call replaces both.
  static void SetAPIKey(std::string key, std::string secret) {
    _client_key = std::move(key);
    _client_secret = std::move(secret);
  }
  static void Init(std::string token, std::string secret) {
    _access_token = std::move(token);
    _access_secret = std::move(secret);
  }

 private:
  inline static std::string _client_key, _client_secret, _access_token, _access_secret;
};

}  // namespace tovrik::SNSUtil

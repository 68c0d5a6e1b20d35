// Signed requests to the outside networks, by OAuth 1.0a with HMAC-SHA1.
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace tovrik::OAuth {

using Parameters = std::map<std::string, std::string>;

// Who asks: the app, and the user once there is one.
struct Keys {
  std::string client, client_secret;
  std::string token, token_secret;
};

// "a=1&b=2", as such forms travel.
std::string WriteForm(const Parameters& parameters);
Parameters ReadForm(std::string_view text);

// The parameters are those of the address, of the form and of the header, but for the signature.
std::string Sign(const std::string& method, const std::string& url, const Parameters& parameters,
                 const Keys& keys);
// The value of the header "Authorization" for a POST. What else belongs into it begins with "oauth_"; a body
// that is no such form isn't signed.
std::string Authorize(const std::string& url, const Keys& keys, Parameters own, const Parameters& form);

}  // namespace tovrik::OAuth

/*
 * Builds the OAuth header for a POST and reads and writes form text. Authorize collects the oauth_
 * values, has Sign compute the signature over them and the form, and writes them out; Sign relies
 * on WriteForm for its sorted list of pairs. Escaping goes through curl, whose buffers Take turns
 * into strings.
 */
#include "src/sharing/OAuth.h"

#include "platform/DeviceInfo.h"
#include "src/core/util/UtilHash.h"

#include <curl/curl.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <array>
#include <ctime>
#include <memory>

namespace tovrik::OAuth {

namespace {

// Copies curl's text and frees the buffer; null, as curl gives on failure, becomes an empty
// string.
std::string Take(char* text, int length) {
  const std::unique_ptr<char, void (*)(void*)> owner(text, curl_free);
  return text == nullptr ? "" : std::string(text, static_cast<size_t>(length));
}

std::string Escape(const std::string& text) {
  const int length = static_cast<int>(text.size());
  if (length == 0) return "";  // it would count the text itself
  char* const escaped = curl_easy_escape(nullptr, text.data(), length);
  return Take(escaped, escaped ? static_cast<int>(std::char_traits<char>::length(escaped)) : 0);
}

std::string Unescape(std::string text) {
  // Before decoding, so that an escaped plus survives: "a%2Bb+c" becomes "a+b c".
  for (char& sign : text)
    if (sign == '+') sign = ' ';
  int length = 0;
  char* const plain = curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length);
  return Take(plain, length);
}

}  // namespace

// Names are plain words, so that their order is that of the escaped ones.
std::string WriteForm(const Parameters& parameters) {
  std::string form;
  for (const auto& [name, value] : parameters)
    form += (form.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
  return form;
}

Parameters ReadForm(std::string_view text) {
  Parameters parameters;
  while (!text.empty()) {
    const std::string_view part = text.substr(0, text.find('&'));
    const size_t equals = part.find('=');
    // A part without "=" is dropped; of a repeated name the last value stays.
    if (equals != part.npos)
      parameters[Unescape(std::string(part.substr(0, equals)))] =
          Unescape(std::string(part.substr(equals + 1)));
    // One more than the part for its "&", which the last part lacks; min stops at the end.
    text.remove_prefix(std::min(text.size(), part.size() + 1));
  }
  return parameters;
}

std::string Sign(const std::string& method, const std::string& url, const Parameters& parameters,
                 const Keys& keys) {
  // The values get escaped twice, the signs between them once: "a=1&b=2" goes in as
  // "a%3D1%26b%3D2".
  const std::string base = method + "&" + Escape(url) + "&" + Escape(WriteForm(parameters));
  // The "&" stands even while there is no token secret.
  const std::string key = Escape(keys.client_secret) + "&" + Escape(keys.token_secret);
  std::array<unsigned char, EVP_MAX_MD_SIZE> sum;
  unsigned length = 0;
  HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()),
       reinterpret_cast<const unsigned char*>(base.data()), base.size(), sum.data(), &length);
  return Util::ToBase64({reinterpret_cast<const char*>(sum.data()), length});
}

std::string Authorize(const std::string& url, const Keys& keys, Parameters own, const Parameters& form) {
  own.insert({{"oauth_consumer_key", keys.client},
              {"oauth_nonce", platform::NewGuid()},
              {"oauth_signature_method", "HMAC-SHA1"},
              {"oauth_timestamp", std::to_string(std::time(nullptr))},
              {"oauth_version", "1.0"}});
  if (!keys.token.empty()) own["oauth_token"] = keys.token;
  // The form is signed but stays out of the header, so it goes into a copy.
  Parameters all = own;
  all.insert(form.begin(), form.end());
  own["oauth_signature"] = Sign("POST", url, all, keys);
  std::string header;
  for (const auto& [name, value] : own)
    header += (header.empty() ? "OAuth " : ", ") + name + "=\"" + Escape(value) + "\"";
  return header;
}

}  // namespace tovrik::OAuth

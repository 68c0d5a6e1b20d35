// Hashed names of downloaded files, and what the server sends encrypted.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace tovrik::Util {

// Goes into every hashed path. The login sets it.
inline std::string Md5AddKeyword;

std::string ToHex(std::string_view bytes);  // lower case
std::string ConvertMd5(std::string_view text);
// The same of what comes in pieces.
class Md5Sum {
 public:
  Md5Sum();
  void Add(std::string_view bytes);
  std::string Finish();

 private:
  std::shared_ptr<evp_md_ctx_st> _context;
};
// Each segment by itself.
std::string ConvertMd5Path(std::string_view path = "");

// AES-256 in CBC mode. Gives the first line; none when there is no text. Throws std::runtime_error for a text
// that is no Base64 and for a wrong key.
std::optional<std::string> DecryptAES256(std::string_view base64, std::string_view iv, std::string_view key);

// Base64 without line breaks. Reading throws std::runtime_error for anything else.
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

}  // namespace tovrik::Util

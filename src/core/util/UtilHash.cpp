/*
 * Makes MD5 names, reads and writes Base64, and decrypts AES texts, all with OpenSSL.
 * ConvertMd5Path hashes segment by segment through ConvertMd5, which is an Md5Sum fed once and
 * written out by ToHex. DecryptAES256 takes its cipher bytes from FromBase64 and reports failures
 * as std::runtime_error, as that does.
 */
#include "src/core/util/UtilHash.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

namespace tovrik::Util {

namespace {

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace

std::string ToHex(std::string_view bytes) {
  constexpr std::string_view DIGITS = "0123456789abcdef";
  std::string text;
  for (const char byte : bytes) {
    // char may be signed; without the cast a byte such as 0xE3 would give a negative index instead
    // of 14.
    text += DIGITS[static_cast<unsigned char>(byte) >> 4];
    text += DIGITS[byte & 15];
  }
  return text;
}

std::string ConvertMd5(std::string_view text) {
  Md5Sum sum;
  sum.Add(text);
  return sum.Finish();
}

// The context is shared by copies of an Md5Sum, so they continue one and the same sum.
Md5Sum::Md5Sum() : _context(EVP_MD_CTX_new(), &EVP_MD_CTX_free) {
  if (EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr) != 1)
    throw std::runtime_error("MD5 isn't available");
}

void Md5Sum::Add(std::string_view bytes) {
  EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size());
}

// Ends the sum: nothing may be added afterwards. The 16 bytes become 32 hex digits.
std::string Md5Sum::Finish() {
  std::string digest(16, '\0');
  EVP_DigestFinal_ex(_context.get(), Bytes(digest), nullptr);
  return ToHex(digest);
}

std::string ConvertMd5Path(std::string_view path) {
  if (path.empty()) return "";
  std::string hashed;
  while (true) {
    const size_t end = path.find_first_of("/\\");
    // "a\b" becomes the hash of "a" plus the keyword, "/", and the hash of "b" plus the keyword.
    // The keyword must be set before, as another one gives other names.
    hashed += ConvertMd5(std::string(path.substr(0, end)) + Md5AddKeyword);
    if (end == path.npos) return hashed;
    hashed += '/';
    path.remove_prefix(end + 1);
  }
}

std::string ToBase64(std::string_view bytes) {
  // Every started group of 3 bytes takes 4 characters, so 4 bytes take 8. EncodeBlock also writes
  // a closing zero, which falls on the string's own terminator.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string dense(text);
  std::erase_if(dense,
                [](char sign) { return std::string_view(" \t\r\n").find(sign) != std::string_view::npos; });
  // The library takes "=" for a digit, and its own zeros for bytes.
  const size_t padding = dense.size() - std::min(dense.find('='), dense.size());
  std::string bytes(dense.size() / 4 * 3, '\0');
  // Padding counts from the first "=" to the end, so "ab=c" has 2 but is refused for its last
  // character.
  if (dense.size() % 4 != 0 || padding > 2 || (padding == 2 && dense.back() != '=') ||
      EVP_DecodeBlock(Bytes(bytes), Bytes(dense), static_cast<int>(dense.size())) < 0)
    throw std::runtime_error("the text is no Base64");
  // "QQ==" decodes to 3 bytes, of which the 2 for the padding are cut off, leaving "A".
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::optional<std::string> DecryptAES256(std::string_view base64, std::string_view iv, std::string_view key) {
  if (key.size() != 32 || iv.size() != 16)
    throw std::runtime_error("a key has 32 bytes and a start vector 16");
  const std::string cipher = FromBase64(base64);
  // Decrypting may need up to one block of 16 bytes more than the input.
  std::string plain(cipher.size() + 16, '\0');
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                &EVP_CIPHER_CTX_free);
  int length = 0;
  int rest = 0;
  if (EVP_DecryptInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(iv)) != 1 ||
      EVP_DecryptUpdate(context.get(), Bytes(plain), &length, Bytes(cipher),
                        static_cast<int>(cipher.size())) != 1 ||
      EVP_DecryptFinal_ex(context.get(), Bytes(plain) + length, &rest) != 1)
    throw std::runtime_error("the text can't be decrypted with this key");
  plain.resize(static_cast<size_t>(length + rest));

  if (plain.starts_with("\xEF\xBB\xBF")) plain.erase(0, 3);
  if (plain.empty()) return std::nullopt;
  // A text that starts with a line break gives an empty line, not none.
  return plain.substr(0, plain.find_first_of("\r\n"));
}

}  // namespace tovrik::Util

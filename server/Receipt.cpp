/*
 * Signs receipts with Ed25519 through OpenSSL and reads them back. SignReceipt joins the Base64 of
 * the JSON text and that of its signature with a point; ReadReceipt splits them there and parses
 * the text only once the signature fits. No state is shared: each call builds its key from raw
 * bytes, and PublicKey derives the one that ReadReceipt takes.
 */
#include "server/Receipt.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "server/Codec.h"

namespace server {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

constexpr size_t SIGNATURE_SIZE = 64;

const unsigned char* Bytes(const std::string& text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

Key SigningKey(const std::string& bytes) {
  // OpenSSL takes raw Ed25519 keys of 32 bytes only; any other length gives no key and throws
  // below.
  Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, Bytes(bytes), bytes.size()),
          &EVP_PKEY_free);
  if (!key) throw std::runtime_error("not a key to sign with");
  return key;
}

}  // namespace

std::string PublicKey(const std::string& signing_key) {
  const Key key = SigningKey(signing_key);
  // Goes in as the room in the buffer; an Ed25519 public key is as long as the private one.
  size_t size = SIGNING_KEY_SIZE;
  std::string bytes(size, '\0');
  if (EVP_PKEY_get_raw_public_key(key.get(), Bytes(bytes), &size) != 1)
    throw std::runtime_error("a key without its public half");
  return bytes;
}

std::string SignReceipt(const json::object& receipt, const std::string& signing_key) {
  const std::string text = json::serialize(receipt);
  const Key key = SigningKey(signing_key);
  const Digest digest(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  size_t size = SIGNATURE_SIZE;
  std::string signature(size, '\0');
  // No digest is named because Ed25519 hashes by itself; the text goes in whole, in one call.
  if (EVP_DigestSignInit(digest.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
      EVP_DigestSign(digest.get(), Bytes(signature), &size, Bytes(text), text.size()) != 1)
    throw std::runtime_error("can't sign");
  return ToBase64(text) + "." + ToBase64(signature);
}

std::optional<json::object> ReadReceipt(const std::string& text, const std::string& public_key) {
  const size_t point = text.find('.');
  if (point == std::string::npos) return std::nullopt;
  const std::optional<std::string> receipt = FromBase64(text.substr(0, point));
  const std::optional<std::string> signature = FromBase64(text.substr(point + 1));
  const Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Bytes(public_key), public_key.size()),
                &EVP_PKEY_free);
  const Digest digest(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  // The order matters: both halves and the key are looked at before anything uses them.
  if (!receipt || !signature || !key ||
      EVP_DigestVerifyInit(digest.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
      EVP_DigestVerify(digest.get(), Bytes(*signature), signature->size(), Bytes(*receipt),
                       receipt->size()) != 1)
    return std::nullopt;
  return json::parse(*receipt).as_object();
}

}  // namespace server

/*
 * Turns byte strings into the forms in which they are sent or kept, some of them back again, and
 * mends, counts and trims UTF-8 text. The functions share no state and can be called in any order.
 * FromBase64 and Gunzip answer bad input with none, whereas a missing algorithm or a key of a
 * wrong length throws. WrapText and LetterCount are built from other functions here.
 */
#include "server/Codec.h"

#include <openssl/evp.h>
#include <openssl/md5.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <unicode/unistr.h>
#include <zlib.h>

#include <boost/nowide/utf/utf.hpp>
#include <cstdio>
#include <memory>
#include <stdexcept>

namespace server {

namespace {

const unsigned char* Data(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}

unsigned char* Data(std::string& bytes) {
  return reinterpret_cast<unsigned char*>(bytes.data());
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
  // Three bytes become four characters, and a begun group counts as a whole one: 4 bytes give (4 +
  // 2) / 3 * 4 = 8. The resize to the returned length drops the extra place.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // OpenSSL ends it with a zero
  text.resize(EVP_EncodeBlock(Data(text), Data(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  // OpenSSL decodes padding as zero bytes, so its length is kept to cut them off at the end:
  // "QQ==" decodes to 3 bytes, of which 3 - 2 = 1 remains. A "=" further in front fails the check
  // of the alphabet.
  const size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  // The decoder would skip white space and line ends around the text.
  const std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  if (text.size() % 4 != 0 ||
      text.substr(0, text.size() - padding).find_first_not_of(alphabet) != std::string_view::npos)
    return std::nullopt;
  std::string bytes(text.size() / 4 * 3, '\0');
  if (EVP_DecodeBlock(Data(bytes), Data(text), static_cast<int>(text.size())) < 0) return std::nullopt;
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Gzip(std::string_view bytes) {
  z_stream stream = {};
  // 15 stands for zlib's largest window, 32 KB, and the 16 added to it asks for a gzip header and
  // trailer instead of zlib's own.
  constexpr int GZIP_WINDOW = 15 + 16;
  if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, GZIP_WINDOW, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::runtime_error("zlib doesn't start");
  // This is the most that the packed bytes can take, so one call with Z_FINISH has room for
  // everything and needs no loop.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = const_cast<unsigned char*>(Data(bytes));
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = Data(packed);
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

// Unpacks block by block and checks the size after each, so a small input that would unpack to a
// huge text is given up at most one block past `limit`. Input that breaks off ends in Z_BUF_ERROR,
// which is neither of the accepted states. What follows the first gzip stream is ignored.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
  z_stream stream = {};
  constexpr int GZIP_WINDOW = 15 + 16;
  if (inflateInit2(&stream, GZIP_WINDOW) != Z_OK) throw std::runtime_error("zlib doesn't start");
  // Frees zlib's memory on every way out, also when append throws.
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
  stream.next_in = const_cast<unsigned char*>(Data(bytes));
  stream.avail_in = static_cast<uInt>(bytes.size());
  std::string text;
  while (true) {
    char block[16384];
    stream.next_out = reinterpret_cast<unsigned char*>(block);
    stream.avail_out = sizeof block;
    const int state = inflate(&stream, Z_NO_FLUSH);
    text.append(block, sizeof block - stream.avail_out);
    if (text.size() > limit) return std::nullopt;
    if (state == Z_STREAM_END) return text;
    if (state != Z_OK) return std::nullopt;
  }
}

std::string Sha256(std::string_view bytes) {
  std::string digest(SHA256_DIGEST_LENGTH, '\0');
  SHA256(Data(bytes), bytes.size(), Data(digest));
  return digest;
}

std::string Md5(std::string_view bytes) {
  std::string digest(MD5_DIGEST_LENGTH, '\0');
  // OpenSSL can be set up to refuse MD5, as in FIPS mode, hence the check.
  if (EVP_Digest(bytes.data(), bytes.size(), Data(digest), nullptr, EVP_md5(), nullptr) != 1)
    throw std::runtime_error("MD5 isn't available");
  return digest;
}

std::string SlowHash(const std::string& text, const std::string& salt) {
  // scrypt needs about 128 * COST * BLOCK = 128 * 32768 * 8 bytes, and OpenSSL refuses to run when
  // the need exceeds MAX_MEMORY. Another COST, BLOCK or LANES gives other hashes, so those made
  // before would no longer match.
  constexpr uint64_t COST = 1 << 15, BLOCK = 8, LANES = 1, MAX_MEMORY = 64 << 20;  // some 0.1 s, 32 MB
  std::string hash(32, '\0');
  if (EVP_PBE_scrypt(text.data(), text.size(), Data(salt), salt.size(), COST, BLOCK, LANES, MAX_MEMORY,
                     Data(hash), hash.size()) != 1)
    throw std::runtime_error("scrypt isn't available");
  return hash;
}

std::string ToHex(std::string_view bytes) {
  std::string text;
  // The byte has to be unsigned: a negative char shifted right would point before the digits.
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(Data(bytes), static_cast<int>(count)) != 1) throw std::runtime_error("no random numbers");
  return bytes;
}

// `key` needs at least one byte, as its length is the divisor. Applying the same key twice gives
// the text back.
std::string Xor(std::string text, std::string_view key) {
  for (size_t i = 0; i < text.size(); ++i) text[i] ^= key[i % key.size()];
  return text;
}

std::string EncryptAes256(std::string_view text, const std::string& key, const std::string& vector) {
  if (key.size() != 32 || vector.size() != 16) throw std::invalid_argument("key or vector of a wrong length");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                &EVP_CIPHER_CTX_free);
  // The padding adds 1 to 16 bytes: a text of 15 becomes 16, one of 16 becomes 32.
  std::string cipher(text.size() + 16, '\0');
  int size = 0, rest = 0;
  if (!EVP_EncryptInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Data(key), Data(vector)) ||
      !EVP_EncryptUpdate(context.get(), Data(cipher), &size, Data(text), static_cast<int>(text.size())) ||
      !EVP_EncryptFinal_ex(context.get(), Data(cipher) + size, &rest))
    throw std::runtime_error("AES failed");
  cipher.resize(size + rest);
  return cipher;
}

std::string WrapText(const std::string& text, const std::string& password) {
  char header[17];
  // Eight hex digits and eight zeros make 16 characters, and the 17th place takes the ending zero.
  std::snprintf(header, sizeof header, "%08lx00000000", crc32(0, Data(text), static_cast<uInt>(text.size())));
  return ToBase64(Xor(header + text, password));
}

std::string MendUtf8(std::string_view text) {
  using Utf8 = boost::nowide::utf::utf_traits<char>;
  // `whole` is where the good bytes begin that aren't copied yet. They are copied in one piece
  // when damage is met, and the rest at the end.
  const char *at = text.data(), *whole = at;
  const char* const end = at + text.size();
  std::string mended;
  while (at != end) {
    const char* next = at;
    const auto character = Utf8::decode(next, end);
    if (character == boost::nowide::utf::illegal || character == boost::nowide::utf::incomplete) {
      mended.append(whole, at).append("\uFFFD");
      whole = next = at + 1;  // what follows may be whole
    }
    at = next;
  }
  return mended.append(whole, end);
}

size_t LetterCount(std::string_view text) {
  size_t count = 0;
  char last = '\0';
  for (const char byte : MendUtf8(text)) {
    // Bytes of the form 10xxxxxx continue a character and aren't counted. Mending comes first, so
    // that a stray one becomes a character of its own. "a\r\nb" gives 3, as the \n after \r is
    // passed over.
    const bool is_start = (static_cast<unsigned char>(byte) & 0xc0) != 0x80;
    if (is_start && !(last == '\r' && byte == '\n')) ++count;
    last = byte;
  }
  return count;
}

std::string Trimmed(const std::string& text) {
  std::string trimmed;
  return icu::UnicodeString::fromUTF8(text).trim().toUTF8String(trimmed);
}

std::string MediaType(std::string_view bytes) {
  if (bytes.starts_with("\xff\xd8\xff")) return "image/jpeg";
  if (bytes.starts_with("\x89PNG\r\n")) return "image/png";
  return "application/octet-stream";
}

}  // namespace server

/*
 * Reads and writes a stream through AES in counter mode. The cipher turns block numbers into a key
 * stream, which is mixed into the data by exclusive or, so the same step enciphers and deciphers.
 * The key stream depends only on the key and the byte position; that is why reading can start
 * anywhere, and why Read and Write must fetch the position before the base stream moves.
 */
#include "src/content/SeekableAesStream.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <stdexcept>

namespace tovrik {

namespace {

// Part of the format: another number gives another key, and data already written can't be read.
constexpr int KEY_ROUNDS = 100;
constexpr size_t BLOCKS_AT_ONCE = 256;  // small enough to stay in the processor's nearest cache

// The counters are enciphered as they lie in memory, so another byte order would give another key
// stream.
static_assert(std::endian::native == std::endian::little, "counters are little-endian");

using Digest = std::array<unsigned char, 20>;

Digest Sha1(std::string_view bytes) {
  Digest digest;
  if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_sha1(), nullptr) != 1)
    throw std::runtime_error("SHA-1 isn't available");
  return digest;
}

// The older of the password-based derivations (PBKDF1); its first 16 bytes are the key.
Digest DeriveKey(std::string_view password, std::string_view salt) {
  // This hash is the first round, which is why the loop starts at 1.
  Digest key = Sha1(std::string(password).append(salt));
  for (int round = 1; round < KEY_ROUNDS; ++round)
    key = Sha1({reinterpret_cast<const char*>(key.data()), key.size()});
  return key;
}

// By two words at once, which the compiler turns into one step of the processor.
void Mix(char* bytes, const char* key_stream, size_t size) {
  using Words = std::array<uint64_t, 2>;
  size_t i = 0;
  for (; i + sizeof(Words) <= size; i += sizeof(Words)) {
    Words text, key;
    // Copied rather than cast, since neither pointer need be aligned to a word.
    std::memcpy(&text, bytes + i, sizeof text);
    std::memcpy(&key, key_stream + i, sizeof key);
    text[0] ^= key[0];
    text[1] ^= key[1];
    std::memcpy(bytes + i, &text, sizeof text);
  }
  // What is left after the steps of 16: of 37 bytes, the last 5.
  for (; i < size; ++i) bytes[i] = static_cast<char>(bytes[i] ^ key_stream[i]);
}

}  // namespace

void SeekableAesStream::FreeCipher::operator()(evp_cipher_ctx_st* context) const {
  EVP_CIPHER_CTX_free(context);
}

SeekableAesStream::SeekableAesStream(std::shared_ptr<std::iostream> base_stream, std::string_view password,
                                     std::string_view salt)
    : _baseStream(std::move(base_stream)), _encryptor(EVP_CIPHER_CTX_new()) {
  const Digest key = DeriveKey(password, salt);
  // ECB enciphers each block by itself, so one context serves for any counters in any order.
  if (EVP_EncryptInit_ex(_encryptor.get(), EVP_aes_128_ecb(), nullptr, key.data(), nullptr) != 1)
    throw std::runtime_error("AES isn't available");
  EVP_CIPHER_CTX_set_padding(_encryptor.get(), 0);
}

size_t SeekableAesStream::Read(void* to, size_t size) {
  if (!_baseStream->good()) return 0;
  // Has to come before the read, which moves the position.
  const uint64_t position = Position();
  _baseStream->read(static_cast<char*>(to), static_cast<std::streamsize>(size));
  const auto read = static_cast<size_t>(_baseStream->gcount());
  if (_baseStream->eof()) _baseStream->clear();  // the end is a place like any other
  Cipher(static_cast<char*>(to), read, position);
  return read;
}

void SeekableAesStream::Seek(uint64_t position) {
  // A stream that has failed would ignore the seek.
  _baseStream->clear();
  _baseStream->seekg(static_cast<std::streamoff>(position));
}

uint64_t SeekableAesStream::Position() const {
  return static_cast<uint64_t>(_baseStream->tellg());
}

uint64_t SeekableAesStream::Length() const {
  const auto position = _baseStream->tellg();
  _baseStream->seekg(0, std::ios::end);
  const auto length = _baseStream->tellg();
  // Puts the reading position back, so that asking for the length doesn't disturb a reader.
  _baseStream->seekg(position);
  return length < 0 ? 0 : static_cast<uint64_t>(length);
}

void SeekableAesStream::Write(char* bytes, size_t size) {
  // Works in place: afterwards the caller's buffer holds the enciphered bytes.
  Cipher(bytes, size, static_cast<uint64_t>(_baseStream->tellp()));
  if (!_baseStream->write(bytes, static_cast<std::streamsize>(size)))
    throw std::runtime_error("the enciphered bytes can't be written");
}

void SeekableAesStream::Cipher(char* bytes, size_t size, uint64_t position) {
  struct Block {
    uint64_t counter;
    uint64_t zero;
  };
  static_assert(sizeof(Block) == BLOCK_SIZE);
  std::array<Block, BLOCKS_AT_ONCE> blocks;

  // Blocks count from 1. Position 35 lies in the block with counter 3, and the first 3 bytes of
  // its key stream are skipped.
  uint64_t counter = position / BLOCK_SIZE + 1;
  size_t skipped = position % BLOCK_SIZE;
  while (size > 0) {
    // Rounded up to whole blocks, skipped bytes included: 30 bytes from position 35 need (3 + 30 +
    // 15) / 16 = 3 blocks. For 5000 bytes the first pass takes 256 blocks and mixes 4096 - 3 =
    // 4093 bytes, the second takes 57 blocks for the other 907.
    const size_t count = std::min(BLOCKS_AT_ONCE, (skipped + size + BLOCK_SIZE - 1) / BLOCK_SIZE);
    for (size_t i = 0; i < count; ++i) blocks[i] = {counter++, 0};
    auto* key_stream = reinterpret_cast<unsigned char*>(blocks.data());
    int written = 0;
    // The key stream overwrites the counters it is made from, so they are filled in anew on each
    // pass.
    if (EVP_EncryptUpdate(_encryptor.get(), key_stream, &written, key_stream,
                          static_cast<int>(count * BLOCK_SIZE)) != 1)
      throw std::runtime_error("the cipher failed");
    const size_t mixed = std::min(size, count * BLOCK_SIZE - skipped);
    Mix(bytes, reinterpret_cast<const char*>(key_stream) + skipped, mixed);
    bytes += mixed;
    size -= mixed;
    // If anything is left, this pass ended at the end of a block.
    skipped = 0;
  }
}

}  // namespace tovrik

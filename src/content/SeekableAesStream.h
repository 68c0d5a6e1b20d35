// Downloaded bundles stay enciphered on the device; this reads them as if they were plain.
#pragma once

#include "engine/assets/ReadStream.h"
#include "src/core/Basics.h"

#include <istream>
#include <memory>
#include <string_view>

struct evp_cipher_ctx_st;

namespace tovrik {

// AES-128 in a counter mode of the data server's: what a byte is mixed with depends on the key and on the
// byte's place only, so any place can be read by itself. A wrong key gives noise, no failure.
//
// The place is the base stream's own; whoever shares the base moves both.
class SeekableAesStream : public ReadStream {
 public:
  static constexpr size_t BLOCK_SIZE = 16;

  // The salt of a bundle is the name of its file.
  SeekableAesStream(std::shared_ptr<std::iostream> base_stream, std::string_view password,
                    std::string_view salt);

  size_t Read(void* to, size_t size) override;
  void Seek(uint64_t position) override;
  uint64_t Length() const override;
  uint64_t Position() const;

  // ---- No screen calls these ----
  // Enciphers the caller's bytes in their place, and writes them.
  void Write(char* bytes, size_t size);

 private:
  struct FreeCipher {
    void operator()(evp_cipher_ctx_st* context) const;
  };

  // Enciphers and deciphers bytes that lie at this place of the stream.
  void Cipher(char* bytes, size_t size, uint64_t position);

  std::shared_ptr<std::iostream> _baseStream;
  std::unique_ptr<evp_cipher_ctx_st, FreeCipher> _encryptor;
};

}  // namespace tovrik

/*
 * Packs and unpacks gzip in memory with zlib. compressGZip works in a single call and returns
 * Base64, whereas decompressGZip expects the raw bytes, so its input must be decoded from Base64
 * first.
 */
#include "src/net/GZipEntity.h"

#include "src/core/util/UtilHash.h"

#include <zlib.h>

#include <array>
#include <stdexcept>

namespace tovrik {

namespace {

constexpr int GZIP_FORM = 15 + 16;           // the largest window, with gzip's header
constexpr size_t MAX_TEXT_SIZE = 128 << 20;  // a few megabytes could unpack to more than there is memory

// The stream only points to the bytes, so they must outlive its use. zlib's field isn't const,
// hence the cast.
void SetInput(z_stream& stream, std::string_view bytes) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
}

}  // namespace

std::string GZipEntity::compressGZip(std::string_view text) const {
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, GZIP_FORM, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::runtime_error("gzip isn't available");
  std::string packed(deflateBound(&stream, static_cast<uLong>(text.size())), '\0');
  SetInput(stream, text);
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);  // the bound leaves room for all
  // Cuts the buffer from the estimated bound to the bytes really written.
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return Util::ToBase64(packed);
}

std::string GZipEntity::decompressGZip(std::string_view bytes) const {
  z_stream stream{};
  if (inflateInit2(&stream, GZIP_FORM) != Z_OK) throw std::runtime_error("gzip isn't available");
  SetInput(stream, bytes);
  std::string text;
  std::array<char, 16384> block;
  int result = Z_OK;
  // Ends at the end of the stream, at an error or beyond the limit. Input that breaks off makes
  // inflate return an error once it can't go on, so the loop can't hang. The size is checked
  // before each block, so the text may pass the limit by up to 16384 bytes.
  while (result == Z_OK && text.size() <= MAX_TEXT_SIZE) {
    stream.next_out = reinterpret_cast<Bytef*>(block.data());
    stream.avail_out = static_cast<uInt>(block.size());
    result = inflate(&stream, Z_NO_FLUSH);
    text.append(block.data(), block.size() - stream.avail_out);
  }
  inflateEnd(&stream);
  if (result != Z_STREAM_END) throw std::invalid_argument("the data is no whole gzip, or too large");
  return text;
}

}  // namespace tovrik

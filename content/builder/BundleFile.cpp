/*
 * Packs assets into a zip archive held in memory, and enciphers bytes under a key and a file name.
 * libzip writes the archive into a buffer source, which can be read back into a string only after
 * zip_close has written it.
 */
#include "content/builder/BundleFile.h"

#include "src/content/SeekableAesStream.h"

#include <zip.h>

#include <memory>
#include <sstream>
#include <stdexcept>

namespace builder {

std::string PackBundle(const std::map<std::string, std::string>& assets, Packing packing) {
  const auto check = [](bool holds) {
    if (!holds) throw std::runtime_error("a bundle can't be packed");
  };
  zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  check(memory != nullptr);
  const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> keep(memory, zip_source_free);
  // zip_close gives up the archive's share, so without this second one the buffer would be gone
  // before it is read back.
  zip_source_keep(memory);  // the archive takes one share of it
  zip_t* archive = zip_open_from_source(memory, ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  check(archive != nullptr);
  for (const auto& [key, bytes] : assets) {
    // The bytes aren't copied and are read only in zip_close, so the assets have to stay unchanged
    // until then.
    zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    const zip_int64_t index = zip_file_add(archive, key.c_str(), source, ZIP_FL_ENC_UTF_8);
    check(index >= 0);
    if (packing == Packing::Quick)
      check(zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0) == 0);
    constexpr zip_uint16_t FIRST_DAY = 1 << 5 | 1;  // of 1980: the time must not tell two builds apart
    zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, FIRST_DAY, 0);
  }
  check(zip_close(archive) == 0);

  zip_stat_t stat;
  check(zip_source_open(memory) == 0 && zip_source_stat(memory, &stat) == 0);
  std::string bytes(stat.size, '\0');
  check(zip_source_read(memory, bytes.data(), bytes.size()) == static_cast<zip_int64_t>(bytes.size()));
  zip_source_close(memory);
  return bytes;
}

std::string Encipher(std::string bytes, const std::string& key, const std::string& file_name) {
  // The stream is dropped and the string returned, so the result rests on Write changing the
  // buffer in place.
  tovrik::SeekableAesStream(std::make_shared<std::stringstream>(), key, file_name)
      .Write(bytes.data(), bytes.size());
  return bytes;
}

}  // namespace builder

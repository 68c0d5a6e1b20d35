// gzip, as replies and uploaded documents use it.
#pragma once

#include "src/core/Singleton.h"

#include <string>
#include <string_view>

namespace tovrik {

class GZipEntity : public Singleton<GZipEntity> {
 public:
  // Base64 of the packed text.
  std::string compressGZip(std::string_view text) const;
  // Throws std::invalid_argument for bytes that are no gzip, or unpack to more than any reply holds.
  std::string decompressGZip(std::string_view bytes) const;
};

}  // namespace tovrik

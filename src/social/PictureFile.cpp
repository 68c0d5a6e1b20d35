/*
 * Reads and decodes a picture as background work, and hands back a texture or null.
 */
#include "src/social/PictureFile.h"

#include "engine/core/Work.h"
#include "platform/Storage.h"
#include "src/core/util/UtilPicture.h"

namespace tovrik {

TaskOf<std::shared_ptr<Texture>> ReadPictureFile(std::string path) {
  return Work([path]() -> std::shared_ptr<Texture> {
    // Exceptions from reading or decoding become null as well, so the awaiting caller has one
    // failure to test for.
    try {
      const auto bytes = platform::Storage::ReadFile(path);
      return bytes ? Util::DecodeForeignPicture(*bytes) : nullptr;
    } catch (const std::exception&) {
      return nullptr;
    }
  });
}

}  // namespace tovrik

// Pictures as the outside social networks take them.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Texture;
}

namespace tovrik::SNSUtil {

// Each gives a new picture.
class Picture {
 public:
  // Cut and shrunk to what the network shows.
  static std::shared_ptr<engine::Texture> ResizeTexture(const engine::Texture& picture, bool is_twitter);
  // Writes the bytes into the first pixels of the bottom row, three each, and noise into the rest of it.
  static std::shared_ptr<engine::Texture> EembedData(const engine::Texture& picture, std::string_view bytes);
  // Says which app and how much it says, and has a checksum at its end.
  static std::string CreateDataBlock(std::string_view marker, std::string_view text = "");

  // ---- No screen calls these ----
  // Sized for the network, with the app's band across the bottom. False when it can't be written.
  static bool SavePicture(const std::string& path, const engine::Texture& picture, std::string_view bytes,
                          bool is_twitter);
};

}  // namespace tovrik::SNSUtil

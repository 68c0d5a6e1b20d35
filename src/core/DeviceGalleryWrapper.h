// Saves pictures and movies into the app's album in the user's own gallery.
#pragma once

#include "platform/Permissions.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Texture;
}

namespace tovrik {

// Each save asks for the permission if nobody has yet, and gives the answer.
class DeviceGalleryWrapper {
 public:
  using Permission = platform::Permission;
  using MediaSaveCallback = std::function<void(bool is_success, const std::string& path)>;
  static constexpr const char* AlbumName = "Tovrik";

  static Permission CheckPermission();  // asks the user once
  static void RequestPermission();

  static Permission SaveImageToGallery(std::string_view bytes, const std::string& file_name,
                                       const MediaSaveCallback& callback = nullptr);
  static Permission SaveImageToGallery(const std::shared_ptr<engine::Texture>& picture,
                                       const std::string& file_name,
                                       const MediaSaveCallback& callback = nullptr);
  // Copies a file that exists.
  static Permission SaveImageFileToGallery(const std::string& path, const std::string& file_name,
                                           const MediaSaveCallback& callback = nullptr);
  static Permission SaveVideoFileToGallery(const std::string& path, const std::string& file_name,
                                           const MediaSaveCallback& callback = nullptr);

  // ---- No screen calls these ----
  static Permission SaveVideoToGallery(std::string_view bytes, const std::string& file_name,
                                       const MediaSaveCallback& callback = nullptr);
};

}  // namespace tovrik

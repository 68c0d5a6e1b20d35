/*
 * Every save takes the same road: look up the gallery permission, asking the user first if that is
 * still open, write only when it is granted, report through the callback, and return the
 * permission. Bytes and existing files each have their own writer; a texture becomes PNG bytes
 * first, and the video saves hand on to the image ones. A caller can so tell a refusal, seen in
 * the returned permission, from a failed write, which returns Granted but gives the callback
 * false.
 */
#include "src/core/DeviceGalleryWrapper.h"

#include "engine/graphics/Texture.h"
#include "platform/DeviceGallery.h"

namespace tovrik {

using platform::DeviceGallery;
using platform::Permissions;

namespace {

template <class Save>
platform::Permission SaveIfAllowed(const DeviceGalleryWrapper::MediaSaveCallback& callback, Save&& save) {
  const platform::Permission permission = DeviceGalleryWrapper::CheckPermission();
  // A refusal and a failed write both end as an empty optional, so the callback, if there is one,
  // gets false and an empty path for either. It runs before the permission is returned.
  const std::optional<std::string> path = permission == platform::Permission::Granted ? save() : std::nullopt;
  if (callback) callback(path.has_value(), path.value_or(""));
  return permission;
}

}  // namespace

platform::Permission DeviceGalleryWrapper::CheckPermission() {
  if (Permissions::Check(Permissions::WRITE_GALLERY) == Permission::ShouldAsk) RequestPermission();
  // Reads the state again, since the first result would still say ShouldAsk after the request.
  return Permissions::Check(Permissions::WRITE_GALLERY);
}

void DeviceGalleryWrapper::RequestPermission() {
  Permissions::Request(Permissions::WRITE_GALLERY);
}

platform::Permission DeviceGalleryWrapper::SaveImageToGallery(std::string_view bytes,
                                                              const std::string& file_name,
                                                              const MediaSaveCallback& callback) {
  return SaveIfAllowed(callback, [&] { return DeviceGallery::Save(AlbumName, file_name, bytes); });
}

platform::Permission DeviceGalleryWrapper::SaveImageToGallery(const std::shared_ptr<engine::Texture>& picture,
                                                              const std::string& file_name,
                                                              const MediaSaveCallback& callback) {
  // Encodes before the permission is looked at, so a refusal costs that work too. The picture must
  // not be null.
  return SaveImageToGallery(picture->EncodePng(), file_name, callback);
}

platform::Permission DeviceGalleryWrapper::SaveVideoToGallery(std::string_view bytes,
                                                              const std::string& file_name,
                                                              const MediaSaveCallback& callback) {
  return SaveImageToGallery(bytes, file_name, callback);
}

platform::Permission DeviceGalleryWrapper::SaveImageFileToGallery(const std::string& path,
                                                                  const std::string& file_name,
                                                                  const MediaSaveCallback& callback) {
  return SaveIfAllowed(callback, [&] { return DeviceGallery::SaveFile(AlbumName, file_name, path); });
}

platform::Permission DeviceGalleryWrapper::SaveVideoFileToGallery(const std::string& path,
                                                                  const std::string& file_name,
                                                                  const MediaSaveCallback& callback) {
  return SaveImageFileToGallery(path, file_name, callback);
}

}  // namespace tovrik

// The user's own pictures and movies, outside the app.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Albums are folders in the user's pictures folder. Nothing is ever overwritten: a name that is taken gets a
// number. Both give the new file's path, or none and a log line.
class DeviceGallery {
 public:
  static std::optional<std::string> Save(const std::string& album, const std::string& file_name,
                                         std::string_view bytes);
  static std::optional<std::string> SaveFile(const std::string& album, const std::string& file_name,
                                             const std::filesystem::path& source);

  static std::filesystem::path PicturesFolder();
  static void SetPicturesFolder(std::filesystem::path folder);  // for tests
};

}  // namespace platform

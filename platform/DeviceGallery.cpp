/*
 * Puts copies of the app's pictures and movies into an album folder under the user's pictures
 * folder. That folder is the one set, else the one the desktop's list names, else "Pictures" at
 * home. Bytes and files both get a free path first; bytes then go through Storage, while a file is
 * copied under a passing name and renamed once complete.
 */
#include "platform/DeviceGallery.h"

#include "engine/base/Log.h"
#include "platform/Storage.h"

#include <cstdlib>
#include <sstream>

namespace platform {

namespace fs = std::filesystem;

namespace {

fs::path set_folder;

fs::path HomeFolder() {
  const char* home = std::getenv("HOME");
  return home ? home : "/tmp";
}

// The line XDG_PICTURES_DIR="$HOME/Pictures" of the desktop's list of folders.
std::optional<fs::path> FolderFromDesktop() {
  const char* config = std::getenv("XDG_CONFIG_HOME");
  const auto list =
      Storage::ReadFile((config ? fs::path(config) : HomeFolder() / ".config") / "user-dirs.dirs");
  std::istringstream lines(list.value_or(""));
  constexpr std::string_view KEY = "XDG_PICTURES_DIR=\"", HOME = "$HOME/";
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(KEY)) continue;
    // In XDG_PICTURES_DIR="$HOME/Pictures" the key takes 18 characters and the last quote is at
    // 32, so 14 are left. Without a closing quote the last one is at 17, and the count wraps round
    // to a huge one that takes the rest of the line.
    const std::string folder = line.substr(KEY.size(), line.rfind('"') - KEY.size());
    return folder.starts_with(HOME) ? HomeFolder() / folder.substr(HOME.size()) : fs::path(folder);
  }
  return std::nullopt;
}

fs::path FreePath(const std::string& album, const std::string& file_name) {
  const fs::path folder = DeviceGallery::PicturesFolder() / album;
  const fs::path name = fs::path(file_name).filename();  // never outside the album
  fs::path path = folder / name;
  std::error_code error;  // the folder may be on a drive that is gone: saving tells of it
  // "a.png" is tried first, then "a (1).png" and "a (2).png". An error counts as not existing, so
  // the loop ends.
  for (int n = 1; fs::exists(path, error); ++n)
    path = folder / (name.stem().string() + " (" + std::to_string(n) + ")" + name.extension().string());
  return path;
}

}  // namespace

fs::path DeviceGallery::PicturesFolder() {
  if (!set_folder.empty()) return set_folder;
  return FolderFromDesktop().value_or(HomeFolder() / "Pictures");
}

void DeviceGallery::SetPicturesFolder(fs::path folder) {
  set_folder = std::move(folder);
}

std::optional<std::string> DeviceGallery::Save(const std::string& album, const std::string& file_name,
                                               std::string_view bytes) {
  const fs::path path = FreePath(album, file_name);
  return Storage::WriteFile(path, bytes) ? std::optional(path.string()) : std::nullopt;
}

std::optional<std::string> DeviceGallery::SaveFile(const std::string& album, const std::string& file_name,
                                                   const fs::path& source) {
  const fs::path path = FreePath(album, file_name);
  const fs::path beside = path.string() + ".new";  // half a movie never has the name of a whole one
  std::error_code error;
  // A failure here needs no check: the copy then fails too and sets the error anew.
  fs::create_directories(path.parent_path(), error);
  fs::copy_file(source, beside, fs::copy_options::overwrite_existing, error);
  if (!error) fs::rename(beside, path, error);
  if (!error) return path.string();
  // Apart from the first error, which the log line still has to tell.
  std::error_code ignored;
  fs::remove(beside, ignored);
  engine::Log::Error(source.string() + " can't be copied to " + path.string() + ": " + error.message());
  return std::nullopt;
}

}  // namespace platform

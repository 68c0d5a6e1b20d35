#include "platform/Storage.h"

#include "engine/core/Log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

namespace platform {

namespace fs = std::filesystem;

namespace {

fs::path UserFolder(const char* own_variable, const char* standard_variable, const char* usual) {
  if (const char* own = std::getenv(own_variable)) return own;
  if (const char* standard = std::getenv(standard_variable)) return fs::path(standard) / "tovrik";
  const char* home = std::getenv("HOME");
  return fs::path(home ? home : "/tmp") / usual / "tovrik";
}

void MakePrivate(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  fs::permissions(folder, fs::perms::owner_all, error);
  if (error) engine::Log::Error(folder.string() + " can't be made: " + error.message());
}

struct Folders {
  fs::path data = UserFolder("TOVRIK_DATA", "XDG_DATA_HOME", ".local/share");
  fs::path cache = UserFolder("TOVRIK_CACHE", "XDG_CACHE_HOME", ".cache");
  Folders() {
    MakePrivate(data);
    MakePrivate(cache);
  }
};
Folders& TheFolders() {
  static Folders folders;
  return folders;
}

}  // namespace

const fs::path& Storage::DataFolder() {
  return TheFolders().data;
}
const fs::path& Storage::CacheFolder() {
  return TheFolders().cache;
}

void Storage::SetFolders(fs::path data, fs::path cache) {
  MakePrivate(data);
  MakePrivate(cache);
  TheFolders().data = std::move(data);
  TheFolders().cache = std::move(cache);
}

std::optional<std::string> Storage::ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file || fs::is_directory(path)) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

bool Storage::WriteFile(const fs::path& path, std::string_view bytes) {
  std::error_code error;
  if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
  const fs::path beside = path.string() + ".new";
  const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  bool written = file >= 0;
  while (written && !bytes.empty()) {
    const ssize_t count = ::write(file, bytes.data(), bytes.size());
    written = count > 0;
    if (written) bytes.remove_prefix(static_cast<size_t>(count));
  }
  // On the disk before the rename: a crash leaves the old file or the new one.
  if (written) written = ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  if (written) fs::rename(beside, path, error);
  if (written && !error) return true;
  fs::remove(beside, error);
  engine::Log::Error(path.string() + " can't be written");
  return false;
}

}  // namespace platform

/*
 * Finds the app's folders for data and cache and reads and writes whole files. The folders are
 * chosen and made at first use and can be replaced later. A write goes to a file beside the target
 * and then takes its name, so that readers never meet half a file. Failures of writing and
 * renaming end in a log line, not an exception.
 */
#include "platform/Storage.h"

#include "engine/base/Log.h"
#include "engine/data/WholeFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

namespace platform {

namespace fs = std::filesystem;

namespace {

fs::path UserFolder(const char* own_variable, const char* standard_variable, const char* usual) {
  // The app's own variable names the folder itself; the others name a parent: XDG_DATA_HOME=/d
  // gives /d/tovrik.
  if (const char* own = std::getenv(own_variable)) return own;
  if (const char* standard = std::getenv(standard_variable)) return fs::path(standard) / "tovrik";
  const char* home = std::getenv("HOME");
  return fs::path(home ? home : "/tmp") / usual / "tovrik";
}

bool waits_for_disk = true;

std::error_code LastError() {
  return {errno, std::generic_category()};
}

struct Folders {
  fs::path data = UserFolder("TOVRIK_DATA", "XDG_DATA_HOME", ".local/share");
  fs::path cache = UserFolder("TOVRIK_CACHE", "XDG_CACHE_HOME", ".cache");
  // Both paths are already set here, as members come before the body.
  Folders() {
    Storage::MakeFolder(data);
    Storage::MakeFolder(cache);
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
  MakeFolder(data);
  MakeFolder(cache);
  TheFolders().data = std::move(data);
  TheFolders().cache = std::move(cache);
}

std::error_code Storage::MakeFolder(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  std::error_code ignored;  // somebody else's folder will do too
  fs::permissions(folder, fs::perms::owner_all, ignored);
  // Making a folder that exists succeeds even if the app may not use it, so that is asked
  // separately.
  if (!error && ::access(folder.c_str(), R_OK | W_OK | X_OK) != 0) error = LastError();
  if (error) engine::Log::Error(folder.string() + " can't be used: " + error.message());
  return error;
}

std::optional<std::string> Storage::ReadFile(const fs::path& path) {
  return engine::ReadWholeFile(path);
}

bool Storage::WriteFile(const fs::path& path, std::string_view bytes) {
  std::error_code error;
  if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
  // In the same folder, as a rename can't cross file systems.
  const fs::path beside = path.string() + ".new";
  const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  bool written = file >= 0;
  while (written && !bytes.empty()) {
    // May take less than it was given: after 4 of 10 bytes the next round writes the other 6.
    const ssize_t count = ::write(file, bytes.data(), bytes.size());
    written = count > 0;
    if (written) bytes.remove_prefix(static_cast<size_t>(count));
  }
  // On the disk before the rename: a crash leaves the old file or the new one.
  if (written && waits_for_disk) written = ::fsync(file) == 0;
  // Before closing, which may change errno. If all went well it means nothing, and the rename sets
  // it anew.
  error = LastError();
  if (file >= 0) ::close(file);
  if (written) fs::rename(beside, path, error);
  if (written && !error) return true;
  engine::Log::Error(path.string() + " can't be written: " + error.message());
  // After the log line, as it overwrites the error.
  fs::remove(beside, error);
  return false;
}

void Storage::SetWaitsForDisk(bool waits) {
  waits_for_disk = waits;
}

void Storage::SetAside(const fs::path& path) {
  std::error_code error;
  fs::path aside = path.string() + ".old";
  // Earlier ones are kept: ".old" is followed by ".old2" and ".old3".
  for (int n = 2; fs::exists(aside, error); ++n) aside = path.string() + ".old" + std::to_string(n);
  fs::rename(path, aside, error);
  if (error) engine::Log::Error(path.string() + " can't be renamed: " + error.message());
}

}  // namespace platform

// Where the app may keep files, and how it writes them.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

namespace platform {

class Storage {
 public:
  // Private to the user. From TOVRIK_DATA or below the user's data folder; tests set their own.
  static const std::filesystem::path& DataFolder();
  // May be emptied by the system.
  static const std::filesystem::path& CacheFolder();
  static void SetFolders(std::filesystem::path data, std::filesystem::path cache);

  // Makes it if it is missing, for the user alone. No error: files can be written there.
  static std::error_code MakeFolder(const std::filesystem::path& folder);

  static std::optional<std::string> ReadFile(const std::filesystem::path& path);
  // Beside the old file first, then in its place: a failure leaves the old one whole. Makes missing folders.
  // False when it can't be written.
  static bool WriteFile(const std::filesystem::path& path, std::string_view bytes);
  // For tests: their files needn't outlive a crash of the system, so that nothing waits for the disk.
  static void SetWaitsForDisk(bool waits);
  // For a file that is of no use now, but may be wanted again: it goes on as "name.old", or "name.old2" when
  // there is one already.
  static void SetAside(const std::filesystem::path& path);
};

}  // namespace platform

/*
 * Goes once through the files of a folder and deletes those that are old, empty or too many,
 * spread over frames. The list and the time are taken at the start, so files that arrive later are
 * left alone.
 */
#include "src/social/CacheTrim.h"

#include "platform/DeviceClock.h"

#include <filesystem>

namespace tovrik {

namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;

constexpr auto CACHE_TIME = 48h;
constexpr auto DOWNLOAD_TIME = 1h;

std::vector<fs::path> FilesIn(const std::string& folder) {
  std::vector<fs::path> files;
  std::error_code error;
  // Errors go into the code instead of being thrown: a missing folder gives an empty list.
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    if (entry->is_regular_file(error)) files.push_back(entry->path());
  return files;
}

// A transfer may be writing it. Its name is that of the file with ".part" and maybe a number.
bool IsPartOfDownload(const fs::path& path) {
  // For "a.png.part2" the extension is ".part2".
  return path.extension().string().starts_with(".part");
}

}  // namespace

Task TrimCache(std::string folder, const bool& is_stopped, size_t max_files) {
  const auto now = std::chrono::file_clock::from_sys(platform::DeviceClock::Now());
  const std::vector<fs::path> files = FilesIn(folder);
  // With 120 files and a limit of 100 this is 20. The comparison keeps the unsigned difference
  // from wrapping round.
  size_t surplus = files.size() > max_files ? files.size() - max_files : 0;
  for (const fs::path& file : files) {
    co_await Until{[&is_stopped] { return !is_stopped; }};
    std::error_code error;
    const auto age = now - fs::last_write_time(file, error);
    const bool is_due = surplus > 0 || age > CACHE_TIME || fs::file_size(file, error) == 0;
    // Unfinished downloads get an hour even when empty or surplus. Only a successful removal
    // lowers the surplus, so a file that stays passes its turn to the next.
    if (is_due && (age > DOWNLOAD_TIME || !IsPartOfDownload(file)) && fs::remove(file, error) && surplus > 0)
      --surplus;
    co_await NextFrame{};
  }
}

}  // namespace tovrik

#include "server/Room.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>

namespace server {

namespace fs = std::filesystem;

namespace {

// Each database has a log, which is begun anew when it's opened and grows to half of this.
constexpr uintmax_t SPARE = 8 << 20;

std::string FileIn(const std::string& folder) {
  return folder + "/spare-room";
}

}  // namespace

void KeepSpareRoom(const std::string& folder) {
  if (folder.empty()) return;
  std::error_code unknown;
  const uintmax_t room = fs::space(folder, unknown).available;
  if (unknown) return;
  if (room < SPARE) TakeSpareRoom(folder);
  const std::string path = FileIn(folder);
  if (room < 2 * SPARE || fs::exists(path, unknown)) return;
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0) return;
  if (::posix_fallocate(file, 0, SPARE) != 0) ::unlink(path.c_str());
  ::close(file);
}

bool TakeSpareRoom(const std::string& folder) {
  std::error_code missing;
  return !folder.empty() && fs::remove(FileIn(folder), missing);
}

}  // namespace server

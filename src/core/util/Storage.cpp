/*
 * Tells how much room the data folder has, either by the file system's own figure or by reserving
 * a file of the wanted size for a moment.
 */
#include "src/core/util/Storage.h"

#include "platform/Storage.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

namespace tovrik {

int64_t Storage::GetFreeDiscSpaceMB() {
  const auto bytes = static_cast<int64_t>(std::filesystem::space(platform::Storage::DataFolder()).available);
  return (bytes + 1023) / 1'048'576;
}

bool Storage::HasRoomFor(int64_t bytes) {
  const std::string path = platform::Storage::DataFolder() / "room";
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0) return false;
  // fallocate refuses a length of 0, hence at least 1. Where it isn't supported nothing can be
  // learned, and the answer is yes. errno is looked at before close and unlink can change it.
  const bool has_room =
      ::fallocate(file, 0, 0, std::max<int64_t>(bytes, 1)) == 0 || errno == EOPNOTSUPP || errno == ENOSYS;
  ::close(file);
  ::unlink(path.c_str());
  return has_room;
}

}  // namespace tovrik

// A device on which the app was never used.
#pragma once

#include "platform/DeviceGallery.h"
#include "platform/Storage.h"
#include "src/core/VekPath.h"

#include <csignal>
#include <filesystem>

#include <sys/resource.h>
#include <unistd.h>

namespace tovrik {

struct FreshDevice {
  FreshDevice() : folder(std::filesystem::temp_directory_path() / ("tovrik" + std::to_string(::getpid()))) {
    std::filesystem::remove_all(folder);  // that of a killed process with the same number
    platform::Storage::SetFolders(folder / "data", folder / "cache");
    platform::Storage::SetWaitsForDisk(false);
    platform::DeviceGallery::SetPicturesFolder(folder / "Pictures");
    VekPath::Init();
  }
  ~FreshDevice() { std::filesystem::remove_all(folder); }

  const std::filesystem::path folder;
};

// While it lives, this process can't write to files, or only short ones.
class FullDisk {
 public:
  explicit FullDisk(rlim_t longest = 0) {
    std::signal(SIGXFSZ, SIG_IGN);
    ::getrlimit(RLIMIT_FSIZE, &_before);
    const rlimit little{longest, _before.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &little);
  }
  ~FullDisk() { ::setrlimit(RLIMIT_FSIZE, &_before); }
  FullDisk(const FullDisk&) = delete;
  FullDisk& operator=(const FullDisk&) = delete;

 private:
  rlimit _before{};
};

}  // namespace tovrik

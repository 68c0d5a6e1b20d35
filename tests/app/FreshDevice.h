// A device on which the app was never used.
#pragma once

#include "platform/Storage.h"
#include "src/core/VekPath.h"

#include <filesystem>

#include <unistd.h>

namespace tovrik {

struct FreshDevice {
  FreshDevice() : folder(std::filesystem::temp_directory_path() / ("tovrik" + std::to_string(::getpid()))) {
    platform::Storage::SetFolders(folder / "data", folder / "cache");
    VekPath::Init();
  }
  ~FreshDevice() { std::filesystem::remove_all(folder); }

  const std::filesystem::path folder;
};

}  // namespace tovrik

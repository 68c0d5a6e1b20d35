// Where the social network's pictures and movies lie on the device.
#pragma once

#include "src/core/Basics.h"

#include <cstdint>

namespace tovrik::AppSNS {

class AppSNSCache {
 public:
  // Holds back the trim, while screens may read the files.
  inline static bool IsStopCacheFileDelete = false;

  static std::string GetCacheDirectoryPath();
  static std::string GetCacheFileName(int64_t man_id, const std::string& file_name);
  // Of a work's medium, named as on the server, with its folders.
  static std::string GetCacheFilePath(int64_t man_id, const std::string& file_name);
  static std::string GetUserIconCacheFilePath(int user_id);

  // Deletes what is older than two days, what is empty, and what is more than 4000 files. One a frame.
  static void StartDeleteCacheFileCoroutine();
  static Task DeleteCacheFileCoroutinue();
};

}  // namespace tovrik::AppSNS

/*
 * Puts the network's media and user icons side by side in one folder of the temporary directory,
 * told apart by the id in the name, and starts a background task that trims this folder.
 */
#include "src/social/AppSNSCache.h"

#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/VekPath.h"
#include "src/social/CacheTrim.h"

namespace tovrik::AppSNS {

namespace {

constexpr size_t MAX_FILES = 4000;

}  // namespace

std::string AppSNSCache::GetCacheDirectoryPath() {
  return VekPath::GetTemporaryDirPath() + "/AppSNS";
}

std::string AppSNSCache::GetCacheFileName(int64_t man_id, const std::string& file_name) {
  return std::to_string(man_id) + "_" + file_name;
}

std::string AppSNSCache::GetCacheFilePath(int64_t man_id, const std::string& file_name) {
  // Folders in the name are dropped: movies/a.mp4 of work 7 becomes 7_a.mp4.
  return GetCacheDirectoryPath() + "/" + GetCacheFileName(man_id, VekPath::GetFileName(file_name));
}

std::string AppSNSCache::GetUserIconCacheFilePath(int user_id) {
  return GetCacheDirectoryPath() + "/usericon_" + std::to_string(user_id);
}

void AppSNSCache::StartDeleteCacheFileCoroutine() {
  // Static, so that a later call finds the trim of an earlier one and replaces it.
  static TaskHandle trim;
  trim.Stop();  // a new one sees more
  trim = VekApp::Instance().GetVekSystemBehaviour().StartTask(DeleteCacheFileCoroutinue());
}

Task AppSNSCache::DeleteCacheFileCoroutinue() {
  return TrimCache(GetCacheDirectoryPath(), IsStopCacheFileDelete, MAX_FILES);
}

}  // namespace tovrik::AppSNS

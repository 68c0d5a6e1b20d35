/*
 * Keeps one handle for each pair of path and category, and lets loads end without an asset so that
 * callers go on with their fallback. Dropping handles here gives up only the map's share: a caller
 * that still holds one can keep using it.
 */
#include "src/Util/VekAssets/ABMgr.h"

#include "src/core/VekDbg.h"

namespace tovrik {

std::shared_ptr<Asset> ABMgr::Handle::LoadAsset(const std::string& name, const AssetType&,
                                                bool is_not_found_error) {
  // The null below makes the public template return the caller's fallback; the dialog appears only
  // on request.
  if (is_not_found_error) {
    VekDbg::Log("Load Error " + name);
    VEK_ERROR_REPORT_DLG("データの読み込みに失敗しました");
  }
  return nullptr;
}

void ABMgr::Handle::Unload(bool) {}

void ABMgr::Update() {}

void ABMgr::UnloadAll_Force() {
  _handles.clear();
}

std::shared_ptr<ABMgr::Handle> ABMgr::LoadABFile_Async(const std::string& path, const std::string& category,
                                                       bool is_not_found_error) {
  VekDbg::Log("LoadABFile_Async:" + path);
  if (is_not_found_error) VekDbg::LogError("File Not Found :" + path);
  // A new pair gets an empty entry first, which the next line fills.
  auto& handle = _handles[{path, category}];
  if (!handle) handle = std::make_shared<Handle>(path);
  return handle;
}

std::shared_ptr<ABMgr::Handle> ABMgr::GetFindHandle(const std::string& path, const std::string& category) {
  const auto found = _handles.find({path, category});
  return found == _handles.end() ? nullptr : found->second;
}

void ABMgr::Unload_Category(const std::string& category, bool) {
  std::erase_if(_handles, [&](const auto& entry) { return entry.first.second == category; });
}

}  // namespace tovrik

// How bundles were opened before they were enciphered and had categories; ABMgr.h is today's way.
// No screen calls this.
#pragma once

#include "engine/assets/Bundle.h"
#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace tovrik {

// Opens files of bundles in clear. A file is the same in upper and lower case.
class ABMgr_old : public Singleton<ABMgr_old> {
 public:
  class Handle_old;
  using HandlePtr = std::shared_ptr<Handle_old>;

  // One handle a file, with one claim more.
  HandlePtr LoadABFile_Async(const std::string& file_path);
  HandlePtr GetFindHandle(const std::string& file_path) const;  // adds no claim; may be none

 private:
  std::vector<HandlePtr> _handle_list;
};

class ABMgr_old::Handle_old {
 public:
  explicit Handle_old(std::string file_path);

  int GetCnt() const { return _cnt; }
  bool IsLoadEnd() const { return _request.IsDone(); }
  Task WaitLoad();
  // None before the end, and when the file is missing or damaged.
  std::shared_ptr<Bundle> GetAssetBundle() const { return _request.Result(); }
  template <class T>
  std::shared_ptr<T> LoadAsset(const std::string& name, std::shared_ptr<T> null_val = nullptr) const {
    const auto bundle = GetAssetBundle();
    const auto asset = bundle ? bundle->Load<T>(name) : nullptr;
    return asset ? asset : null_val;
  }
  // Gives back one claim; the last closes the bundle.
  void Unload();

 private:
  friend class ABMgr_old;

  std::string _file_path;
  BundleRequest _request;
  int _cnt = 0;
};

}  // namespace tovrik

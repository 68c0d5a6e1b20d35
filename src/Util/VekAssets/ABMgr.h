// Downloaded asset bundles, handed out per category.
#pragma once

#include "engine/assets/Asset.h"
#include "src/core/Common.h"
#include "src/core/Singleton.h"

#include <map>

namespace tovrik {

// Until content can be downloaded no bundle exists: every load ends at once and gives the fallback.
class ABMgr : public Singleton<ABMgr> {
 public:
  class Handle {
   public:
    explicit Handle(std::string path) : _path(std::move(path)) {}
    const std::string& Path() const { return _path; }
    // Also when loading has failed.
    bool IsLoadEnd() const { return true; }
    Task WaitLoad() { co_return; }
    template <class T>
    std::shared_ptr<T> LoadAsset(const std::string& name, std::shared_ptr<T> fallback = nullptr,
                                 bool is_not_found_error = false) {
      const auto asset =
          name.empty() ? nullptr : LoadAsset(name, AssetType::Of(typeid(T)), is_not_found_error);
      return asset ? std::static_pointer_cast<T>(asset) : fallback;
    }
    void Unload(bool is_unload_loaded_objects = true);

   private:
    std::shared_ptr<Asset> LoadAsset(const std::string& name, const AssetType& type, bool is_not_found_error);
    std::string _path;
  };

  void Update();
  void UnloadAll_Force();
  // Always a handle.
  std::shared_ptr<Handle> LoadABFile_Async(const std::string& path, const std::string& category = "",
                                           bool is_not_found_error = false);
  std::shared_ptr<Handle> GetFindHandle(const std::string& path, const std::string& category);
  void Unload_Category(const std::string& category, bool is_unload_loaded_objects = true);

  // Deciphers downloaded bundles; empty until the login.
  inline static std::string AssetBundlePassword;

 private:
  std::map<std::pair<std::string, std::string>, std::shared_ptr<Handle>> _handles;
};

}  // namespace tovrik

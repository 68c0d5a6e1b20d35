// Downloaded asset bundles: fetched when needed, opened once, and kept while anybody claims them.
#pragma once

#include "engine/assets/Bundle.h"
#include "src/core/Basics.h"
#include "src/core/Singleton.h"

namespace tovrik {

// A bundle is claimed under a category, so that a page gives back all it took with one call at its end. It is
// closed with the last claim. Paths are those of VekPath's bundle functions.
class ABMgr : public Singleton<ABMgr> {
 public:
  class Handle;
  class Claim;
  struct DATA;
  using HandlePtr = std::shared_ptr<Handle>;

  ~ABMgr();

  // One step of every bundle; one that is installed can be used two frames after it was asked for, or when
  // its pictures, sounds and models are decoded.
  void Update();

  // Always gives a handle, with one claim more. What failed, and isn't tried again, stays so while claimed.
  HandlePtr LoadABFile_Async(const std::string& file_path, const std::string& category = "",
                             bool is_file_notfound_error = false);
  // Adds no claim; none when there is no such handle.
  HandlePtr GetFindHandle(const std::string& file_path, const std::string& category) const;
  // Whether the data server has it.
  bool ExistABFile(const std::string& file_path) const;

  // What has failed has ended, too.
  bool IsLoadEnd_All() const;

  // Gives back one claim of every handle of the category; the second all of them. Assets live on while they
  // are used.
  void Unload_Category(const std::string& category);
  void UnloadCategory_Force(const std::string& category);
  void UnloadAll_Force();

  // Deciphers downloaded bundles; empty until the login.
  inline static std::string AssetBundlePassword;

  // ---- No screen calls these ----
  Task LoadABFile_Coroutine(std::string file_path, std::function<void(HandlePtr)> load_end_act,
                            std::string category = "");
  bool IsLoadEnd_Category(const std::string& category) const;
  Task WaitLoadAll();
  Task WaitLoadCategory(std::string category);
  template <class T>
  std::shared_ptr<T> LoadAsset_fromFindABCategory(const std::string& category, const std::string& obj_path,
                                                  std::shared_ptr<T> null_val = nullptr) const;
  template <class T>
  std::shared_ptr<T> LoadAsset_fromFindABFile(const std::string& file_path, const std::string& category,
                                              const std::string& obj_path,
                                              std::shared_ptr<T> null_val = nullptr) const;

 private:
  std::shared_ptr<DATA> GetFindData(const std::string& proj_file_path) const;
  std::vector<HandlePtr> GetHandles(const std::string& category) const;
  void RemoveData(const DATA& data);

  std::vector<std::shared_ptr<DATA>> _data_list;
};

// One category's claims on a bundle.
class ABMgr::Handle {
 public:
  Handle(std::shared_ptr<DATA> data, std::string category)
      : _data(std::move(data)), _category(std::move(category)) {}

  int GetCnt() const { return _cnt; }
  void AddCnt(int n) { _cnt += n; }
  const std::string& GetCategory() const { return _category; }

  // Also when loading has failed or all claims were given back: then there is no bundle.
  bool IsLoadEnd() const;
  Task WaitLoad();
  std::shared_ptr<Bundle> GetAssetBundle() const;

  // The fallback when the bundle hasn't got it. `is_notfound_error` reports a missing bundle to the user.
  template <class T>
  std::shared_ptr<T> LoadAsset(const std::string& obj_path, std::shared_ptr<T> null_val = nullptr,
                               bool is_notfound_error = false) {
    const auto asset = LoadAsset(obj_path, AssetType::Of(typeid(T)), is_notfound_error);
    return asset ? std::static_pointer_cast<T>(asset) : null_val;
  }

  // Gives back one claim; the second all of them.
  void Unload();
  void Unload_Force();

  // ---- No screen calls these ----
  std::string GetFilePath_ProjLocal() const;
  // None when there is no bundle.
  template <class T>
  std::vector<std::shared_ptr<T>> LoadAllAssets() {
    const auto bundle = GetAssetBundle();
    return bundle ? bundle->LoadAll<T>() : std::vector<std::shared_ptr<T>>();
  }

 private:
  friend class ABMgr;

  std::shared_ptr<Asset> LoadAsset(const std::string& name, const AssetType& type, bool is_notfound_error);
  void Release();

  std::shared_ptr<DATA> _data;
  int _cnt = 0;
  std::string _category;
};

// A claim that ends with whoever holds it, and takes nobody else's along:
//   const ABMgr::Claim bundle(path);
//   co_await bundle->WaitLoad();
//   const auto icon = bundle->LoadAsset<Sprite>(name);  // lives on
class ABMgr::Claim {
 public:
  explicit Claim(const std::string& file_path) : _handle(ABMgr::Instance().LoadABFile_Async(file_path)) {}
  ~Claim() {
    if (_handle->GetCnt() > 0) _handle->Unload();  // else all were released by force
  }
  Claim(const Claim&) = delete;
  Claim& operator=(const Claim&) = delete;
  Handle* operator->() const { return _handle.get(); }

 private:
  const HandlePtr _handle;
};

template <class T>
std::shared_ptr<T> ABMgr::LoadAsset_fromFindABCategory(const std::string& category,
                                                       const std::string& obj_path,
                                                       std::shared_ptr<T> null_val) const {
  for (const HandlePtr& handle : GetHandles(category))
    if (auto asset = handle->LoadAsset<T>(obj_path, nullptr, true)) return asset;
  return null_val;
}

template <class T>
std::shared_ptr<T> ABMgr::LoadAsset_fromFindABFile(const std::string& file_path, const std::string& category,
                                                   const std::string& obj_path,
                                                   std::shared_ptr<T> null_val) const {
  const HandlePtr handle = GetFindHandle(file_path, category);
  return handle ? handle->LoadAsset<T>(obj_path, null_val, true) : nullptr;
}

}  // namespace tovrik

// Pictures and movies of the social network for one screen.
//
//   _media.Setup(*this);   // each frame: _media.Update(); at the end: _media.Release();
//   image->SetSprite(_media.GetThumbnailSpriteAndRequestLoad(*post));
//
// Ask anew whenever a row is drawn: what isn't there yet is none, and OnCallbackLoadEndResource tells when
// more has come. What can't be had stays none.
#pragma once

#include "src/core/Host.h"
#include "src/net/AppSNS.h"
#include "src/social/AppSNSResourceLoader.h"
#include "src/social/ImageData.h"

#include <filesystem>

namespace tovrik::AppSNS {

class AppSNSResourceManager {
 public:
  class IAppSNSResourceManager {
   public:
    virtual ~IAppSNSResourceManager() = default;
    virtual void OnCallbackLoadEndResource() = 0;
  };
  using LoadRequest = UtilResource::AppSNSResourceLoader::LoadRequest;
  // Seconds that a screen waits for pictures. What is later comes into the open screen.
  static constexpr double PATIENCE = 3;

  AppSNSResourceManager() = default;
  AppSNSResourceManager(const AppSNSResourceManager&) = delete;
  AppSNSResourceManager& operator=(const AppSNSResourceManager&) = delete;
  ~AppSNSResourceManager() { Release(); }

  void Setup(Host<IAppSNSResourceManager> owner);
  void Update();
  void StartLoadResource();  // needn't wait for the next frame
  bool IsEndLoadResource() const;
  // Whatever else is under way: a file, and a work's own picture or movie with its user's icon.
  bool IsEndLoadResource(const std::string& cache_file_path) const;
  bool IsEndLoadResource(const AppSNSDataSuperClass& work) const;
  void Release();

  // ---- Pictures; none as long as they aren't there ----
  std::shared_ptr<Sprite> GetThumbnailSpriteAndRequestLoad(const AppSNSDataSuperClass& work,
                                                           bool is_allow_not_found = false);
  std::shared_ptr<Sprite> GetImageSpriteAndRequestLoad(const AppSNSDataSuperClass& work,
                                                       bool is_allow_not_found = false);
  std::shared_ptr<Sprite> GetSpriteAndRequestLoad(int64_t man_id, const std::string& relative_path,
                                                  bool is_allow_not_found);
  std::shared_ptr<Sprite> GetUserIconSpriteAndRequestLoad(int user_id);
  // For screens: the default icon as long as there is no other, and the user's own from the device.
  std::shared_ptr<Sprite> GetShownUserIcon(int user_id);
  bool IsStoredSprite(int64_t man_id, const std::string& relative_path);

  // ---- To have them soon ----
  void AddAppSNSThumbnailSpriteRequest(const AppSNSDataSuperClass& work);
  void AddAppSNSImageSpriteRequest(const AppSNSDataSuperClass& work);
  // Lies at AppSNSCache::GetCacheFilePath(man_id, MovieLocalFilePath()) when all is loaded, if it can be had.
  void AddAppSNSMovieRequest(const AppSNSDataSuperClass& work);
  void AddImageRequest(const std::string& address, const std::string& cache_file_path);
  void AddContestImageRequest(int64_t man_id, const std::string& relative_path);
  void AddContestImageRequest(const ContestData& entry);
  void RequestLoadResource(const std::shared_ptr<LoadRequest>& request);

  // ---- To have them no more ----
  void ReleaseImageSprite(const AppSNSDataSuperClass& work);
  void ReleaseSprite(const std::string& cache_file_path);  // the file stays
  // Files that were written before the limit.
  void DeleteCache(const LoadRequest& request, const JapanTime& limit);
  void DeleteUserIconCache(int user_id, const JapanTime& icon_set_date);
  void ReleaseAndDeleteCache(const std::string& cache_file_path);
  // For a new picture in place of it.
  void ReleaseAndDeleteCacheContestData(int64_t man_id, const std::string& relative_path);

  // ---- No screen calls these ----
  std::shared_ptr<Sprite> GetImage(const std::string& cache_file_path);   // asks for nothing
  std::string GetAppSNSMetaData(const AppSNSDataSuperClass& work) const;  // as far as it is on the device
  void ReleaseAndDeleteCacheContestData(const ContestData& entry);
  void ReleaseAndDeleteCacheUserIcon(int user_id);

 private:
  void TakeOverLoaded();
  std::shared_ptr<Sprite> GetSpriteOrLoad(
      const std::shared_ptr<UtilResource::AppSNSResourceLoader::TextureLoadRequest>& request);

  std::shared_ptr<Sprite> GetOwnIcon();

  Host<IAppSNSResourceManager> _interfaceObject;
  std::filesystem::file_time_type _ownIconTime;                               // of the one that is held
  std::shared_ptr<UtilResource::AppSNSResourceLoader> _appSNSResourceLoader;  // none after the release
  SNSSpriteHolder<ImageData> _snsSpriteHolder;
};

}  // namespace tovrik::AppSNS

/*
 * Gives a screen its sprites and starts loading those it doesn't hold yet. A getter builds a
 * request from an address and a cache path and looks in _snsSpriteHolder; what isn't there goes to
 * the loader. Update collects what has ended, stores the pictures under their cache path and tells
 * the owner, who then asks again. The cache path is thus the key for file, sprite and progress,
 * while the loader tells requests apart by address. Setup has to come first: without a loader,
 * requests are dropped and everything counts as loaded.
 */
#include "src/social/AppSNSResourceManager.h"

#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/social/AppSNSCache.h"

namespace tovrik::AppSNS {

namespace {

namespace fs = std::filesystem;
using UtilResource::AppSNSResourceLoader;

// The type chosen here decides the way through the loader: a TextureLoadRequest is read into a
// texture after the download, a plain LoadRequest ends as a file.
template <class Request = AppSNSResourceLoader::TextureLoadRequest>
std::shared_ptr<Request> CreateRequest(const std::string& address, const std::string& path,
                                       bool is_allow_not_found = false) {
  const auto request = std::make_shared<Request>();
  request->URL = address;
  request->CacheFullPath = path;
  request->IsAllowNotFound = is_allow_not_found;
  return request;
}

std::string MediaUrl(const std::string& relative_path) {
  return AppSNSConstant::UrlPrefix + "/" + relative_path;
}

// The true lets an icon be missing on the server without a log entry.
std::shared_ptr<AppSNSResourceLoader::TextureLoadRequest> UserIconRequest(int user_id) {
  return CreateRequest(UserIcon::GetUserIconURL(user_id), AppSNSCache::GetUserIconCacheFilePath(user_id),
                       true);
}

// Comparable with the server's dates. None without the file.
std::optional<JapanTime> TimeOfFile(const std::string& path) {
  // An error here mostly means that there is no file; it comes back as no time instead of an
  // exception.
  std::error_code error;
  const auto time = fs::last_write_time(path, error);
  if (error) return std::nullopt;
  return TimeUtil::JapanTimeOf(std::chrono::floor<DateTime::Duration>(std::chrono::file_clock::to_sys(time)));
}

bool IsOwn(int user_id) {
  return user_id == UserData::Instance().IDataMgr().IUser().user_id;
}

void DeleteFile(const std::string& path) {
  std::error_code ignored;
  fs::remove(path, ignored);
}

// What is under way ends before the loader goes, so that nothing is cut.
Task ReleaseLoader(std::shared_ptr<AppSNSResourceLoader> loader) {
  // Drops the downloads that haven't reached the connection, so that only the running ones are
  // waited for. The coroutine's own pointer keeps the loader alive meanwhile, and their callbacks
  // still find it.
  loader->WillRelease();
  co_await Until{[&loader] { return loader->IsEndWebRequest(); }};
  loader->Release();
  AppSNSCache::StartDeleteCacheFileCoroutine();
}

}  // namespace

// ---- Life -------------------------------------------------------------------------------------

void AppSNSResourceManager::Setup(Host<IAppSNSResourceManager> owner) {
  // A second Setup thereby lets the old loader finish by itself, while the new one begins with
  // empty lists and its own connection.
  Release();
  _interfaceObject = owner;
  _appSNSResourceLoader = std::make_shared<AppSNSResourceLoader>(std::make_shared<LibCurl::CurlConnection>());
}

void AppSNSResourceManager::Update() {
  if (_appSNSResourceLoader && _appSNSResourceLoader->Update()) TakeOverLoaded();
}

void AppSNSResourceManager::TakeOverLoaded() {
  // Movies have nothing to store here; they are only cleared from the list and reported with the
  // rest.
  for (const auto& request : _appSNSResourceLoader->GetEndLoadRequest())
    if (const auto picture = std::dynamic_pointer_cast<AppSNSResourceLoader::TextureLoadRequest>(request))
      _snsSpriteHolder.SetImage(picture->CacheFullPath, picture->Tex);
  // Cleared before the owner is told: within the callback these requests no longer count as open,
  // and an address among them can be asked for again.
  _appSNSResourceLoader->ClearALLEndLoadRequest();
  if (_interfaceObject) _interfaceObject->OnCallbackLoadEndResource();
}

void AppSNSResourceManager::StartLoadResource() {
  if (_appSNSResourceLoader) _appSNSResourceLoader->StartLoad();
}

// Both lists must be empty. A request that has ended but wasn't taken over yet has no sprite in
// the holder, so the screen would still miss it.
bool AppSNSResourceManager::IsEndLoadResource() const {
  return !_appSNSResourceLoader ||
         (_appSNSResourceLoader->IsLoadEnd() && _appSNSResourceLoader->GetEndLoadRequestCount() == 0);
}

bool AppSNSResourceManager::IsEndLoadResource(const std::string& cache_file_path) const {
  return !_appSNSResourceLoader || !_appSNSResourceLoader->IsOpen(cache_file_path);
}

// Asks by path whether anything is open, so a file that was never requested counts as finished.
// The thumbnail isn't looked at. The user's own icon is checked under the path that GetOwnIcon
// requests.
bool AppSNSResourceManager::IsEndLoadResource(const AppSNSDataSuperClass& work) const {
  return IsEndLoadResource(AppSNSCache::GetCacheFilePath(work.man_id, work.ImageURL())) &&
         IsEndLoadResource(AppSNSCache::GetCacheFilePath(work.man_id, work.MovieLocalFilePath())) &&
         IsEndLoadResource(IsOwn(work.user_id) ? UserIcon::GetUserIconPath()
                                               : AppSNSCache::GetUserIconCacheFilePath(work.user_id));
}

void AppSNSResourceManager::Release() {
  if (!_appSNSResourceLoader) return;
  // Emptied first, so that requests from now on are dropped while the old loader winds down in its
  // task. A second call, such as the destructor's, returns above.
  const auto loader = std::exchange(_appSNSResourceLoader, nullptr);
  // At the app's end nobody waits any more.
  if (VekApp::IsSetup() && VekApp::Instance().GetVekSystemBehaviour().IsActiveAndEnabled())
    VekApp::Instance().GetVekSystemBehaviour().StartTask(ReleaseLoader(loader));
  // The sprites go at once, without waiting for the downloads.
  _snsSpriteHolder.Release();
}

// ---- Asking -----------------------------------------------------------------------------------

std::shared_ptr<Sprite> AppSNSResourceManager::GetSpriteOrLoad(
    const std::shared_ptr<AppSNSResourceLoader::TextureLoadRequest>& request) {
  // An entry is an answer even when its sprite is empty: none is returned, and nothing is
  // requested again. Without this, a picture that can't be had would be asked for at every redraw.
  if (const auto held = _snsSpriteHolder.GetImage(request->CacheFullPath)) return held->_sprite;
  RequestLoadResource(request);
  return nullptr;
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetThumbnailSpriteAndRequestLoad(
    const AppSNSDataSuperClass& work, bool is_allow_not_found) {
  return GetSpriteAndRequestLoad(work.man_id, work.ThumbnailURL(), is_allow_not_found);
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetImageSpriteAndRequestLoad(const AppSNSDataSuperClass& work,
                                                                            bool is_allow_not_found) {
  return GetSpriteAndRequestLoad(work.man_id, work.ImageURL(), is_allow_not_found);
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetSpriteAndRequestLoad(int64_t man_id,
                                                                       const std::string& relative_path,
                                                                       bool is_allow_not_found) {
  return GetSpriteOrLoad(CreateRequest(
      MediaUrl(relative_path), AppSNSCache::GetCacheFilePath(man_id, relative_path), is_allow_not_found));
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetUserIconSpriteAndRequestLoad(int user_id) {
  return GetSpriteOrLoad(UserIconRequest(user_id));
}

// Falls back to the default icon both while the picture is loading and when there is none, so
// callers can draw the result directly.
std::shared_ptr<Sprite> AppSNSResourceManager::GetShownUserIcon(int user_id) {
  const auto icon = IsOwn(user_id) ? GetOwnIcon() : GetUserIconSpriteAndRequestLoad(user_id);
  return icon ? icon : UserIcon::GetDefaultUserIconSprite();
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetOwnIcon() {
  const std::string path = UserIcon::GetUserIconPath();
  std::error_code error;
  const auto time = fs::last_write_time(path, error);
  // Leaves before _ownIconTime is touched; GetShownUserIcon then shows the default icon.
  if (error) return nullptr;
  // The path stays the same when the user saves a new icon, so only the file's time reveals the
  // change. With a sprite held from 10:00 and a file written at 10:05, the sprite is dropped and
  // read anew; the next call finds equal times and keeps it.
  if (std::exchange(_ownIconTime, time) != time) ReleaseSprite(path);
  // The path serves as address too. The file exists, so the loader reads it without a download,
  // and the equal pair keeps DeleteCacheFile from removing the user's own picture.
  return GetSpriteOrLoad(CreateRequest(path, path));
}

std::shared_ptr<Sprite> AppSNSResourceManager::GetImage(const std::string& cache_file_path) {
  const auto held = _snsSpriteHolder.GetImage(cache_file_path);
  return held ? held->_sprite : nullptr;
}

// Tests for the entry, not for its sprite, so a picture that was stored without one counts as
// well.
bool AppSNSResourceManager::IsStoredSprite(int64_t man_id, const std::string& relative_path) {
  return _snsSpriteHolder.GetImage(AppSNSCache::GetCacheFilePath(man_id, relative_path)) != nullptr;
}

void AppSNSResourceManager::AddAppSNSThumbnailSpriteRequest(const AppSNSDataSuperClass& work) {
  AddContestImageRequest(work.man_id, work.ThumbnailURL());
}

void AppSNSResourceManager::AddAppSNSImageSpriteRequest(const AppSNSDataSuperClass& work) {
  AddContestImageRequest(work.man_id, work.ImageURL());
}

void AppSNSResourceManager::AddAppSNSMovieRequest(const AppSNSDataSuperClass& work) {
  // The address comes from MovieURL but the file from MovieLocalFilePath, the same path that
  // IsEndLoadResource checks for a work.
  RequestLoadResource(CreateRequest<LoadRequest>(
      MediaUrl(work.MovieURL()), AppSNSCache::GetCacheFilePath(work.man_id, work.MovieLocalFilePath())));
}

void AppSNSResourceManager::AddImageRequest(const std::string& address, const std::string& cache_file_path) {
  RequestLoadResource(CreateRequest(address, cache_file_path));
}

void AppSNSResourceManager::AddContestImageRequest(int64_t man_id, const std::string& relative_path) {
  AddImageRequest(MediaUrl(relative_path), AppSNSCache::GetCacheFilePath(man_id, relative_path));
}

void AppSNSResourceManager::AddContestImageRequest(const ContestData& entry) {
  AddContestImageRequest(entry.man_id, entry.ImageURL());
}

void AppSNSResourceManager::RequestLoadResource(const std::shared_ptr<LoadRequest>& request) {
  if (!_appSNSResourceLoader) return;
  const bool is_picture =
      std::dynamic_pointer_cast<AppSNSResourceLoader::TextureLoadRequest>(request) != nullptr;
  // Only pictures can be held as sprites. A movie goes on to the loader each time, which ignores
  // it if its file exists or its address is already open.
  if (!is_picture || !_snsSpriteHolder.GetImage(request->CacheFullPath))
    _appSNSResourceLoader->AddRequest(request);
}

std::string AppSNSResourceManager::GetAppSNSMetaData(const AppSNSDataSuperClass& work) const {
  // A file that can't be read and an empty one look the same to the caller.
  return platform::Storage::ReadFile(AppSNSCache::GetCacheFilePath(work.man_id, work.MetaDataURL()))
      .value_or("");
}

// ---- Dropping ---------------------------------------------------------------------------------

void AppSNSResourceManager::ReleaseImageSprite(const AppSNSDataSuperClass& work) {
  ReleaseSprite(AppSNSCache::GetCacheFilePath(work.man_id, work.ImageURL()));
}

void AppSNSResourceManager::ReleaseSprite(const std::string& cache_file_path) {
  _snsSpriteHolder.RemoveImage(cache_file_path);
}

// Does nothing without a file. The limit itself is still good: with a limit of 12:00 a file from
// 11:59 goes, and one from 12:00 stays.
void AppSNSResourceManager::DeleteCache(const LoadRequest& request, const JapanTime& limit) {
  const auto written = TimeOfFile(request.CacheFullPath);
  if (!written || *written >= limit) return;
  // Cancelled before the file goes, so that a read still running doesn't bring the old picture
  // back into the holder.
  if (_appSNSResourceLoader) _appSNSResourceLoader->CancelLoadRequest(request);
  ReleaseAndDeleteCache(request.CacheFullPath);
}

// The request only carries address and path for the comparison; nothing is loaded. An icon older
// than the date is removed, and the next request for it downloads the new one.
void AppSNSResourceManager::DeleteUserIconCache(int user_id, const JapanTime& icon_set_date) {
  DeleteCache(*UserIconRequest(user_id), icon_set_date);
}

// Cancels nothing itself; DeleteCache and ReleaseAndDeleteCacheContestData cancel an open request
// before they call it.
void AppSNSResourceManager::ReleaseAndDeleteCache(const std::string& cache_file_path) {
  DeleteFile(cache_file_path);
  ReleaseSprite(cache_file_path);
}

void AppSNSResourceManager::ReleaseAndDeleteCacheContestData(int64_t man_id,
                                                             const std::string& relative_path) {
  const std::string path = AppSNSCache::GetCacheFilePath(man_id, relative_path);
  if (!VekPath::ExistFile(path)) return;
  // The request is built only to be compared, and since the address alone counts, it also finds
  // one made elsewhere for this picture.
  if (_appSNSResourceLoader)
    _appSNSResourceLoader->CancelLoadRequest(*CreateRequest(MediaUrl(relative_path), path));
  ReleaseAndDeleteCache(path);
}

void AppSNSResourceManager::ReleaseAndDeleteCacheContestData(const ContestData& entry) {
  ReleaseAndDeleteCacheContestData(entry.man_id, entry.ImageURL());
}

// Removes the cached icon whatever its age, unlike DeleteUserIconCache, which compares it with a
// date.
void AppSNSResourceManager::ReleaseAndDeleteCacheUserIcon(int user_id) {
  ReleaseAndDeleteCache(AppSNSCache::GetUserIconCacheFilePath(user_id));
}

}  // namespace tovrik::AppSNS

// Downloads pictures into files and keeps all of them in memory, for few pictures that last.
// No screen calls this.
#pragma once

#include "engine/graphics/Texture.h"
#include "src/core/Basics.h"
#include "src/net/curl/CurlConnection.h"

#include <map>
#include <set>

namespace tovrik::UtilResource {

//   images->AddRequest(url, path, false);
//   images->StartLoad();   // each frame: if (images->Update()) show images->GetSprite(path)
class ImageMgr : public std::enable_shared_from_this<ImageMgr> {
 public:
  explicit ImageMgr(std::shared_ptr<LibCurl::CurlConnection> connection)
      : _curlConnection(std::move(connection)) {}

  // Only what isn't on the device is downloaded, and nothing when it is to be read only.
  void AddRequest(const std::string& url, const std::string& cache_path, bool is_load_only);
  void StartLoad() { _curlConnection->Start(); }
  std::shared_ptr<Sprite> GetSprite(const std::string& local_file_path) const;  // may be none
  void RemoveSprite(const std::string& local_file_path) { _spriteDict.erase(local_file_path); }
  bool Update();  // true when a picture has come since the last time
  bool IsLoadEnd() const {
    return _requestURLDict.empty() && _loadTexturePoolList.empty() && !_isNowTextureLoading;
  }
  void Release() { _spriteDict.clear(); }

 private:
  void OnPerformCallback(const std::string& url, const std::string& cache_path, bool is_success);
  static Task LoadTexture(std::shared_ptr<ImageMgr> images, std::string path);

  std::shared_ptr<LibCurl::CurlConnection> _curlConnection;
  std::set<std::string> _requestURLDict;         // what is downloaded now
  std::deque<std::string> _loadTexturePoolList;  // files that wait to be read
  std::map<std::string, std::shared_ptr<Sprite>> _spriteDict;
  bool _isNowTextureLoading = false;
  bool _isExistLoadingEndTexture = false;
};

}  // namespace tovrik::UtilResource

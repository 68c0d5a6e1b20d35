// Downloads the social network's pictures and movies into files, and reads the pictures.
#pragma once

#include "engine/graphics/Texture.h"
#include "src/core/Basics.h"
#include "src/net/curl/CurlConnection.h"

namespace tovrik::UtilResource {

// Each request is in one of its lists until its owner has collected it. The owner calls Update each frame,
// and to end it WillRelease, waits for IsEndWebRequest, and calls Release.
class AppSNSResourceLoader : public std::enable_shared_from_this<AppSNSResourceLoader> {
 public:
  static constexpr int MAX_WEB_REQEUST = 5;

  // A file; with it alone a movie. Requests with the same address are the same.
  struct LoadRequest {
    virtual ~LoadRequest() = default;
    bool operator==(const LoadRequest& other) const { return URL == other.URL; }

    std::string URL;
    std::string CacheFullPath;
    bool IsCancel = false;
    bool IsAllowNotFound = false;  // to have none is nothing to log
  };
  // A picture. It ends without a texture when there is none.
  struct TextureLoadRequest : LoadRequest {
    std::shared_ptr<Texture> Tex;
  };
  using Request = std::shared_ptr<LoadRequest>;

  explicit AppSNSResourceLoader(std::shared_ptr<LibCurl::CurlConnection> connection)
      : _curlConnection(std::move(connection)) {}
  // Nothing for a movie that is on the device, and for what was asked already.
  void AddRequest(const Request& request);
  // What runs of it ends unheard. False when there is none.
  bool CancelLoadRequest(const LoadRequest& request);
  void StartLoad() { _curlConnection->Start(); }
  bool IsLoadEnd() const { return _requestList.empty(); }
  // Whether its owner has yet to collect it.
  bool IsOpen(const std::string& cache_full_path) const;
  // True when requests have ended.
  bool Update();
  int GetEndLoadRequestCount() const { return static_cast<int>(_loadEndRequestList.size()); }
  std::vector<Request> GetEndLoadRequest() const { return _loadEndRequestList; }
  void ClearALLEndLoadRequest() { _loadEndRequestList.clear(); }

  void WillRelease() { _waitWebAccesstList.clear(); }
  bool IsEndWebRequest() const { return _curlConnection->GetLeft() == 0; }
  void Release();

 private:
  using WebRequest = std::shared_ptr<LibCurl::CurlConnection::WebRequest>;
  using TextureRequest = std::shared_ptr<TextureLoadRequest>;

  WebRequest CreateWebRequest(const Request& request);
  void OnPerformCallback(const Request& request, bool is_success, int status_code);
  void End(const Request& request);
  static void DeleteCacheFile(const LoadRequest& request);
  void LoadNextTexture();
  static Task LoadTextureFormCache(std::shared_ptr<AppSNSResourceLoader> loader, TextureRequest request);

  std::shared_ptr<LibCurl::CurlConnection> _curlConnection;
  std::vector<Request> _requestList;                // all that are open
  std::deque<WebRequest> _waitWebAccesstList;       // for room in the connection
  std::deque<TextureRequest> _loadTexturePoolList;  // are on the device, and wait to be read
  std::vector<Request> _loadEndRequestList;
  TextureRequest _nowExecuteTextureLoadRequest;
};

}  // namespace tovrik::UtilResource

/*
 * Brings pictures from the net or from disk into a table of sprites keyed by file path. AddRequest
 * queues a file that can be read now, or hands over a download whose callback queues it later.
 * Update takes one file at a time from the queue and starts LoadTexture, which stores the sprite
 * and raises the flag that Update returns. Without regular calls of Update the queue stands still.
 */
#include "src/social/uncalled/ImageMgr.h"

#include "src/core/CoroutineHandler.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/social/PictureFile.h"

#include <filesystem>

namespace tovrik::UtilResource {

void ImageMgr::AddRequest(const std::string& url, const std::string& cache_path, bool is_load_only) {
  if (_spriteDict.contains(cache_path)) return;
  if (is_load_only || VekPath::ExistFile(cache_path)) return _loadTexturePoolList.push_back(cache_path);
  // A URL that is already under way isn't requested twice. The second cache path is dropped with
  // it, so a URL should keep to one path.
  if (!_requestURLDict.insert(url).second) return;
  const auto transfer = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  transfer->URL = url;
  transfer->OutputFilePath = cache_path;
  // A weak pointer, so a transfer doesn't keep the manager alive and a late result is ignored. It
  // needs a manager that is held by a shared_ptr.
  transfer->callback = [images = weak_from_this(), cache_path](const std::string& address, bool is_success,
                                                               int status, const auto&, const auto&) {
    if (const auto self = images.lock())
      self->OnPerformCallback(address, cache_path, is_success && status >= 200 && status <= 299);
  };
  _curlConnection->AddRequest(transfer);
}

void ImageMgr::OnPerformCallback(const std::string& url, const std::string& cache_path, bool is_success) {
  // Done for success and failure alike, so a failed URL can be requested again.
  _requestURLDict.erase(url);
  if (is_success) return _loadTexturePoolList.push_back(cache_path);
  VekDbg::Log("download error uri:" + url);
  std::error_code ignored;
  // A partial file would pass for a finished picture in the next AddRequest.
  std::filesystem::remove(cache_path, ignored);
}

std::shared_ptr<Sprite> ImageMgr::GetSprite(const std::string& local_file_path) const {
  const auto held = _spriteDict.find(local_file_path);
  return held == _spriteDict.end() ? nullptr : held->second;
}

bool ImageMgr::Update() {
  if (!_isNowTextureLoading && !_loadTexturePoolList.empty()) {
    // A copy, because pop_front destroys the element.
    const std::string path = _loadTexturePoolList.front();
    _loadTexturePoolList.pop_front();
    // Set before the start: if the coroutine ran to its end at once, setting it afterwards would
    // leave it true and block the queue.
    _isNowTextureLoading = true;
    CoroutineHandler::StartStaticCoroutine(LoadTexture(shared_from_this(), path));
  }
  return std::exchange(_isExistLoadingEndTexture, false);
}

// Takes both arguments by value, since it goes on after the caller has returned; the shared
// pointer keeps the manager alive until then.
Task ImageMgr::LoadTexture(std::shared_ptr<ImageMgr> images, std::string path) {
  if (VekPath::ExistFile(path)) {
    if (const std::shared_ptr<Texture> texture = co_await ReadPictureFile(path)) {
      images->_spriteDict[path] = Sprite::Of(texture);
      images->_isExistLoadingEndTexture = true;
    } else {
      VekDbg::Log("error texture load :" + path);
      std::error_code ignored;
      std::filesystem::remove(path, ignored);
    }
  }
  // Reached for good, bad and missing files alike, or no further file would be read.
  images->_isNowTextureLoading = false;
}

}  // namespace tovrik::UtilResource

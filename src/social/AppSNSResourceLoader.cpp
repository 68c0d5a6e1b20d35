/*
 * Takes requests for files through download and reading until their owner collects them. A request
 * stays in _requestList while it is open; a download's callback ends a movie or passes a picture
 * on to the read queue, and End moves what is finished to _loadEndRequestList. Pictures are read
 * one after another in a coroutine, with _nowExecuteTextureLoadRequest as the mark that one is
 * running. Cancelled requests run on, but End doesn't hand them over.
 */
#include "src/social/AppSNSResourceLoader.h"

#include "platform/DeviceClock.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/social/PictureFile.h"

#include <filesystem>

namespace tovrik::UtilResource {

namespace {

namespace fs = std::filesystem;

}  // namespace

// ---- Requests ---------------------------------------------------------------------------------

void AppSNSResourceLoader::AddRequest(const Request& request) {
  // The address alone decides, so a second request for it is dropped even if it names another
  // file. Ended requests count too until the owner has cleared them.
  const auto is_same = [&](const Request& other) { return *other == *request; };
  if (std::ranges::any_of(_requestList, is_same) || std::ranges::any_of(_loadEndRequestList, is_same)) return;
  if (VekPath::ExistFile(request->CacheFullPath)) {
    const auto picture = std::dynamic_pointer_cast<TextureLoadRequest>(request);
    if (!picture) return;
    _loadTexturePoolList.push_back(picture);
  } else if (_curlConnection->GetLeft() >= MAX_WEB_REQEUST) {
    _curlConnection->AddRequest(CreateWebRequest(request));
    _curlConnection->Start();  // those before it may all have ended meanwhile
  } else {
    _waitWebAccesstList.push_back(CreateWebRequest(request));
  }
  _requestList.push_back(request);
}

// Matches by address, so the caller can pass a newly built request; the flag is set on the stored
// one, which the callback and the reading coroutine share. One that has already ended isn't found.
bool AppSNSResourceLoader::CancelLoadRequest(const LoadRequest& request) {
  const auto open =
      std::ranges::find_if(_requestList, [&](const Request& other) { return *other == request; });
  if (open == _requestList.end()) return false;
  (*open)->IsCancel = true;
  _requestList.erase(open);
  return true;
}

bool AppSNSResourceLoader::IsOpen(const std::string& cache_full_path) const {
  const auto is_it = [&](const Request& request) { return request->CacheFullPath == cache_full_path; };
  return std::ranges::any_of(_requestList, is_it) || std::ranges::any_of(_loadEndRequestList, is_it);
}

// Returns true on every call until the owner clears the ended requests, not just once for each.
bool AppSNSResourceLoader::Update() {
  bool is_added = false;
  for (; !_waitWebAccesstList.empty() && _curlConnection->GetLeft() < MAX_WEB_REQEUST; is_added = true) {
    _curlConnection->AddRequest(_waitWebAccesstList.front());
    _waitWebAccesstList.pop_front();
  }
  if (is_added) _curlConnection->Start();

  LoadNextTexture();
  return !_loadEndRequestList.empty();
}

void AppSNSResourceLoader::LoadNextTexture() {
  if (_nowExecuteTextureLoadRequest || _loadTexturePoolList.empty()) return;
  // Set before the coroutine starts, so that a further call returns at the top instead of starting
  // a second read.
  _nowExecuteTextureLoadRequest = _loadTexturePoolList.front();
  _loadTexturePoolList.pop_front();
  CoroutineHandler::StartStaticCoroutine(
      LoadTextureFormCache(shared_from_this(), _nowExecuteTextureLoadRequest));
}

// Erases by pointer, not by address: a cancelled request that finishes late leaves a newer one for
// the same address in the list.
void AppSNSResourceLoader::End(const Request& request) {
  std::erase(_requestList, request);
  if (!request->IsCancel) _loadEndRequestList.push_back(request);
}

void AppSNSResourceLoader::Release() {
  // A read that is still running finds itself no longer the current one and doesn't start another.
  _nowExecuteTextureLoadRequest.reset();
  _loadEndRequestList.clear();
  _loadTexturePoolList.clear();
}

// Views of the user's own pictures ask for them where they lie: those aren't ours to delete.
void AppSNSResourceLoader::DeleteCacheFile(const LoadRequest& request) {
  std::error_code ignored;
  if (request.URL != request.CacheFullPath) fs::remove(request.CacheFullPath, ignored);
}

// ---- Downloads --------------------------------------------------------------------------------

AppSNSResourceLoader::WebRequest AppSNSResourceLoader::CreateWebRequest(const Request& request) {
  auto transfer = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  transfer->URL = request->URL;
  transfer->OutputFilePath = request->CacheFullPath;
  // The loader is held weakly, because it owns the waiting transfers, and a strong pointer in
  // their callback would keep both alive for good. Once the loader is gone the callback does
  // nothing.
  transfer->callback = [loader = weak_from_this(), request](const std::string&, bool is_success, int status,
                                                            const auto&, const auto&) {
    if (const auto self = loader.lock()) self->OnPerformCallback(request, is_success, status);
  };
  return transfer;
}

void AppSNSResourceLoader::OnPerformCallback(const Request& request, bool is_success, int status_code) {
  if (request->IsCancel) return DeleteCacheFile(*request);
  const auto picture = std::dynamic_pointer_cast<TextureLoadRequest>(request);
  if (is_success && status_code >= 200 && status_code <= 299) {
    // Its age is told by the device's clock, which isn't always that of the files.
    std::error_code ignored;
    // AppSNSResourceManager::DeleteCache later compares this time with its limit to tell whether
    // the file is outdated.
    fs::last_write_time(request->CacheFullPath,
                        std::chrono::file_clock::from_sys(platform::DeviceClock::Now()), ignored);
    // A picture isn't finished yet: it stays in _requestList until it has been read.
    return picture ? _loadTexturePoolList.push_back(picture) : End(request);
  }
  if (!is_success || !picture || !request->IsAllowNotFound) {
    VekDbg::Log("download error uri:" + request->URL);
    DeleteCacheFile(*request);
  }
  // A failed picture ends as well, with an empty Tex, so that its owner doesn't wait for it
  // forever.
  End(request);
}

// ---- Pictures ---------------------------------------------------------------------------------

// One at a time, so that many don't hold up a frame.
Task AppSNSResourceLoader::LoadTextureFormCache(std::shared_ptr<AppSNSResourceLoader> loader,
                                                TextureRequest request) {
  // Checked anew, since the file may have been deleted while the request waited in the queue.
  const bool is_there = VekPath::ExistFile(request->CacheFullPath);
  if (is_there) {
    request->Tex = co_await ReadPictureFile(request->CacheFullPath);
    // A file that can't be read is removed, so that a later request downloads it again instead of
    // failing on the same file.
    if (!request->Tex && !request->IsCancel) {
      VekDbg::Log("error texture load :" + request->CacheFullPath);
      DeleteCacheFile(*request);
    }
    loader->End(request);
  } else {
    std::erase(loader->_requestList, request);  // it was deleted meanwhile: whoever needs it asks again
  }
  // None when the loader was released meanwhile.
  if (loader->_nowExecuteTextureLoadRequest != request) co_return;
  // Must come before LoadNextTexture, which does nothing while a read is marked as running.
  loader->_nowExecuteTextureLoadRequest.reset();
  if (is_there) loader->LoadNextTexture();  // a frame sooner than the next update
}

}  // namespace tovrik::UtilResource

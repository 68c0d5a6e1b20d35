#include "src/net/curl/Multi.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <utility>

namespace tovrik::LibCurl {

using engine::Log;

namespace {
constexpr std::chrono::milliseconds RETRY_DELAY(1000);
}

Multi::Share::Share() : _handle(curl_share_init()) {
  const auto lock = +[](CURL*, curl_lock_data, curl_lock_access, void* mutex) {
    static_cast<std::recursive_mutex*>(mutex)->lock();
  };
  const auto unlock =
      +[](CURL*, curl_lock_data, void* mutex) { static_cast<std::recursive_mutex*>(mutex)->unlock(); };
  curl_share_setopt(_handle, CURLSHOPT_LOCKFUNC, lock);
  curl_share_setopt(_handle, CURLSHOPT_UNLOCKFUNC, unlock);
  curl_share_setopt(_handle, CURLSHOPT_USERDATA, &_mutex);
  curl_share_setopt(_handle, CURLSHOPT_SHARE, CURL_LOCK_DATA_SSL_SESSION);
}

Multi::Share::~Share() {
  curl_share_cleanup(_handle);
}

Multi::Multi() : _share(std::make_unique<Share>()), _handle(curl_multi_init()) {
  curl_multi_setopt(_handle, CURLMOPT_PIPELINING, CURLPIPE_MULTIPLEX);
}

Multi::~Multi() {
  Release();
}

bool Multi::AddEasy(const std::shared_ptr<Easy>& easy) {
  try {
    easy->Prepare();
  } catch (const std::exception& error) {
    Log::Warning("LibCurl Multi : " + std::string(error.what()));
    easy->OnComplete(CURLE_WRITE_ERROR);
    easy->CleanUp();
    return false;
  }
  const std::lock_guard lock(_lock);
  if (_handle == nullptr) {
    easy->CleanUp();
    return false;
  }
  easy->SetShare(_share->Handle());
  curl_multi_add_handle(_handle, easy->Handle());
  _easies.emplace(easy->Handle(), easy);
  return true;
}

int Multi::Perform() {
  const std::lock_guard lock(_lock);
  if (IsEnd()) return 0;

  std::vector<std::shared_ptr<Easy>> due;
  const auto now = std::chrono::steady_clock::now();
  std::erase_if(_retries, [&](const Waiting& waiting) {
    if (waiting.due <= now) due.push_back(waiting.easy);
    return waiting.due <= now;
  });
  for (const auto& easy : due) AddEasy(easy);

  int running = 0;
  curl_multi_perform(_handle, &running);
  TakeFinished();
  if (IsEnd()) Log::Info("libcurl multi is end");
  return running + static_cast<int>(_retries.size());
}

void Multi::Wait(std::chrono::milliseconds longest) {
  const std::lock_guard until_it_rests(_waiting);
  if (_handle != nullptr) curl_multi_poll(_handle, nullptr, 0, static_cast<int>(longest.count()), nullptr);
}

void Multi::Wake() {
  if (_handle != nullptr) curl_multi_wakeup(_handle);
}

void Multi::Abort() {
  const std::lock_guard lock(_lock);
  for (const auto& [handle, easy] : _easies) easy->Abort();
  for (Waiting& waiting : _retries) {
    waiting.easy->Abort();
    waiting.due = {};
  }
}

void Multi::TakeFinished() {
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(_handle, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode result = message->data.result;  // the message goes with its handle
    const auto found = _easies.find(message->easy_handle);
    if (found == _easies.end()) continue;
    const std::shared_ptr<Easy> easy = found->second;
    _easies.erase(found);
    curl_multi_remove_handle(_handle, easy->Handle());
    if (easy->ProcessResponseOnMulti(result) == Easy::ProcessResponseOnMultiResult::RETRY)
      _retries.push_back({easy, std::chrono::steady_clock::now() + RETRY_DELAY});
    else
      easy->CleanUp();
  }
}

bool Multi::IsEnd() const {
  const std::lock_guard lock(_lock);
  return _easies.empty() && _retries.empty();
}

void Multi::Release() {
  const std::lock_guard lock(_lock);
  if (_handle == nullptr) return;
  Wake();
  const std::lock_guard until_it_rests(_waiting);
  if (!IsEnd()) Log::Warning("libcurl multi の 通信が終了していません。");
  for (const auto& [handle, easy] : _easies) {
    curl_multi_remove_handle(_handle, handle);
    easy->CleanUp();
  }
  for (const Waiting& waiting : _retries) waiting.easy->CleanUp();
  _easies.clear();
  _retries.clear();
  curl_multi_cleanup(std::exchange(_handle, nullptr));
  _share.reset();
}

}  // namespace tovrik::LibCurl

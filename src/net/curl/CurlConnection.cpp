#include "src/net/curl/CurlConnection.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <stdexcept>
#include <thread>
#include <utility>

#include <sys/resource.h>

namespace tovrik::LibCurl {

// What serves all connections.
struct CurlConnection::Worker {
  std::mutex lock;  // guards all below
  std::vector<CurlConnection*> performList;
  bool isThreadExist = false;
  std::thread thread;

  ~Worker() {
    {
      const std::lock_guard guard(lock);
      performList.clear();
    }
    if (thread.joinable()) thread.join();
  }
};

CurlConnection::Worker& CurlConnection::TheWorker() {
  static Worker worker;
  return worker;
}

void CurlConnection::WebRequest::SetRequestHeader(const std::string& name, const std::string& value) {
  if (!RequestHeaderDict.emplace(name, value).second)
    throw std::invalid_argument("the header \"" + name + "\" is already there");
}

void CurlConnection::WebRequest::OnComplete(CURLcode result, const Easy& easy) const {
  if (callback)
    callback(easy.URL, result == CURLE_OK, easy.GetResponseStatusCode(), easy.GetResponseData(),
             callbackParam);
}

CurlConnection::~CurlConnection() {
  Stop();
  Release();
}

void CurlConnection::AddRequest(const std::shared_ptr<WebRequest>& request) {
  const auto easy = std::make_shared<Easy>();
  easy->URL = request->URL;
  easy->IsPost = request->IsPost;
  easy->SetOutputFilePath(request->OutputFilePath);
  easy->SetPostData(request->SendData);
  easy->PerformCallback = [request](CURLcode result, const Easy& done) { request->OnComplete(result, done); };
  for (const auto& [name, value] : request->RequestHeaderDict) easy->SetHeaderValue(name, value);
  request->_easy = easy;
  const std::lock_guard lock(_lock);
  _poolList.push_back(easy);
}

void CurlConnection::Start() {
  Worker& worker = TheWorker();
  const std::lock_guard lock(worker.lock);
  if (std::ranges::find(worker.performList, this) != worker.performList.end()) return;
  worker.performList.push_back(this);
  StartThread(worker);
}

void CurlConnection::Stop() {
  Worker& worker = TheWorker();
  const std::lock_guard lock(worker.lock);
  std::erase(worker.performList, this);
}

void CurlConnection::Release() {
  const std::lock_guard lock(_lock);
  RevokeALLRequest();
  _multi.Release();
  _nowPerform = 0;
}

void CurlConnection::WillRelease() {
  const std::lock_guard lock(_lock);
  if (_multi.IsEnd())
    Release();
  else
    _willRelease = true;
}

int CurlConnection::GetLeft() const {
  const std::lock_guard lock(_lock);
  return static_cast<int>(_poolList.size()) + _nowPerform;
}

void CurlConnection::RevokeALLRequest() {
  const std::lock_guard lock(_lock);
  for (const auto& easy : _poolList) easy->CleanUp();
  _poolList.clear();
}

void CurlConnection::StartThread(Worker& worker) {
  if (worker.isThreadExist) return;
  if (worker.thread.joinable()) worker.thread.join();  // the last one has let go of the lock and returns
  worker.isThreadExist = true;
  worker.thread = std::thread([&worker] { ConnectionPerform(worker); });
}

void CurlConnection::ConnectionPerform(Worker& worker) {
  constexpr int BELOW_NORMAL = 5;
  setpriority(PRIO_PROCESS, 0, BELOW_NORMAL);  // of this thread alone
  // Short while requests start and end, so that many small ones don't wait for each other.
  constexpr std::chrono::microseconds SHORTEST_PAUSE(100);
  constexpr std::chrono::microseconds LONGEST_PAUSE(10'000);
  auto pause = SHORTEST_PAUSE;
  for (;; std::this_thread::sleep_for(pause)) {
    const std::lock_guard lock(worker.lock);
    pause = std::min(pause * 2, LONGEST_PAUSE);
    if (worker.performList.empty()) {
      worker.isThreadExist = false;
      return;
    }
    std::erase_if(worker.performList, [&](CurlConnection* connection) {
      const bool is_running = connection->Preform();
      if (connection->_hasMoved) pause = SHORTEST_PAUSE;
      if (is_running) return false;
      connection->ExeWillRelease();
      return true;
    });
  }
}

bool CurlConnection::Preform() {
  const std::lock_guard lock(_lock);
  const int before = std::exchange(_nowPerform, _multi.Perform());
  _hasMoved = _nowPerform != before;
  if (_nowPerform == MaxPerformNum || _poolList.empty()) return _nowPerform != 0;
  _hasMoved = true;
  while (_nowPerform < MaxPerformNum && !_poolList.empty()) {
    if (_multi.AddEasy(_poolList.front())) ++_nowPerform;
    _poolList.pop_front();
  }
  _nowPerform = _multi.Perform();  // sends the new requests at once
  return _nowPerform != 0 || !_poolList.empty();
}

void CurlConnection::ExeWillRelease() {
  const std::lock_guard lock(_lock);
  if (_willRelease) Release();
}

}  // namespace tovrik::LibCurl

#include "src/net/curl/CurlConnection.h"

#include "engine/base/Log.h"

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
  easy->SetOutputMd5(request->OutputMd5);
  easy->SetPostData(request->SendData);
  easy->PerformCallback = [request, count = _requestCount](CURLcode result, const Easy& done) mutable {
    count.reset();
    request->OnComplete(result, done);
  };
  for (const auto& [name, value] : request->RequestHeaderDict) easy->SetHeaderValue(name, value);
  request->_easy = easy;
  const std::lock_guard lock(_lock);
  _poolList.push_back(easy);
}

void CurlConnection::Start() {
  {
    const std::lock_guard lock(_lock);
    // While all run that may, the end of one wakes the thread.
    if (_nowPerform < MaxPerformNum) _multi->Wake();
    if (_isStarted) return;
  }
  Worker& worker = TheWorker();
  const std::lock_guard lock(worker.lock);
  worker.performList.push_back(this);
  _isStarted = true;
  StartThread(worker);
}

void CurlConnection::Stop() {
  Worker& worker = TheWorker();
  const std::lock_guard lock(worker.lock);
  std::erase(worker.performList, this);
  _isStarted = false;
}

void CurlConnection::Release() {
  const std::lock_guard lock(_lock);
  RevokeALLRequest();
  _multi->Release();
  _nowPerform = 0;
}

void CurlConnection::WillRelease() {
  const std::lock_guard lock(_lock);
  if (_nowPerform == 0)
    Release();
  else
    _willRelease = true;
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
  for (;;) {
    std::shared_ptr<Multi> first;
    std::chrono::milliseconds longest(10);
    {
      const std::lock_guard lock(worker.lock);
      std::erase_if(worker.performList, [](CurlConnection* connection) {
        if (connection->Preform()) return false;
        connection->ExeWillRelease();
        return true;
      });
      if (worker.performList.empty()) {
        worker.isThreadExist = false;
        return;
      }
      first = worker.performList.front()->_multi;
      if (worker.performList.size() > 1) longest = std::chrono::milliseconds(1);  // the others don't wake it
    }
    first->Wait(longest);
  }
}

// Doesn't hold the lock while it transfers: the main thread would hardly ever get it.
bool CurlConnection::Preform() {
  int running = _multi->Perform();
  std::unique_lock lock(_lock);
  // Requests may have come meanwhile that found no place free and so woke nobody.
  while (running < MaxPerformNum && !_poolList.empty()) {
    std::vector<std::shared_ptr<Easy>> next;
    for (; running < MaxPerformNum && !_poolList.empty(); ++running) {
      next.push_back(std::move(_poolList.front()));
      _poolList.pop_front();
    }
    _nowPerform = running;
    lock.unlock();
    for (const auto& easy : next) _multi->AddEasy(easy);
    running = _multi->Perform();  // sends the new requests at once
    lock.lock();
  }
  _nowPerform = running;
  _isStarted = _nowPerform != 0 || !_poolList.empty();
  return _isStarted;
}

void CurlConnection::ExeWillRelease() {
  const std::lock_guard lock(_lock);
  if (_willRelease) Release();
}

}  // namespace tovrik::LibCurl

// The app's HTTP transport.
//
//   auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
//   request->URL = url;
//   request->callback = [](const std::string& url, bool isSuccess, int statusCode, ...) { ... };
//   connection.AddRequest(request);
//   connection.Start();
#pragma once

#include "src/core/Singleton.h"
#include "src/net/curl/Multi.h"

#include <any>
#include <deque>

namespace tovrik::LibCurl {

// Requests start in the order in which they were added, five at a time. One thread serves all connections; it
// lives while there is something to do. Everything here is called on the main thread.
//
// `Instance` is the app's own, which the game server's calls share with downloads.
class CurlConnection : public Singleton<CurlConnection> {
 public:
  static constexpr int MaxPerformNum = 5;

  // `isSuccess`: the transfer itself went well, whatever the status; -1 when there was no reply. `data` is
  // none when the body went to a file or nothing came.
  using EndCallback = std::function<void(const std::string& url, bool isSuccess, int statusCode,
                                         const std::optional<std::string>& data, const std::any& param)>;

  // Callers derive from it to carry their own state. It lives until its callback has run.
  class WebRequest {
   public:
    virtual ~WebRequest() = default;

    std::string URL;
    std::string
        OutputFilePath;  // not empty: the body goes there; the file exists only after a status of 200 to 299
    std::string OutputMd5;  // not empty: a file with another one is no success
    bool IsPost = false;
    std::string SendData;
    EndCallback callback;    // on the main thread
    std::any callbackParam;  // must not own the request

    void SetPostString(std::string text) { SendData = std::move(text); }
    void SetPostData(std::string bytes) { SendData = std::move(bytes); }
    // A name can be added only once.
    void SetRequestHeader(const std::string& name, const std::string& value);
    int64_t GetDownloadBytes() const { return _easy ? _easy->GetDownloadBytes() : 0; }
    // Both ways, in its latest attempt.
    int64_t GetBytes() const { return _easy ? _easy->GetDownloadBytes() + _easy->GetUploadBytes() : 0; }
    // Ends it soon, as one that has failed.
    void Abort() const {
      if (_easy) _easy->Abort();
    }

   private:
    friend class CurlConnection;
    void OnComplete(CURLcode result, const Easy& easy) const;

    std::map<std::string, std::string> RequestHeaderDict;
    std::shared_ptr<Easy> _easy;
  };

  CurlConnection() = default;
  ~CurlConnection();
  CurlConnection(const CurlConnection&) = delete;
  CurlConnection& operator=(const CurlConnection&) = delete;

  // It waits until Start() is called, each time anew.
  void AddRequest(const std::shared_ptr<WebRequest>& request);
  void Start();
  // Running transfers rest until the next Start().
  void Stop();
  // After Stop(). What is unfinished ends without a callback; the connection can't be used any more.
  void Release();
  // Requests whose callback is still to come.
  int GetLeft() const { return static_cast<int>(_requestCount.use_count()) - 1; }
  // Drops what hasn't started; no callbacks.
  void RevokeALLRequest();

  // ---- No screen calls these ----
  // Releases as soon as nothing runs.
  void WillRelease();

 private:
  // Locks are taken in this order: the list of started connections, a connection, its multi.
  struct Worker;
  static Worker& TheWorker();
  static void StartThread(Worker& worker);
  static void ConnectionPerform(Worker& worker);
  bool Preform();
  void ExeWillRelease();

  const std::shared_ptr<Multi> _multi = std::make_shared<Multi>();
  const std::shared_ptr<int> _requestCount = std::make_shared<int>();  // each unfinished request has a share
  std::atomic<bool> _isStarted = false;                                // is in the worker's list
  std::recursive_mutex _lock;                                          // guards all below
  std::deque<std::shared_ptr<Easy>> _poolList;
  bool _willRelease = false;
  int _nowPerform = 0;
};

}  // namespace tovrik::LibCurl

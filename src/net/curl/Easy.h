// One HTTP transfer on a libcurl handle.
#pragma once

#include "src/core/util/UtilHash.h"

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include <curl/curl.h>

namespace tovrik::LibCurl {

// Driven by a Multi on the transfer thread; its completion is posted to the main thread. The main thread
// reads status and body only from then on, the progress at any time.
class Easy : public std::enable_shared_from_this<Easy> {
 public:
  enum class ProcessResponseOnMultiResult { NONE = 0, DONE = 1, RETRY = 2, FALSE = 3 };
  using Callback = std::function<void(CURLcode result, Easy& easy)>;

  Easy();
  ~Easy();
  Easy(const Easy&) = delete;
  Easy& operator=(const Easy&) = delete;

  std::string URL;
  bool IsPost = false;
  Callback PerformCallback;
  int maxRetryCount = 5;  // further attempts of Perform()

  // A name can be added only once. An empty value removes libcurl's own header of that name.
  void SetHeaderValue(const std::string& name, const std::string& value);
  // The body goes there instead of into memory. The file appears when the transfer has succeeded. Called on
  // the main thread.
  void SetOutputFilePath(std::filesystem::path path);
  // What the file must be; anything else is a failure. None: it isn't compared.
  void SetOutputMd5(std::string md5) { _outputMd5 = std::move(md5); }
  void SetPostData(std::string bytes) { _postData = std::move(bytes); }
  void SetShare(CURLSH* share);

  // Sets everything for the next attempt. Throws when the output file can't be created.
  void Prepare();
  // False when the transfer needs another attempt: after an error, or to follow a redirect.
  bool ProcessResponse(CURLcode result);
  ProcessResponseOnMultiResult ProcessResponseOnMulti(CURLcode result);
  void OnComplete(CURLcode result);
  // Ends the use of libcurl; what an unfinished transfer has written goes.
  void CleanUp();
  // The transfer completes with CURLE_ABORTED_BY_CALLBACK in its next step. From any thread.
  void Abort() { _isAbort = true; }

  // Without a Multi: runs the transfer to its end on the calling thread, an attempt a second. Gives libcurl's
  // result, or -1 at once while it runs already.
  int Perform();
  // The same on a thread of its own. Called on the main thread.
  void PerformAsync();

  int64_t GetDownloadBytes() const { return _dlnow; }
  int64_t GetUploadBytes() const { return _ulnow; }
  int GetResponseStatusCode() const { return _responseStatus; }  // -1 while no reply has been read
  // None when the body went to a file or no reply has been read.
  const std::optional<std::string>& GetResponseData() const { return _reponseData; }
  // What libcurl knows of the transfer; for what is no text, or after CleanUp(), there is none.
  std::pair<CURLcode, std::optional<std::string>> GetInfo(CURLINFO info) const;
  CURL* Handle() const { return _handle; }

  // ---- No screen calls these ----
  // Whether transfers are to come to an end, and none has since the last call.
  static bool AwaitsEnd();
  const std::string& GetResponseHttpVersion() const { return _responseHttpVersion; }
  const std::string& GetResponseMessage() const { return _responseMessage; }  // HTTP/2 has none
  std::string DebugDump() const;

 private:
  static size_t HeaderFunction(const char* bytes, size_t size, size_t count, void* easy);
  static size_t WriteFunction(const char* bytes, size_t size, size_t count, void* easy);
  static int ProgressFunction(void* easy, curl_off_t dltotal, curl_off_t dlnow, curl_off_t ultotal,
                              curl_off_t ulnow);

  template <class T>
  void SetOption(CURLoption option, T value);
  void ParseStatusLine();
  void OpenStreams();
  void CloseStreams();
  void DropOutput();

  CURL* _handle;
  std::shared_ptr<void> _underWay;  // all share it until they have their results
  curl_slist* _headerList = nullptr;
  std::string _statusLine;  // of the last reply in this attempt: a proxy's or an interim one comes before it
  std::string _body;
  std::ofstream _file;
  std::optional<Util::Md5Sum> _sum;  // of what went there
  std::optional<std::string> _reponseData;
  std::map<std::string, std::string> _requestHeaderDict;
  std::filesystem::path _outputFilePath;
  std::shared_ptr<const std::filesystem::path> _partPath;  // what it writes meanwhile; nobody else does
  std::string _outputMd5;
  std::string _postData;
  int _retryCount = 0;  // further attempts left
  std::atomic<bool> _isAbort = false;
  std::atomic<bool> _isRunning = false;
  std::string _redirectUrl;
  int _responseStatus = -1;
  std::atomic<int64_t> _dlnow = 0;  // bytes received, of
  std::atomic<int64_t> _dltotal = 0;
  std::atomic<int64_t> _ulnow = 0;  // bytes sent, of
  std::atomic<int64_t> _ultotal = 0;
  std::string _responseHttpVersion;
  std::string _responseMessage;
};

}  // namespace tovrik::LibCurl

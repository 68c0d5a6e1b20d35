// One GET from where the content lies.
#pragma once

#include "src/content/UtilLoader.h"
#include "src/net/curl/CurlConnection.h"

namespace tovrik {

// The address is one of the data server's or, for runs on local data, of a file. Polled once a frame. It runs
// to its end also when nobody holds it any more.
class ContentRequest {
 public:
  // With an output path the body goes there, and a file stands there only after a success. One from the data
  // server must have the MD5, if that isn't empty.
  static std::shared_ptr<ContentRequest> Send(const std::string& url, const std::string& output_path = "",
                                              const std::string& output_md5 = "");

  bool IsDone() const { return _is_done; }
  bool IsError() const { return Util::IsError_WebRequest(&_reply); }
  int Status() const { return _reply.status; }
  const std::string& Bytes() const { return _reply.bytes; }
  int64_t GetDownloadedBytes() const { return _request ? _request->GetDownloadBytes() : _downloaded_bytes; }

 private:
  void ReadLocalFile(const std::string& path, const std::string& output_path);

  Util::WebReply _reply;
  std::shared_ptr<LibCurl::CurlConnection::WebRequest> _request;  // until it is done
  int64_t _downloaded_bytes = 0;
  bool _is_done = false;
};

}  // namespace tovrik

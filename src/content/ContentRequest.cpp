#include "src/content/ContentRequest.h"

#include "platform/Storage.h"

namespace tovrik {

namespace {

// Apart from the app's own, so that files never make the game server's calls wait. It lives as long as the
// process: the transfer thread may use it until then.
LibCurl::CurlConnection& Connection() {
  static auto& connection = *new LibCurl::CurlConnection;
  return connection;
}

constexpr std::string_view FILE_SCHEME = "file://";

}  // namespace

std::shared_ptr<ContentRequest> ContentRequest::Send(const std::string& url, const std::string& output_path,
                                                     const std::string& output_md5) {
  const auto content = std::make_shared<ContentRequest>();
  if (url.starts_with(FILE_SCHEME)) {
    content->ReadLocalFile(url.substr(FILE_SCHEME.size()), output_path);
    return content;
  }
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  content->_request = request;
  request->URL = url;
  request->OutputFilePath = output_path;
  request->OutputMd5 = output_md5;
  request->callback = [content](const std::string&, bool is_success, int status,
                                const std::optional<std::string>& data, const std::any&) {
    // A reply that couldn't be written has no status, and a redirect that ends nowhere brings nothing.
    const bool is_answered = is_success && status >= 200 && (status < 300 || status >= 400);
    content->_reply = {is_answered, status, data.value_or("")};
    content->_downloaded_bytes = content->GetDownloadedBytes();
    content->_request = nullptr;
    content->_is_done = true;
  };
  Connection().AddRequest(request);
  Connection().Start();
  return content;
}

void ContentRequest::ReadLocalFile(const std::string& path, const std::string& output_path) {
  auto bytes = platform::Storage::ReadFile(path);
  if (bytes) _downloaded_bytes = static_cast<int64_t>(bytes->size());
  _reply.status = bytes ? 200 : 404;
  _reply.is_connected = output_path.empty() || !bytes || platform::Storage::WriteFile(output_path, *bytes);
  if (bytes && output_path.empty()) _reply.bytes = std::move(*bytes);
  _is_done = true;
}

}  // namespace tovrik

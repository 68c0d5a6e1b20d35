#include "src/net/curl/Easy.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "src/core/util/UtilText.h"

#include <charconv>
#include <csignal>
#include <future>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

namespace tovrik::LibCurl {

namespace fs = std::filesystem;
using engine::Log;

namespace {

constexpr size_t MAX_BODY_SIZE = 64 << 20;  // of one that is kept in memory

CURL* CreateHandle() {
  [[maybe_unused]] static const bool is_initialised = [] {
    curl_global_init(CURL_GLOBAL_ALL);
    std::signal(SIGPIPE, SIG_IGN);  // of a connection that the server closed; with NOSIGNAL that's left to us
    return true;
  }();
  CURL* handle = curl_easy_init();
  if (handle == nullptr) throw std::runtime_error("libcurl gives no handle");
  return handle;
}

// Beside the final file, which so is never a cut one, not even when the app is killed. Two transfers to the
// same file write apart; what a killed one has left is written anew.
std::shared_ptr<const fs::path> TakePartPath(const fs::path& output) {
  static std::map<std::string, std::weak_ptr<const fs::path>> taken;
  std::erase_if(taken, [](const auto& entry) { return entry.second.expired(); });
  std::string name = output.string() + ".part";
  for (int i = 2; taken.contains(name); ++i) name = output.string() + ".part" + std::to_string(i);
  const auto part = std::make_shared<const fs::path>(name);
  taken.emplace(name, part);
  return part;
}

// Runs what libcurl calls; a failure must not pass through it.
template <class Call>
size_t CallBack(const char* complaint, Call&& call) {
  try {
    return call();
  } catch (const std::exception& error) {
    Log::Warning(complaint + std::string(error.what()));
    return static_cast<size_t>(-1);  // never what libcurl expects, so it ends the transfer
  }
}

std::string PartOf(const std::string& url, CURLUPart part) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
  char* text = nullptr;
  if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
      curl_url_get(parts.get(), part, &text, 0) != CURLUE_OK)
    return "";
  return std::unique_ptr<char, decltype(&curl_free)>(text, &curl_free).get();
}

// What is posted says who the user is: it goes to the host that it was meant for, and nothing leaves TLS.
bool MayLead(const std::string& from, const std::string& to, bool is_post) {
  const bool leaves_tls =
      PartOf(from, CURLUPART_SCHEME) == "https" && PartOf(to, CURLUPART_SCHEME) != "https";
  const bool is_known = !is_post || PartOf(from, CURLUPART_HOST) == PartOf(to, CURLUPART_HOST);
  if (is_known && !leaves_tls) return true;
  Log::Warning("LibCurl Easy : a redirect to " + PartOf(to, CURLUPART_HOST) + " isn't followed");
  return false;
}

std::atomic<bool> has_ended = false;

const std::shared_ptr<void>& AllUnderWay() {
  static const std::shared_ptr<void> all = std::make_shared<char>();
  return all;
}

}  // namespace

Easy::Easy() : _handle(CreateHandle()), _underWay(AllUnderWay()) {}

bool Easy::AwaitsEnd() {
  return !has_ended.exchange(false) && AllUnderWay().use_count() > 1;
}
Easy::~Easy() {
  CleanUp();
}

template <class T>
void Easy::SetOption(CURLoption option, T value) {
  if (const CURLcode result = curl_easy_setopt(_handle, option, value); result != CURLE_OK)
    throw std::runtime_error("libcurl refuses option " + std::to_string(option) + ": " +
                             curl_easy_strerror(result));
}

void Easy::SetHeaderValue(const std::string& name, const std::string& value) {
  if (!_requestHeaderDict.emplace(name, value).second)
    throw std::invalid_argument("the header \"" + name + "\" is already there");
}

void Easy::SetOutputFilePath(fs::path path) {
  _outputFilePath = std::move(path);
  _partPath = _outputFilePath.empty() ? nullptr : TakePartPath(_outputFilePath);
}

void Easy::SetShare(CURLSH* share) {
  SetOption(CURLOPT_SHARE, share);
}

void Easy::Prepare() {
  SetOption(CURLOPT_NOSIGNAL, 1L);
  SetOption(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_2TLS));
  if (IsPost) {
    SetOption(CURLOPT_POST, 1L);
    SetOption(CURLOPT_POSTFIELDS, _postData.c_str());  // not copied
    SetOption(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_postData.size()));
  }
  // Redirects are followed by further attempts; a server may not lead to files or other protocols.
  SetOption(CURLOPT_PROTOCOLS_STR, "http,https");
  const std::string& url = _redirectUrl.empty() ? URL : _redirectUrl;
  SetOption(CURLOPT_URL, url.c_str());
  // Rather shares a connection than opens one. Without TLS none can be shared, and it would wait for the
  // first reply.
  SetOption(CURLOPT_PIPEWAIT, url.starts_with("https:") ? 1L : 0L);
  SetOption(CURLOPT_SSL_VERIFYPEER, 1L);
  SetOption(CURLOPT_SSL_VERIFYHOST, 2L);
  // Trusts the system's authorities, unless the usual variable names others.
  if (const char* const authorities = std::getenv("SSL_CERT_FILE")) SetOption(CURLOPT_CAINFO, authorities);

  curl_slist_free_all(std::exchange(_headerList, nullptr));
  for (const auto& [name, value] : _requestHeaderDict)
    _headerList = curl_slist_append(_headerList, (name + ":" + value).c_str());
  SetOption(CURLOPT_HTTPHEADER, _headerList);

  OpenStreams();
  SetOption(CURLOPT_HEADERFUNCTION, &HeaderFunction);
  SetOption(CURLOPT_HEADERDATA, this);
  SetOption(CURLOPT_WRITEFUNCTION, &WriteFunction);
  SetOption(CURLOPT_WRITEDATA, this);
  SetOption(CURLOPT_NOPROGRESS, 0L);
  SetOption(CURLOPT_XFERINFOFUNCTION, &ProgressFunction);
  SetOption(CURLOPT_XFERINFODATA, this);

  SetOption(CURLOPT_CONNECTTIMEOUT_MS, 5000L);
  SetOption(CURLOPT_TIMEOUT_MS, 0L);
  SetOption(CURLOPT_LOW_SPEED_LIMIT, 100L);
  SetOption(CURLOPT_LOW_SPEED_TIME, 30L);
}

size_t Easy::HeaderFunction(const char* bytes, size_t size, size_t count, void* easy) {
  return CallBack("LibCurl Easy : An exception in HeaderFunction \n", [&] {
    const std::string_view line(bytes, size * count);
    if (line.starts_with("HTTP/")) static_cast<Easy*>(easy)->_statusLine = line;
    return line.size();
  });
}

size_t Easy::WriteFunction(const char* bytes, size_t size, size_t count, void* data) {
  return CallBack("LibCurl Easy : An exception Occured in WriteFunction \n", [&] {
    Easy& easy = *static_cast<Easy*>(data);
    const size_t length = size * count;
    if (easy._body.size() + length > MAX_BODY_SIZE) throw std::runtime_error("the reply is too large");
    if (easy._outputFilePath.empty())
      easy._body.append(bytes, length);
    else if (!easy._file.write(bytes, static_cast<std::streamsize>(length)))
      throw std::runtime_error(easy._partPath->string() + " can't be written");
    if (easy._sum) easy._sum->Add({bytes, length});
    return length;
  });
}

int Easy::ProgressFunction(void* data, curl_off_t dltotal, curl_off_t dlnow, curl_off_t ultotal,
                           curl_off_t ulnow) {
  Easy& easy = *static_cast<Easy*>(data);
  easy._dltotal = dltotal;
  easy._dlnow = dlnow;
  easy._ultotal = ultotal;
  easy._ulnow = ulnow;
  return easy._isAbort ? 1 : 0;
}

void Easy::OpenStreams() {
  CloseStreams();
  _statusLine.clear();
  _body.clear();
  if (_outputFilePath.empty()) return;
  if (_outputFilePath.has_parent_path()) fs::create_directories(_outputFilePath.parent_path());
  _file.open(*_partPath, std::ios::binary | std::ios::trunc);
  if (!_file) throw std::runtime_error(_partPath->string() + " can't be created");
  if (!_outputMd5.empty()) _sum.emplace();
}

void Easy::CloseStreams() {
  if (_file.is_open()) _file.close();
  _file.clear();
}

void Easy::DropOutput() {
  CloseStreams();
  std::error_code ignored;
  if (!_outputFilePath.empty()) fs::remove(*_partPath, ignored);
}

void Easy::ParseStatusLine() {
  std::string_view line = _statusLine;
  while (!line.empty() && (line.back() == '\n' || line.back() == '\r')) line.remove_suffix(1);
  const size_t first = line.find(' ');
  const size_t second = first == line.npos ? line.npos : line.find(' ', first + 1);
  if (second == line.npos) throw std::runtime_error("\"" + std::string(line) + "\" is no status line");
  const char* const end = line.data() + second;
  int status = -1;
  const auto [stop, error] = std::from_chars(line.data() + first + 1, end, status);
  _responseStatus = error == std::errc() && stop == end ? status : -1;
  _responseHttpVersion = line.substr(0, first);
  _responseMessage = line.substr(second + 1);
}

bool Easy::ProcessResponse(CURLcode result) {
  if (result != CURLE_OK) {
    DropOutput();
    return false;
  }
  try {
    ParseStatusLine();
    const bool is_success = _responseStatus >= 200 && _responseStatus <= 299;
    if (_outputFilePath.empty()) {
      _reponseData = std::move(_body);
    } else if (is_success) {
      _file.close();
      if (!_file) throw std::runtime_error(_partPath->string() + " can't be written");
      if (_sum && _sum->Finish() != _outputMd5) throw std::runtime_error(URL + " came damaged");
      fs::rename(*_partPath, _outputFilePath);
    } else {
      DropOutput();
      fs::remove(_outputFilePath);
    }
    if (_responseStatus < 301 || _responseStatus > 399) return true;
    const auto [asked, target] = GetInfo(CURLINFO_REDIRECT_URL);
    const std::string& from = _redirectUrl.empty() ? URL : _redirectUrl;
    if (asked != CURLE_OK || (target && !MayLead(from, *target, IsPost))) return true;
    _redirectUrl = target.value_or("");
    return false;
  } catch (const std::exception& error) {
    Log::Warning("LibCurl Easy : " + std::string(error.what()));
    _responseStatus = -1;  // a reply that couldn't be kept is none
    DropOutput();
    return false;
  }
}

Easy::ProcessResponseOnMultiResult Easy::ProcessResponseOnMulti(CURLcode result) {
  const bool is_done = ProcessResponse(result);
  if (!is_done && _retryCount >= 0 && !_isAbort) {
    --_retryCount;
    return ProcessResponseOnMultiResult::RETRY;
  }
  OnComplete(_isAbort && !is_done ? CURLE_ABORTED_BY_CALLBACK : result);
  return is_done ? ProcessResponseOnMultiResult::DONE : ProcessResponseOnMultiResult::FALSE;
}

void Easy::OnComplete(CURLcode result) {
  engine::Engine::Post([easy = shared_from_this(), result, callback = std::exchange(PerformCallback, {})] {
    if (callback) callback(result, *easy);
  });
  _underWay.reset();
  has_ended = true;
}

void Easy::CleanUp() {
  PerformCallback = {};  // it may hold what holds this transfer
  _underWay.reset();
  if (_handle == nullptr) return;
  if (_file.is_open()) DropOutput();
  curl_easy_cleanup(std::exchange(_handle, nullptr));
  curl_slist_free_all(std::exchange(_headerList, nullptr));
}

std::pair<CURLcode, std::optional<std::string>> Easy::GetInfo(CURLINFO info) const {
  if (_handle == nullptr || (info & CURLINFO_TYPEMASK) != CURLINFO_STRING)
    return {CURLE_BAD_FUNCTION_ARGUMENT, std::nullopt};
  const char* text = nullptr;
  const CURLcode result = curl_easy_getinfo(_handle, info, &text);
  if (result != CURLE_OK || text == nullptr) return {result, std::nullopt};
  return {result, text};
}

std::string Easy::DebugDump() const {
  return Util::Format("easy:{0} _dltotal:{1} _dlnow:{2} _ultotal:{3} _ulnow:{4}",
                      reinterpret_cast<intptr_t>(_handle), _dltotal.load(), _dlnow.load(), _ultotal.load(),
                      _ulnow.load());
}

int Easy::Perform() {
  if (_isRunning.exchange(true)) return -1;
  CURLcode result = CURLE_OK;
  for (_retryCount = maxRetryCount;; std::this_thread::sleep_for(std::chrono::seconds(1))) {
    try {
      Prepare();
      result = curl_easy_perform(_handle);
    } catch (const std::exception& error) {
      Log::Warning("LibCurl Easy : " + std::string(error.what()));
      result = CURLE_WRITE_ERROR;
    }
    if (ProcessResponse(result) || --_retryCount < 0 || _isAbort) break;
  }
  OnComplete(result);
  CleanUp();
  _isRunning = false;
  return result;
}

void Easy::PerformAsync() {
  struct Running {
    std::shared_ptr<Easy> easy;
    std::future<int> end;
    Running(std::shared_ptr<Easy> started)
        : easy(std::move(started)),
          end(std::async(std::launch::async, [e = easy.get()] { return e->Perform(); })) {}
    Running(Running&&) = default;
    Running& operator=(Running&&) = default;
    ~Running() {
      if (easy) easy->_isAbort = true;  // when the process ends; then `end` waits for it
    }
  };
  static std::vector<Running> running;
  std::erase_if(running, [](const Running& one) {
    return one.end.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  });
  running.emplace_back(shared_from_this());
}

}  // namespace tovrik::LibCurl

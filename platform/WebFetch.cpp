/*
 * Fetches and posts over HTTP with libcurl, and resolves the addresses found in pages.
 * FetchFromWeb and PostToWeb choose header, body and time limit, and Exchange does the transfer
 * while Receive collects the body. The calling thread is blocked, but the transfer runs in short
 * steps so that a stop request can end it. Failures come back as text in the answer's error, not
 * as exceptions.
 */
#include "platform/WebFetch.h"

#include <curl/curl.h>

#include <cstdlib>
#include <memory>

namespace platform {

namespace {

constexpr size_t LARGEST_ANSWER = 32 << 20;

// A return value other than the size given makes curl end the transfer with a write error, so a
// body that would pass the limit fails as a whole.
size_t Receive(const char* data, size_t, size_t size, void* target) {
  auto& body = *static_cast<std::string*>(target);
  if (body.size() + size > LARGEST_ANSWER) return 0;
  body.append(data, size);
  return size;
}

template <class T, void (*release)(T*)>
struct Releasing {
  void operator()(T* object) const { release(object); }
};

using Headers = std::unique_ptr<curl_slist, Releasing<curl_slist, curl_slist_free_all>>;

// Without a text to post it just asks.
WebAnswer Exchange(const std::string& url, const char* header, const std::string* posted, long seconds,
                   const std::stop_token& stop) {
  // A static local is set up once even when several threads arrive together, and its result is
  // kept for later calls.
  static const CURLcode setup_error = curl_global_init(CURL_GLOBAL_DEFAULT);
  WebAnswer answer{url, "", "", ""};
  const std::unique_ptr<CURL, Releasing<CURL, curl_easy_cleanup>> request(curl_easy_init());
  if (setup_error != CURLE_OK || !request) {
    answer.error = "no connection can be made";
    return answer;
  }
  CURL* easy = request.get();
  curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
  curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
  // A redirection may not lead from "https:" to plain http.
  curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
  curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 15L);
  curl_easy_setopt(easy, CURLOPT_TIMEOUT, seconds);
  // Keeps curl from using signals for timeouts, which don't go together with threads.
  curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(easy, CURLOPT_USERAGENT, "Mozilla/5.0 (Linux) Tovrik");
  curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);
  const Headers headers(curl_slist_append(nullptr, header));
  curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers.get());
  if (posted != nullptr) {
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, static_cast<long>(posted->size()));
    // Curl doesn't copy this text; the caller's string outlives the transfer because this function
    // blocks.
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, posted->c_str());
  }
  if (const char* authorities = std::getenv("SSL_CERT_FILE"))
    curl_easy_setopt(easy, CURLOPT_CAINFO, authorities);
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Receive);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, &answer.body);

  // Step by step, so that closing a view needn't wait for a slow server.
  CURLM* multi = curl_multi_init();
  curl_multi_add_handle(multi, easy);
  int running = 1;
  // Waits at most 50 ms at a time, so a stop is noticed soon even when the server is silent.
  while (running > 0 && !stop.stop_requested() && curl_multi_perform(multi, &running) == CURLM_OK)
    if (running > 0) curl_multi_poll(multi, nullptr, 0, 50, nullptr);
  int left = 0;
  const CURLMsg* message = curl_multi_info_read(multi, &left);
  // Only a finished transfer leaves a message.
  if (message == nullptr)
    answer.error = "stopped";
  else if (message->data.result != CURLE_OK)
    answer.error = curl_easy_strerror(message->data.result);
  long status = 0;
  curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
  // Says more than curl's own text for the same failure.
  if (status >= 400) answer.error = "HTTP " + std::to_string(status);
  const char* text = nullptr;
  // Curl owns these texts, so they are copied before the handle goes.
  if (curl_easy_getinfo(easy, CURLINFO_EFFECTIVE_URL, &text) == CURLE_OK && text != nullptr)
    answer.url = text;
  text = nullptr;
  if (curl_easy_getinfo(easy, CURLINFO_CONTENT_TYPE, &text) == CURLE_OK && text != nullptr)
    answer.type = text;
  curl_multi_remove_handle(multi, easy);
  curl_multi_cleanup(multi);
  return answer;
}

}  // namespace

WebAnswer FetchFromWeb(const std::string& url, const std::string& language, const std::stop_token& stop) {
  return Exchange(url, ("Accept-Language: " + language).c_str(), nullptr, 60, stop);
}

WebAnswer PostToWeb(const std::string& url, const std::string& json, const std::stop_token& stop) {
  return Exchange(url, "Content-Type: application/json", &json, 15, stop);
}

std::string ResolveUrl(const std::string& base, const std::string& url) {
  // Only the fragment changes: "page#one" with "#two" gives "page#two".
  if (url.starts_with('#')) return base.substr(0, base.find('#')) + url;
  const std::unique_ptr<CURLU, Releasing<CURLU, curl_url_cleanup>> parts(curl_url());
  if (!base.empty()) curl_url_set(parts.get(), CURLUPART_URL, base.c_str(), CURLU_NON_SUPPORT_SCHEME);
  // A relative address is resolved against the base set before; without a base it fails.
  if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME | CURLU_URLENCODE) !=
      CURLUE_OK)
    return "";
  char* text = nullptr;
  if (curl_url_get(parts.get(), CURLUPART_URL, &text, 0) != CURLUE_OK) return "";
  std::string resolved = text;
  curl_free(text);
  return resolved;
}

}  // namespace platform

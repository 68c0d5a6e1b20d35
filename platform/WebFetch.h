// Simple downloads for web pages.
#pragma once

#include <optional>
#include <stop_token>
#include <string>

namespace platform {

struct WebAnswer {
  std::string url;  // after redirections
  std::string body;
  std::string type;   // "text/html; charset=utf-8"
  std::string error;  // empty: all is well
};

// Http and https only. Blocks until the answer is there or a stop is asked for. The language ("de") is the
// one that the user would like to read.
WebAnswer FetchFromWeb(const std::string& url, const std::string& language, const std::stop_token& stop);
// The same for a JSON text that is sent there.
WebAnswer PostToWeb(const std::string& url, const std::string& json, const std::stop_token& stop);
// An address as it stands in a page; empty when it is none.
std::string ResolveUrl(const std::string& base, const std::string& url);

}  // namespace platform

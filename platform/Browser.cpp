/*
 * Hands a web address to the system's browser through SDL once its scheme has been checked; a test
 * opener, when set, takes the address instead, after the same check.
 */
#include "platform/Browser.h"

#include "engine/core/Log.h"

#include <SDL.h>

namespace platform {

namespace {
std::function<void(const std::string&)> test_opener;
}

void Browser::Open(const std::string& url) {
  if (!url.starts_with("https://") && !url.starts_with("http://"))
    return engine::Log::Error("\"" + url + "\" is no web address");
  if (test_opener) return test_opener(url);
  if (SDL_OpenURL(url.c_str()) != 0)
    engine::Log::Error("the browser can't open " + url + ": " + SDL_GetError());
}

void Browser::SetForTest(std::function<void(const std::string&)> opener) {
  test_opener = std::move(opener);
}

}  // namespace platform

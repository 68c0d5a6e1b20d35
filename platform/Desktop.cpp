#include "platform/Desktop.h"

#include "engine/core/Log.h"

#include <SDL_error.h>
#include <SDL_misc.h>

namespace platform {

namespace {

std::function<bool(const std::string&)> set_opener;

}  // namespace

bool Desktop::Open(const std::string& address) {
  if (set_opener) return set_opener(address);
  if (SDL_OpenURL(address.c_str()) == 0) return true;
  engine::Log::Error(address + " can't be opened: " + SDL_GetError());
  return false;
}

bool Desktop::OpenWebPage(const std::string& url) {
  if (url.starts_with("https://") || url.starts_with("http://")) return Open(url);
  engine::Log::Error("\"" + url + "\" is no web address");
  return false;
}

void Desktop::SetOpener(std::function<bool(const std::string& address)> opener) {
  set_opener = std::move(opener);
}

}  // namespace platform

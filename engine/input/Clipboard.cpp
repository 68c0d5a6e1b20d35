/*
 * Copies and pastes text through SDL while its video is initialized, and otherwise through a
 * string that is kept until shutdown.
 */
#include "engine/input/Clipboard.h"

#include "engine/core/Engine.h"

#include <SDL2/SDL.h>

namespace engine {

namespace {

std::string kept;
const FrameHook FORGET(FrameStep::Shutdown, [] { kept.clear(); });

bool HasSystemClipboard() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

std::string Clipboard::Text() {
  if (!HasSystemClipboard()) return kept;
  char* text = SDL_GetClipboardText();
  std::string result = text ? text : "";
  // SDL allocated the text, so SDL has to free it.
  SDL_free(text);
  return result;
}

void Clipboard::SetText(const std::string& text) {
  if (HasSystemClipboard())
    SDL_SetClipboardText(text.c_str());
  else
    kept = text;
}

}  // namespace engine

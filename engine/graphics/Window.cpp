#include "engine/graphics/Window.h"

#include "engine/core/Engine.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Rest.h"
#include "engine/input/Input.h"

#include <GLES3/gl3.h>
#include <SDL.h>

namespace engine {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
std::optional<Box2> text_area;
bool wants_picture = false;

Vec2 WindowSize() {
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  return Vec2(std::max(width, 1), std::max(height, 1));
}

// The desktop counts in points of its own, from the top.
Vec2 ToPixels(Vec2 point) {
  const Vec2 part = point / WindowSize();
  return Vec2(part.x, 1 - part.y) * Renderer::ScreenSize();
}

void TakeSize() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  Renderer::SetScreenSize(width, height);
}

std::optional<Key> KeyOf(SDL_Keycode code) {
  const auto among = [&](SDL_Keycode first, Key key) {
    return static_cast<Key>(static_cast<int>(key) + static_cast<int>(code - first));
  };
  if (code >= SDLK_a && code <= SDLK_z) return among(SDLK_a, Key::A);
  if (code >= SDLK_0 && code <= SDLK_9) return among(SDLK_0, Key::Digit0);
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_SPACE:
      return Key::Space;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
      return Key::Control;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
      return Key::Shift;
    default:
      return std::nullopt;
  }
}

void Hide(bool is_hidden) {
  SetHidden(is_hidden);
  Engine::SetPaused(is_hidden);
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  wants_picture = true;  // uncovered, restored, resized: rather once too often
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      return TakeSize();
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      return Hide(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      return Hide(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Engine::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return Engine::SetFocused(false);
    default:
      return;
  }
}

void TakeMouseButton(const SDL_MouseButtonEvent& event) {
  Input::MouseMove(ToPixels({event.x, event.y}));
  const bool down = event.state == SDL_PRESSED;
  if (event.button == SDL_BUTTON_LEFT) Input::MouseButton(0, down);
  if (event.button == SDL_BUTTON_RIGHT) Input::MouseButton(1, down);
  if (event.button == SDL_BUTTON_MIDDLE) Input::MouseButton(2, down);
}

void TakeFinger(const SDL_TouchFingerEvent& event) {
  const int finger = static_cast<int>(event.fingerId);
  const Vec2 position = Vec2(event.x, 1 - event.y) * Renderer::ScreenSize();
  if (event.type == SDL_FINGERDOWN) Input::TouchDown(finger, position);
  if (event.type == SDL_FINGERMOTION) Input::TouchMove(finger, position);
  if (event.type == SDL_FINGERUP) Input::TouchUp(finger, position);
}

void Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return Engine::Quit();
    case SDL_WINDOWEVENT:
      return TakeWindowEvent(event.window);
    case SDL_MOUSEMOTION:
      return Input::MouseMove(ToPixels({event.motion.x, event.motion.y}));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return TakeMouseButton(event.button);
    case SDL_MOUSEWHEEL:
      return Input::MouseWheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return TakeFinger(event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      if (const auto key = KeyOf(event.key.keysym.sym)) Input::PressKey(*key, event.type == SDL_KEYDOWN);
      return;
    case SDL_TEXTINPUT:
      return Input::TypeText(event.text.text);
    case SDL_TEXTEDITING:
      return Input::ComposeText(event.edit.text);
    case SDL_TEXTEDITING_EXT:
      Input::ComposeText(event.editExt.text);
      return SDL_free(event.editExt.text);
    default:
      return;
  }
}

// Input methods show their choices beside the text.
void FollowTextInput() {
  const std::optional<Box2>& wanted = Input::TextInputArea();
  if (wanted == text_area) return;
  if (wanted) {
    const Vec2 points = WindowSize() / Renderer::ScreenSize();
    const SDL_Rect area{static_cast<int>(wanted->x * points.x),
                        static_cast<int>(WindowSize().y - (wanted->y + wanted->height) * points.y),
                        static_cast<int>(wanted->width * points.x),
                        static_cast<int>(wanted->height * points.y)};
    SDL_SetTextInputRect(&area);
    if (!text_area) SDL_StartTextInput();
  } else {
    SDL_StopTextInput();
    // In a slow frame one can tap a field and type before it asks for text.
    SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
  }
  text_area = wanted;
}

void ReadEvents() {
  if (window == nullptr) return;
  FollowTextInput();
  SDL_Event event;
  while (SDL_PollEvent(&event) != 0) Take(event);
}

const FrameHook READ(FrameStep::Input, &ReadEvents);

[[noreturn]] void Fail(const std::string& reason) {
  Window::Close();
  throw std::runtime_error("there can't be a window to draw in: " + reason);
}

// False where there is none.
bool FindDesktop() {
  if (SDL_WasInit(SDL_INIT_VIDEO) != 0) return true;
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Where there is no screen SDL makes do with one that nobody sees.
  const std::string_view found = SDL_GetCurrentVideoDriver();
  if (found != "offscreen" || SDL_getenv("SDL_VIDEODRIVER") != nullptr) return true;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  SDL_SetError("this machine has no screen");
  return false;
}

// SDL asks for the way to OpenGL ES only as it finds the desktop.
bool FindDesktopWithEgl() {
  constexpr int TRIES = 30;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
  // Where no other program runs the desktop starts anew as soon as nobody is connected.
  for (int i = 0; i < TRIES; ++i) {
    if (FindDesktop()) return true;
    SDL_Delay(100);
  }
  return false;
}

// With a context of OpenGL ES.
bool TryOpen(const std::string& title, Vec2 size) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            static_cast<int>(size.x), static_cast<int>(size.y),
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window != nullptr) context = SDL_GL_CreateContext(window);
  const auto* version = context != nullptr ? reinterpret_cast<const char*>(glGetString(GL_VERSION)) : nullptr;
  return version != nullptr && std::string_view(version).starts_with("OpenGL ES");
}

}  // namespace

void Window::Open(const std::string& title, int width, int height) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // fingers come as fingers alone
  // Else more than ten Japanese letters come in pieces, of which only the last would be seen.
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  if (!FindDesktop()) Fail(SDL_GetError());

  SDL_Rect desktop{0, 0, width, height};
  SDL_GetDisplayUsableBounds(0, &desktop);
  const float scale = std::min({1.0f, 0.95f * static_cast<float>(desktop.w) / static_cast<float>(width),
                                0.95f * static_cast<float>(desktop.h) / static_cast<float>(height)});
  const Vec2 size = Vec2(width, height) * scale;
  // All drivers know EGL, but one that draws with a processor sends each of its pictures to the desktop in
  // full, which then takes longer than drawing it.
  if (!TryOpen(title, size)) {
    Close();
    if (!FindDesktopWithEgl() || !TryOpen(title, size)) Fail(SDL_GetError());
  }
  SDL_GL_SetSwapInterval(0);  // the frame loop keeps the time
  SDL_StopTextInput();        // on from the start otherwise
  TakeSize();
}

void Window::Close() {
  if (context != nullptr) SDL_GL_DeleteContext(std::exchange(context, nullptr));
  if (window != nullptr) SDL_DestroyWindow(std::exchange(window, nullptr));
  text_area.reset();
  // The desktop's connection stays for the next start: it belongs to the process, as the driver does.
}

bool Window::IsOpen() {
  return window != nullptr;
}

bool Window::WantsPicture() {
  return window != nullptr && wants_picture;
}

void Window::Show(const RenderTarget& picture) {
  wants_picture = false;
  const unsigned source = picture.GpuFramebuffer();
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  const Gpu::FramebufferScope scope(0, width, height);
  Renderer::SetClip(nullptr);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
  glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                    GL_LINEAR);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  SDL_GL_SwapWindow(window);
}

}  // namespace engine

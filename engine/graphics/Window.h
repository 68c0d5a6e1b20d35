// The window that frames are shown in. Whatever happens to it goes to Input, Engine and Renderer.
#pragma once

#include <string>

namespace engine {

class RenderTarget;

class Window {
 public:
  // With a GL context. The window gets the shape of the wanted picture and is made smaller where the desktop
  // is. Throws with the reason when there can't be one.
  static void Open(const std::string& title, int width, int height);
  static void Close();
  static bool IsOpen();
  static void Show(const RenderTarget& picture);
  // The desktop may have lost what was shown last.
  static bool WantsPicture();
};

}  // namespace engine

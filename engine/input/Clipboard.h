// What was copied last.
#pragma once

#include <string>

namespace engine {

// The system's own with a window; without one it works within the program.
class Clipboard {
 public:
  static std::string Text();
  static void SetText(const std::string& text);
};

}  // namespace engine

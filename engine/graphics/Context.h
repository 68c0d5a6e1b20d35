// A GL context without a window.
#pragma once

namespace engine {

class Context {
 public:
  static void Open();  // throws with the reason when there is none
  static void Close();
};

}  // namespace engine

// The system's web browser.
#pragma once

#include <functional>
#include <string>

namespace platform {

class Browser {
 public:
  // Web addresses only; for anything else an error line.
  static void Open(const std::string& url);

  // For tests: gets the addresses in the browser's place. None gives them back to the browser.
  static void SetForTest(std::function<void(const std::string& url)> opener);
};

}  // namespace platform

// Hands things over to other programs.
#pragma once

#include <functional>
#include <string>

namespace platform {

class Desktop {
 public:
  // A web page in the browser, a file ("file:///...") in the program that is used for it. False and a log
  // line when there is none.
  static bool Open(const std::string& address);
  // For addresses from outside: anything but http and https gives an error line.
  static bool OpenWebPage(const std::string& url);
  // For tests: gets the addresses instead; none is the usual.
  static void SetOpener(std::function<bool(const std::string& address)> opener);
};

}  // namespace platform

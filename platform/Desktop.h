// Hands things over to other programs.
#pragma once

#include <functional>
#include <string>

namespace platform {

class Desktop {
 public:
  // In the browser. The address may come from outside: anything but http and https gives an error line and
  // nothing else. Whether there is a browser shows a little later; `on_failure` runs then, between frames.
  static void OpenWebPage(const std::string& url, std::function<void()> on_failure = nullptr);
  // The same for an address that no other user of the machine may learn: they see what programs are started
  // with. So the browser gets a file that leads there.
  static void OpenSecretPage(const std::string& url, std::function<void()> on_failure = nullptr);
  // In the program that shows files.
  static void ShowFolder(const std::string& path);
  // For tests: gets addresses and paths instead, and says whether they could be opened; none is the usual.
  static void SetOpener(std::function<bool(const std::string& address)> opener);
};

}  // namespace platform

// The way to web pages that belong into the browser.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class RichText;
}

namespace tovrik {

// Where no browser opens, it shows the address, to be copied.
class BrowserDialog : public ClosableWindow {
 public:
  static void OpenWebPage(const std::string& url);
  // In front of everything; gone when it has closed.
  static BrowserDialog& ShowAddress(const std::string& url);
  void OnHideCallback() override;

 private:
  Ref<RichText> _address;
  Ref<Button> _copy_button;

  ENGINE_DESCRIBE(BrowserDialog, ClosableWindow, _address, _copy_button)
};

}  // namespace tovrik

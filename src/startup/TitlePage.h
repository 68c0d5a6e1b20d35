// The title: where the app starts anew.
#pragma once

#include "src/core/PageBase.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace tovrik {

class LanguageManager;

class TitlePage : public PageBase {
 public:
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  Ref<Button> _start_button;  // all of the screen
  Ref<Text> _version;
  Ref<Button> _language_button;
  Ref<LanguageManager> _language_manager;

  ENGINE_DESCRIBE(TitlePage, PageBase, _start_button, _version, _language_button, _language_manager)
};

}  // namespace tovrik

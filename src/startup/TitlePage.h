// The title: where the app starts anew.
#pragma once

#include "src/core/PageBase.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace tovrik {

class TitlePage : public PageBase {
 public:
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  Ref<Button> _start_button;  // all of the screen
  Ref<Text> _version;

  ENGINE_DESCRIBE(TitlePage, PageBase, _start_button, _version)
};

}  // namespace tovrik

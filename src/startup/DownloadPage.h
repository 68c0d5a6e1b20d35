// Between the title and home: connects, logs in and gets the content.
#pragma once

#include "src/core/PageBase.h"

namespace engine {
class RichText;
}

namespace tovrik {

class DownloadPage : public PageBase {
 public:
  void StartFrame() override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 private:
  Task Connect();
  void ShowState(const std::string& key);

  Ref<RichText> _state;

  ENGINE_DESCRIBE(DownloadPage, PageBase, _state)
};

}  // namespace tovrik

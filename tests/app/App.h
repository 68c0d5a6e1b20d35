// The started app, with pages that note what happens to them.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/testing/TestDriver.h"
#include "src/app/PageBase.h"
#include "tests/app/FreshDevice.h"

namespace tovrik {

// The first scene that is loaded starts the app.
class App : FreshDevice, public TestDriver {
 public:
  explicit App(TestScreen screen = {}) : TestDriver(screen) { Resources::AddFolder("tests/assets"); }
};

// The page of the scenes "RecordingA" to "RecordingC". The parameter P=leave sends it on to A at once.
class RecordingPage : public PageBase {
 public:
  void OnPreStartFrame() override;
  void OnPlayBgm() override { Note("bgm"); }
  void StartFrame() override;
  Task PreEndFrame() override;
  Task EndFrame() override;
  void DestroyFrame() override { Note("destroy"); }
  bool IsStartFrameCmpCustom() override { return _starts_late; }
  void UpdateFrame() override;

  // What all pages have done since the last call; a page's frames in a row count once.
  static std::string TakeLog();

  std::string _name;
  bool _starts_late = false;
  bool _fails_to_end = false;

 private:
  void Note(const std::string& what);
  static Task WaitAFrame() { co_await NextFrame{}; }
  static inline std::vector<std::string> _log;

  ENGINE_DESCRIBE(RecordingPage, PageBase, _name, _starts_late)
};

}  // namespace tovrik

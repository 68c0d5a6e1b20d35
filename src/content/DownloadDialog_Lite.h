// Shows how far the downloads are that a page has to wait for.
#pragma once

#include "src/core/Common.h"

#include <optional>

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// A small bar that leaves a second after the last download has ended. Sizes are bytes. What is expected adds
// up until it has left. Where a fade covers the screen it comes only if that takes long.
class DownloadDialog_Lite : public Component {
 public:
  // Survives scene changes; hidden at first.
  static DownloadDialog_Lite& Create();
  static bool IsShown() { return _made && _made->Owner().IsActive(); }

  void StartDlg() {  // from nothing received
    _now_val = 0;
    ReStartDlg();
  }
  void ReStartDlg();
  void EndDlg(bool is_bar_to_end);
  bool IsActive() const { return _coroutine.IsRunning(); }
  void SetNowVal(float bytes);
  void SetEndVal(float bytes) { _end_val = bytes; }
  void AddEndVal(float bytes) { SetEndVal(_end_val + bytes); }

  // While this is active the bar stays hidden: for what fills the screen and waits for nothing.
  inline static Ref<Component> _hidden_by;

  // ---- No screen calls these ----
  void AddNowVal(float bytes) { SetNowVal(_now_val + bytes); }

 private:
  static Task Main(Ref<DownloadDialog_Lite> dialog);
  void UpdateUI();
  void UpdateVisibility();

  inline static Ref<DownloadDialog_Lite> _made;

  Ref<Image> _bar;
  Ref<RichText> _size_text;
  float _end_val = 0;
  float _now_val = 0;
  TaskHandle _coroutine;
  bool _is_loop = false;  // downloads run
  std::optional<double> _covered_since;

  ENGINE_DESCRIBE(DownloadDialog_Lite, Component, _bar, _size_text)
};

}  // namespace tovrik

/*
 * Draws the progress bar for running downloads and decides when it may be seen. ReStartDlg starts
 * one coroutine, Main, which refreshes visibility and sizes each frame until EndDlg clears
 * _is_loop. Main then leaves the last numbers up for a second, zeroes the expected size and hides
 * the object.
 */
#include "src/content/DownloadDialog_Lite.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/util/UtilText.h"

#include <cstdio>

namespace tovrik {

ENGINE_COMPONENT(DownloadDialog_Lite)

DownloadDialog_Lite& DownloadDialog_Lite::Create() {
  SceneObject& object = AppRoot::Get().CreateSysObj("Common/DownloadDialog/DownloadDialog");
  object.SetActive(false);
  _made = object.Get<DownloadDialog_Lite>();
  return *_made;
}

void DownloadDialog_Lite::ReStartDlg() {
  _is_loop = true;
  UpdateUI();
  // Stopping the old run also cancels its closing second, so _end_val isn't zeroed and newly
  // expected sizes add to it.
  _coroutine.Stop();
  _coroutine = CoroutineHandler::StartStaticCoroutine(Main(*this));
}

void DownloadDialog_Lite::EndDlg(bool is_bar_to_end) {
  _is_loop = false;
  if (is_bar_to_end) _now_val = _end_val;
}

void DownloadDialog_Lite::SetNowVal(float bytes) {
  _now_val = bytes;
  UpdateUI();
}

void DownloadDialog_Lite::UpdateUI() {
  constexpr float MB = 1024 * 1024;
  // 1572864 of 3145728 bytes fill half the bar; with nothing expected it stays empty instead of
  // dividing by zero.
  _bar->SetFillAmount(_end_val == 0 ? 0 : _now_val / _end_val);
  char sizes[64];
  std::snprintf(sizes, sizeof(sizes), "%.2fMB / %.2fMB", static_cast<double>(_now_val / MB),
                static_cast<double>(_end_val / MB));
  _size_text->SetText(Util::WithDecimalSign(sizes));
}

void DownloadDialog_Lite::UpdateVisibility() {
  static constexpr float LONG = 3;
  const bool is_covered = AppRoot::Get().IsFade(-1);
  const double now = Time::UnscaledNow();  // each file that is asked for comes here
  // Moves along while nothing covers the screen, so the three seconds count from the start of the
  // fade.
  if (!is_covered || !_covered_since) _covered_since = now;
  const bool is_hidden = _hidden_by && _hidden_by->IsActiveAndEnabled();
  Owner().SetActive(!is_hidden && (!is_covered || now - *_covered_since > LONG));
}

Task DownloadDialog_Lite::Main(Ref<DownloadDialog_Lite> dialog) {
  while (dialog->_is_loop) {
    dialog->UpdateVisibility();
    dialog->UpdateUI();
    co_await NextFrame{};
  }
  dialog->UpdateUI();
  co_await Seconds{1};
  dialog->_end_val = 0;
  dialog->_covered_since.reset();
  dialog->Owner().SetActive(false);
}

}  // namespace tovrik

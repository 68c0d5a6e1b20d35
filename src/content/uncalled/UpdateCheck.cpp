// The bulk downloads' part that does without the download page. No screen calls this.
#include "src/content/DownloadManager.h"
#include "src/core/Localization.h"
#include "src/ui/ErrorDialog.h"
#include "src/ui/LightLoadingPanel.h"

namespace tovrik {

namespace {

using Dialog = ErrorDialog;

// Whether the user wants to try again. None for the first button: the title.
TaskOf<bool> AskForRetry(Dialog::Label text, Dialog::Label other_button, Action other_action) {
  const auto dialog = Dialog::Create();
  dialog->SetWindowText(std::move(text))
      .SetButton1(std::move(other_button), std::move(other_action))
      .SetButton2(GetTextData("リトライ"), nullptr)
      .RecommendButton2()
      .Show(Dialog::DialogType::TYPE_BUTTON_TWO, Dialog::FadeType::TYPE_LIGHT);
  // Only the second button means another try; every other status ends the caller's loop.
  co_return co_await dialog->WaitAnswer() == Dialog::Status::CLICK_BUTTON2;
}

}  // namespace

// Asks for the lists until they come without an error, then runs exactly one of the two actions,
// either of which may be none. If the user gives up, the task ends and neither runs.
Task DownloadManager::CheckUpdateAndAction(Action update_action, Action no_update_action) {
  for (;;) {
    {
      // The inner scope ends the panel's life before the error dialog or an action follows.
      const LightLoadingPanel panel;
      co_await LoadAllLists();
    }
    if (!GetErrorFlg()) break;
    const auto text = GetTextData("ダウンロードリストの取得に失敗しました。");
    if (!co_await AskForRetry(text, nullptr, nullptr)) co_return;
  }
  Run(IsUpdateFile() ? update_action : no_update_action);
}

Task DownloadManager::CheckUpdateAndTitleDialog(Action no_update_action) {
  // Only shows the dialog: the task ends without waiting for the answer.
  const Action tell = [] {
    Dialog::Create()
        ->SetWindowText(GetTextData("新しい更新があるため、タイトルへ戻ります。"))
        .Show(Dialog::DialogType::TYPE_BUTTON_ONE, Dialog::FadeType::TYPE_LIGHT);
  };
  return CheckUpdateAndAction(tell, std::move(no_update_action));
}

// One question covers both steps, since the flag is read again after the second. A retry starts
// over with the lists, even when only the data failed.
Task DownloadManager::DebugDataDownload() {
  for (;;) {
    co_await LoadAllLists();
    if (!GetErrorFlg()) co_await DebugDataDownload_STEP2();
    if (!GetErrorFlg()) co_return;
    const auto text = std::make_shared<LocalizationTextData>(
        LocalizationTextData{.text = "DebugDataDownload : 通信エラー"});
    if (!co_await AskForRetry(text, GetTextData("閉じる"), [] {})) co_return;
  }
}

// With nothing to update the download is skipped, but the local list is still written from the web
// list.
Task DownloadManager::DebugDataDownload_STEP2() {
  if (IsUpdateFile()) co_await StartDownloadData();
  WriteLocalListFromWebList();
}

}  // namespace tovrik

/*
 * Logs a user in through a web browser and gives back the code that the login page returns. The
 * address opened carries the language, a fresh state and the place to return to, while a dialog
 * offers to cancel. A loop then looks once a frame for an answer, until one brings a code together
 * with the same state or the user gives up. Giving up yields an empty string.
 */
#include "src/startup/GroupLogin.h"

#include "platform/BrowserReturn.h"
#include "platform/Desktop.h"
#include "platform/DeviceInfo.h"
#include "src/core/BootSetting.h"
#include "src/core/Localization.h"
#include "src/core/VekApp.h"
#include "src/core/util/UtilText.h"
#include "src/startup/BrowserDialog.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik {

namespace {

// The sentence fills {0} and the language code {1}, so the code, though it comes first in the
// page, is the second argument.
std::string Farewell() {
  return Util::Format(
      "<!DOCTYPE html><html lang=\"{1}\"><meta charset=\"utf-8\"><title>Tovrik</title>"
      "<p style=\"font: 20px sans-serif; text-align: center; margin-top: 30vh\">{0}</p>",
      VekApp::Instance().GetTextData("ログインしました。アプリに戻ってください。")->text,
      LanguageCodes::GetCode(CurrentLanguage()));
}

}  // namespace

TaskOf<std::string> LogInToGroup() {
  platform::BrowserReturn browser(Farewell());
  // Comes back with the code, so that nobody else's page can bring one.
  const std::string state = platform::NewGuid();
  const std::string page =
      Util::Format("{0}/group/login?language={1}&state={2}&return={3}", BootSetting::ApiServerUrl(),
                   LanguageCodes::GetCode(CurrentLanguage()), state, browser.Address());

  const VekApp& app = VekApp::Instance();
  const Ref<SimpleDialogWithCanvas> notice = SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas();
  // Shared with the dialog's action, which may outlive this coroutine and so can't refer to a
  // local flag.
  const auto is_given_up = std::make_shared<bool>(false);
  const Action give_up = [is_given_up] { *is_given_up = true; };
  notice->_simpleDialog->OpenDialog(app.GetTextData("グループアカウント"),
                                    app.GetTextData("ブラウザでログインしてください。"), give_up);
  notice->_simpleDialog->ChangeCloseButtonText(app.GetTextData("キャンセル"));
  // Any browser of this machine will do, so without one of its own the login still waits.
  const auto address = std::make_shared<Ref<BrowserDialog>>();
  // The callback holds the login only weakly: once that has ended, a late call finds nothing and
  // opens no dialog.
  platform::Desktop::OpenWebPage(page, [page, login = std::weak_ptr(address)] {
    if (const auto dialog = login.lock()) *dialog = BrowserDialog::ShowAddress(page);
  });
  std::string code;
  while (code.empty() && !*is_given_up) {
    co_await NextFrame{};
    const auto answer = browser.Take();
    // An answer that lacks a part or has another state is passed over, and the wait goes on.
    if (answer && answer->contains("code") && answer->contains("state") && answer->at("state") == state)
      code = answer->at("code");
  }
  if (*address) (*address)->Close();
  if (notice) notice->Owner().Destroy();
  co_return code;
}

}  // namespace tovrik

/*
 * Leads the user through a page in the browser and back. Wait opens the page, shows a notice and
 * looks once a frame for an answer that carries the expected value; AskToLink then lets a caller
 * have the account confirmed. Both are coroutines that take their strings by value, so the texts
 * outlast the caller's own.
 */
#include "src/sharing/BrowserVisit.h"

#include "engine/core/Answer.h"
#include "platform/Desktop.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilText.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/SimpleDialogWithCanvas.h"

namespace tovrik {

TaskOf<bool> AskToLink(std::string title, std::string account) {
  const Ref<SimpleDialogWithCanvas> question = SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas();
  const auto text = FilledText("#NAME#と連携しますか？", {{"#NAME#", Util::PlainText(account)}});
  const bool is_sure = co_await question->_simpleDialog->Ask(GetTextData(title), text, "連携する");
  // The dialog may have gone while the answer was awaited, so the reference is tested again.
  if (question) question->Owner().Destroy();
  co_return is_sure;
}

BrowserVisit::BrowserVisit(const std::string& farewell)
    : _browser(
          Util::Format("<!DOCTYPE html><html lang=\"{1}\"><meta charset=\"utf-8\"><title>Tovrik</title>"
                       "<p style=\"font: 20px sans-serif; text-align: center; margin-top: 30vh\">{0}</p>",
                       GetTextData(farewell)->text, LanguageCodes::GetCode(CurrentLanguage()))) {}

TaskOf<std::map<std::string, std::string>> BrowserVisit::Wait(std::string page, std::string title,
                                                              std::string name, std::string value) {
  const Ref<SimpleDialogWithCanvas> notice = SimpleDialogWithCanvas::CreateSimpleDialogWithCanvas();
  const Answer<> cancelled;
  notice->_simpleDialog->OpenDialog(GetTextData(title), GetTextData("ブラウザでログインしてください。"),
                                    cancelled.Gives());
  notice->_simpleDialog->ChangeCloseButtonText(GetTextData("キャンセル"));
  // Any browser of this machine will do, so without one of its own the login still waits.
  const auto address = std::make_shared<Ref<BrowserDialog>>();
  // The callback holds the login weakly: if it runs after Wait has ended, the lock fails and no
  // dialog is opened that nobody would close.
  platform::Desktop::OpenSecretPage(page, [page, login = std::weak_ptr(address)] {
    if (const auto dialog = login.lock()) *dialog = BrowserDialog::ShowAddress(page);
  });
  std::map<std::string, std::string> values;
  // The notice goes with its page, as when an error leads to the title.
  while (values.empty() && notice && !cancelled.IsGiven()) {
    co_await NextFrame{};
    const auto answer = _browser.Take();
    // An answer without the name or with another value is dropped, and the waiting goes on. The
    // name is looked up first because at throws when it is absent.
    if (answer && answer->contains(name) && answer->at(name) == value) values = *answer;
  }
  if (*address) (*address)->Close();
  if (notice) notice->Owner().Destroy();
  co_return values;
}

}  // namespace tovrik

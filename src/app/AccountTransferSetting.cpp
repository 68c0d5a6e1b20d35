/*
 * Shows the account's transfer code and its linked group account, and lets the user make the one
 * and change the other. Show resets the window and wires the buttons, then Load asks the server
 * for the present state. Replies reach the screen through ShowCode and ShowGroupAccount, which
 * also decide which buttons can be seen.
 */
#include "src/app/AccountTransferSetting.h"

#include "engine/core/ComponentType.h"
#include "engine/input/Clipboard.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/net/SendMessage.h"
#include "src/net/WebApi_User.h"
#include "src/sharing/BrowserVisit.h"
#include "src/sharing/GroupLogin.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AccountTransferSetting)

static constexpr size_t MIN_PASSWORD_LENGTH = 6;

void AccountTransferSetting::Show() {
  // Clears what an earlier opening left, as Load fills both in only when its reply arrives.
  ShowCode("");
  ShowGroupAccount("");
  _password->SetText("");
  _make_button->SetInteractable(false);
  _password->Changed().Set([this](const std::string& text) {
    // Counts UTF-16 units: "abc123" has 6 and enables the button, while a character outside the
    // basic plane counts as 2.
    _make_button->SetInteractable(ToUtf16(text).size() >= MIN_PASSWORD_LENGTH);
  });
  Util::SetButtonAct(_make_button, [this] { StartTask(MakeCode()); });
  Util::SetButtonAct(_copy_button, [this] {
    Clipboard::SetText(_code->GetText());
    VekApp::Instance().ShowInfoPopup("コピーしました。");
  });
  Util::SetButtonAct(_link_button, [this] { StartTask(Link()); });
  Util::SetButtonAct(_unlink_button, [this] { AskToUnlink(); });
  ClosableWindow::Show();
  StartTask(Load());
}

void AccountTransferSetting::ShowCode(const std::string& code) {
  _code->SetText(code.empty() ? GetTextData("未発行")->text : code);
  // Without a code the field holds a placeholder text, which must not be copied.
  _copy_button->Owner().SetActive(!code.empty());
}

void AccountTransferSetting::ShowGroupAccount(const std::string& account) {
  _group_account->SetText(account.empty() ? GetTextData("連携していません")->text : Util::PlainText(account));
  // Just one of the two buttons is visible at a time.
  _link_button->Owner().SetActive(account.empty());
  _unlink_button->Owner().SetActive(!account.empty());
}

Task AccountTransferSetting::Load() {
  const auto reply = co_await SendMessage<WebApi_InheritCheck>({});
  ShowCode(reply.inherit_code);
  ShowGroupAccount(reply.v3_user_id);
}

Task AccountTransferSetting::MakeCode() {
  WebApi_InheritMake::Request body;
  body.inherit_password = _password->GetText();
  const auto reply = co_await SendMessage<WebApi_InheritMake>(body);
  _password->SetText("");
  ShowCode(reply.inherit_code);
  VekApp::Instance().ShowInfoPopup("引き継ぎコードを発行しました。");
}

Task AccountTransferSetting::Link() {
  WebApi_OridRegister::Request body;
  body.auth_code = co_await LogInToGroup();
  // No code means no login, so the window stays as it was, without a message.
  if (body.auth_code.empty()) co_return;
  // With 1 the server is asked first. If it names an account, the user confirms and the same code
  // goes out again with 0. If it names none, the second call is left out and the popup below says
  // that linking isn't possible.
  body.is_question = 1;
  auto reply = co_await SendMessage<WebApi_OridRegister>(body);
  if (!reply.v3_user_id.empty()) {
    const bool is_sure = co_await AskToLink("グループアカウント", reply.v3_user_id);
    if (!is_sure) co_return;
    body.is_question = 0;
    reply = co_await SendMessage<WebApi_OridRegister>(body);
  }
  ShowGroupAccount(reply.v3_user_id);
  VekApp::Instance().ShowInfoPopup(reply.v3_user_id.empty() ? "このアカウントとは連携できません。"
                                                            : "連携しました。");
}

void AccountTransferSetting::AskToUnlink() {
  Ask("グループアカウント", "連携を解除しますか？", nullptr, [this] { StartTask(Unlink()); });
}

Task AccountTransferSetting::Unlink() {
  const auto reply = co_await SendMessage<WebApi_OridRelease>({});
  // On any other code the linked account stays on display, with its unlink button.
  if (reply.code == 0) ShowGroupAccount("");
}

}  // namespace tovrik

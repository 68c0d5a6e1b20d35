/*
 * Runs the takeover of an account as one window with three parts: the choice of a way, the input
 * of code and password, and the confirmation. Both searches end in ShowResult, which either writes
 * a problem or keeps the account for TakeOver. TakeOver saves the user file and closes the window;
 * AccountTransfer waits for that end and returns the outcome. A note in the preferences outlives
 * the page, so that FinishAccountTransfer can fetch the icon after a login.
 */
#include "src/startup/AccountTransferView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "platform/Preferences.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilObject.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/WebApi_User.h"
#include "src/sharing/GroupLogin.h"
#include "src/startup/AccountTransfer.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AccountTransferView)

// The device remembers whose icon has yet to come.
static constexpr const char* KEY = "TransferredUser";

TaskOf<bool> AccountTransfer() {
  auto& made = Resources::Load<Template>("Prefabs/AccountTransferView")->Instantiate<AccountTransferView>();
  Util::PutInFront(*made.Get<UiLayer>());
  made.Show();
  const Ref<AccountTransferView> view = made;
  co_await Until{[&view] { return view->IsEnd(); }};
  // Read before the object is destroyed, as the flag lives in the view.
  const bool is_transferred = view->IsTransferred();
  view->Owner().Destroy();
  co_return is_transferred;
}

Task FinishAccountTransfer() {
  const int user_id = UserData::Instance()._user_data.user_id;
  // A login of any other user than the noted one ends here, and the note stays.
  if (platform::Preferences::GetInt(KEY) != user_id) co_return;
  UserProfile::ForgetFormerUser();
  co_await Util::DownloadResourceImage(UserIcon::GetUserIconURL(user_id), &UserIcon::SaveUserIcon);
  // Removed after the download, so an app killed in between tries again at the next login.
  platform::Preferences::Remove(KEY);
}

void AccountTransferView::Show() {
  Util::SetButtonAct(_code_button, [this] { ShowPart(_input); });
  Util::SetButtonAct(_group_button, [this] { StartTask(SearchByGroup()); });
  Util::SetButtonAct(_search_button, [this] { StartTask(SearchByCode()); });
  Util::SetButtonAct(_take_button, [this] { TakeOver(); });
  for (const Ref<Button>& button : {_input_back_button, _confirm_back_button})
    Util::SetButtonAct(
        button, [this] { ShowPart(_choice); }, DEFAULT_SE::CANCEL);
  for (const Ref<InputField>& field : {_code, _password})
    field->Changed().Set([this](const std::string&) { UpdateSearchButton(); });
  UpdateSearchButton();
  ShowPart(_choice);
  ClosableWindow::Show();
}

void AccountTransferView::OnBackKey() {
  _choice->IsActive() ? Close() : ShowPart(_choice);
}

void AccountTransferView::ShowPart(Ref<SceneObject> part) {
  for (const Ref<SceneObject>& each : {_choice, _input, _confirm}) each->SetActive(each == part);
  // A problem belongs to the part where it arose, so a change of part clears it.
  _problem->SetText("");
}

void AccountTransferView::UpdateSearchButton() {
  _search_button->SetInteractable(!_code->GetText().empty() && !_password->GetText().empty());
}

Task AccountTransferView::SearchByCode() {
  WebApi_InheritInput::Request body;
  body.inherit_data = {_code->GetText(), _password->GetText()};
  const auto reply = co_await SendMessage<WebApi_InheritInput>(body);
  ShowResult(
      reply, reply.user_name,
      reply.has_to_wait != 0 ? "10秒待ってから、もう一度お試しください。" : "コードかパスワードが違います。");
}

Task AccountTransferView::SearchByGroup() {
  WebApi_OridInherit::Request body;
  body.auth_code = co_await LogInToGroup();
  // No code means that the group login gave nothing; the view stays as it is, without a message.
  if (body.auth_code.empty()) co_return;
  const auto reply = co_await SendMessage<WebApi_OridInherit>(body);
  ShowResult(reply, "", "このアカウントと連携したデータがありません。");
}

void AccountTransferView::ShowResult(const WebApi_InheritResponse& account, const std::string& name,
                                     const char* not_found_key) {
  const bool is_limited = account.is_limited != 0;
  // An account counts as found only with a positive id and a unique_str; a limited one is refused
  // even then, with a text of its own. The part stays the same, so the user can try again.
  if (is_limited || account.user_id <= 0 || account.unique_str.empty()) {
    GetTextData(is_limited ? "このアカウントは引き継げません。" : not_found_key)->Apply_ToUI(_problem);
    return;
  }
  _account = std::make_shared<WebApi_InheritResponse>(account);
  const std::string id = "ID " + std::to_string(account.user_id);
  // With id 1234 and no name, as after SearchByGroup, the title is "ID 1234" and the second line
  // is empty.
  _name->SetText(name.empty() ? id : Util::PlainText(name));
  _id->SetText(name.empty() ? "" : id);
  ShowPart(_confirm);
}

// The note comes before the user file: whenever the app is killed, no icon goes to another account. Until the
// first login the account stays usable on the old device.
void AccountTransferView::TakeOver() {
  platform::Preferences::SetInt(KEY, _account->user_id);
  UserData& user = UserData::Instance();
  user.InitUserData();
  user.SetData_fromIUserModel(_account->user_id, _account->unique_str);
  if (!user.SaveArrivedUser()) {
    user.InitUserData();
    GetTextData("ストレージの空き容量が不足しています。")->Apply_ToUI(_problem);
    return;
  }
  UserProfile::ForgetFormerUser();  // the login would send the dismissed notices
  // Set before Close, because AccountTransfer reads it once the window has ended.
  _is_transferred = true;
  Close();
}

}  // namespace tovrik

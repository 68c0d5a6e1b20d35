/*
 * Logs the device's user in with one request, which also registers a new user, and clears the
 * session at logout. Login reads or prepares the local user, waits in LoadData_fromServer while
 * OnRegistered checks and stores the reply, and saves a new user once the server has given an id.
 * _running keeps two logins from overlapping. _logouts lets a login notice that a logout came
 * while it was waiting.
 */
#include "src/app/UserLogin.h"

#include "engine/core/Answer.h"
#include "src/app/Acknowledgment.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/content/DownloadManager.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekHttp.h"
#include "src/sharing/SNSUtil.h"

#include <algorithm>
#include <cctype>

namespace tovrik {

namespace {

void ShowError(const std::string& key) {
  ErrorDialog::Create()
      ->SetWindowText(GetTextData(key))
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
}

}  // namespace

Task UserLogin::Login() {
  // Compared again after each wait: if this was 2 and is now 3, a logout has come in between and
  // the result belongs to an ended session.
  const int logouts = _logouts;
  // A loop, because several callers may be waiting. The first to resume may start a login of its
  // own, and the others then have to wait for that one.
  while (!_running.expired()) {
    co_await Until{[this] { return _running.expired(); }};
    // Otherwise an earlier logout had overtaken that login, or it went with its page.
    if (_is_login_cmp || _is_error || _logouts != logouts) co_return;
  }
  // Goes with this task, also when its page does.
  const std::shared_ptr<void> running = std::make_shared<int>();
  // The member is only a weak reference and the coroutine's local is the owner, so every co_return
  // below frees the way for the next login without a reset.
  _running = running;

  UserData& user = UserData::Instance();
  user.InitUserData();
  const bool is_new = !UserData::IsExistsUserFile();
  // A user file that exists but can't be read doesn't make the user new. No request is sent then,
  // and the login ends with the error further down.
  const bool is_loaded = is_new || UserData::LoadUserData();
  if (is_new) user._user_data.unique_str = UserData::CreateUniqueString();
  if (is_loaded) co_await LoadData_fromServer(user._user_data.user_id);
  if (_logouts != logouts) {
    _is_error = false;  // whoever waits logs in anew
    co_return;
  }
  if (is_new) {
    // After a failed request this may be no valid id, so the save below depends on _is_error being
    // false. Without a saved file the next login starts as new again.
    user._user_data.user_id = user.IDataMgr().IUser().user_id;
    VekDbg::Log("新規ユーザー作成 : user_id [ " + std::to_string(user._user_data.user_id) + " ]");
    if (!_is_error && !user.SaveUserData()) {  // whoever isn't kept would be lost with the app
      _is_error = true;
      ShowError("ストレージの空き容量が不足しています。");
    }
  }

  if (!user._user_data.TwitterAccessToken.empty())
    SNSUtil::TwitterLib::Init(user._user_data.TwitterAccessToken, user._user_data.TwitterAccessTokenSecret);

  if (!is_loaded) {
    _is_error = true;
    ShowError("通信エラーが発生しました。");
    co_return;
  }
  DownloadManager::Instance().Setup_AfterLogin();
  if (!_is_error) _is_login_cmp = true;
}

Task UserLogin::LoadData_fromServer(int user_id) {
  // Clears what an earlier attempt left, so that Login can read the outcome of this request from
  // the flag.
  _is_error = false;
  const auto text_or_null = [](const std::string& text) {
    return text.empty() ? boost::json::value() : boost::json::value(text);
  };
  const std::string body =
      Util::JsonSerialize({{"push_id", text_or_null(VekApp::PushNotificationDeviceToken)},
                           {"adid", text_or_null(VekApp::AdvertiseId)},
                           {"country_code", VekApp::GetCountryCode()}});
  // Turns the two callbacks into something to wait for. Each has to give the answer, or Login
  // would never go on and _running would hold up later callers.
  const Answer<> end;
  VekHttp::RequestHttpCoroutine(
      USER_DATA_END_POINT, body,
      [this, user_id, end](const std::string& response) {
        OnRegistered(user_id, response);
        end.Give();
      },
      {},
      [this, end] {
        _is_error = true;
        end.Give();
      },
      VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::TOP);
  co_await end;
}

// A failure in here counts as one of the request.
void UserLogin::OnRegistered(int user_id, const std::string& response) {
  UserData& user = UserData::Instance();
  // Saved, a missing id would stay for ever.
  if (user_id <= 0 && user.IDataMgr().IUser().user_id <= 0)
    throw std::runtime_error("the server has given the new user no id");
  const auto reply = Util::JsonDeserialize<UserRegisterResponse>(response);
  if (!reply) throw std::runtime_error("the register reply is empty");
  // Without it no content is found, however often one asks.
  const std::string key = CreateAssetBundlePassword(reply->sports, reply->fruits);
  if (key.empty()) throw std::runtime_error("the server has given no key to the content");
  // Without this one, the works on the device would count as another account's.
  if (reply->user_hash.empty()) throw std::runtime_error("the server has given the user no hash");
  // The checks that throw all stand above, so a reply that fails one leaves the stored response,
  // the keys and the notices as they were.
  user._userRegisterResponse = reply;
  user.KeepLoginBonus();
  ABMgr::AssetBundlePassword = Util::Md5AddKeyword = key;
  VekApp::Instance().SetWarningNoticeManager(reply->warning_notice_data);
}

void UserLogin::Logout() {
  // A running login isn't cancelled. The new count makes it stop after its request, before it
  // saves the user or reports itself complete.
  ++_logouts;
  _is_login_cmp = false;
  _is_error = false;
  UserData::Instance().InitUserData();
  SNSUtil::TwitterLib::Logout();
  DownloadManager::Instance().Reset();
  VekApp& app = VekApp::Instance();
  if (app.Footer()) app.Footer()->Logout();
  app.DeleteTutorialManager();
  app.ResetSendedErrorReportFlg();
  Acknowledgment::Instance().DeleteAcknowledgmentData();
}

void UserLogin::LogoutChangeScene(const std::string& scene_name) {
  std::string name = scene_name;
  // The letter is taken as unsigned char because std::tolower is undefined for negative values,
  // which bytes of non-ASCII names can be.
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
  if (name == "title") Logout();
}

std::string UserLogin::CreateAssetBundlePassword(const std::string& text_a, const std::string& text_b) {
  std::string key = Util::FromBase64(text_a);
  const std::string mask = Util::FromBase64(text_b);
  // An empty mask would make the loop divide by zero. Two empty texts pass and give an empty key,
  // which OnRegistered turns away.
  if (mask.empty() && !key.empty()) throw std::invalid_argument("the content key has no second half");
  // The mask repeats over the key: bytes 41 42 43 (hex) with mask 01 02 give 40 40 42.
  for (size_t i = 0; i < key.size(); ++i) key[i] = static_cast<char>(key[i] ^ mask[i % mask.size()]);
  return key;
}

}  // namespace tovrik

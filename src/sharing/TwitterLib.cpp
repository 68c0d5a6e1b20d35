#include "engine/core/Answer.h"
#include "platform/Desktop.h"
#include "platform/DeviceInfo.h"
#include "platform/Storage.h"
#include "src/core/BootSetting.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilJson.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/net/WebApi_User.h"
#include "src/net/curl/CurlConnection.h"
#include "src/sharing/BrowserVisit.h"
#include "src/sharing/SNSUtil.h"
#include "src/sharing/TwitterDialogs.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/ErrorDialog.h"

namespace tovrik::SNSUtil {

namespace {

using OAuth::Keys;
using OAuth::Parameters;

struct Body {
  std::string type = "application/x-www-form-urlencoded";
  std::string bytes;
};

// Signed and sent; none when the network didn't accept it. Neither keys nor replies reach the log.
TaskOf<std::optional<std::string>> Send(std::string path, Keys keys, Parameters own, Parameters form,
                                        std::optional<Body> body = std::nullopt) {
  if (!body) body = Body{.bytes = OAuth::WriteForm(form)};
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  request->URL = BootSetting::TwitterUrl() + path;
  request->IsPost = true;
  request->SetRequestHeader("Authorization", OAuth::Authorize(request->URL, keys, own, form));
  request->SetRequestHeader("Content-Type", body->type);
  request->SetPostData(std::move(body->bytes));
  struct Reply {
    int status = 0;
    std::optional<std::string> text;
  };
  const Answer<Reply> reply;
  request->callback = [reply](const std::string&, bool is_success, int status,
                              const std::optional<std::string>& text, const std::any&) {
    reply.Give({is_success ? status : 0, text});
  };
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  connection.AddRequest(request);
  connection.Start();
  co_await reply;
  if (reply->status >= 200 && reply->status <= 299) co_return reply->text;
  Log::Warning("Twitter has answered " + path + " with status " + std::to_string(reply->status));
  co_return std::nullopt;
}

TaskOf<std::optional<std::string>> Upload(std::string file_path, Keys keys) {
  const std::optional<std::string> bytes = platform::Storage::ReadFile(file_path);
  if (!bytes) co_return std::nullopt;
  const std::string boundary = platform::NewGuid();
  const Body body{.type = "multipart/form-data; boundary=" + boundary,
                  .bytes = "--" + boundary +
                           "\r\nContent-Disposition: form-data; name=\"media\"; filename=\"media\"\r\n"
                           "Content-Type: application/octet-stream\r\n\r\n" +
                           *bytes + "\r\n--" + boundary + "--\r\n"};
  const auto reply = co_await Send("/media/upload", keys, {}, {}, body);
  if (!reply) co_return std::nullopt;
  co_return OAuth::ReadForm(*reply)["media_id"];
}

std::string AuthorizePage(const Keys& session) {
  return BootSetting::TwitterUrl() + "/oauth/authorize?" +
         OAuth::WriteForm(
             {{"oauth_token", session.token}, {"language", LanguageCodes::GetCode(CurrentLanguage())}});
}

Task TellFailure(std::string message) {
  const auto dialog = ErrorDialog::Create();
  dialog->SetWindowText(GetTextData(message)).SetButton1(GetTextData("OK"), [] {});
  co_await dialog->ShowDialog(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
}

// Nothing for who has logged out meanwhile.
void SaveTokens(const std::string& unique_str) {
  LocalUserData& user = UserData::Instance()._user_data;
  if (user.unique_str != unique_str) return;
  user.TwitterAccessToken = TwitterLib::GetAccessToken();
  user.TwitterAccessTokenSecret = TwitterLib::GetAccessTokenSecret();
  UserData::Instance().SaveUserData();
}

}  // namespace

// ---- The account ------------------------------------------------------------------------------

void TwitterLib::SetAPIKey(std::string key, std::string secret) {
  _keys.client = std::move(key);
  _keys.client_secret = std::move(secret);
}

void TwitterLib::Init(std::string access_token, std::string access_token_secret) {
  if (access_token.empty() || access_token_secret.empty()) return;
  _keys.token = std::move(access_token);
  _keys.token_secret = std::move(access_token_secret);
}

void TwitterLib::Logout() {
  for (std::string* text : {&_keys.token, &_keys.token_secret, &_userId, &_userName}) text->clear();
}

Task TwitterLib::StartAuthentication() {
  BrowserVisit browser("アプリに戻ってください。");
  const Keys session = co_await BeginSession(browser.ReturnAddress());
  if (session.token.empty()) co_return;
  auto answer =
      co_await browser.Wait(AuthorizePage(session), "Twitterとの連携", "oauth_token", session.token);
  const std::string verifier = answer["oauth_verifier"];
  if (!verifier.empty()) co_await EndSession(session, verifier);
}

Task TwitterLib::StartPinAuthentication() {
  const Keys session = co_await BeginSession("oob");
  if (session.token.empty()) co_return;
  BrowserDialog::OpenWebPage(AuthorizePage(session));
  const std::optional<std::string> pin = co_await TwitterPinCodeDialog::Ask();
  if (pin) co_await EndSession(session, *pin);
}

// Its token is empty when the network refuses.
TaskOf<Keys> TwitterLib::BeginSession(std::string callback) {
  Keys session{_keys.client, _keys.client_secret, "", ""};
  const Parameters own{{"oauth_callback", callback}};
  const auto reply = co_await Send("/oauth/request_token", session, own, {});
  if (reply) {
    Parameters values = OAuth::ReadForm(*reply);
    session.token = values["oauth_token"];
    session.token_secret = values["oauth_token_secret"];
  }
  if (session.token.empty()) co_await TellFailure("Twitterに接続できませんでした。");
  co_return session;
}

Task TwitterLib::EndSession(Keys session, std::string verifier) {
  const Parameters own{{"oauth_verifier", verifier}};
  const auto reply = co_await Send("/oauth/access_token", session, own, {});
  Parameters values = reply ? OAuth::ReadForm(*reply) : Parameters();
  if (!values["oauth_token"].empty()) {
    const bool is_sure = co_await AskToLink("Twitterとの連携", values["screen_name"]);
    if (!is_sure) co_return;
  }
  Init(values["oauth_token"], values["oauth_token_secret"]);
  _userId = values["user_id"];
  _userName = values["screen_name"];
  if (!IsAuthed()) co_await TellFailure("Twitterに接続できませんでした。");
}

TaskOf<bool> TwitterLib::Post(std::string text, std::string file_path) {
  Parameters status{{"status", text}};
  if (!file_path.empty()) {
    const auto media_id = co_await Upload(file_path, _keys);
    if (!media_id) co_return false;
    status["media_ids"] = *media_id;
  }
  const auto reply = co_await Send("/statuses/update", _keys, {}, status);
  if (!reply) VekDbg::Log("TwitterLib PostMsg response = null ");
  co_return reply.has_value();
}

// ---- Together with the game server ------------------------------------------------------------

Task TwitterAuthenticationCoroutinue() {
  if (TwitterLib::IsAuthed()) co_return;
  const LocalUserData& user = UserData::Instance()._user_data;
  TwitterLib::Init(user.TwitterAccessToken, user.TwitterAccessTokenSecret);
  if (TwitterLib::IsAuthed()) co_return;
  co_await TwitterLib::StartAuthentication();
  if (!TwitterLib::IsAuthed()) co_return;

  WebApi_UserTwitterRegister::Request body;
  body.twitter_token = TwitterLib::GetAccessToken();
  body.twitter_token_secret = TwitterLib::GetAccessTokenSecret();
  body.twitter_user_id = TwitterLib::GetUserId();
  const std::string unique_str = user.unique_str;
  const auto reply = co_await SendMessage<WebApi_UserTwitterRegister>(body);
  if (reply.is_success) {
    SaveTokens(unique_str);
  } else {
    TwitterLib::Logout();
    co_await TellFailure(reply.error_msg);
  }
}

Task UnauthTwitterCoroutine() {
  if (!TwitterLib::IsAuthed()) co_return;
  const bool is_sure = co_await TwitterUnauthDialog::Ask();
  if (!is_sure) co_return;
  const std::string unique_str = UserData::Instance()._user_data.unique_str;
  const auto reply = co_await SendMessage<WebApi_UserTwitterUnauthcs>({});
  if (reply.is_success) {
    TwitterLib::Logout();
    SaveTokens(unique_str);
  } else {
    co_await TellFailure(reply.error_msg);
  }
}

}  // namespace tovrik::SNSUtil

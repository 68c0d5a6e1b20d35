/*
 * Carries an API call from the request to the caller's actions and dialogs. RunCall drives it:
 * Send logs in where needed and posts over one of two transports, which repeat a failed post by
 * themselves and finish in End. Decode reads a reply and applies its session values, and OnResult
 * runs the caller's actions and may open a dialog, while WaitForResult watches for a silent
 * server. The retry button sets _isRetry, which sends RunCall round again. _posted names the
 * exchange that counts; a callback for a different one returns at once.
 */
#include "src/net/VekHttp.h"

#include "platform/Desktop.h"
#include "platform/DeviceInfo.h"
#include "shared/Accounts.h"
#include "shared/Secrets.h"
#include "src/core/AppRoot.h"
#include "src/core/AppSettingData.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/Storage.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilText.h"
#include "src/net/AccountParams.h"
#include "src/net/AuthInfo.h"
#include "src/net/GZipEntity.h"
#include "src/net/IDataMgr.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/net/OpenPayment.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/WebApi_User.h"
#include "src/net/WebApi_UserContent.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/NewsApi.h"
#include "src/net/apimgr/UserApi.h"

#include <openssl/sha.h>

#include <algorithm>
#include <charconv>

namespace tovrik {

using IndividualNotice::IndividualNoticeUtil;

namespace {

bool IsGoodStatus(int status) {
  return status >= 200 && status <= 299;
}

// The digits must fill the text: "12x" or a number beyond 64 bits throws, which Decode turns into
// a failed result. Callers skip empty texts, which would throw too.
int64_t ParseSeconds(const std::string& text) {
  int64_t seconds = 0;
  const char* const end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, seconds);
  if (error != std::errc() || stop != end) throw std::invalid_argument("the server's time is no number");
  return seconds;
}

std::string TimeZoneText() {
  // hh_mm_ss keeps the sign apart from its parts, so the minus is written once in front: three and
  // a half hours behind gives the parts 3, 30 and 0.
  const std::chrono::hh_mm_ss offset(TimeUtil::GetTimeZoneInfo());
  return (offset.is_negative() ? "-" : "") + Util::Digits(offset.hours().count(), 2) + ":" +
         Util::Digits(offset.minutes().count(), 2) + ":" + Util::Digits(offset.seconds().count(), 2);
}

VekHttp::BaseRequest CreateHeader(int counter, const std::vector<int>& notice_ids) {
  const AuthInfo& auth = AuthInfo::Instance();
  const LocalUserData& user = UserData::Instance()._user_data;
  VekHttp::BaseRequest header;
  header.user_id = user.user_id;
  // Before registration the server has no user id to look up, so the device sends the string
  // itself; afterwards its salted hash goes out.
  header.unique_str = user.user_id <= 0 ? user.unique_str : VekHttp::encSha256Base64(user.unique_str);
  header.token = auth._token;
  header.counter = counter;
  header.ver = auth._ver;
  header.data_ver = auth._data_ver;
  header.rom_ver = AppRoot::GetVerStr();
  header.timezone = TimeZoneText();
  header.language_code = AppSettingData::Instance().GetLanguaueCode();
  header.os = platform::DeviceInfo::OsName();
  header.device_unique_id = platform::DeviceInfo::UniqueId();
  header.platform = AppRoot::GetPlatformNo();
  // The field is filled in only when notices have been dismissed since they were last reported.
  if (!notice_ids.empty())
    header.backsize_data_json = Util::JsonSerialize(
        {{"individual_notice_type_id_list", boost::json::array(notice_ids.begin(), notice_ids.end())}});
  return header;
}

// The array of header and body; the body travels as a text.
std::string CreateBody(const VekHttp::BaseRequest& header, const std::string& request) {
  JsonWriter out(JsonStyle::Compact);
  out.BeginArray();
  WriteValue(out, header);
  // Written as a text, the request is escaped once more: {"a":1} becomes "{\"a\":1}", and the
  // receiver has to parse twice.
  out.Text(request);
  out.EndArray();
  return out.Result();
}

ErrorDialog::Label Text(const std::string& key) {
  return GetTextData(key);
}

// Of all calls.
std::vector<std::weak_ptr<ErrorDialog>> open_dialogs;

// Calls may have failed together, as when a day ends: one answer is enough for all. Other dialogs are left
// for the title to close: while their page is there, it would take that for an answer.
void CloseDialogs() {
  // The list is emptied before the first dialog closes, so whatever a Close sets off doesn't meet
  // it half done. Dialogs that are gone already fail to lock and are skipped.
  for (const auto& dialog : std::exchange(open_dialogs, {}))
    if (const auto open = dialog.lock()) open->Close();
}

void LoadTitle() {
  CloseDialogs();
  AppRoot::Get().LoadScene("Title");
}

// For another account than the device's.
void LoadTitleForOther() {
  CloseDialogs();
  AppRoot::Get().LoadScene("Title", ParamsStr::Write(AccountParams{AccountChoice::OTHER}));
}

// These codes have a dialog of their own, whatever the call asked for. For the others the second
// argument comes back; OnResult passes NONE there to learn whether a code is one of these.
VekHttp::HttpErrorDialogType DialogOf(VekHttp::ResponseCode code, VekHttp::HttpErrorDialogType otherwise) {
  using Code = VekHttp::ResponseCode;
  using Type = VekHttp::HttpErrorDialogType;
  switch (code) {
    case Code::ERROR_USER:
      return Type::INVALID_USER;
    case Code::ERROR_VER:
      return Type::DEF_VER;
    case Code::ERROR_MAINTE:
      return Type::MAINTE;
    case Code::ERROR_DATE:
      return Type::DATE_CHANGE;
    case Code::ERROR_DELETE_USER:
      return Type::DELETE_USER;
    case Code::ERROR_DATA_VER:
      return Type::DEF_DATA_VER;
    case Code::ERROR_ROM_VER:
      return Type::DEF_ROM_VER;
    case Code::ERROR_BAN_USER:
      return Type::BAN_USER;
    default:
      return otherwise;
  }
}

std::string NameOf(VekHttp::ResponseCode code) {
  // The code is a plain number from the server, cast without a check, so it may be none of the
  // enum's. Then the number itself is logged.
  const char* const name = boost::describe::enum_to_string(code, nullptr);
  return name != nullptr ? name : std::to_string(static_cast<int>(code));
}

}  // namespace

int VekHttp::_send_counter = 0;

void VekHttp::BaseResponse::Setup() {
  // The text's shape depends on the code, so it is parsed only for the two codes that bring one.
  // Otherwise rom_ver and mainte aren't filled in, and the dialogs have to cope without them.
  if (sys_info_json_str.empty()) return;
  if (code == static_cast<int>(ResponseCode::ERROR_ROM_VER))
    rom_ver = FromJson<ResponseSysInfo_RomVer>(sys_info_json_str);
  if (code == static_cast<int>(ResponseCode::ERROR_MAINTE))
    mainte = FromJson<ResponseSysInfo_Mainte>(sys_info_json_str);
}

// Success here means that a reply came and could be read. Its response_code may still be an error,
// which OnResult looks at next.
VekHttp::Result VekHttp::Result::Suceeded(std::shared_ptr<BaseResponse> response) {
  Result result;
  result.isSucceeded = true;
  result.response_code = static_cast<ResponseCode>(response->code);
  result.message = response->message;
  // Moved last, because the lines above still read from it.
  result.res_common = std::move(response);
  return result;
}

// Calls to these end points go out without a login; Send compares the whole name. The list is
// built at the first use and shared from then on.
const std::array<std::string, 7>& VekHttp::GetUserDataSkipEndPointList() {
  static const std::array<std::string, 7> end_points{"app/setting",
                                                     UserData::GetEndPoint(),
                                                     ApiNewsListMgr().GetEndPoint(),
                                                     ApiNewsContentMgr().GetEndPoint(),
                                                     ApiUserDeleteCancelMgr().GetEndPoint(),
                                                     WebApi_InheritInput::END_POINT,
                                                     WebApi_OridInherit::END_POINT};
  return end_points;
}

// The user id is part of what is hashed, so it must be set in UserData before this is called, and
// a new id gives a new result. The raw 32 bytes are encoded, not their hex digits, which makes 44
// characters.
std::string VekHttp::encSha256Base64(const std::string& text) {
  const std::string salted =
      text + TOVRIK_TOKEN_SALT + std::to_string(UserData::Instance()._user_data.user_id);
  std::string digest(SHA256_DIGEST_LENGTH, '\0');
  SHA256(reinterpret_cast<const unsigned char*>(salted.data()), salted.size(),
         reinterpret_cast<unsigned char*>(digest.data()));
  return Util::ToBase64(digest);
}

std::string VekHttp::decodeResponse(const std::string& text) {
  // The order undoes the sender's: Base64 is the outer layer, and gzip lies beneath it.
  return GZipEntity::Instance().decompressGZip(Util::FromBase64(text));
}

// ---- The call -------------------------------------------------------------------------------

VekHttp::VekHttp() : _error_dialog(ErrorDialog::Create()) {}

void VekHttp::RequestHttpCoroutine(std::string end_point, std::string request, SuccessAction success_action,
                                   Action retry_action, Action failed_action,
                                   LoadingPanelMode loading_panel_mode, HttpErrorDialogType error_dialog_type,
                                   Action leave_action) {
  // For callers that don't wait: the task runs by itself, and the actions are the way to hear of
  // its end.
  CoroutineHandler::StartStaticCoroutine(RequestHttp(
      std::move(end_point), std::move(request), std::move(success_action), std::move(retry_action),
      std::move(failed_action), loading_panel_mode, error_dialog_type, std::move(leave_action)));
}

Task VekHttp::RequestHttp(std::string end_point, std::string request, SuccessAction success_action,
                          Action retry_action, Action failed_action, LoadingPanelMode loading_panel_mode,
                          HttpErrorDialogType error_dialog_type, Action leave_action) {
  // The object has to be owned by a shared_ptr, since its callbacks use shared_from_this and
  // weak_from_this. They may also come long after the caller has gone.
  const auto http = std::make_shared<VekHttp>();
  // Everything moves into _call, so a retry can send the same request and run the same actions
  // again.
  http->_call = {std::move(end_point),    std::move(request),       std::move(success_action),
                 std::move(retry_action), std::move(failed_action), std::move(leave_action),
                 loading_panel_mode,      error_dialog_type};
  return RunCall(http);
}

Task VekHttp::RunCall(std::shared_ptr<VekHttp> http) {
  // Counted once for a call and not for each attempt: a retry carries the number of the first try.
  // OpenPayment knows the call by it too, until OnResult ends it there.
  http->_counter = ++_send_counter;
  OpenPayment::Begin(http->_counter, http->_call.end_point);
  while (http->_isRetry) {
    // Cleared in each round, so the loop ends unless the retry button sets it again.
    http->_isRetry = false;
    http->_isConnectionEnd = false;
    http->ShowPanel();
    auto sending = http->Send(http->_call.end_point, http->_call.request,
                              [http](const Result& result) { http->OnResult(result); });
    // Nothing was posted, so OnResult won't run. What it would have done, hiding the panel and
    // running failed_action, has to happen here.
    if (!co_await std::move(sending)) {  // the login has shown why
      http->HidePanel();
      Run(http->_call.failed_action);
      co_return;
    }
    co_await WaitForResult(http);
    // The loop may only look at _isRetry once the user has answered, because the retry button is
    // what sets it.
    co_await Until{[&http] { return !http->_error_dialog->IsShowDialog(); }};
  }
}

// A server that says nothing is asked again for minutes. Nobody has to look at the loading panel for so long.
Task VekHttp::WaitForResult(std::shared_ptr<VekHttp> http) {
  for (;;) {
    co_await Until{[&http] {
      // Silence matters only while the user is held up by a loading panel or a fade. A call in the
      // background goes on waiting without a question.
      const bool is_kept_waiting = AppRoot::Get().IsLoading() || AppRoot::Get().IsFade(-1);
      return http->_isConnectionEnd || (is_kept_waiting && http->IsSilent());
    }};
    if (http->_isConnectionEnd) co_return;
    // A call that shows no dialogs can't ask its user either, so it ends here.
    if (http->_call.error_dialog_type == HttpErrorDialogType::NONE) co_return http->GiveUp();
    http->ShowDelayDialog();
    const ErrorDialog::Status answer = co_await http->_error_dialog->WaitAnswer();
    // A result that comes while the question is open closes the dialog through OnResult, which
    // ends the wait as well. The flag tells this from a real answer and has to be looked at first.
    if (http->_isConnectionEnd) co_return;  // that has closed it
    if (answer == ErrorDialog::Status::CLICK_BUTTON1) co_return http->GiveUp();
    // The user chose to wait: the clock starts anew, and the question returns after another spell
    // of silence.
    http->_last_sign = std::chrono::steady_clock::now();
  }
}

// Each call also notes progress, so it has to be asked repeatedly to be right. A byte count that
// differs from the last one counts as a sign of life, even a lower one: after 100, 100, 150, the
// clock restarts at 150 and not at the second 100.
bool VekHttp::IsSilent() {
  const Request posted = _posted.lock();
  const int64_t bytes = posted ? posted->GetBytes() : 0;
  const auto now = std::chrono::steady_clock::now();
  if (bytes != std::exchange(_posted_bytes, bytes)) _last_sign = now;
  return now - _last_sign > _patience;
}

// Its user has gone on: it fails without a word.
void VekHttp::GiveUp() {
  const Request posted = _posted.lock();
  if (!posted) return;
  // Cleared before the abort: a callback that the abort sets off finds no match and returns, so
  // the call doesn't end twice. The local pointer keeps the request alive for End.
  _posted.reset();
  posted->Abort();
  // The request may be running on the platform's transport instead, which is stopped separately.
  avoid();
  // OnFailure will still run failed_action, but ShowErrorDialog returns at once for NONE.
  _call.error_dialog_type = HttpErrorDialogType::NONE;
  Result result;
  result.error = "given up";
  result.is_unreachable = true;
  End(posted, result);
}

void VekHttp::ShowPanel() const {
  if (_call.loading_panel_mode == LoadingPanelMode::MODE_DARK) AppRoot::Get().ShowDarkLoadingPanel();
  if (_call.loading_panel_mode == LoadingPanelMode::MODE_LIGHT) AppRoot::Get().ShowLightLoadingPanel();
}

// Reads the same mode as ShowPanel, so the panel hidden is the kind that was shown.
void VekHttp::HidePanel() const {
  if (_call.loading_panel_mode == LoadingPanelMode::MODE_DARK) AppRoot::Get().HideDarkLoadingPanel();
  if (_call.loading_panel_mode == LoadingPanelMode::MODE_LIGHT) AppRoot::Get().HideLightLoadingPanel();
}

// ---- One exchange ---------------------------------------------------------------------------

TaskOf<bool> VekHttp::Send(std::string end_point, std::string request, ResultCallback callback) {
  // The exempt calls skip the login below, which is for everything else while nobody is logged in.
  if (std::ranges::find(GetUserDataSkipEndPointList(), end_point) != GetUserDataSkipEndPointList().end()) {
    VekDbg::Log("Apiアクセス : ログイン情報免除 : " + end_point);
  } else if (!AppRoot::Get().IsLoggedIn()) {
    co_await AppRoot::Get().LoginGame_AndEndWait();
    // The login may have failed, so the state is asked once more. False means that nothing was
    // posted and that the callback will never run.
    if (!AppRoot::Get().IsLoggedIn()) co_return false;
  }

  const auto posted = std::make_shared<CurlConnectionRequestParam>();
  posted->_callback = std::move(callback);
  // Noted at the time of sending, so that Apply can tell whether the reply still belongs to the
  // device's user.
  posted->_unique_str = UserData::Instance()._user_data.unique_str;
  // Taking the notices off the shared list keeps the next call from reporting them again. End puts
  // them back when this call fails.
  if (!posted->_unique_str.empty())  // the title's calls are nobody's
    posted->_notice_ids = std::exchange(IndividualNoticeUtil::_displayedNoticeTypeIdList, {});
  posted->URL = BootSetting::ApiServerUrl() + "/" + end_point;
  posted->IsPost = true;
  // The notices must have been taken by now, as the header carries them. Automatic repeats send
  // this body unchanged, while the retry button leads back here and gets a header with the current
  // token.
  posted->SetPostData(CreateBody(CreateHeader(_counter, posted->_notice_ids), request));
  VekDbg::LogFormat("Api cnt={0} URL: {1}", {std::to_string(_counter), posted->URL});
  // Set before posting, because the callbacks compare their request with it.
  _posted = posted;
  // The clock starts here, so the time spent on a login isn't taken for a silent server.
  _last_sign = std::chrono::steady_clock::now();
  if (!BootSetting::Data().IsUseLibCurl()) {
    PostOnPlatform(posted);
    co_return true;
  }
  posted->SetRequestHeader("Expect", "");  // the body follows without asking first
  posted->SetRequestHeader("Content-Type", "application/json");
  posted->SetRequestHeader("User-Agent", AppRoot::GetUserAgent());
  // The callback is stored in the request itself, so it holds the request weakly: a strong pointer
  // would be a cycle that is never freed. The call is held strongly, to be there for the answer.
  posted->callback = [http = shared_from_this(), weak = std::weak_ptr(posted)](
                         const std::string&, bool isSuccess, int statusCode,
                         const std::optional<std::string>& data, const std::any&) {
    http->OnPerformCallback(weak.lock(), isSuccess, statusCode, data);
  };
  Post(posted);
  co_return true;
}

void VekHttp::Post(const Request& request) {
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  connection.AddRequest(request);
  connection.Start();
}

void VekHttp::OnPerformCallback(const Request& request, bool isSuccess, int statusCode,
                                const std::optional<std::string>& data) {
  // An answer to a request that was given up or replaced is dropped.
  if (request != _posted.lock()) return;
  if (isSuccess && IsGoodStatus(statusCode)) return End(request, Decode(request, data.value_or("")));
  VekDbg::Log("Network error ");
  // The same request is posted again, so it still matches _posted. With a limit of 2 and a count
  // from 0 there are three posts in all. The log names the attempt, hence the + 1.
  if (request->_retryCount < AUTO_HTTP_RETRY_NUM) {
    ++request->_retryCount;
    VekDbg::Log("自動通信再試行 " + std::to_string(request->_retryCount + 1) + "回目");
    return Post(request);
  }
  Result result;
  result.http_status_code = statusCode;
  // Without an HTTP status no server has answered, and OnFailure then says that there is no
  // connection.
  result.is_unreachable = statusCode <= 0;
  result.error = "CurlConnection Error   code:" + std::to_string(statusCode);
  End(request, result);
}

void VekHttp::PostOnPlatform(const Request& request) {
  // Each attempt gets a new transfer, while the request, and the count of repeats in it, stays the
  // same.
  const auto easy = std::make_shared<LibCurl::Easy>();
  easy->URL = request->URL;
  easy->IsPost = true;
  easy->SetPostData(request->SendData);
  easy->SetHeaderValue("Content-Type", "application/json");
  easy->SetHeaderValue("User-Agent", AppRoot::GetUserAgent());
  // Repeats are counted in OnPlatformCallback; the transfer's own would come on top of them.
  easy->maxRetryCount = 0;
  // Here the request is captured strongly: _posted is only a weak pointer, and nothing else in
  // this path would keep it alive.
  easy->PerformCallback = [http = shared_from_this(), request](CURLcode result, const LibCurl::Easy& done) {
    http->OnPlatformCallback(request, result, done);
  };
  _platform_request = easy;
  easy->PerformAsync();
}

void VekHttp::avoid() {
  if (_platform_request) _platform_request->Abort();
}

void VekHttp::OnPlatformCallback(const Request& request, CURLcode curl_result, const LibCurl::Easy& easy) {
  // The call owns the transfer, and the transfer's callback owns the call. Letting go here breaks
  // that circle, so it comes before any return.
  _platform_request.reset();
  if (request != _posted.lock()) return;
  const int status = easy.GetResponseStatusCode();
  // A status below 400 counts as an answer on this transport, while OnPerformCallback takes 200 to
  // 299.
  if (curl_result == CURLE_OK && status < 400)
    return End(request, Decode(request, easy.GetResponseData().value_or("")));
  Result result;
  result.error =
      curl_result != CURLE_OK ? curl_easy_strerror(curl_result) : "HTTP status " + std::to_string(status);
  result.is_unreachable = status <= 0;
  VekDbg::Log("Network error:" + result.error);
  // An aborted transfer was stopped on purpose and isn't repeated, however many repeats are left.
  if (request->_retryCount == AUTO_HTTP_RETRY_NUM || curl_result == CURLE_ABORTED_BY_CALLBACK)
    return End(request, result);
  ++request->_retryCount;
  VekDbg::Log("自動通信再試行 " + std::to_string(request->_retryCount) + "回目");
  PostOnPlatform(request);
}

void VekHttp::End(const Request& request, const Result& result) {
  if (!result.isSucceeded) {
    // The notices weren't delivered, so they go back in front of those dismissed since. This comes
    // before the callback, which may run a failed_action that sends the next call. A readable
    // reply with an error code counts as delivered.
    std::vector<int>& waiting = IndividualNoticeUtil::_displayedNoticeTypeIdList;
    waiting.insert(waiting.begin(), request->_notice_ids.begin(), request->_notice_ids.end());
  }
  request->_callback(result);
}

VekHttp::Result VekHttp::Decode(const Request& request, const std::string& data) {
  // Whatever throws in Apply, from the Base64 to the user's data, ends as a failed result without
  // a res_common.
  try {
    Apply(request, data);
    return Result::Suceeded(_responseCommon);
  } catch (const std::exception& error) {
    VekDbg::LogError("VekHttp : onSend : [ " + std::string(error.what()) + " ]");
    Result result;
    result.error = "decode_error";
    return result;
  }
}

// What was applied before a failure stays.
void VekHttp::Apply(const Request& request, const std::string& data) {
  // The reply is nested: the decoded text is a BaseResponse, whose value is a JSON text again,
  // whose res is what the caller gets from Response().
  _responseCommon = std::make_shared<BaseResponse>(FromJson<BaseResponse>(decodeResponse(data)));
  _responseCommon->Setup();
  _resJson = _responseCommon->value;
  const ResponseJson value = FromJson<ResponseJson>(_resJson);
  AuthInfo& auth = AuthInfo::Instance();
  // An empty field means no change, so the value of an earlier reply stays in force.
  if (!value.token.empty()) auth._token = value.token;
  if (!value.ver.empty()) auth._ver = value.ver;
  if (!value.data_ver.empty()) auth._data_ver = value.data_ver;
  if (!value.ut.empty()) TimeUtil::SetServerUnixTime(ParseSeconds(value.ut));
  if (!value.time_offset.empty()) TimeUtil::SetTimeOffset(ParseSeconds(value.time_offset));
  if (!value.ccv.empty()) auth._ccv = value.ccv;
  if (_responseCommon->i_data_str.empty()) return;
  // A slow reply may come after an account transfer: what it tells is of the user before.
  const std::string& user = UserData::Instance()._user_data.unique_str;
  // Sent as one user and answered after a transfer to another, the data is dropped. While the
  // device has no user there is nobody to confuse it with, and it is taken.
  if (!user.empty() && user != request->_unique_str) return;
  VekDbg::Log("idata_response");
  UserData::Instance().IDataMgr().UpdateIData(_responseCommon->i_data_str);
}

std::string VekHttp::Response() const {
  // Throws when the text can't be read. RunSuccessAction calls it inside its try for that reason.
  return FromJson<ResponseJson>(_resJson).res;
}

// ---- What comes of it -----------------------------------------------------------------------

void VekHttp::OnResult(const Result& result) {
  HidePanel();
  _error_dialog->Close();  // it said that this takes long
  _is_server_silent = result.is_unreachable;
  VekDbg::LogFormat("code {0} message={1}", {NameOf(result.response_code), result.message});
  if (!result.isSucceeded) {
    OnFailure(result);
  } else if (result.response_code == ResponseCode::SUCCESS) {
    // An action that throws turns the call into a failure: failed_action runs as well, and the
    // payment isn't ended, because that waits for an action that went through.
    if (RunSuccessAction())
      OpenPayment::End(_counter);
    else
      OnFailure(result);
  } else {
    const HttpErrorDialogType type = DialogOf(result.response_code, HttpErrorDialogType::NONE);
    // Such a code is shown even for a call that asked for no dialogs: maintenance appears with
    // error_dialog_type NONE too.
    const bool has_own_dialog = type != HttpErrorDialogType::NONE;
    VekDbg::Log("RequestHttpCoroutine Error " + (has_own_dialog ? NameOf(result.response_code) : "DEFAULT"));
    Run(_call.failed_action);
    if (has_own_dialog)
      ShowErrorDialog(type, "", nullptr);
    else
      ShowErrorDialog(_call.error_dialog_type, result.res_common->vek_error_code, nullptr);
  }
  // Set last, with any dialog open already: RunCall goes on from here and waits for the dialog
  // that it finds.
  _isConnectionEnd = true;
}

bool VekHttp::RunSuccessAction() const {
  try {
    // A call without a success_action counts as succeeded, and its reply isn't unpacked.
    if (_call.success_action) _call.success_action(Response());
    return true;
  } catch (const std::exception& error) {
    VekDbg::LogError("ERROR end_point:" + _call.end_point + "\n" + error.what() + "\n\n");
    return false;
  }
}

// Reached when no reply came, when it couldn't be read, or when the success_action threw. In the
// last case the reply is there and may hold a code of its own, which is shown with the standard
// text.
void VekHttp::OnFailure(const Result& result) {
  VekDbg::Log("RequestHttpCoroutine Error [ -9999 ]");
  Run(_call.failed_action);
  const auto& reply = result.res_common;
  if (reply && !reply->vek_error_code.empty())
    return ShowErrorDialog(_call.error_dialog_type, reply->vek_error_code, nullptr);
  const bool is_no_answer = !reply && result.http_status_code >= 200 && result.http_status_code <= 399;
  constexpr int INSUFFICIENT_STORAGE = 507;
  const bool is_server_full = result.http_status_code == INSUFFICIENT_STORAGE;
  ErrorDialog::Label text = Text(result.is_unreachable ? "サーバーに接続できません。"
                                 : is_no_answer        ? "サーバーの応答がありませんでした"
                                 : is_server_full ? "サーバーの空き容量が不足しています。"
                                                  : "エラーが発生しました");
  ShowErrorDialog(_call.error_dialog_type, "", WithComfort(text));
}

namespace {

// Works lie on the device before they are sent, and the next start sends them or lets the user go on.
const char* ComfortFor(const std::string& end_point, size_t size) {
  // Whatever is said of a room, its copy may just have found no place.
  if (end_point == WebApi_GallerySave::END_POINT && !Storage::HasRoomFor(static_cast<int64_t>(size)))
    return nullptr;
  // These calls save a work, and get the sentence that it is still on the device. For the rest
  // OpenPayment decides, and null means that nothing is added.
  for (const char* saving :
       {WebApi_ZRDioramaSave::END_POINT, WebApi_ZRPoseSave::END_POINT, WebApi_GallerySave::END_POINT})
    if (end_point == saving) return "作品はこの端末に残っています。";
  return OpenPayment::Comfort(end_point);
}

}  // namespace

ErrorDialog::Label VekHttp::WithComfort(ErrorDialog::Label text) const {
  const char* const comfort = ComfortFor(_call.end_point, _call.request.size());
  if (comfort == nullptr) return text;
  // Appended in place, the sentence would turn up in later dialogs and be added again each time.
  text = text->Clone();  // the text is the table's own
  text->text += "\n\n" + Text(comfort)->text;
  return text;
}

void VekHttp::ShowDelayDialog() {
  open_dialogs.push_back(_error_dialog);
  // This borrows the call's one dialog, so OnResult has to close it before an error can be shown.
  // The second button has no action: WaitForResult reads the answer itself and goes on waiting.
  _error_dialog->SetWindowText(WithComfort(Text("サーバーの応答に時間がかかっています。")))
      .SetButton1(Text("タイトル"), LoadTitle)
      .SetButton2(Text("待つ"), {})
      .RecommendButton2()
      .Show(ErrorDialog::DialogType::TYPE_BUTTON_TWO, ErrorDialog::FadeType::TYPE_LIGHT);
}

void VekHttp::ShowErrorDialog(HttpErrorDialogType type, const std::string& code, ErrorDialog::Label text) {
  using Type = HttpErrorDialogType;
  // After MAX_RETRY_NUM dialogs with a retry button, the title is the one way left. With a limit
  // of 3 and a count from 0, the fourth dialog has no retry.
  if (type == Type::TOP_RETRY && show_error_dialog_num >= MAX_RETRY_NUM) type = Type::TOP;
  if (type == Type::NONE) return;
  // Dialogs of finished calls are swept out, so the list doesn't grow as long as the app runs.
  std::erase_if(open_dialogs, [](const auto& dialog) { return dialog.expired(); });
  open_dialogs.push_back(_error_dialog);
  if (type == Type::MAINTE) return ShowMaintenanceDialog();

  ErrorDialog& dialog = *_error_dialog;
  // A text handed in goes before the standard one of the type. The cases that call SetWindowText
  // directly don't use it.
  const auto set_text = [&](const char* key) { dialog.SetWindowText(text ? text : Text(key)); };
  auto buttons = ErrorDialog::DialogType::TYPE_BUTTON_ONE;
  // The usual first button; the cases below replace it where it should do something else.
  dialog.SetButton1(Text("タイトル"), LoadTitle);
  switch (type) {
    case Type::TOP_RETRY:
      ++show_error_dialog_num;
      buttons = ErrorDialog::DialogType::TYPE_BUTTON_TWO;
      dialog
          .SetButton2(Text("リトライ"),
                      [weak = weak_from_this()] {
                        // The call owns the dialog, so the button holds the call weakly. A strong
                        // pointer would keep both alive forever.
                        if (const auto http = weak.lock()) http->ButtonActionRetry();
                      })
          .RecommendButton2();
      // A retry differs from TOP by its second button alone and shares the text and the code
      // below.
      [[fallthrough]];
    case Type::TOP:
      set_text("通信エラーが発生しました。");
      dialog.SetVekErrorCode(code);
      break;
    case Type::INVALID_USER: {
      const std::string& reason = _responseCommon->vek_error_code;
      const bool has_moved = reason == ACCOUNT_HAS_MOVED;
      // Just these two reasons offer a new start. For any other the account may still be good, so
      // the title is all there is.
      if (!has_moved && reason != ACCOUNT_IS_MISSING) {
        set_text("ユーザーの認証に失敗しました");
        break;
      }
      buttons = ErrorDialog::DialogType::TYPE_BUTTON_TWO;
      dialog.SetWindowText(Text(has_moved ? "このアカウントは、ほかの端末へ引き継がれました。"
                                          : "サーバーにこのアカウントがありません。"));
      // When the server doesn't know the account, the file stays in place; it is set aside only
      // after a move to another device.
      dialog.SetButton2(Text("新しくはじめる"), [has_moved] {
        if (has_moved) UserData::SetUserFileAside();  // nobody can log in with it
        LoadTitleForOther();
      });
      break;
    }
    case Type::DEF_VER:
      set_text("新しい更新があるため、タイトルへ戻ります。");
      break;
    case Type::DATE_CHANGE:
      dialog.SetWindowText(WithComfort(Text("日付が変わった為タイトルに戻ります")));
      break;
    case Type::DELETE_USER:
      buttons = ErrorDialog::DialogType::TYPE_BUTTON_TWO;
      dialog.SetWindowText(
          Text("このアカウントは削除予定です。\n一定期間後、完全に削除されます。\n\nアカウントを復帰させます"
               "か？"));
      // The steps depend on their order: close the other dialogs, restart the queue, then send the
      // cancellation. That goes out without a login, being in the skip list, and the title loads
      // after it.
      dialog.SetButton1(Text("復帰させる"), [] {
        CloseDialogs();
        // Whatever waits in the queue would be refused like this call, and come first.
        VekWebApi::Instance().ReStart();
        ApiManager::Instance().SendApi<ApiUserDeleteCancelMgr>(LoadTitle);
      });
      dialog.SetButton2(Text("キャンセル"), LoadTitleForOther);
      break;
    case Type::DEF_DATA_VER:
      dialog.SetWindowText(Text("新しい更新があるため、タイトルへ戻ります。"));
      break;
    case Type::DEF_ROM_VER:
      dialog.SetWindowText(Text("rom_ver_update_text"));
      // The page is copied into the button, so it doesn't depend on the reply still being there at
      // the click. Without one the app just quits.
      dialog.SetButton1(Text("rom_ver_update_button_text"), [page = _responseCommon->rom_ver] {
        if (page) platform::Desktop::OpenWebPage(page->url);
        Engine::Quit();
      });
      break;
    case Type::BAN_USER:
      dialog.SetWindowText(Text("あなたはBANされました"));
      break;
    default:
      dialog.SetWindowText(Text("通信エラーが発生しました。"));
      break;
  }
  dialog.Show(buttons, ErrorDialog::FadeType::TYPE_LIGHT);
}

// Fills three places of the dialog from what the server sent. Without an override the standard
// text goes on top; an override alone stands in free; one with a time is split between top and
// middle.
void VekHttp::ShowMaintenanceDialog() {
  const auto& info = _responseCommon->mainte;
  std::string top;
  std::string middle;
  std::string free;
  if (!info) {
    // The key holds backslashes.
    top = Text("只今メンテナンス中です。\\n申し訳ございませんが\\n暫く経ってから再起動してください。")->text;
  } else if (info->override_str.empty()) {
    top = Text("只今メンテナンス中です。")->text;
  } else if (info->override_time_str.empty()) {
    free = info->override_str;
  } else {
    top = info->override_str;
    middle = info->override_time_str;
  }
  // The line about an unknown end appears only when neither a time nor a free text was given. An
  // override "A" without a time therefore stands alone.
  if (free.empty() && middle.empty()) middle = Text("終了時刻未定")->text;
  if (_call.end_point == WebApi_ApiInAppPurchase::END_POINT)  // the store has the money already
    (free.empty() ? middle : free) += "\n\n" + Text(OpenPayment::Comfort(_call.end_point))->text;

  // Without details the whole service is taken to be down, and the way leads to the title. In a
  // partial maintenance the user can go home, after leave_action has run.
  const bool is_all = !info || info->mainte_type == MaintenanceType::ALL;
  const Action go_home = [leave = _call.leave_action] {
    Run(leave);
    AppRoot::Get().LoadScene("Home");
  };
  _error_dialog->ShowMaintenance(top, middle, free, Text(is_all ? "タイトルへ戻る" : "ホームへ戻る"),
                                 is_all ? Action(LoadTitle) : go_home, ErrorDialog::FadeType::TYPE_LIGHT);
}

void VekHttp::ButtonActionRetry() {
  // The caller's action runs first, then the flag makes RunCall send the stored request again once
  // the dialog has gone.
  Run(_call.retry_action);
  _isRetry = true;
}

}  // namespace tovrik

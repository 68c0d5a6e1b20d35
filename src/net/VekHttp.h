// The game-server client.
#pragma once

#include "shared/ResponseCode.h"
#include "src/core/Basics.h"
#include "src/net/curl/CurlConnection.h"
#include "src/ui/ErrorDialog.h"

#include <boost/describe.hpp>

#include <array>
#include <chrono>
#include <optional>
#include <vector>

namespace tovrik {

// One call: shows a loading panel, logs in when that is due, sends, and tells by its actions how it went. The
// server's refusals and failures show their dialogs, from which the user may send again.
class VekHttp : public std::enable_shared_from_this<VekHttp> {
 public:
  using ResponseCode = tovrik::ResponseCode::Code;
  enum class HttpErrorDialogType {
    NONE = 0,
    TOP = 1,
    TOP_RETRY = 2,
    INVALID_USER = 3,
    DEF_VER = 4,
    MAINTE = 5,
    DATE_CHANGE = 6,
    DELETE_USER = 7,
    DEF_DATA_VER = 8,
    DEF_ROM_VER = 9,
    BAN_USER = 10,
  };
  enum class LoadingPanelMode { MODE_NONE = 0, MODE_LIGHT = 1, MODE_DARK = 2 };
  enum class MaintenanceType { ALL = 1, SHOP = 2, LOTRA = 3, EXCHANGE = 4 };
  BOOST_DESCRIBE_NESTED_ENUM(MaintenanceType, ALL, SHOP, LOTRA, EXCHANGE)

  // The first half of every request; the second is its body.
  struct BaseRequest {
    int user_id = -1;
    std::string unique_str;
    std::string token;
    int counter = 0;
    std::string ver;
    std::string data_ver;
    std::string rom_ver;
    std::string timezone;
    std::string language_code;
    std::string os;
    std::string device_unique_id;
    int platform = 0;
    int is_gzip = 1;
    std::optional<std::string> backsize_data_json;
    BOOST_DESCRIBE_CLASS(BaseRequest, (),
                         (user_id, unique_str, token, counter, ver, data_ver, rom_ver, timezone,
                          language_code, os, device_unique_id, platform, is_gzip, backsize_data_json),
                         (), ())
  };

  // Comes with ERROR_MAINTE.
  struct ResponseSysInfo_Mainte {
    MaintenanceType mainte_type{};
    std::string override_str;
    std::string override_time_str;
    BOOST_DESCRIBE_CLASS(ResponseSysInfo_Mainte, (), (mainte_type, override_str, override_time_str), (), ())
  };
  // Comes with ERROR_ROM_VER: the app's page in the store.
  struct ResponseSysInfo_RomVer {
    std::string url;
    BOOST_DESCRIBE_CLASS(ResponseSysInfo_RomVer, (), (url), (), ())
  };

  struct BaseResponse {
    int code = 0;
    std::string sys_info_json_str;
    std::string message;
    std::string value;       // a ResponseJson, as text
    std::string i_data_str;  // the pushed user state
    std::string vek_error_code;
    BOOST_DESCRIBE_CLASS(BaseResponse, (),
                         (code, sys_info_json_str, message, value, i_data_str, vek_error_code), (), ())

    // Reads the system information that belongs to the code.
    void Setup();
    std::optional<ResponseSysInfo_Mainte> mainte;
    std::optional<ResponseSysInfo_RomVer> rom_ver;
  };
  struct ResponseJson {
    std::string token;
    std::string ver;
    std::string data_ver;
    std::string res;  // the endpoint's own reply
    std::string ut;
    std::string time_offset;
    std::string ccv;
    BOOST_DESCRIBE_CLASS(ResponseJson, (), (token, ver, data_ver, res, ut, time_offset, ccv), (), ())
  };

  // How one exchange went. A reply that refuses is a success here.
  struct Result {
    bool isSucceeded = false;
    std::string error;
    ResponseCode response_code{};
    std::string message;
    int http_status_code = 0;
    bool is_unreachable = false;  // no server has said anything
    std::shared_ptr<BaseResponse> res_common;
    static Result Suceeded(std::shared_ptr<BaseResponse> response);
  };
  using ResultCallback = std::function<void(const Result&)>;
  using SuccessAction = std::function<void(const std::string& response)>;

  static constexpr int MAX_RETRY_NUM = 5;
  static constexpr int AUTO_HTTP_RETRY_NUM = 3;

  // Any action may be none. `success_action` gets the endpoint's reply; `failed_action` runs for every other
  // outcome, before its dialog shows; `leave_action` when the user goes on elsewhere without this call.
  static void RequestHttpCoroutine(std::string end_point, std::string request, SuccessAction success_action,
                                   Action retry_action, Action failed_action,
                                   LoadingPanelMode loading_panel_mode, HttpErrorDialogType error_dialog_type,
                                   Action leave_action = {});
  static Task RequestHttp(std::string end_point, std::string request, SuccessAction success_action,
                          Action retry_action, Action failed_action, LoadingPanelMode loading_panel_mode,
                          HttpErrorDialogType error_dialog_type, Action leave_action = {});

  // Sent without a login.
  static const std::array<std::string, 7>& GetUserDataSkipEndPointList();
  static std::string encSha256Base64(const std::string& text);
  static std::string decodeResponse(const std::string& text);

  VekHttp();

  // One exchange, with a login before it where one is due. False when nothing was sent, because the login
  // failed; otherwise the callback gets the result.
  TaskOf<bool> Send(std::string end_point, std::string request, ResultCallback callback);

  // Gives up the request of a run on local data: it fails, and isn't sent again.
  void avoid();

  // How long nothing may come or go before whoever is kept waiting can leave.
  inline static std::chrono::seconds _patience{25};
  // Whether no server has said anything to the last call that ended. What can wait needn't be tried then.
  inline static bool _is_server_silent = false;

 private:
  // The caller's part of a call.
  struct Call {
    std::string end_point;
    std::string request;
    SuccessAction success_action;
    Action retry_action;
    Action failed_action;
    Action leave_action;
    LoadingPanelMode loading_panel_mode{};
    HttpErrorDialogType error_dialog_type{};
  };
  // What is posted, and again until a reply has come.
  struct CurlConnectionRequestParam : LibCurl::CurlConnection::WebRequest {
    int _retryCount = 0;
    ResultCallback _callback;
    std::vector<int> _notice_ids;  // travel with it; they wait for the next request if this one fails
    std::string _unique_str;       // whoever sent it
  };
  using Request = std::shared_ptr<CurlConnectionRequestParam>;

  static Task RunCall(std::shared_ptr<VekHttp> http);
  static Task WaitForResult(std::shared_ptr<VekHttp> http);
  bool IsSilent();
  void GiveUp();
  void Post(const Request& request);
  void OnPerformCallback(const Request& request, bool isSuccess, int statusCode,
                         const std::optional<std::string>& data);
  // The same without the app's connection, for runs on local data.
  void PostOnPlatform(const Request& request);
  void OnPlatformCallback(const Request& request, CURLcode curl_result, const LibCurl::Easy& easy);
  Result Decode(const Request& request, const std::string& data);
  void Apply(const Request& request, const std::string& data);
  static void End(const Request& request, const Result& result);
  std::string Response() const;

  void ShowPanel() const;
  void HidePanel() const;
  void OnResult(const Result& result);
  bool RunSuccessAction() const;
  void OnFailure(const Result& result);
  ErrorDialog::Label WithComfort(ErrorDialog::Label text) const;
  void ShowDelayDialog();
  void ShowErrorDialog(HttpErrorDialogType type, const std::string& code, ErrorDialog::Label text);
  void ShowMaintenanceDialog();
  void ButtonActionRetry();

  static int _send_counter;

  Call _call;
  // The call's own: by it the server knows what it has answered, also when the user sends again.
  int _counter = 0;
  std::weak_ptr<CurlConnectionRequestParam> _posted;  // under way; what comes of any other is of no interest
  int64_t _posted_bytes = 0;
  std::chrono::steady_clock::time_point _last_sign;  // when they became more
  std::shared_ptr<LibCurl::Easy> _platform_request;  // under way
  std::shared_ptr<ErrorDialog> _error_dialog;
  std::shared_ptr<BaseResponse> _responseCommon;  // the last decoded reply
  std::string _resJson;                           // its value
  bool _isRetry = true;
  bool _isConnectionEnd = false;
  int show_error_dialog_num = 1;
};

}  // namespace tovrik

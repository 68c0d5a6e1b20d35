/*
 * Asks a switch server which addresses the app should use and puts them into the boot settings.
 * Setup_Enumerator skips the request when no switch server is configured; otherwise http_req posts
 * the app's version, waits for the answer and has ReadReply decrypt and parse it. _is_server_url
 * is set once the addresses are settled, and a failed request leaves it as it was.
 */
#include "src/net/ServerUrlMgr.h"

#include "engine/core/Answer.h"
#include "shared/Secrets.h"
#include "src/core/AppRoot.h"
#include "src/core/BootSetting.h"
#include "src/core/util/TextUtil.h"
#include "src/core/util/UtilJson.h"
#include "src/net/curl/CurlConnection.h"

namespace tovrik {

namespace {

// The field names are the keys of the reply's JSON, so renaming one breaks the reading.
struct RES_DATA {
  std::string DataServerUrl;
  std::string ApiServerUrl;
  std::string HtmlServerUrl;
  BOOST_DESCRIBE_CLASS(RES_DATA, (), (DataServerUrl, ApiServerUrl, HtmlServerUrl), (), ())
};

// None for a reply that doesn't unwrap or isn't of this form.
std::shared_ptr<RES_DATA> ReadReply(const std::string& reply) {
  int result = 0;
  try {
    return Util::JsonDeserialize<RES_DATA>(TextUtil::DecryptText(reply, TOVRIK_SHARED_PASSWORD, result));
  } catch (const JsonError& error) {
    Log::Error("the switch server's reply is damaged: " + std::string(error.what()));
    return nullptr;
  }
}

}  // namespace

Task ServerUrlMgr::Setup_Enumerator() {
  if (BootSetting::SwitchServerUrl().empty())
    _is_server_url = true;
  else
    co_await http_req(BootSetting::SwitchServerUrl() + "/switch_server/get_url.php");
}

Task ServerUrlMgr::http_req(std::string url) {
  // The callback holds a copy of this and gives the result through it, which wakes the co_await
  // below.
  const Answer<std::optional<std::string>> reply;  // none after a failure
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  request->URL = url;
  request->IsPost = true;
  request->SetPostString("v=" + AppRoot::GetVerStr() + "&p=a");
  request->callback = [reply](const std::string&, bool isSuccess, int statusCode,
                              const std::optional<std::string>& data, const std::any&) {
    // Only statuses from 200 to 299 count: a 302 or 404 gives none, even with a body.
    reply.Give(isSuccess && statusCode >= 200 && statusCode <= 299 ? data : std::nullopt);
  };
  LibCurl::CurlConnection& connection = LibCurl::CurlConnection::Instance();
  connection.AddRequest(request);
  connection.Start();
  co_await reply;

  const auto addresses = *reply ? ReadReply(**reply) : nullptr;
  // The settings keep their addresses after a failed request or a damaged reply.
  if (!addresses) co_return;
  BootSettingData& settings = BootSetting::Data();
  // An empty address means no change, so a reply may move just one of the three servers.
  if (!addresses->ApiServerUrl.empty()) settings.SetApiServerUrl(addresses->ApiServerUrl);
  if (!addresses->DataServerUrl.empty()) settings.SetDataServerUrl(addresses->DataServerUrl);
  if (!addresses->HtmlServerUrl.empty()) settings.SetHtmlServerUrl(addresses->HtmlServerUrl);
  _is_server_url = true;
}

}  // namespace tovrik

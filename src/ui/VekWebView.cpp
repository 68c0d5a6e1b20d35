#include "src/ui/VekWebView.h"

#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiLayer.h"
#include "platform/WebPage.h"
#include "platform/WebView.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "src/net/curl/CurlConnection.h"

#include <curl/curl.h>

#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(VekWebView)

namespace {

std::string FormEscaped(const std::string& text) {
  char* escaped = curl_easy_escape(nullptr, text.c_str(), static_cast<int>(text.size()));
  std::string result = escaped;
  curl_free(escaped);
  return result;
}

}  // namespace

void VekWebView::Init() {
  if (!_web_view_object) {
    _web_view_object = Owner().GetOrAdd<platform::WebView>();
    _web_view_object->Loaded.Add(
        [](const std::string& url) { VekDbg::DebugReportLog(Util::Format("CallOnloaded[{0}]", url)); });
    if (const Ref<Image> mark = Get<Image>()) mark->SetEnabled(false);
  }
  platform::WebPage::SetFailureText(GetTextData("ページを表示できません。")->text);
  SetMarginsFromRect(Owner());
  _isShow = false;
}

void VekWebView::SetMarginsFromRect(const SceneObject& rect) {
  const Ref<UiLayer> layer = UiLayer::Of(rect);
  if (!_web_view_object || !layer) return;
  const std::array<Vec3, 4> corners = rect.Rect().WorldCorners();
  const Vec2 lower_left = layer->WorldToScreen(corners[0]);
  const Vec2 upper_right = layer->WorldToScreen(corners[2]);
  const Vec2 screen = Renderer::ScreenSize();
  const auto margin = [](float from, float to) {
    return std::abs(static_cast<int>(from) - static_cast<int>(to));
  };
  const std::array<int, 4> margins = {margin(lower_left.x, 0), margin(screen.y, upper_right.y),
                                      margin(screen.x, upper_right.x), margin(lower_left.y, 0)};
  if (margins == _margins) return;
  _margins = margins;
  _web_view_object->SetMargins(margins[0], margins[1], margins[2], margins[3]);
}

void VekWebView::LoadURL(const std::string& url, bool should_add_timestamp) {
  if (!_web_view_object) return;
  std::string address = url;
  if (should_add_timestamp) Util::SetTimestampToURL(address);
  _web_view_object->SetLanguage(LanguageCodes::GetCode(CurrentLanguage()));
  _web_view_object->LoadUrl(address);
}

void VekWebView::LoadHTML(const std::string& html, const std::string& base_url) {
  if (!_web_view_object) return;
  _web_view_object->SetLanguage(LanguageCodes::GetCode(CurrentLanguage()));
  _web_view_object->LoadHtml(html, base_url);
}

Task VekWebView::LoadPostURL(std::string url, std::map<std::string, std::string> fields) {
  if (fields.empty()) {
    VekDbg::LogError("VekWebView : LoadPostURL : Postパラメーターが指定されていません");
    co_return;
  }
  std::string form;
  for (const auto& [name, value] : fields)
    form += (form.empty() ? "" : "&") + FormEscaped(name) + "=" + FormEscaped(value);

  struct Reply {
    std::string error;
    std::string html;
  };
  const Answer<Reply> reply;
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  request->URL = url;
  request->IsPost = true;
  request->SetRequestHeader("Content-Type", "application/x-www-form-urlencoded");
  request->SetPostString(form);
  request->callback = [reply](const std::string&, bool is_success, int status,
                              const std::optional<std::string>& data, const std::any&) {
    const bool is_ok = status >= 200 && status <= 299;
    reply.Give({!is_success ? "ConnectionError" : !is_ok ? "ProtocolError" : "", data.value_or("")});
  };
  LibCurl::CurlConnection connection;
  connection.AddRequest(request);
  connection.Start();
  co_await reply;
  if (reply->error.empty())
    LoadHTML(reply->html, "");
  else
    VekDbg::LogErrorFormat("VekWebView : LoadPostURL : WebRequestでエラーが発生しました {0}", {reply->error});
}

void VekWebView::SetBounce(bool is_bounce) {
  if (_web_view_object) _web_view_object->SetBounce(is_bounce);
}

void VekWebView::Show() {
  if (_web_view_object) _web_view_object->SetVisibility(true);
  _isShow = true;
}

void VekWebView::Hide() {
  if (std::exchange(_isShow, false)) LoadHTML("<!DOCTYPE html><title></title>", "");
  if (_web_view_object) _web_view_object->SetVisibility(false);
}

}  // namespace tovrik

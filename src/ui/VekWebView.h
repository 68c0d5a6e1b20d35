// The place of a web page on a screen of the app.
#pragma once

#include "src/core/Common.h"

#include <array>
#include <map>

namespace platform {
class WebView;
}

namespace tovrik {

// Stands on the UI object whose rectangle the page fills.
class VekWebView : public Component {
 public:
  void Init();
  // The page follows the rectangle of a UI object.
  void SetMarginsFromRect(const SceneObject& rect);
  // With a time stamp no cache answers.
  void LoadURL(const std::string& url, bool should_add_timestamp);
  void LoadHTML(const std::string& html, const std::string& base_url);
  void Show();
  void Hide();  // the page goes too, so that the next showing doesn't begin with it
  void OnFrame() override { SetMarginsFromRect(Owner()); }  // the window may get another size

  Ref<platform::WebView> _web_view_object;

  // ---- No screen calls these ----
  // Sends the fields as a form and shows the answer.
  Task LoadPostURL(std::string url, std::map<std::string, std::string> fields);
  void SetBounce(bool is_bounce);

 private:
  std::array<int, 4> _margins{};  // left, top, right, bottom, in pixels
  bool _isShow = false;

  ENGINE_DESCRIBE(VekWebView, Component)
};

}  // namespace tovrik

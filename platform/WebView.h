// Web pages on the screen.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollView.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>

namespace engine {
class RawImage;
}

namespace platform {

class WebPage;

// Shows a page in a rectangle of the screen: text, pictures, links, and scrolling as far as the page goes. On
// the desktop it does so on its object's own UI layer, without scripts.
class WebView : public engine::Component, public engine::PointerHandler {
 public:
  WebView();
  ~WebView() override;

  // From the edges of the screen, in pixels.
  void SetMargins(int left, int top, int right, int bottom);
  void SetVisibility(bool is_visible);
  // Of the pages that are loaded from now on, where there is a choice ("de"), and of their letter forms.
  void SetLanguage(const std::string& language) { _language = language; }
  // Web addresses only.
  void LoadUrl(const std::string& url);
  // Relative addresses in it start at the base.
  void LoadHtml(const std::string& html, const std::string& base_url);
  bool IsLoading() const { return _loading != nullptr; }
  // Whether the page can be pulled beyond its ends.
  void SetBounce(bool is_bounce);

  // The page is there; told with its address. One that says what went wrong doesn't count.
  engine::Event<const std::string&> Loaded;

  bool Handles(engine::PointerEventKind kind) const override {
    return kind == engine::PointerEventKind::Click;
  }
  void OnPointer(engine::PointerEventKind kind, engine::PointerEvent& event) override;
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  struct Loading;
  struct Painted {
    engine::Vec2 pixels;
    float top;
    bool operator==(const Painted&) const = default;
  };

  void StartLoading(const std::string& url, std::function<std::unique_ptr<WebPage>(std::stop_token)> load);
  void FinishLoading();
  void Place();
  void LayOut();
  void ScrollTo(const std::string& part);
  float Top() const;  // what part of the page is above the view
  void Paint();

  engine::Ref<engine::ScrollView> _view;
  engine::Ref<engine::SceneObject> _content;  // as long as the page
  engine::Ref<engine::RawImage> _picture;
  std::unique_ptr<Loading> _loading;
  std::unique_ptr<WebPage> _page;
  std::array<int, 4> _margins{};  // left, top, right, bottom
  float _laid_out_width = 0;
  std::optional<Painted> _painted;
  std::string _language = "ja";
  bool _is_visible = false;
  bool _is_bounce = true;

  ENGINE_DESCRIBE(WebView, engine::Component)
};

}  // namespace platform

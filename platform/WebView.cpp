/*
 * Loads a page on a thread of its own and shows it as one picture, painted anew when the user
 * scrolls. A late frame takes over a finished load, places the view, lays the page out for the
 * view's width and paints the part in sight; the last two steps do nothing while what they depend
 * on stays the same. The loading thread writes only to its Loading, and the page is taken from
 * there once is_done is set, so no lock is needed. A click is turned back into a place on the
 * page, and its link either scrolls or starts the next load.
 */
#include "platform/WebView.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "platform/WebFetch.h"
#include "platform/WebPage.h"

#include <atomic>
#include <cmath>
#include <thread>

namespace platform {

using namespace engine;

ENGINE_COMPONENT(WebView)

namespace {

// Layout units in a style sheet's pixel.
constexpr float PAGE_SCALE = 2;

}  // namespace

// A page on its way, in a thread of its own. Letting go of it ends that soon.
struct WebView::Loading {
  std::string part;  // to be shown first: what the address names after "#"
  std::unique_ptr<WebPage> page;
  std::atomic<bool> is_done = false;
  // Last, so that it is destroyed first: its destructor asks for a stop and joins while the fields
  // that the thread writes still exist.
  std::jthread thread;
};

WebView::WebView() = default;
WebView::~WebView() = default;

// ---- Loading ------------------------------------------------------------------------------------

void WebView::LoadUrl(const std::string& url) {
  // A refused address leaves the page shown, and a load under way, as they are.
  if (!url.starts_with("http://") && !url.starts_with("https://")) {
    Log::Error("no web page can be shown for \"" + url + "\"");
    return;
  }
  StartLoading(url, [url, language = _language](std::stop_token stop) {
    return WebPage::Load(url, language, std::move(stop));
  });
}

void WebView::LoadHtml(const std::string& html, const std::string& base_url) {
  StartLoading("", [html, base_url, language = _language](std::stop_token stop) {
    return WebPage::FromHtml(html, base_url, language, std::move(stop));
  });
}

void WebView::StartLoading(const std::string& url,
                           std::function<std::unique_ptr<WebPage>(std::stop_token)> load) {
  // This assignment destroys a former load and waits for its thread to end; the page it was
  // fetching is dropped.
  _loading = std::make_unique<Loading>();
  if (const size_t mark = url.find('#'); mark != std::string::npos) _loading->part = url.substr(mark + 1);
  _loading->thread = std::jthread([&loading = *_loading, load = std::move(load)](std::stop_token stop) {
    Guard("loading a web page", [&] { loading.page = load(std::move(stop)); });
    // Set after the page is written, since FinishLoading reads the page without a lock. If there
    // is no page by then, the one shown so far stays.
    loading.is_done = true;
  });
}

void WebView::FinishLoading() {
  // Taken out first, so that IsLoading is false when Loaded is raised and a handler can start
  // another load.
  const std::unique_ptr<Loading> loaded = std::move(_loading);
  if (!loaded->page) return;
  _page = std::move(loaded->page);
  // Makes LayOut run even if the view is as wide as before. ScrollTo comes after it, because it
  // needs the new page's height.
  _laid_out_width = 0;
  _view->StopMovement();
  LayOut();
  ScrollTo(loaded->part);
  if (_page->IsThere()) Loaded.Raise(_page->Url());
}

// ---- Showing ------------------------------------------------------------------------------------

void WebView::SetMargins(int left, int top, int right, int bottom) {
  _margins = {left, top, right, bottom};
}

void WebView::SetVisibility(bool is_visible) {
  _is_visible = is_visible;
  if (_view) _view->Owner().SetActive(is_visible);
}

void WebView::SetBounce(bool is_bounce) {
  _is_bounce = is_bounce;
  if (_view) _view->_movement = is_bounce ? ScrollMovement::Elastic : ScrollMovement::Clamped;
}

// The view takes touches and scrolls an empty content; the picture on it shows what lies there.
void WebView::OnCreated() {
  SceneObject& view = Owner().AddChild("Page");
  view.AddRect().SetAnchors(Vec2(0), Vec2(0));
  view.Rect().SetPivot(Vec2(0));
  view.Add<Image>();
  view.Add<Mask>();
  _view = view.Add<ScrollView>();
  _view->_horizontal = false;
  _content = view.AddChild("Content");
  UiRect& content = _content->AddRect();
  // Held at the view's upper edge by anchors and pivot: its y is 0 at the page's start and grows
  // as the user scrolls down, which Top and ScrollTo rely on.
  content.SetAnchors({0, 1}, {1, 1});
  content.SetPivot({0.5f, 1});
  content.SetSizeDelta(Vec2(0));
  _view->_content = _content;
  SceneObject& picture = view.AddChild("Picture");
  picture.AddRect().Fill();
  _picture = picture.Add<RawImage>();
  _picture->SetCatchesTouches(false);
  // Both may have been set before there was a view; then they were only remembered, and take
  // effect here.
  SetBounce(_is_bounce);
  SetVisibility(_is_visible);
}

void WebView::OnLateFrame() {
  if (_loading && _loading->is_done) FinishLoading();
  if (!_is_visible) return;
  Place();
  LayOut();
  Paint();
}

// Puts the view where the margins say.
void WebView::Place() {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!layer) return;
  const Vec2 screen = Renderer::ScreenSize();
  const auto [left, top, right, bottom] = _margins;
  // Heights count from the lower edge here. On a screen of 1080 by 1920 with 100 left free at the
  // top and 200 at the bottom, the corners are (0, 200) and (1080, 1820).
  const Vec2 corner = layer->ScreenToLocal(Owner(), Vec2(left, bottom));
  const Vec2 opposite = layer->ScreenToLocal(Owner(), screen - Vec2(right, top));
  const Box2 box = Owner().Rect().Box();
  UiRect& rect = _view->Owner().Rect();
  rect.SetAnchoredPosition(corner - Vec2(box.x, box.y));
  rect.SetSize(glm::max(opposite - corner, Vec2(0)));
}

void WebView::LayOut() {
  const float width = _view->Owner().Rect().Width();
  // A view narrower than one style sheet pixel is left alone. One that is 720 units wide gets a
  // page laid out for 360, and a height of 1000 makes the content 2000 units long.
  if (!_page || width < PAGE_SCALE || width == _laid_out_width) return;
  _laid_out_width = width;
  _content->Rect().SetSize(Axis::Vertical, _page->LayOut(width / PAGE_SCALE) * PAGE_SCALE);
  _painted.reset();
}

float WebView::Top() const {
  return _content->Rect().AnchoredPosition().y / PAGE_SCALE;
}

void WebView::ScrollTo(const std::string& part) {
  const float place = part.empty() ? 0 : _page->PlaceOf(part).value_or(0);
  // A part near the end can't come to the top: with 2000 units of content in a view of 1200, the
  // scroll stops at 800. An unknown part leads to the page's start.
  const float most = std::max(_content->Rect().Height() - _view->Owner().Rect().Height(), 0.0f);
  _content->Rect().SetAnchoredPosition({0, std::min(place * PAGE_SCALE, most)});
}

void WebView::Paint() {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!layer || !_page || _laid_out_width == 0 || !Renderer::IsRunning()) return;
  const Vec2 pixels = glm::round(_view->Owner().Rect().Size() * layer->PixelsPerUnit());
  const Painted wanted{pixels, Top()};
  if (pixels.x < 1 || pixels.y < 1 || _painted == wanted) return;
  auto texture = _picture->GetTexture();
  if (!texture || texture->Width() != static_cast<int>(pixels.x) ||
      texture->Height() != static_cast<int>(pixels.y))
    texture = std::make_shared<Texture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
  _page->Paint(*texture, wanted.top);
  _picture->SetTexture(texture);
  _painted = wanted;
}

// ---- Links --------------------------------------------------------------------------------------

void WebView::OnPointer(PointerEventKind, PointerEvent& event) {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!layer || !_page || _laid_out_width == 0) return;
  const Vec2 point = layer->ScreenToLocal(_view->Owner(), event.position);
  // The page counts from its top, the view from its bottom: in a view 1200 units high, a click at
  // 1000 is 200 below the top, so 100 style sheet pixels plus what is scrolled away.
  const Vec2 place(point.x, _view->Owner().Rect().Height() - point.y);
  const std::optional<std::string> link = _page->LinkAt(place.x / PAGE_SCALE, place.y / PAGE_SCALE + Top());
  if (!link) return;
  const size_t mark = link->find('#');
  const std::string page = _page->Url().substr(0, _page->Url().find('#'));
  // Within the same page a link only scrolls, which saves fetching it again. Links of other kinds,
  // such as mailto, do nothing.
  if (mark != std::string::npos && link->substr(0, mark) == page)
    ScrollTo(link->substr(mark + 1));
  else if (link->starts_with("http"))
    LoadUrl(*link);
}

}  // namespace platform

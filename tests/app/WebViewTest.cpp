/*
 * Opens web pages in the app's view and dialog and checks what a user meets there: scrolling,
 * links, a posted form, missing or overgrown pages and the back key; the last test taps links
 * inside a plain text. The fixture runs a small HTTP server on a thread of its own, so the pages
 * come over real requests, while some tests hand in HTML directly. Its handlers note what they
 * were asked in fields of the fixture, and a test reads these after it has waited for the page.
 */
#include "engine/graphics/Texture.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "platform/WebPage.h"
#include "platform/WebView.h"
#include "src/app/VekApp.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/VekWebView.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/uncalled/ClickableLinkText.h"
#include "tests/app/App.h"
#include "tests/app/ScriptedServer.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

namespace tovrik {
namespace {

constexpr const char* HELP = R"(<html><head><link rel="stylesheet" href="/style.css"></head><body>
<h1>ヘルプ</h1>
<p>フィギュアを<b>集めて</b>、ポーズをつけて、写真を撮りましょう。はじめての方はつぎの説明をお読みください。</p>
<img src="red.png" width="120" height="60">
<ul><li>ポーズのつけ方</li><li>ジオラマの作り方</li></ul>
<table border="1"><tr><th>種類</th><th>数</th></tr><tr><td>フィギュア</td><td>12</td></tr></table>
<p><a id="down" href="#menu2.2">よくある質問</a></p>
<div style="height: 1500px; background: #e9ebf2"></div>
<h2 id="menu2.2">よくある質問</h2><p><a href="/answer">答え</a></p>
<div style="height: 900px"></div></body></html>)";

class WebViewTest : public testing::Test {
 protected:
  WebViewTest() {
    // The handler runs on the server's thread and writes a field that the test reads without a
    // lock. A check of language or posted therefore belongs after the wait for the loaded page.
    _server.Get("/help", [this](const httplib::Request& asked, httplib::Response& reply) {
      language = asked.get_header_value("Accept-Language");
      reply.set_content(HELP, "text/html");
    });
    _server.Get("/style.css", [](const httplib::Request&, httplib::Response& reply) {
      reply.set_content(
          "h1 { color: #4c5bf0 } table { border-collapse: collapse } td, th { border: 1px solid #dcdfe8; "
          "padding: 8px 16px }",
          "text/css");
    });
    _server.Get("/red.png", [](const httplib::Request&, httplib::Response& reply) {
      reply.set_content(Texture(4, 4, Pixel{255, 0, 0, 255}).EncodePng(), "image/png");
    });
    _server.Get("/answer", [](const httplib::Request&, httplib::Response& reply) {
      // The bytes are in the charset that the header names, unlike the UTF-8 of the help page, so
      // the reader has to go by the header.
      reply.set_content("<p>\x8e\x6c\x8f\x5c\x93\xf1</p>", "text/html; charset=Shift_JIS");
    });
    _server.Post("/form", [this](const httplib::Request& asked, httplib::Response& reply) {
      posted = asked.get_param_value("name");
      reply.set_content("<h1>Thanks</h1>", "text/html");
    });
    // Binding comes before the thread starts, so that the port is known to Address() at once. The
    // system picks a free one, which lets several runs share a machine.
    _port = _server.bind_to_any_port("127.0.0.1");
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::yield();
  }
  ~WebViewTest() override {
    // The loop has to end before join() can return, and the thread must be joined before the
    // members go, as it uses _server.
    _server.stop();
    _thread.join();
  }
  std::string Address(const std::string& path) { return "http://127.0.0.1:" + std::to_string(_port) + path; }

  TestDriver app{{.width = 540, .height = 960, .draws = true}};
  std::string posted;
  std::string language;

 private:
  httplib::Server _server;
  int _port = 0;
  std::thread _thread;
};

TEST_F(WebViewTest, ShowsAPageAndFollowsItsLinks) {
  auto& dialog = Prefab::WebviewDialogView::LoadDialogView(app.LoadDocument(
      R"({ "name": "Screen", "rect": { "anchor": "fill" }, "Image": { "_color": "background" } })"));
  std::string loaded;
  int ends = 0;
  dialog.SetEndAction([&] { ++ends; });
  dialog.Show();
  dialog.LoadUrl(Address("/help"), true);
  const Ref<platform::WebView> view = dialog._vekWebView->_web_view_object;
  view->Loaded.Add([&](const std::string& url) { loaded = url; });
  WaitForServer(app, "the page", [&] { return !loaded.empty(); });
  // LoadUrl() was given the bare address, yet the page is reported with a t parameter. What
  // follows the 2 is left open.
  EXPECT_TRUE(loaded.starts_with(Address("/help?t=2"))) << loaded;
  EXPECT_EQ(language, "ja");
  app.Wait(0.3f);
  app.TakePicture("web_view_help");

  const Ref<SceneObject> content = view->Find("Page/Content");
  const auto scrolled = [&] { return content->Rect().AnchoredPosition().y; };
  // The two empty blocks alone are 1500 + 900 = 2400 pixels high, and a pixel of the page takes
  // two units.
  EXPECT_GT(content->Rect().Height(), 2400 * 2);
  app.Drag(*view->Find("Page"), {0, 300});
  EXPECT_GT(scrolled(), 200);
  // This is longer than the way down, so the content is pulled past its beginning and has to
  // settle at 0 again.
  app.Drag(*view->Find("Page"), {0, -500});
  app.Wait(1);
  EXPECT_NEAR(scrolled(), 0, 1);

  // To a part of the same page, and on to another one.
  const auto tap_link = [&](const std::string& part, float right, float down) {
    // A second copy of the page, laid out at the same width of 360 pixels (720 units), tells where
    // a part stands. With nothing scrolled, a part at 100 and down = 10 give 1280 - 104 - 220 =
    // 956 units from the bottom. The part must exist, since its place is used unchecked.
    const auto page = platform::WebPage::Load(Address("/help"), "ja", {});
    page->LayOut(360);
    const float top = 1280 - 104 - (*page->PlaceOf(part) + down) * 2 + scrolled();
    app.Tap(Spot::Units(right * 2, top));
  };
  tap_link("down", 30, 10);
  // The target lies below the block of 1500 pixels. Its id has a dot, which a CSS selector would
  // take for a class.
  EXPECT_GT(scrolled(), 1500 * 2);
  loaded.clear();
  tap_link("menu2.2", 20, 60);
  WaitForServer(app, "the answer", [&] { return !loaded.empty(); });
  EXPECT_EQ(loaded, Address("/answer"));
  app.Step(2);
  app.TakePicture("web_view_answer");
  EXPECT_EQ(scrolled(), 0);

  // The dialog destroys itself after its closing animation, so the reference must not be used
  // after the wait; the Ref turns false instead.
  const Ref<SceneObject> object = dialog.Owner();
  app.Tap(*dialog._closeButton);
  EXPECT_EQ(ends, 1);
  app.Wait(0.3f);
  EXPECT_FALSE(object);
  EXPECT_EQ(ends, 1);
}

TEST_F(WebViewTest, ShowsTheAnswerToAForm) {
  auto& view = *app.LoadDocument(R"({ "name": "Page", "rect": { "anchor": "fill" }, "VekWebView": {} })")
                    .Get<VekWebView>();
  view.Init();
  view.Show();
  int loaded = 0;
  view._web_view_object->Loaded.Add([&](const std::string&) { ++loaded; });
  // Unless the value is escaped, its & and = would split it into two fields.
  view.StartTask(view.LoadPostURL(Address("/form"), {{"name", "a&b=あ"}}));
  WaitForServer(app, "the answer", [&] { return loaded > 0; });
  EXPECT_EQ(posted, "a&b=あ");
}

TEST_F(WebViewTest, SaysThatAPageIsMissing) {
  const auto page = platform::WebPage::Load(Address("/nowhere"), "ja", {});
  EXPECT_GT(page->LayOut(360), 100);
  EXPECT_FALSE(page->IsThere());
  const auto outside = platform::WebPage::Load("file:///etc/passwd", "ja", {});
  EXPECT_LT(outside->LayOut(360), 600) << "only the web may be read";
}

TEST_F(WebViewTest, RefusesPagesThatWouldFreezeIt) {
  // Each page is start repeated levels times, then end as often. A thousand <p> are accepted
  // because each closes the one before, so nothing nests. A refused page still has to show
  // something, hence the height.
  const struct {
    std::string start, end;
    int levels;
    bool is_there;
  } CASES[] = {{"<table><tr><td>a", "</td></tr></table>", 4, true},
               {"<table><tr><td>", "</td></tr></table>", 30, false},
               {"<div style='display: table'>", "</div>", 30, false},
               {"<div style='float: left'>a<p>b</p>", "c</div>", 30, false},
               {"<ul><li>", "</li></ul>", 100'000, false},
               {"<p>a", "", 1000, true},
               {"<table><tr><td colspan=900000000>a", "</td></tr></table>", 1, true}};
  for (const auto& [start, end, levels, is_there] : CASES) {
    std::string html;
    for (int i = 0; i < levels; ++i) html += start;
    for (int i = 0; i < levels; ++i) html += end;
    const auto page = platform::WebPage::FromHtml(html, Address("/"), "ja", {});
    EXPECT_GT(page->LayOut(360), 10) << start;
    EXPECT_EQ(page->IsThere(), is_there) << start;
  }
}

TEST(WebviewDialogView, ClosesOnTheBackKey) {
  App app;
  app.LoadScene("RecordingA");
  app.Wait(0.5f);
  int page_backs = 0;
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([&] { ++page_backs; });
  const Ref<Prefab::WebviewDialogView> dialog = Prefab::WebviewDialogView::LoadDialogView();
  dialog->Show();
  dialog->LoadHTML("<p>Help</p>", "");
  app.Wait(0.3f);
  app.Back();
  EXPECT_TRUE(dialog) << "it closes with its animation";
  EXPECT_EQ(page_backs, 0);
  // The dialog is still fading here but has given the key back already.
  app.Back();
  EXPECT_EQ(page_backs, 1) << "the key is the page's again";
  app.Wait(0.3f);
  EXPECT_FALSE(dialog);

  const Ref<Prefab::WebviewDialogView> never_shown = Prefab::WebviewDialogView::LoadDialogView();
  // With no animation to wait for, it has to be gone without a pause, and it must not have taken
  // the key.
  never_shown->Hide();
  app.Back();
  EXPECT_FALSE(never_shown);
  EXPECT_EQ(page_backs, 2);
}

TEST(ClickableLinkText, TellsWhichLinkWasTapped) {
  TestDriver app;
  auto& text = *app.LoadDocument(R"({ "name": "Text", "rect": { "size": [600, 60] }, "ClickableLinkText": {
    "_text": "<link=\"#cat\">#cat</link> and <link=\"#dog\">#dog</link>", "_size": 40 } })")
                    .Get<ClickableLinkText>();
  std::string told;
  text.onClick.Add([&](const std::string& id) { told += id + " "; });
  // PixelsAt() gives the middle of the 600 units wide text, so 300 less is its left edge. The four
  // taps meet the first link, the word between, the second link and the blank after the text; only
  // the links may answer.
  const Vec2 left = app.PixelsAt("Text") / app.PixelsPerUnit() - Vec2(300, 0);
  app.Tap(Spot::Units(left.x + 30, left.y + 5));
  app.Tap(Spot::Units(left.x + text.PreferredWidth() / 2, left.y + 5));
  app.Tap(Spot::Units(left.x + text.PreferredWidth() - 20, left.y + 5));
  app.Tap(Spot::Units(left.x + 580, left.y + 5));
  EXPECT_EQ(told, "#cat #dog ");
}

}  // namespace
}  // namespace tovrik

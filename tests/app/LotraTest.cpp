// Drawing items: what it costs, what comes out, and what is left.
#include "engine/graphics/Renderer.h"
#include "engine/ui/Image.h"
#include "server/Clock.h"
#include "server/Codec.h"
#include "src/core/util/UtilPicture.h"
#include "src/economy/lotra/LotraBannerItemView.h"
#include "src/economy/lotra/LotraPage.h"
#include "src/economy/lotra/LotraTopView.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/IDataMgr.h"
#include "src/net/OpenPayment.h"
#include "src/net/UserData.h"
#include "src/net/VekHttp.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "src/startup/DirectStartPage.h"
#include "tests/Noon.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Draws on the real page against the sample server. Faults put into the server lose, delay or
// replace its replies, and the stones and open payments show whether anything was paid twice or
// forgotten.
class Lotras : public InSampleWorld {
 protected:
  static int Stones() { return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(); }
  // Asks the server for them, so that both sides agree on the number. The callback writes to a
  // local variable, so the function must not return before it has run.
  void GiveStones(int count) {
    bool is_given = false;
    ApiManager& api = ApiManager::Instance();
    api.CreateRequest<ApiDebugAddItemMgr>(
        RequestDebugAddItemModel{.add_item_data = {{.item_type = 900, .item_id = 1, .num = count}}});
    api.SendApi<ApiDebugAddItemMgr>([&is_given] { is_given = true; });
    WaitFor("the stones", [&] { return is_given; });
  }
  static std::string Page(int index) {
    return "Carousel/Snap/Content/Page[" + std::to_string(index) + "]/Bottom/";
  }
  static std::string Draws(int index) { return Page(index) + "Panel/Buttons/"; }
  // Pictures come from bundles.
  void TakePicture(const std::string& name) {
    app.Wait(1.2f);
    app.TakePicture("Lotra." + name);
  }
  // From the question to the results, for draws that are expected to succeed.
  void Confirm() {
    WaitToSee("DrawDialog");
    app.Tap("DrawDialog/Window/Buttons/OK");
    WaitForResults();
  }
  void WaitForResults() {
    const std::string skip = "Presentation/Layer/Safe/Skip";
    bool was_covered = false;
    // The condition also watches on its way: somewhere before the skip button appears, the screen
    // must have been fully covered. It holds once the button is there and the cover is gone.
    WaitFor("the presentation", [&] {
      was_covered |= !app.IsShown(skip) && VekApp::Instance().IsFinishedFadeOut(-1);
      return app.IsShown(skip) && !VekApp::Instance().IsFade(-1);
    });
    EXPECT_TRUE(was_covered) << "its first frame takes long";
    app.Tap(skip);
    WaitFor("the results", [&] { return app.IsShown("Results") && !VekApp::Instance().IsFade(-1); });
    app.Wait(2.6f);  // until the last one is there
  }
  // To the next draw, in place of what it has brought.
  void Answer(const std::string& res) {
    using namespace boost::json;
    const object value = {{"token", ""}, {"ver", ""}, {"data_ver", ""}, {"res", res}};
    // The envelope is nested: res is a text within value, and value is itself a text within the
    // reply. Each level has to be serialized on its own.
    const std::string text = serialize(object{{"code", 0}, {"value", serialize(value)}});
    // Without a number of times a fault serves one request, so several calls line up in order.
    // Those with times 0 last until Clear.
    server.GetFaults().Add({{"path", "/api/lotra/result"}, {"text", server::ToBase64(server::Gzip(text))}});
  }
  // How often the server was asked for this path; a path it has no count for gives 0.
  int64_t Requests(const char* path) {
    const auto counts = server.GetFaults().Counts();
    const auto* const count = counts.if_contains(path);
    return count == nullptr ? 0 : count->as_int64();
  }
};

TEST_F(Lotras, TellAtTheNextStartWhatALostDrawHasBrought) {
  const std::string arrived = "PurchaseConfirmDialogWithCanvas/Dialog/Window";
  // Draws, loses the reply and goes through the title to the home page. With true the server
  // carries out the draw but answers 500; with false it carries out nothing and keeps the app
  // waiting.
  const auto draw_and_start_anew = [this](bool is_drawn) {
    // What isn't drawn has no answer for long, either.
    server.GetFaults().Add({{"path", "/api/lotra/result"},
                            {"status", 500},
                            {"handled", is_drawn},
                            {"delay_ms", is_drawn ? 0 : 60'000},
                            {"times", 0}});
    const auto patience = VekHttp::_patience;
    // One second in place of the usual patience, so that the app gives up long before the 60
    // seconds of delay. The old value comes back below, for the requests that follow.
    if (!is_drawn) VekHttp::_patience = std::chrono::seconds(1);
    app.Tap(Draws(0) + "Sizes/Ten/Discount");
    WaitToSee("DrawDialog");
    app.Tap("DrawDialog/Window/Buttons/OK");
    WaitToSee("ErrorDialogCanvas/Window");
    VekHttp::_patience = patience;
    TakePicture(is_drawn ? "lost" : "late");
    // The fault would last, so it is taken away before the app starts anew.
    server.GetFaults().Clear();
    app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
  };
  Open("lotra");
  GiveStones(300);
  const int before = Stones();
  draw_and_start_anew(true);
  const int after = Stones();
  // The stones are gone although no reply came: the server did carry out the draw.
  EXPECT_LT(after, before);
  WaitToSee(arrived);
  TakePicture("found");
  app.Tap(Spot::Units(360, 60));  // beside it: nobody would be told again
  app.Wait(0.5f);
  // Closing by a tap beside the window must not settle the payment. It stays open until OK is
  // pressed.
  EXPECT_TRUE(OpenPayment::IsAny()) << "the app may be killed before it's read";
  app.Tap(arrived + "/OK");
  app.Wait(0.5f);

  VekApp::Instance().LoadScene("lotra");
  WaitForPage("lotra");
  app.Wait(1);
  draw_and_start_anew(false);
  // The app asks the server about the open payment, and the answer settles it without a dialog.
  WaitFor("the server's word", [] { return !OpenPayment::IsAny(); });
  app.Wait(0.5f);
  // Same as before the second draw, as it was not carried out.
  EXPECT_EQ(Stones(), after);
  EXPECT_FALSE(app.IsShown(arrived)) << "the server never heard of it";
}

TEST_F(Lotras, TellAtTheNextStartWhatWasDrawnAndNeverShown) {
  // The second one in the carousel, hence index 1 in the paths below while its id is 2.
  Open("lotra", "SELECT_LOTRA_ID=2");
  app.Tap(Draws(1) + "Sizes/One/Tickets");
  WaitToSee("DrawDialog");
  app.Tap("DrawDialog/Window/Buttons/OK");
  WaitToSee("Presentation/Layer/Safe/Skip");
  // Leaves while the presentation runs: the draw is paid and answered, but its results haven't
  // been seen.
  VekApp::Instance().LoadScene("Home");  // as after a kill
  WaitToSee("PurchaseConfirmDialogWithCanvas/Dialog/Window");
}

TEST_F(Lotras, WhoRepeatsALostDrawIsToldOfItOnce) {
  Open("lotra");
  GiveStones(300);
  server.GetFaults().Add({{"path", "/api/lotra/result"}, {"status", 500}, {"times", 0}});
  bool is_lost = false;
  // Sent directly and without a dialog, so that the failure leaves an open payment and no window
  // in the way.
  VekHttp::RequestHttpCoroutine(
      "lotra/result", "{}", {}, {}, [&is_lost] { is_lost = true; }, VekHttp::LoadingPanelMode::MODE_NONE,
      VekHttp::HttpErrorDialogType::NONE);
  WaitFor("its end", [&] { return is_lost; });
  server.GetFaults().Clear();
  server::Clock::SetAhead(UntilNoon().count() + 3600);
  GiveStones(1);
  app.Tap(Draws(0) + "Sizes/Ten/Discount");
  Confirm();
  // The draw just confirmed settles its own payment and leaves the earlier one open. That one is
  // cleared up on the home page.
  ASSERT_TRUE(OpenPayment::IsAny()) << "nobody knows yet what came of the first one";
  VekApp::Instance().LoadScene("Home");
  WaitFor("the server's word", [] { return !OpenPayment::IsAny(); });

  // Two payments overlap here. The end of 1001 comes after 1002 has begun and must not close that
  // one.
  OpenPayment::Begin(1001, "shop/buy");
  OpenPayment::SetTold();
  OpenPayment::Begin(1002, "shop/buy");
  OpenPayment::End(1001);
  EXPECT_TRUE(OpenPayment::IsAny()) << "a late answer is that of its own payment";
}

TEST_F(Lotras, ShowTheirRatesAndDrawStepByStep) {
  Open("lotra");
  TakePicture("first");
  // Opened twice to see that the second time needs no request. The details of an item are looked
  // at in the first round alone.
  for (int i = 0; i < 2; ++i) {
    TapWhenSeen(Page(0) + "Links/Rates");
    WaitToSee("RatesWindow");
    if (i == 0) {
      TakePicture("rates");
      app.Tap("RatesWindow/Window/List/Viewport/Content/Row[2]/Item/Head");
      TakePicture("rates-item");
      app.Back();
      app.Wait(0.5f);
    }
    app.Back();
    app.Wait(0.5f);
  }
  // One request for two openings.
  EXPECT_EQ(Requests("/api/lotra/check"), 1) << "the window keeps what it shows";

  app.Tap(Draws(0) + "Sizes/Ten/Discount");
  app.TapAtOnce(Spot::Units(20, 400), 1);  // meant for what lay here before
  TakePicture("question");
  Confirm();
  TakePicture("ten");
  EXPECT_EQ(Stones(), 25);
  // The mission counts items and not draws: one draw of ten adds 10.
  EXPECT_EQ(MissionNoticeManager::OfApp()->GetIMissionCount("LOTRA_WEEKLY"), 10);
  EXPECT_TRUE(app.IsShown("Results/List/Viewport/Content/Item[10]"));
  EXPECT_FALSE(app.IsShown("Results/Bottom/Buttons/Again")) << "a step can't be taken twice";
  EXPECT_NE(app.TextOf("Results/Counts/Points").find("(+100)"), std::string::npos);

  app.Tap("Results/List/Viewport/Content/Item[1]");
  TakePicture("item");
  app.Back();
  app.Wait(0.5f);
  // The first Back closed the item's window; this one leaves the results.
  app.Back();  // to the list
  app.Wait(0.5f);
  // The first of three steps has been taken, so the button offers the second.
  EXPECT_EQ(app.TextOf(Draws(0) + "Sizes/Ten/Discount/Label"), "ステップ 2/3");
  // Two shapes of screen, one upright and one wider than high, to see that the layout follows a
  // change while the page is open.
  Renderer::SetScreenSize(1536, 2048);
  TakePicture("tablet");
  Renderer::SetScreenSize(1280, 900);
  TakePicture("wide");
  // Half of the 1280 pixels is 640, and the limit lies 480 units to the right of it. Without it
  // the controls could drift to the edge of a wide screen.
  for (const std::string& object :
       {Page(0) + "Links/Rates", std::string("Stage/Counts"), std::string("Arrows/Stage/Next")})
    EXPECT_LT(app.PixelsAt(object).x, 640 + 480 * app.PixelsPerUnit()) << "it stands beside the picture";
  // The middle one of three must lie in the middle of the screen: 1280 / 2 = 640, give or take a
  // pixel.
  EXPECT_NEAR(app.PixelsAt("Strip/Viewport/Content/Banner[2]").x, 640, 1) << "the second of three";
}

TEST_F(Lotras, AppearTogetherWithTheirPictures) {
  DirectStartPage::LeadTo("lotra", "");
  app.LoadScene(DirectStartPage::SCENE);
  // Catches the first moment at which the page shows through the cover. Nothing may wait between
  // this and the checks below, or pictures that come late would pass.
  WaitFor("the first of it", [] {
    const VekApp& vek = VekApp::Instance();
    return VekApp::GetActiveScene() == "lotra" && !vek.IsFinishedFadeOut(vek.GetSceneFadeIndex());
  });
  const auto page = PageBase::GetActivePageBase().As<LotraPage>()->_lotra_top_view->_banner_view->Page(0);
  // NullSprite is what stands there until a picture is loaded, so a sprite that differs from it is
  // the real one.
  for (const Ref<Image>& image : {page->_image, page->_logo_image})
    EXPECT_TRUE(image->GetSprite() != Util::NullSprite()) << image->Owner().Name();
}

TEST_F(Lotras, ABoxIsEmptiedAndFilledAgain) {
  Open("lotra");
  GiveStones(100);
  // Loads the page again after the gift, now with the box in front.
  VekApp::Instance().LoadScene("lotra", "SELECT_LOTRA_ID=2");
  app.Wait(1);
  WaitForPage("lotra");
  TakePicture("box");
  app.Tap(Draws(1) + "All");
  Confirm();
  TakePicture("box_drawn");
  EXPECT_EQ(Stones(), 80);
  // With nothing left in the box, the hint takes the place of the button for another draw.
  EXPECT_TRUE(app.IsShown("Results/Bottom/BoxEmpty"));
  EXPECT_FALSE(app.IsShown("Results/Bottom/Buttons/Again"));

  app.Tap("Results/Bottom/Buttons/Top");
  TakePicture("box_empty");
  app.Tap(Page(1) + "Panel/Reset");
  app.Wait(0.5f);
  // Lasts until it is cleared, so the first try is sure to fail and the message of success must
  // not appear.
  server.GetFaults().Add({{"path", "/api/lotra/reset"}, {"status", 500}, {"times", 0}});
  app.Tap("ResetDialog/Window/Buttons/OK");
  WaitToSee("ErrorDialogCanvas/Window");
  EXPECT_FALSE(app.IsShown("SimpleDialog")) << "nothing is reset yet";
  server.GetFaults().Clear();
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");  // try again
  WaitToSee("SimpleDialog");
  TakePicture("box_reset");
  app.Tap("SimpleDialog/Window/Buttons/Close");
  app.Wait(0.5f);
  // The count of drawn items starts over, which shows that the page took over the new state of the
  // box.
  EXPECT_EQ(app.TextOf(Page(1) + "Links/Drawn/Number"), "0");

  app.Tap(Draws(1) + "Sizes/One/Tickets");
  Confirm();
  TakePicture("one");
  EXPECT_FALSE(app.TextOf("Results/Single/Item/Name").empty());
  // The draw of the whole box filled the list before. A single item has its own place, and the old
  // entries must not show beside it.
  EXPECT_FALSE(app.IsShown("Results/List/Viewport/Content/Item[1]")) << "of a draw before";
  app.Tap("Results/Single/Item");
  WaitToSee("Layer/ItemDetailDialog");
  app.Back();
  app.Wait(0.5f);
  app.Tap("Results/Bottom/Buttons/Again");
  Confirm();
  // Two single draws since the reset. Both were paid with tickets, so the stones stay at 80.
  EXPECT_EQ(app.TextOf("Results/Counts/Drawn/Number"), "2");
  EXPECT_EQ(Stones(), 80);
}

TEST_F(Lotras, ALostReplyCostsNothingMore) {
  Open("lotra", "SELECT_LOTRA_ID=2");
  // So many are lost that the user is asked; meanwhile the app has told the server something else.
  server.GetFaults().Add({{"path", "/api/lotra/result"}, {"handled", true}, {"cut", -1}, {"times", 0}});
  app.Tap(Draws(1) + "Sizes/Ten/Stones");
  WaitToSee("DrawDialog");
  app.Tap("DrawDialog/Window/Buttons/OK");
  WaitToSee("ErrorDialogCanvas/Window");
  bool is_told = false;
  // Another call gets through in between, so the repeated draw is no longer the last thing the
  // server heard from this app.
  VekHttp::RequestHttpCoroutine(
      "mission/get_cnt_list", "", [&](const std::string&) { is_told = true; }, {}, {},
      VekHttp::LoadingPanelMode::MODE_NONE, VekHttp::HttpErrorDialogType::NONE);
  WaitFor("the other call", [&] { return is_told; });
  server.GetFaults().Clear();
  // Sends the same draw again. The server must recognize it and hand out the first result.
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  WaitForResults();
  // Several requests arrived, yet the stones went down once and ten items are counted, not twenty
  // or more.
  EXPECT_GT(Requests("/api/lotra/result"), 1);
  EXPECT_EQ(Stones(), 10);
  EXPECT_EQ(app.TextOf("Results/Counts/Drawn/Number"), "10");

  // The 10 stones left don't pay for another ten items, so the question doesn't come and the way
  // to the shop is offered.
  app.Tap("Results/Bottom/Buttons/Again");
  WaitToSee("ShortageDialog");
  TakePicture("shortage");
  app.Tap("ShortageDialog/Window/Buttons/Shop");
  WaitForPage("shop");
}

TEST_F(Lotras, AReplyWithoutPrizesSettlesNothing) {
  Open("lotra", "SELECT_LOTRA_ID=2");
  // An empty text, an object without results, and a result without items. Each is readable as a
  // reply but names no prize.
  const char* const REPLIES[] = {"", "{}", R"({"result_data":[{"item":[],"rarity":5}]})"};
  for (const char* const reply : REPLIES) Answer(reply);
  app.ExpectError("ERROR end_point:lotra/result");
  app.Tap(Draws(1) + "Sizes/One/Tickets");
  WaitToSee("DrawDialog");
  app.Tap("DrawDialog/Window/Buttons/OK");
  // After each of them the payment must still be open, since the user hasn't learned what was
  // drawn. The third try again reaches the server's own reply, as the prepared ones are used up.
  for (const char* const reply : REPLIES) {
    WaitToSee("ErrorDialogCanvas/Window");
    EXPECT_TRUE(OpenPayment::IsAny()) << reply;
    app.Wait(0.5f);
    app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  }
  WaitForResults();
  EXPECT_FALSE(OpenPayment::IsAny());
  EXPECT_EQ(app.TextOf("Results/Counts/Drawn/Number"), "1") << "it was drawn once";
}

TEST_F(Lotras, OneThatEndsWithTheDrawLeavesTheList) {
  Open("lotra", "SELECT_LOTRA_ID=2");
  using namespace boost::json;
  const object bench = {{"item_type", 12}, {"item_id", 104}, {"num", 1}};
  // The list that comes with the reply names 1 and 3. The one just drawn from, 2, is missing and
  // so has ended.
  const object reply = {{"result_data", {object{{"item", {bench}}, {"rarity", 2}}}},
                        {"lotra_data", {object{{"lotra_id", 1}}, object{{"lotra_id", 3}}}},
                        {"use_item_data", {object{{"item_type", 50}, {"item_id", 1}, {"num", 2}}}}};
  Answer(serialize(reply));
  app.Tap(Draws(1) + "Sizes/One/Tickets");
  Confirm();
  TakePicture("gone");
  EXPECT_TRUE(app.IsShown("Results/Bottom/Gone"));
  // There is nothing left to draw from, so the page must not offer it again.
  EXPECT_FALSE(app.IsShown("Results/Bottom/Buttons/Again"));

  app.Tap("Results/Bottom/Buttons/Top");
  // Going back has to fetch the list a second time; the first was fetched when the page opened.
  WaitFor("the list of now", [&] { return Requests("/api/lotra/list") == 2; });
  WaitForPage("lotra");
  EXPECT_TRUE(app.IsShown("Carousel"));
}

}  // namespace
}  // namespace tovrik

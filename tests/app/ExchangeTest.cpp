// The exchanges: trading until nothing is left, of the goods or of the points.
#include "engine/ui/Button.h"
#include "server/Clock.h"
#include "src/app/Footer.h"
#include "src/core/AppSettingData.h"
#include "src/economy/exchange/ExchangeShopListView.h"
#include "src/economy/exchange/ExchangeTopManager.h"
#include "src/economy/shop/OfferFilter.h"
#include "src/net/InventoryItem.h"
#include "src/net/VekWebApi.h"
#include "tests/Noon.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

namespace tovrik {
namespace {

// Opens the exchange in the sample world and gives the tests short ways to move in it. The tests
// use its Tap for steps that end when the page is at rest, and app.Tap where they wait for a
// certain thing to appear instead.
class ExchangeVisit : public InSampleWorld {
 protected:
  explicit ExchangeVisit(bool has_tutorial = false) : InSampleWorld(has_tutorial) {}

  void OpenExchange(const std::string& params = "") {
    Open("exchange", params);
    Rest();
  }
  // Until pictures are there and nothing moves.
  void Rest() {
    WaitFor("an answer", [] { return !VekApp::Instance().IsLoading(); });
    app.Wait(0.6f);
  }
  void Tap(const Spot& spot) {
    app.Tap(spot);
    Rest();
  }
  void ChooseKind(const std::string& name) {
    const std::string chip = "View/Kinds/Content/" + name;
    const float x = app.PixelsAt(chip).x;
    // A chip near the edge or beyond it can't be tapped reliably, so the row is dragged to bring
    // it towards x = 360: one at 640 is moved by -280. Tap then looks up its new position by name.
    if (x < 100 || x > 560) app.Drag("View/Kinds", {360 - x, 0});
    Tap(chip);
  }
  // None while it isn't listed.
  Ref<SceneObject> Exchange(int exchange_id) {
    return app.Get<ExchangeTopManager>("Content/Top").FindExchangeTopItemObj(exchange_id);
  }
  Ref<SceneObject> Cell(int exchange_item_id) {
    // Looks only among active items of the kind that is open, and returns null if none has the id.
    // The tests dereference the result at once, so they must choose the right kind first.
    for (const auto& item : app.Get<ExchangeShopListView>("Shop/View/List")._scroll_view->GetScrollItemList())
      if (item->Owner().IsActive() &&
          item.As<ExchangeShopScrollItem>()->GetData()->_item_unique_id == exchange_item_id)
        return item->Owner();
    return nullptr;
  }
  // Sends a request directly, not through a page, and waits for its end. The tests use it to
  // change what the user owns.
  void Call(const std::string& endpoint, const std::string& body) {
    const auto call = VekWebApi::CreateAdd_Request(endpoint, body);
    WaitFor(endpoint, [&] { return call->IsCmp(); });
  }
  bool CanBuy() { return app.Get<Button>("ShopItemDetailView/Item/Bar/Buy").IsInteractable(); }
  // Counts the points in the app's own inventory, so it also shows whether a trade has been taken
  // over there.
  static int Points() { return InventoryItem::OfUser().GetHaveItemNum(901, 1, 0, 0); }

  static constexpr const char* BUY = "ShopItemDetailView/Item/Bar/Buy";
  static constexpr const char* OK = "ShopPurchaseDialogView/Window/Buttons/OK";
  static constexpr const char* MESSAGE = "SimpleDialog/Window";
};

// The balance goes from 1000 to 900 with the stamp and then down by 300 with each ticket. So the
// first offer ends because it is sold out and the second because the points are, though some of it
// is left.
TEST_F(ExchangeVisit, TradesUntilNothingIsLeft) {
  OpenExchange();
  app.TakePicture("exchange-top");
  EXPECT_NE(Exchange(3).Get(), nullptr) << "it says how to get what is paid with there";
  Tap(*Exchange(1));
  app.TakePicture("exchange-goods");
  ChooseKind("Stamps");
  EXPECT_EQ(Points(), 1000);
  Tap(*Cell(107));
  app.TakePicture("exchange-detail");
  Tap(BUY);
  app.TakePicture("exchange-question");
  // The server carries it out, but its answer is lost on the way. The user is impatient.
  server.GetFaults().Add({{"path", "/api/exchange/purchases"}, {"cut", -1}, {"handled", true}});
  // Two taps, and a first answer that gets lost: each could lead to a second payment. The stamp
  // costs 100, so paying twice would leave 800 and not the 900 checked below.
  app.TapAtOnce(app.Object(OK), 2);
  WaitToSee(MESSAGE);
  app.TakePicture("exchange-done");
  EXPECT_EQ(Points(), 900) << "paid once";
  EXPECT_EQ(app.TextOf("TitleBar/Money"), "900");
  app.Back();
  Rest();
  EXPECT_FALSE(app.IsShown("ShopItemDetailView")) << "there was one for each";
  EXPECT_TRUE(app.IsShown("Shop/View/None"));
  app.TakePicture("exchange-sold-out");

  ChooseKind("Tickets");
  Tap(*Cell(103));
  // Runs three times and expects 600, 300 and 0 points. Buying has to be possible before each
  // round, and the ASSERT stops the test if it isn't.
  for (int points = 600; points >= 0; points -= 300) {
    ASSERT_TRUE(CanBuy());
    Tap(BUY);
    app.Tap(OK);
    WaitToSee(MESSAGE);
    Tap("SimpleDialog/Window/Buttons/Close");
    EXPECT_EQ(Points(), points);
  }
  // The stock isn't the reason, as seven are still left. It is the price of 300 with 0 points, and
  // the page has to say so.
  EXPECT_FALSE(CanBuy());
  EXPECT_EQ(app.TextOf(std::string(BUY) + "/Shortage"), "ZRポイントが足りません。");
  app.TakePicture("exchange-too-few");
  VekApp::Instance().Footer()->BackButtonProcessingCalling();
  Rest();
  EXPECT_EQ(app.TextOf(Cell(103)->Path() + "/Stock"), "のこり7");
  VekApp::Instance().Footer()->BackButtonProcessingCalling();
  Rest();
  EXPECT_TRUE(app.IsShown("Content/Top"));
  EXPECT_EQ(app.TextOf(Exchange(1)->Path() + "/Money"), "0");

  // The second exchange takes another kind of points, the same item type with id 2, of which the
  // user gets 20 here.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":901,"item_id":2,"num":20}]})");
  OpenExchange("SELECT_EXCHANGE_ID=2");
  ChooseKind("Tickets");
  Tap(*Cell(205));
  Tap(BUY);
  app.Tap(OK);
  WaitToSee(MESSAGE);
  Tap("SimpleDialog/Window/Buttons/Close");
  // One step back leads from the goods' detail to the list, the next from the list to the top.
  for (int i = 0; i < 2; ++i) {
    VekApp::Instance().Footer()->BackButtonProcessingCalling();
    Rest();
  }
  EXPECT_NE(Exchange(3).Get(), nullptr) << "now there is something to pay with";
}

// Here both exchanges have a display condition of 1. Exchange 1 is listed because the user has
// points; exchange 3 stays away until the user gets a ticket. The page is opened again after each
// change before the list is checked.
TEST_F(ExchangeVisit, MayListAnExchangeOnlyForThoseWhoCanPay) {
  OpenExchange();
  Master::Write("m_exchange", R"({"record_data":[
      {"exchange_id":1,"name_id":13009,"description_id":-1,"thumbnail_image_id":1,"disp_conditions_type":1},
      {"exchange_id":3,"name_id":13031,"description_id":-1,"thumbnail_image_id":3,"disp_conditions_type":1}
  ]})");
  OpenExchange();
  EXPECT_NE(Exchange(1).Get(), nullptr) << "the user has points";
  EXPECT_EQ(Exchange(3).Get(), nullptr) << "but no ticket";
  Call("debug/add_item", R"({"add_item_data":[{"item_type":50,"item_id":2,"num":1}]})");
  OpenExchange();
  EXPECT_NE(Exchange(3).Get(), nullptr);
}

TEST_F(ExchangeVisit, TellsWhatWentElsewhereOrWrong) {
  OpenExchange("SELECT_EXCHANGE_ID=1");
  ChooseKind("Sounds");
  Tap(*Cell(109));
  Tap(BUY);
  app.Tap(OK);
  WaitToSee(MESSAGE);
  Tap("SimpleDialog/Window/Buttons/Close");
  app.TakePicture("exchange-full");
  // The user owns the music after one trade, so the mark takes the place of the button, however
  // many points are left.
  EXPECT_TRUE(app.IsShown("ShopItemDetailView/Item/Bar/Full")) << "one has such music once";
  EXPECT_FALSE(app.IsShown(BUY));
  app.Back();
  Rest();

  // On another device the user spends what this one still counts on.
  ChooseKind("Tickets");
  Tap(*Cell(103));
  Tap(BUY);
  // Sent while the question is still open: it takes 950 points away, so that the trade confirmed
  // below can't be paid. The five tickets it adds are what exchange 3 takes later in this test.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":901,"item_id":1,"num":-950},)"
                         R"({"item_type":400,"item_id":101,"num":9993},)"
                         R"({"item_type":50,"item_id":2,"num":5}]})");
  app.Tap(OK);
  WaitToSee(MESSAGE);
  app.TakePicture("exchange-refused");
  Tap("SimpleDialog/Window/Buttons/Close");
  // A refused trade leads back to the top and not to the detail, whose figures are out of date.
  // The balance there must already be the new one.
  EXPECT_TRUE(app.IsShown("Content/Top"));
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  EXPECT_EQ(app.TextOf(Exchange(1)->Path() + "/Money"), "0");

  // Now there are tickets to pay with.
  app.Drag("Content/Top", {0, 400});
  Rest();
  app.TakePicture("exchange-top-limited");
  Tap(*Exchange(3));
  app.TakePicture("exchange-limited");
  EXPECT_EQ(app.TextOf("Shop/View/Limit"), "2025年6月22日 3:59まで");
  ChooseKind("Others");
  Tap(*Cell(303));
  Tap(BUY);
  app.Tap(OK);
  WaitToSee(MESSAGE);
  app.TakePicture("exchange-present-box");
  EXPECT_NE(app.TextOf(MESSAGE).find("プレゼントボックス"), std::string::npos) << "only one of the two keys fits";
}

TEST_F(ExchangeVisit, ShowsWhatIsOver) {
  // Four days are 345600 seconds, counted from noon. That is past the end of exchange 3, which is
  // open until 3:59 on Sunday, 22 June 2025.
  server::Clock::SetAhead(UntilNoon().count() + 4 * 86400);  // Sunday
  OpenExchange("SELECT_EXCHANGE_ID=99");
  EXPECT_TRUE(app.IsShown("Content/Top")) << "there is no such exchange";
  // Set before the scene is loaded again, so that the page is built with German texts.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  // With tickets in hand, only the end of the exchange can be the reason why it doesn't open.
  Call("debug/add_item", R"({"add_item_data":[{"item_type":50,"item_id":2,"num":5}]})");
  VekApp::Instance().LoadScene("exchange");
  WaitForPage("exchange");
  Rest();
  app.Drag("Content/Top", {0, 400});
  Rest();
  app.TakePicture("exchange-top-over");
  EXPECT_TRUE(Exchange(3)->Find("End")->IsActive());
  // Tapping an exchange that is over brings a message instead of its goods. Going back closes the
  // message and leaves the user at the top, where other exchanges still open.
  Tap(*Exchange(3));
  EXPECT_TRUE(app.IsShown(MESSAGE));
  app.Back();
  Rest();
  EXPECT_TRUE(app.IsShown("Content/Top"));
  Tap(*Exchange(2));
  app.TakePicture("exchange-goods-german");
}

TEST_F(ExchangeVisit, LeavesOutWhatTheFilterSays) {
  OpenExchange();
  // An offer of two things, 6 first and then 1; the one below has only 1. The user has 1 already,
  // so the first offer passes as new because of 6, and the second doesn't.
  const std::string two = R"({"record_data":[{"item_type":21,"item_id":6,"num":1,"detail_image_id":""},)"
                          R"({"item_type":21,"item_id":1,"num":1,"detail_image_id":""}]})";
  const std::string owned = R"({"record_data":[{"item_type":21,"item_id":1,"num":1,"detail_image_id":""}]})";
  using Filter = ShopFilter::ShopFilterData;
  // Without flags the name counts. In {true, true, false} the last one is off, and then the same
  // word no longer finds the offer by its name.
  const auto text = [](const char* words, std::vector<bool> fields = {}) {
    Filter filter;
    filter.input_text = words;
    filter.input_search_flg_list = std::move(fields);
    return filter;
  };
  const auto brand = [](int id) {
    Filter filter;
    filter.select_brand_id = id;
    return filter;
  };
  const auto other = [](bool not_have, bool time_limit) {
    Filter filter;
    // The order matters: the first flag asks for things the user doesn't have, the second for
    // offers with an end.
    filter.shop_other_flg_list = {not_have, time_limit};
    return filter;
  };
  const struct {
    const char* what;
    Filter filter;
    // A reference to one of the two strings above, which have to outlive the table.
    const std::string& items;
    const char* end_time;
    bool passes;
  } CASES[] = {
      {"no filter", {}, two, "", true},
      {"its name", text("王冠"), two, "", true},
      {"its name, where only series are looked at", text("王冠", {true, true, false}), two, "", false},
      {"the first thing in it", text("花"), two, "", true},
      {"the second", text("お星さま"), two, "", false},
      {"its own brand", brand(2), two, "", true},
      {"the brand of the first thing", brand(1), two, "", true},
      {"another brand", brand(3), two, "", false},
      {"one thing is new", other(true, false), two, "", true},
      {"nothing is new", other(true, false), owned, "", false},
      {"without end", other(false, true), two, "", false},
      {"with an end", other(false, true), two, "2025/06/22 03:59:59", true}};
  for (const auto& [what, filter, items, end_time, passes] : CASES) {
    // Each case gets a fresh row with brand 2 and the same name, so only the filter, the contents
    // and the end differ. Brand 2 matches the row itself, brand 1 the first thing in it, and brand
    // 3 neither.
    MExchangeShopModel row;
    row.brand_id = 2;
    row.name_id = 7010;
    row.item_json = items;
    EXPECT_EQ(OfferFilter::Passes(filter, row, end_time), passes) << what;
  }
}

class ExchangeGuide : public ExchangeVisit {
 protected:
  ExchangeGuide() : ExchangeVisit(true) {}
  // Waits for a message of the guide, takes a numbered picture and taps the message away. It may
  // stand below or above, so the place is looked up again before the tap.
  void Hear() {
    WaitFor("the guide",
            [&] { return app.IsShown("Messages/Safe/Below") || app.IsShown("Messages/Safe/Above"); });
    Rest();
    app.TakePicture("exchange-guide-" + std::to_string(++_pictures));
    Tap(app.IsShown("Messages/Safe/Below") ? "Messages/Safe/Below/Tap" : "Messages/Safe/Above/Tap");
  }
  int _pictures = 0;
};

// A new user skips the first tutorials, as the guide of the exchange can only be followed once
// they are over. Then it goes from message to arrow to frames to the trade, with the footer locked
// on the way and free again at the end.
TEST_F(ExchangeGuide, LeadsToAFirstTrade) {
  Start();
  GoHomeAsNewUser();
  WaitToSee("Messages/Safe/Below");
  Tap("TutorialView_Main/Safe/Skip");
  WaitForPage("Home");
  TapWhenSeen("TutorialView_Partial/Safe/Skip");
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  VekApp::Instance().LoadScene("exchange", "SELECT_EXCHANGE_ID=2");
  WaitForPage("exchange");
  Hear();
  WaitToSee("Guide/Window");
  app.TakePicture("exchange-guide-arrow");
  const Vec2 place = app.PixelsAt("Guide/Window");
  // Taps the spot on the screen and not the window as an object, so the tap goes to whatever takes
  // it at that place, as a finger's would.
  Tap(Spot::Pixels(place.x, place.y));
  Hear();
  app.TakePicture("exchange-guide-frames");
  EXPECT_TRUE(app.IsShown("Shop/Guide/Frames"));
  const Footer& footer = *VekApp::Instance().Footer();
  // While the frames ask for a choice there is no way back. Choosing something removes the frames
  // and frees the button, as checked below.
  EXPECT_FALSE(footer._back_btn->IsInteractable());
  Tap(*Cell(101));
  app.TakePicture("exchange-guide-detail");
  EXPECT_FALSE(app.IsShown("Shop/Guide/Frames"));
  EXPECT_TRUE(footer._back_btn->IsInteractable());
  Tap(BUY);
  app.Tap(OK);
  WaitToSee(MESSAGE);
  Tap("SimpleDialog/Window/Buttons/Close");
  Hear();
  // The guide ends some time after its last message is tapped away. Only then must the frames and
  // the cover be gone and the menu usable again.
  WaitFor("the end", [] { return !VekApp::Instance().IsTutorialPlaying(); });
  Rest();
  app.TakePicture("exchange-guide-end");
  EXPECT_FALSE(app.IsShown("Shop/Guide/Frames"));
  EXPECT_FALSE(app.IsShown("Cover"));
  EXPECT_TRUE(footer._menu_open_btn->IsInteractable());
}

}  // namespace
}  // namespace tovrik

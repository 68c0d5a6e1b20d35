// The shop from its first visit on: looking around, buying with stones, and what is new.
#include "engine/assets/Resources.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "platform/Preferences.h"
#include "src/app/Footer.h"
#include "src/core/ItemParam.h"
#include "src/economy/shop/ShopItemDetailView.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/shop/ShopPurchaseDialogView.h"
#include "src/economy/uncalled/ShopDetailImageScroller.h"
#include "src/economy/uncalled/ShopItemSelectScroller.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionNoticeView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/BannerView.h"
#include "tests/app/App.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Lets a test walk through the shop as a user would. OpenShop enters it, Tap and Buy press through
// its dialogs, and Rest after each step lets answers and animations finish, so that the next look
// meets a still page. Cell and IsListed find an offer by its id through the active page, so the
// right tab and kind must be open before they are called.
class ShopVisit : public InSampleWorld {
 protected:
  void OpenShop(const std::string& params = "") {
    // With this preference set the warning dialog stays away, which would otherwise lie over the
    // page and catch the taps. A test that needs the dialog calls Open directly.
    platform::Preferences::SetInt("WarningTovrikDialog1", 1);  // read long ago
    Open("shop", params);
    Rest();
  }
  // Until pictures are there and nothing moves.
  void Rest() {
    // The order matters: an answer can start new movement, so the fixed 0.6 seconds count only
    // from the end of loading.
    WaitFor("an answer", [] { return !VekApp::Instance().IsLoading(); });
    app.Wait(0.6f);
  }
  // Use app.Tap instead where the next step has its own wait, as with the payment sheet.
  void Tap(const std::string& path) {
    app.Tap(path);
    Rest();
  }
  // The cell of an offer on the tab that is open.
  SceneObject& Cell(int shop_item_id) {
    // The lookup is the one by which a tutorial points at an offer. It takes the id as text and
    // gives an empty result if the open tab doesn't hold it.
    const auto cell = PageBase::GetActivePageBase()->FindTutorialGuidTargetObj(
        static_cast<int>(ProjectDefine::TutorialScriptNo::ShopListItemGuid), {std::to_string(shop_item_id)});
    // A reference can't be empty, so a failed lookup is passed on to app.Object under a name that
    // spells out the id.
    return cell ? *cell : app.Object("there is no offer " + std::to_string(shop_item_id));
  }
  // The same lookup as in Cell, but an offer that isn't there is a normal answer here, so tests
  // can also check that something is gone.
  bool IsListed(int shop_item_id) {
    return PageBase::GetActivePageBase()
        ->FindTutorialGuidTargetObj(static_cast<int>(ProjectDefine::TutorialScriptNo::ShopListItemGuid),
                                    {std::to_string(shop_item_id)})
        .Get();
  }
  // Ends with OK in the purchase dialog and doesn't check the outcome. The caller has to wait for
  // the dialog that reports it.
  void Buy(int shop_item_id) {
    app.Tap(Cell(shop_item_id));
    Rest();
    Tap("ShopItemDetailView/Item/Bar/Buy");
    Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  }
  // Reads what the app holds at this moment, so a test that compares must keep the earlier number
  // itself.
  static int Stones() { return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(); }
};

TEST_F(ShopVisit, ShowsAllThatIsSold) {
  Open("shop");
  // Asked before any kind has been opened. The same question gets the opposite answer at the end
  // of this test, once the loop has gone through the kinds.
  EXPECT_TRUE(ShopPage::IsShowShopBadge());
  Rest();
  app.TakePicture("shop-first-visit");
  const Ref<MissionNoticeManager> notices = MissionNoticeManager::OfApp();
  EXPECT_FALSE(notices->_mission_notice_view->Owner().IsActive()) << "it would lie over the dialog";
  EXPECT_FALSE(app.IsShown("WarningTovrikDialog/Window/Buttons/OK"));
  EXPECT_EQ(app.TextOf("WarningTovrikDialog/Window/Agree"), "先に、スクロールして読んでください");
  // Scrolling the notice is what unlocks agreement: the label changes from a request to scroll and
  // read first to a statement that one has understood. Only then does tapping Agree bring up the
  // OK button, which was hidden above.
  app.Drag("WarningTovrikDialog/Window/Notice", {0, 200});
  EXPECT_EQ(app.TextOf("WarningTovrikDialog/Window/Agree"), "読んで、わかりました");
  Tap("WarningTovrikDialog/Window/Agree");
  Tap("WarningTovrikDialog/Window/Buttons/OK");
  EXPECT_TRUE(notices->_mission_notice_view->Owner().IsActive()) << "it has waited";
  app.TakePicture("shop-picks");
  for (const char* kind : {"Tickets", "Sets", "Figures", "Bases", "Props", "Stamps", "Sounds", "Rooms",
                           "Interior", "Furniture", "Others"}) {
    const std::string chip = "Items/Kinds/Content/" + std::string(kind);
    // The row of kinds is wider than the screen. A chip whose middle lies beyond x = 560 is pulled
    // 220 to the left first, so that the tap lands on it.
    if (app.PixelsAt(chip).x > 560) app.Drag("Items/Kinds", {-220, 0});
    Tap(chip);
    app.TakePicture("shop-" + std::string(kind));
    // The sample world has something for sale in each of these kinds, so the note about an empty
    // list must stay hidden.
    EXPECT_FALSE(app.IsShown("Content/None")) << kind;
  }
  EXPECT_FALSE(ShopPage::IsShowShopBadge()) << "all has been seen";
  EXPECT_EQ(ShopPage::BadgeManager().GetShowTime(30004),
            ShopPage::BadgeManager::Instance().GetShowTime(30004))
      << "it is kept";
  Tap("Types/Stones");
  app.TakePicture("shop-stones");
  Tap("Types/Passes");
  app.TakePicture("shop-passes");
}

TEST_F(ShopVisit, FillsATablet) {
  Open("album");
  // The size changes while the album is open, so the shop is laid out for the tablet from its
  // start. The second change further down meets a shop that is already open and has to adapt.
  Renderer::SetScreenSize(1536, 2048);
  OpenShop();
  app.TakePicture("shop-tablet");
  const Vec2 banner = app.Object("Top/Banners").Rect().Size();
  // Width by height: a banner 1000 wide has to be about 310 high, or its picture would be
  // stretched or cut.
  EXPECT_NEAR(banner.x / banner.y, 3.23f, 0.01f) << "as the pictures are";
  Renderer::SetScreenSize(1920, 1080);
  app.Step(3);
  // At the full width of 1920 the ratio of 3.23 would give a height of about 594, more than half
  // of the 1080 there are. So the height has to be limited in a wide window.
  EXPECT_LT(app.Object("Top/Banners").Rect().Height(), 300) << "a wide window leaves room for the goods";
}

TEST_F(ShopVisit, SellsForStones) {
  // The parameter opens the detail of this offer at once, without a tap on its cell.
  OpenShop("SELECT_SHOP_ITEM_ID=3015");
  const int before = Stones();
  app.TakePicture("shop-detail");
  const std::string detail = "ShopItemDetailView/Item/";
  // The finger stays down while the hints are checked, since they could show during a drag. With
  // content that fits there is nothing to scroll to, so both must stay fully transparent even
  // then.
  app.Press(detail + "Scroll");
  app.Move({0, 200});
  for (const char* hint : {"More", "Top"})
    EXPECT_EQ(app.Get<GroupAlpha>(detail + hint)._alpha, 0) << "all is in sight";
  app.Release();
  Rest();
  Tap("ShopItemDetailView/Item/Bar/Buy");
  app.TakePicture("shop-purchase");
  // The server carries it out, but its answer is lost on the way.
  server.GetFaults().Add({{"path", "/api/shop/buy"}, {"cut", -1}, {"handled", true}});
  // The app gets no answer although the stones are already taken, so it has to find out the result
  // by asking again. That second request must not count as a second purchase.
  Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  WaitToSee("SimpleDialog/Window");
  app.TakePicture("shop-bought");
  EXPECT_NE(app.TextOf("SimpleDialog/Window").find("ハート ×1"), std::string::npos);
  // The offer costs 3 stones. Had the repeated request been charged too, the difference would be
  // 6.
  EXPECT_EQ(Stones(), before - 3) << "paid once";
  EXPECT_EQ(app.TextOf("TitleBar/StoneBar"), std::to_string(before - 3));
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  // The first Back closes the report of the purchase and shows the list again, where the offer
  // must have gone.
  app.Back();
  Rest();
  EXPECT_FALSE(IsListed(3015)) << "there was one for each";

  Tap("TitleBar/History");
  app.TakePicture("shop-history");
  EXPECT_NE(app.TextOf("PurchasesHistoryItemView").find("ハート"), std::string::npos);
  app.Back();
  Rest();

  // Pulls the row of kinds to the right, so that the chips at its start are in sight again before
  // Figures is tapped.
  app.Drag("Items/Kinds", {300, 0});
  Tap("Items/Kinds/Content/Figures");
  app.Tap(Cell(3005));
  Rest();
  Tap("ShopItemDetailView/Item/Bar/Buy");
  // This opens a notice on top of the purchase dialog. Its OK must close only the notice, since
  // the Cancel button below it is tapped next.
  Tap("ShopPurchaseDialogView/Window/Figures");
  app.TakePicture("shop-figure-notice");
  Tap("WarningTovrikDialog/Window/Buttons/OK");
  Tap("ShopPurchaseDialogView/Window/Buttons/Cancel");
  app.Back();
  Rest();
  app.Tap(Cell(3006));
  Rest();
  app.TakePicture("shop-detail-figure");
  EXPECT_FALSE(app.Get<Button>("ShopItemDetailView/Item/Bar/Buy").IsInteractable()) << "too few stones";
  // The back button of the device takes one step at a time: with a detail open it closes that and
  // stays in the shop. The same call at the end of the test finds no detail open and leaves the
  // scene.
  VekApp::Instance().Footer()->BackButtonProcessingCalling();
  Rest();
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  EXPECT_EQ(VekApp::GetActiveScene(), "shop");
  app.Tap(Cell(3006));
  Rest();
  // The stone bar is tapped while a detail is open. It has to close the detail and switch to the
  // tab with stones, where offer 1001 is listed.
  Tap("TitleBar/StoneBar");
  EXPECT_TRUE(IsListed(1001)) << "there are more";
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  VekApp::Instance().Footer()->BackButtonProcessingCalling();
  WaitFor("the page before", [] { return VekApp::GetActiveScene() != "shop"; });
}

TEST_F(ShopVisit, SellsASetWhileAnythingOfItFits) {
  Open("album");
  Own(ItemType::Stamp, 10, 0, 1);  // one has it once
  // The stamp is already owned, so the lanterns decide. With 98 one more fits and the set is for
  // sale. With 99 nothing of it fits, and Full is shown.
  for (const int lanterns : {98, 99}) {
    Own(ItemType::DioramaParts, 102, 0, lanterns);
    OpenShop("SELECT_SHOP_ITEM_ID=3004");
    EXPECT_EQ(app.IsShown("ShopItemDetailView/Item/Bar/Full"), lanterns == 99) << lanterns;
    // A full set can't be bought, so the steps below are only for the round with 98.
    if (lanterns == 99) break;
    // Changed only in the app's own data, after the page is open. Seven digits show whether a
    // large amount has room in the purchase dialog.
    UserData::Instance().IDataMgr().IUserCurrency().free_currency = 1234567;
    Tap("ShopItemDetailView/Item/Bar/Buy");
    app.TakePicture("shop-purchase-rich");
  }
}

TEST_F(ShopVisit, HasNoBannerForWhatIsSoldOut) {
  OpenShop();
  // This has to refer to the view's own list: a copy would still have the old size when it is
  // compared after the purchase.
  const auto& banners = app.Get<BannerView>("Top/Banners").banner_item_list();
  const size_t before = banners.size();
  Buy(3003);  // there is one for each
  WaitToSee("SimpleDialog/Window");
  EXPECT_EQ(banners.size(), before - 1);
}

TEST_F(ShopVisit, SellsForMoneyToWhoMayPay) {
  OpenShop("SELECT_SHOP_TYPE=1,SELECT_SHOP_KIND=0");
  app.Tap(Cell(1002));
  Rest();
  const std::string ok = "AgeVerificationView/Question/Window/Buttons/OK";
  // OK appears only for a complete, real date that isn't too late. 30 February doesn't exist,
  // seven digits are no full date, and 18 June 2025 is the last day accepted, as the 19th is
  // refused.
  for (const auto& [text, is_day] : {std::pair("20100230", false),
                                     {"20100228", true},
                                     {"20250619", false},
                                     {"20250618", true},
                                     {"2010022", false}}) {
    app.Get<InputField>("AgeVerificationView/Question/Window/Field").SetText(text);
    EXPECT_EQ(app.IsShown(ok), is_day) << text;
  }
  // The server doesn't believe everything.
  app.Get<InputField>("AgeVerificationView/Question/Window/Field").SetText("18991231");
  // A date in 1899 passes the check of the input field, so the refusal comes only after the second
  // window, as an error dialog. No birthday is stored by that, and the next tap on the offer asks
  // again.
  Tap(ok);
  Tap("AgeVerificationView/Check/Window/Buttons/OK");
  WaitToSee("ErrorDialogCanvas/Window");
  Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  app.Tap(Cell(1002));
  Rest();
  app.Get<InputField>("AgeVerificationView/Question/Window/Field").SetText("20100228");
  app.TakePicture("shop-birthday");
  Tap(ok);
  app.TakePicture("shop-birthday-check");
  Tap("AgeVerificationView/Check/Window/Buttons/OK");
  // Someone born in 2010 is under age in the sample world, so a question about the parents comes
  // before the detail of the offer.
  WaitToSee("UnderageDialog/Window");
  app.TakePicture("shop-parents");
  Tap("UnderageDialog/Window/Buttons/OK");
  Tap("ShopItemDetailView/Item/Bar/Buy");
  app.TakePicture("shop-purchase-money");
  // No rest here: the next thing to come is the payment sheet, and TapWhenSeen waits for that.
  app.Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  TapWhenSeen("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee("PurchaseConfirmDialogWithCanvas/Dialog/Window");
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  // Bought stones are counted apart from free ones, while the title bar shows the total of both.
  EXPECT_EQ(UserData::Instance().IDataMgr().IUserCurrency().paid_currency, 55);
  EXPECT_EQ(app.TextOf("TitleBar/StoneBar"), std::to_string(Stones()));
  app.Back();
  Rest();

  // The month's limit for this age is 5000 and the offer costs 800. With 4200 spent the sum is
  // exactly 5000, which is still allowed, so the dialog offers yes.
  UserData::Instance().IDataMgr().IPurchaseInfo().amount = 5000 - 800;
  app.Tap(Cell(1002));
  Rest();
  EXPECT_NE(app.TextOf("UnderageDialog/Window/Buttons").find("はい"), std::string::npos) << "just enough";
  app.Back();
  Rest();
  // One more makes 4201 + 800 = 5001, over the limit. Going back from the dialog must then leave
  // no detail open behind it.
  ++UserData::Instance().IDataMgr().IPurchaseInfo().amount;
  app.Tap(Cell(1002));
  Rest();
  app.TakePicture("shop-limit");
  app.Back();
  Rest();
  EXPECT_FALSE(app.IsShown("ShopItemDetailView"));
  // The amount is still 4201, but it now dates from the last day of May. It no longer counts in
  // the month of the sample world, so yes is offered again.
  UserData::Instance().IDataMgr().IPurchaseInfo().told_at = JapanTime(2025, 5, 31, 23);
  app.Tap(Cell(1002));
  Rest();
  EXPECT_NE(app.TextOf("UnderageDialog/Window/Buttons").find("はい"), std::string::npos) << "a new month";
}

TEST_F(ShopVisit, AsksForTheBirthdayAlsoWhenABannerLeadsToAnOffer) {
  // Opened by parameter, the detail comes up without the tap on a cell that asks for the birthday
  // in the test above. The question must then come at the latest when the purchase is confirmed.
  OpenShop("SELECT_SHOP_ITEM_ID=1002");
  Tap("ShopItemDetailView/Item/Bar/Buy");
  Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  EXPECT_TRUE(app.IsShown("AgeVerificationView/Question/Window"));
}

TEST_F(ShopVisit, SellsAPassAndWaitsForPayments) {
  OpenShop("SELECT_SHOP_TYPE=2,SELECT_SHOP_KIND=0");
  const auto birthday = VekWebApi::CreateAdd_Request("user/birthday_change", R"({"birthday":19900101})");
  // The birthday is sent straight to the server. It has to be known before the first tap on an
  // offer, or the age question would come up in between.
  WaitFor("the birthday", [&] { return birthday->IsCmp(); });
  app.Tap(Cell(2001));
  Rest();
  app.TakePicture("shop-pass");
  // A pass has its own layout within the detail view, with buttons under Pass instead of the bar
  // under Item.
  Tap("ShopItemDetailView/Pass/Buttons/OK");
  app.Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  TapWhenSeen("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee("PurchaseConfirmDialogWithCanvas/Dialog/Window");
  app.Back();
  Rest();
  app.TakePicture("shop-pass-active");
  // The list marks the pass as in use. Its detail can still be opened, but it no longer has a
  // button to buy it a second time.
  EXPECT_NE(app.TextOf("Content/Passes/List").find("利用中"), std::string::npos);
  app.Tap(Cell(2001));
  Rest();
  EXPECT_FALSE(app.IsShown("ShopItemDetailView/Pass/Buttons/OK"));
  app.Back();
  Rest();

  Tap("Types/Stones");
  app.Tap(Cell(1001));
  Rest();
  Tap("ShopItemDetailView/Item/Bar/Buy");
  app.Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  // Choosing to pay later leaves the purchase open, neither done nor cancelled. The app warns of
  // this, and the detail stays open behind the warning.
  TapWhenSeen("PurchaseSheet/Panel/Choices/Later");
  WaitToSee("DeferredPurchaseWarningDialogViewWithCanvas/Dialog/Window");
  app.TakePicture("shop-later");
  app.Back();
  Rest();
  // While the payment is pending the purchase dialog still opens, but without OK, so that the same
  // stones can't be ordered twice.
  Tap("ShopItemDetailView/Item/Bar/Buy");
  app.TakePicture("shop-pending");
  EXPECT_FALSE(app.IsShown("ShopPurchaseDialogView/Window/Buttons/OK"));
}

TEST_F(ShopVisit, CanBeSearched) {
  OpenShop("SELECT_SHOP_TYPE=3,SELECT_SHOP_KIND=6");
  const std::string window = "ShopFilterDialog/Window/";
  // Opens the filter window, taps the given parts and leaves by the named button. OK applies the
  // choice, while Close drops it.
  const auto filter = [&](const std::vector<std::string>& taps, const char* end) {
    Tap("Items/Filter");
    for (const std::string& path : taps) app.Tap(window + path);
    Tap(window + "Buttons/" + end);
  };
  EXPECT_TRUE(IsListed(3014));
  filter({"Filters/Others/NotOwned"}, "OK");
  app.TakePicture("shop-not-owned");
  EXPECT_FALSE(IsListed(3014)) << "new users have it";
  EXPECT_TRUE(IsListed(3011));
  EXPECT_TRUE(app.IsShown("Items/Filter/On"));
  // Reset changes only what the window shows. Left by Close, the former filter stays in force, so
  // 3014 is still hidden, and only the next call with OK brings it back.
  filter({"Title/Reset"}, "Close");
  EXPECT_FALSE(IsListed(3014)) << "nothing was applied";
  filter({"Title/Reset"}, "OK");
  EXPECT_TRUE(IsListed(3014));
  EXPECT_FALSE(app.IsShown("Items/Filter/On"));

  // The offer is found by two different words. The second one no longer finds it once Series is
  // tapped, so that box changes which names are searched.
  for (const auto& [text, taps, is_found] : {std::tuple("街", std::vector<std::string>(), true),
                                             {"まちかど", {}, true},
                                             {"まちかど", {"Filters/Names/Series"}, false},
                                             {"xyz", {}, false}}) {
    // Each round starts from an empty field and reset filters, or the word and boxes of the round
    // before would still narrow the list.
    app.Get<InputField>(window + "Filters/Field").SetText("");
    Tap("Items/Filter");
    Tap(window + "Title/Reset");
    app.Tap(window + "Filters/Field");
    app.Type(text);
    app.PressKey(Key::Enter);
    for (const std::string& path : taps) app.Tap(window + path);
    Tap(window + "Buttons/OK");
    EXPECT_EQ(IsListed(3011), is_found) << text;
  }
  // This relies on the last round above being the one that finds nothing. A case added behind it
  // would have to find nothing as well.
  EXPECT_EQ(app.TextOf("Content/None"), "見つかりませんでした。");
}

// Its details and purchase dialog also serve the exchange.
TEST_F(ShopVisit, ShowsWhatIsTradedForItems) {
  OpenShop();
  MExchangeShopModelMgr rows;
  rows.Load();
  auto& view = app.Get<ShopItemDetailView>("ShopItemDetailView");
  const auto row = rows.GetList().front();
  // Puts the first row of the exchange into the view, with as many points in hand as given, and
  // tells whether it could be bought. One point below the price isn't enough, the exact price is,
  // and sold out refuses even that.
  const auto show = [&](int owned, bool is_sold_out) {
    view.SetData(std::make_shared<ApiExchangeShopMgr::ShopDataModel>(ApiExchangeShopMgr::ShopDataModel{
        .is_sold_out = is_sold_out,
        .use_item_data = std::make_shared<ResponseItemData>(
            ResponseItemData{.item_type = ItemType::Point, .item_id = 1, .num = owned}),
        .model = row}));
    Rest();
    return view._purchase_button->IsInteractable();
  };
  EXPECT_FALSE(show(row->price - 1, false));
  EXPECT_FALSE(show(row->price, true));
  MShopModel unknown;  // of a later version
  unknown.pay_type = MShopModel::PayType{3};
  view.SetData(std::make_shared<ApiShopMgr::ShopDataModel>(
      ApiShopMgr::ShopDataModel{.model = std::make_shared<MShopModel>(unknown)}));
  EXPECT_FALSE(view._purchase_button->IsInteractable()) << "nobody knows how to pay for it";
  // Comes after the refused ones, so the detail left open can be bought for the taps that follow.
  // It also shows that an unknown way to pay doesn't block the next offer.
  EXPECT_TRUE(show(row->price, false));
  app.TakePicture("shop-detail-exchange");
  int bought = 0;
  // The handler only notes the id, which shows that OK passes on the row that was put in. It
  // writes to a local variable, so it must not be called after this test.
  view._shop_purchase_dialog_view->_on_exchange_purchase = [&](const auto& tapped) {
    bought = tapped->exchange_item_id;
  };
  Tap("ShopItemDetailView/Item/Bar/Buy");
  app.TakePicture("shop-purchase-exchange");
  Tap("ShopPurchaseDialogView/Window/Buttons/OK");
  EXPECT_EQ(bought, row->exchange_item_id);
  app.Back();
  Rest();
  EXPECT_FALSE(app.IsShown("ShopItemDetailView")) << "one step back, though it was opened three times";
  EXPECT_EQ(VekApp::GetActiveScene(), "shop");
}

// ---- Views that pages may take ----------------------------------------------------------------

TEST(ShopViews, StepThroughPictures) {
  App app;
  // The names stand for the ids used below: 000000007 is thumbnail 7 filled up to nine digits, and
  // 1 to 4 are the detail pictures. All are copies of one icon, as only their presence matters.
  const std::filesystem::path folder = testing::TempDir() + "shop-pictures";
  for (const char* name :
       {"ShopItem/000000007", "ShopDetail/1", "ShopDetail/2", "ShopDetail/3", "ShopDetail/4"}) {
    const std::filesystem::path path = folder / "Shop" / (name + std::string(".png"));
    std::filesystem::create_directories(path.parent_path());
    std::filesystem::copy_file("assets/Style/Icon/shop.png", path,
                               std::filesystem::copy_options::overwrite_existing);
  }
  Resources::AddFolder(folder);
  // All three views sit on the same object and get their parts by name, hence NextPicture beside
  // Next. The two objects named Base are patterns from which the scrollers make their entries.
  app.LoadDocument(R"({ "name": "Views", "rect": { "size": [600, 600] },
    "ShopBannerView": { "_content": "Banners", "_next_button": "Next", "_back_button": "Back",
                        "_banner_num_icons": ["Dot1", "Dot2"], "_banner_num": 2, "_banner_width": 300 },
    "ShopDetailImageScroller": { "_content": "Pictures", "_image_base": "Pictures/Base",
                                 "_next_button": "NextPicture", "_back_button": "BackPicture" },
    "ShopItemSelectScroller": { "_content": "Items", "_item_base": "Items/Base" },
    "children": [
      { "name": "Banners", "rect": { "size": [10, 10] } },
      { "name": "Dot1", "rect": { "size": [10, 10] }, "Image": {} }, { "name": "Dot2", "rect": { "size": [10, 10] }, "Image": {} },
      { "name": "Next", "rect": { "size": [50, 50], "position": [-200, 200] }, "Image": {}, "Button": {} },
      { "name": "Back", "rect": { "size": [50, 50], "position": [-100, 200] }, "Image": {}, "Button": {} },
      { "name": "NextPicture", "rect": { "size": [50, 50], "position": [100, 200] }, "Image": {}, "Button": {} },
      { "name": "BackPicture", "rect": { "size": [50, 50], "position": [200, 200] }, "Image": {}, "Button": {} },
      { "name": "Pictures", "rect": { "size": [216, 72] }, "children": [
        { "name": "Base", "rect": { "size": [72, 72] }, "Image": {}, "Button": {},
          "ShopDetailImage": { "_image": ".", "_select_object": "./Frame", "_button": "." },
          "children": [ { "name": "Frame" } ] } ] },
      { "name": "Items", "rect": { "size": [216, 72], "position": [0, -200] }, "children": [
        { "name": "Base", "rect": { "size": [72, 72] }, "Image": {}, "Button": {},
          "ShopItemDataView": { "_thumbnail_image": ".", "_price_text": "./Price", "_pickup_object": "./Pickup", "_button": "." },
          "children": [ { "name": "Price", "RichText": { "_catches_touches": false } }, { "name": "Pickup" } ] } ] } ] })");
  const auto place = [&](const char* object) { return app.Object(object).Rect().AnchoredPosition().x; };
  // Two banners of 300 each: the first tap moves the row to -300, the second one goes past the end
  // and back to 0. Eleven steps let each slide finish.
  for (const float x : {-300.0f, 0.0f}) {
    app.Tap("Views/Next");
    app.Step(11);
    EXPECT_NEAR(place("Views/Banners"), x, 0.1f);
  }

  int selected = 0;
  // The count reaches three with only two taps, since SetData itself already selects the first
  // picture and reports it.
  app.Get<ShopDetailImageScroller>("Views").SetData({1, 2, 3, 4}, [&](const auto& picture) {
    EXPECT_TRUE(picture);
    ++selected;
  });
  app.Tap("Views/BackPicture");
  // Going back from the first picture wraps round to the fourth. Four pictures take 288 and the
  // view is 216 wide, so -72 is as far as the row may move.
  EXPECT_EQ(place("Views/Pictures"), -72) << "three of four are in sight";
  app.Tap("Views/NextPicture");
  EXPECT_EQ(place("Views/Pictures"), 0);
  EXPECT_EQ(selected, 3);

  const auto row = std::make_shared<MShopModel>();
  row->price = 1200;
  row->thumbnail_image_id = 7;
  const MShopModel* chosen = nullptr;
  app.Get<ShopItemSelectScroller>("Views").SetData({row}, [&](const auto& tapped) { chosen = tapped.get(); });
  app.Step(1);
  EXPECT_EQ(app.TextOf("Views/Items"), "1,200");
  // The pattern itself isn't an entry: what can be tapped is its copy, which has (Clone) added to
  // its name. The tap has to hand back the very row that was put in, not one equal to it.
  app.Tap("Items/Base(Clone)");
  EXPECT_EQ(chosen, row.get());
}

}  // namespace
}  // namespace tovrik

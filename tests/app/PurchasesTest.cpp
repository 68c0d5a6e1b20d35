// Purchases for money, from the device's sheet to the goods.
#include "platform/PurchaseSheet.h"
#include "server/Clock.h"
#include "src/app/Footer.h"
#include "src/core/AppSettingData.h"
#include "src/core/VekDbg.h"
#include "src/economy/store/CurrencyInfoDialog.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "tests/Noon.h"
#include "tests/app/App.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

using PurchaseResult = InAppPurchaseController::PurchaseResult;
using PendingResult = InAppPurchaseController::PendingResult;

// The tests look for this window to learn that stones were delivered, read the amount from its
// text, and append "/OK" to press its button.
constexpr const char* ARRIVED = "PurchaseConfirmDialogWithCanvas/Dialog/Window";

// Drives whole purchases through the running app. A test asks for a shop item, answers on the
// sheet and waits for the end; the outcome is then read from the controller singleton and the
// client's user data. Both keep their state within a test, so later steps build on the stones and
// pending items of earlier ones.
class PurchaseWalk : public InSampleWorld {
 protected:
  // The birthday is sent and awaited before anything is bought, so no purchase overtakes it. A
  // test that buys nothing can call Open("Home") directly.
  void OpenHome() {
    Open("Home");
    const auto birthday = VekWebApi::CreateAdd_Request("user/birthday_change", R"({"birthday":19900101})");
    WaitFor("the birthday", [&] { return birthday->IsCmp(); });
  }
  // The sheet is open then.
  void Ask(const char* shop_item_id) {
    controller().StartInAppPurchase(nullptr, shop_item_id);
    WaitToSee("PurchaseSheet/Panel/Choices");
  }
  // Holds for every outcome, so the caller still has to check the result. The half second gives
  // the sheet time to close; after it neither the sheet nor the loading state may remain.
  void WaitForEnd() {
    WaitFor("the purchase to end", [&] { return controller().IsEnd(); });
    app.Wait(0.5f);
    EXPECT_FALSE(app.IsShown("PurchaseSheet"));
    EXPECT_FALSE(VekApp::Instance().IsLoading());
  }
  // As after a start of the app.
  void LogInOnDay(int day) {
    // The offset is worked out from the day alone and isn't added to an earlier one. Day 1 gives
    // 86400 + 3600 = 90000 seconds beyond noon, and calling it twice with 1 means two starts on
    // the same day.
    server::Clock::SetAhead(UntilNoon().count() + day * 24 * 3600 + 3600);  // an hour later
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
    app.Wait(1);
  }
  // Goes back once a second for as long as the bonus is shown, however many steps it has, and does
  // nothing if there is none.
  void CloseLoginBonus() {
    while (app.IsShown("LoginBonusManager")) {
      app.Back();
      app.Wait(1);
    }
  }
  static InAppPurchaseController& controller() { return InAppPurchaseController::Instance(); }
  // Counts paid stones only. The free ones are kept apart, which is why pages that show the sum
  // say 60 when this gives 10.
  static int PaidStones() { return UserData::Instance().IDataMgr().IUserCurrency().paid_currency; }
};

// One user cancels, buys 120 stones, puts off 55 and gets them the next day. The order matters,
// since the balance adds up: 0, then 120, then 120 + 55 = 175.
TEST_F(PurchaseWalk, IsBoughtCancelledOrPutOffUntilTheNextDay) {
  OpenHome();
  EXPECT_EQ(InAppPurchaseController::GetLocalizedInfo("tovrik_stone_120")->_priceString, "¥1,600");
  // An unknown product gives null, so callers have to check before they read a price.
  EXPECT_EQ(InAppPurchaseController::GetLocalizedInfo("tovrik_stone_999"), nullptr);

  Ask("1003");
  app.TakePicture("purchase-sheet");
  app.Back();
  WaitForEnd();
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::CancelOrFailed);

  Ask("1003");
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  WaitForEnd();
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::Successs);
  EXPECT_EQ(PaidStones(), 120);
  int closed = 0;
  // The callback counts how often the dialog closes. The back key must close it and run the
  // callback exactly once.
  controller().ShowAcceptPurchaseDialog([&] { ++closed; });
  app.Wait(0.5f);
  app.TakePicture("purchase-arrived");
  EXPECT_NE(app.TextOf(ARRIVED).find("ヴェルモアストーン 120個"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(closed, 1);

  Ask("1002");
  app.Tap("PurchaseSheet/Panel/Choices/Later");
  WaitForEnd();
  // Putting off succeeds in the pending result while the purchase result reads CancelOrFailed.
  // Whoever looks only at the latter can't tell it from a cancelled purchase.
  EXPECT_EQ(controller().GetPendingResult(), PendingResult::Successs);
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::CancelOrFailed);
  app.Tap("Footer/HomeMenu/Tabs/Menu");
  app.Tap("sub_buttons/DeferredPurchase");
  WaitToSee("DeferredPurchaseListDialog/Window");
  app.TakePicture("purchase-pending");
  // The time is cut after "12:0", so any minute from 12:00 to 12:09 matches while the clock runs
  // on during the test.
  EXPECT_NE(
      app.TextOf("DeferredPurchaseListDialog/Window/List").find("ヴェルモアストーン 55個\n2025-06-18 12:0"),
      std::string::npos);
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("DeferredPurchaseListDialog"));
  EXPECT_TRUE(app.IsShown("Footer/List")) << "the back key closes the list only";

  LogInOnDay(1);
  CloseLoginBonus();
  EXPECT_NE(app.TextOf(ARRIVED).find("ヴェルモアストーン 55個"), std::string::npos);
  EXPECT_EQ(PaidStones(), 175);
  app.Tap(ARRIVED + std::string("/OK"));
  // A second start on the same day must neither show the window nor add the 55 again.
  LogInOnDay(1);
  EXPECT_FALSE(app.IsShown(ARRIVED));
  EXPECT_EQ(PaidStones(), 175) << "it is confirmed";
}

// The page goes at three moments: with the sheet open, before the sheet has opened, and after the
// user has paid. The first two end without goods, the third must still deliver.
TEST_F(PurchaseWalk, IsCancelledWhenItsPageGoes) {
  const auto leave = [this] {
    VekApp::Instance().LoadScene("Title");
    WaitForPage("Title");
  };
  const auto begin_again = [this] {
    app.Tap("Root/Start");
    WaitForPage("Home");
    app.Wait(1);
  };
  OpenHome();
  Ask("1003");
  leave();
  WaitForEnd();
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::CancelOrFailed);

  begin_again();
  // The delay keeps the start request unanswered while the scene changes. The controller is called
  // directly because Ask() would wait for a sheet that mustn't appear.
  server.GetFaults().Add({{"path", "/api/shop/in_app_purchase_start"}, {"delay_ms", 1000}});
  controller().StartInAppPurchase(nullptr, "1003");
  leave();
  WaitForEnd();  // the sheet would open over the title

  begin_again();
  Ask("1001");
  // Takes the callback out of the sheet and leaves null there, so that closing the sheet with its
  // page can't answer first. It has to be taken before leave(), while the sheet can still be
  // found.
  const auto answer = std::exchange(app.Get<platform::PurchaseSheet>("PurchaseSheet").Answered, nullptr);
  leave();
  answer(platform::PurchaseSheet::Answer::Buy);  // the payment was on its way
  WaitForEnd();
  begin_again();
  EXPECT_TRUE(app.IsShown(ARRIVED));
  EXPECT_EQ(PaidStones(), 10);
}

// Between the payment and its registration.
TEST_F(PurchaseWalk, IsCutOffAndArrivesAtTheNextStart) {
  OpenHome();
  Ask("1001");
  // The payment itself succeeds and only its registration fails. With 0 for times the fault stays
  // until Clear(), so repeated attempts fail too.
  server.GetFaults().Add({{"path", "/api/shop/in_app_purchase"}, {"status", 500}, {"times", 0}});
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee("ErrorDialogCanvas/Window");
  app.TakePicture("purchase-cut-off");
  EXPECT_NE(app.TextOf("ErrorDialogCanvas/Window").find("次にはじめたときに届きます"), std::string::npos);
  // Cleared before the button is pressed, because the button leads to the title and the next start
  // registers the purchase again.
  server.GetFaults().Clear();
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  EXPECT_FALSE(VekApp::Instance().IsLoading());
  EXPECT_EQ(PaidStones(), 0);
  app.Tap("Root/Start");
  WaitForPage("Home");
  WaitToSee(ARRIVED);
  EXPECT_EQ(PaidStones(), 10);
}

// The server can't take it, whatever the reason.
TEST_F(PurchaseWalk, KeepsNobodyFromHomeUntilItArrives) {
  constexpr const char* PATH = "/api/shop/in_app_purchase";
  constexpr const char* WINDOW = "ErrorDialogCanvas/Window";
  const auto start = [this] {
    WaitForPage("Title");
    app.Tap("Root/Start");
    WaitForPage("Home");
  };
  OpenHome();
  Ask("1001");
  // Here the server answers with an error code instead of a failed status, and the user must read
  // the same promise as after a cut-off.
  server.GetFaults().Add({{"path", PATH}, {"code", 9004}});
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee(WINDOW);
  app.TakePicture("purchase-across-days");
  EXPECT_NE(app.TextOf(WINDOW).find("次にはじめたときに届きます"), std::string::npos);

  // Set before the button leads back to the title, so that the attempt at the next start fails as
  // well. That one has a different text, and closing it must leave the user at home.
  server.GetFaults().Add({{"path", PATH}, {"status", 500}, {"times", 0}});
  app.Tap(std::string(WINDOW) + "/Buttons/Button1");
  start();
  WaitToSee(WINDOW);
  app.TakePicture("purchase-unconfirmed");
  EXPECT_NE(app.TextOf(WINDOW).find("もう一度確認します"), std::string::npos);
  app.Tap(std::string(WINDOW) + "/Buttons/Button1");
  app.Wait(1);
  EXPECT_EQ(VekApp::GetActiveScene(), "Home");
  EXPECT_FALSE(app.IsShown(WINDOW));
  EXPECT_FALSE(controller().IsNeedAppServerConnection()) << "the shop would sell nothing else";

  server.GetFaults().Clear();
  // Four requests fail and the fifth gets through, so the start has to make at least five attempts
  // before the window can appear.
  server.GetFaults().Add({{"path", PATH}, {"status", 500}, {"times", 4}});  // it has recovered when home asks
  VekApp::Instance().LoadScene("Title");
  start();
  WaitToSee(ARRIVED);
  EXPECT_EQ(PaidStones(), 10);
}

TEST_F(PurchaseWalk, ArrivesAtHomeAfterMaintenance) {
  OpenHome();
  Ask("1001");
  // Without a count the fault is used up by one request. That is why no Clear() follows: the
  // attempt made after the dialog closes goes through.
  server.GetFaults().Add(
      {{"path", "/api/shop/in_app_purchase"}, {"code", 9003}, {"sys_info", {{"mainte_type", 2}}}});
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee("MaintenanceDialogCanvas/Window");
  app.TakePicture("purchase-maintenance");
  app.Tap("MaintenanceDialogCanvas/Window/Button");
  WaitToSee(ARRIVED);
  EXPECT_EQ(PaidStones(), 10);
  app.Tap(ARRIVED + std::string("/OK"));
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf("Safe/Stones"), "60") << "50 are the present for new users";
}

// What was paid or put off waits until it opens again.
TEST_F(PurchaseWalk, AClosedShopKeepsNobodyOut) {
  // Closes a single endpoint until Clear(), so the rest of the server, and with it home, still
  // works.
  const auto close = [this](const char* endpoint) {
    server.GetFaults().Add({{"path", std::string("/api/shop/") + endpoint},
                            {"code", 9003},
                            {"sys_info", {{"mainte_type", 2}}},
                            {"times", 0}});
  };
  const auto go_home = [this] {
    TapWhenSeen("MaintenanceDialogCanvas/Window/Button");
    app.Wait(1);
  };
  OpenHome();
  Ask("1002");
  close("in_app_purchase_pending");
  app.Tap("PurchaseSheet/Panel/Choices/Later");
  go_home();
  WaitForPage("Home");
  server.GetFaults().Clear();

  Ask("1001");
  // Exactly one entry: the closed endpoint has neither lost the item that was put off nor doubled
  // it. The new purchase has also reset the pending result.
  const std::vector<int> pending = {1002};
  EXPECT_EQ(UserData::Instance().IDataMgr().IPurchaseInfo().pending_shop_id_list, pending);
  EXPECT_EQ(controller().GetPendingResult(), PendingResult::None) << "that was another purchase";
  close("in_app_purchase");
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  go_home();
  go_home();  // which has tried it once more
  WaitForPage("Home");
  // Long enough for a third dialog to show up. Home may try once per visit, or the user would be
  // caught between dialog and home.
  app.Wait(2);
  EXPECT_FALSE(app.IsShown("MaintenanceDialogCanvas"));

  VekApp::Instance().LoadScene("Title");
  WaitForPage("Title");
  app.Tap("Root/Start");
  go_home();
  WaitForPage("Home");
  app.Wait(2);
  EXPECT_FALSE(app.IsShown("MaintenanceDialogCanvas"));
  EXPECT_NE(InAppPurchaseController::GetLocalizedInfo("tovrik_stone_010"), nullptr);
  server.GetFaults().Clear();
  // Opening the shop is enough to deliver what was paid, without another start of the app.
  VekApp::Instance().LoadScene("shop");
  WaitForPage("shop");
  WaitFor("the stones", [] { return PaidStones() == 10; });
  app.Wait(0.5f);
  EXPECT_EQ(app.TextOf("TitleBar/StoneBar"), "60") << "50 are the present for new users";
}

TEST_F(PurchaseWalk, TellsWhenTheStoreDoesNotAnswer) {
  OpenHome();
  // Set before the sheet opens, so that it is built in this language.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  Ask("1001");
  app.TakePicture("purchase-sheet-german");
  // It gets the money, but its answers are lost.
  server.GetFaults().Add({{"path", "/store/buy"}, {"cut", -1}, {"handled", true}, {"times", 0}});
  app.Tap("PurchaseSheet/Panel/Choices/Buy");
  WaitToSee("PurchaseSheet/Panel/Problem");
  app.TakePicture("purchase-problem");
  app.Tap("PurchaseSheet/Panel/Problem/Close");
  WaitForEnd();
  // CancelOrFailed doesn't prove that nothing was paid. The money is taken here, and the goods
  // come with the next start.
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::CancelOrFailed);
  server.GetFaults().Clear();
  LogInOnDay(0);
  EXPECT_TRUE(app.IsShown(ARRIVED));
  EXPECT_EQ(PaidStones(), 10) << "once";

  server.GetFaults().Add({{"path", "/store/open"}, {"status", 500}, {"times", 0}});
  LogInOnDay(0);
  EXPECT_FALSE(InAppPurchaseController::IsInitSuccess());
  EXPECT_EQ(InAppPurchaseController::GetLocalizedInfo("tovrik_stone_010"), nullptr);
  // With no store to ask, the purchase has to end by itself instead of waiting for a sheet.
  controller().StartInAppPurchase(nullptr, "1001");
  WaitForEnd();
  EXPECT_EQ(controller().GetPurchaseResult(), PurchaseResult::CancelOrFailed);
  server.GetFaults().Clear();
  // The store failed to open at the start, so prices can only appear here if the shop opens it
  // again.
  VekApp::Instance().LoadScene("shop", "SELECT_SHOP_TYPE=1,SELECT_SHOP_KIND=0");
  WaitForPage("shop");
  WaitFor("the prices", [&] { return app.TextOf("Stones/List").find("¥160") != std::string::npos; });
}

TEST_F(PurchaseWalk, TheMenuTellsOfStonesAndLimits) {
  Open("Home");
  VekApp::Instance().Footer()->ShowMenuList();
  app.Tap("sub_buttons/DeferredPurchase");
  WaitToSee("DeferredPurchaseListDialog/Window/List/None");
  app.TakePicture("purchase-pending-none");
  app.Back();
  app.Wait(0.5f);
  // Written straight into the client's copy, without the server. Five digits show the separator,
  // and with 0 free stones the total has to equal the paid ones.
  UserData::Instance().IDataMgr().IUserCurrency() = {.free_currency = 0, .paid_currency = 12345};
  app.Tap("sub_buttons/Other");
  app.Tap("Menu2/Rows/Balance");
  app.Wait(0.5f);
  app.TakePicture("purchase-balance");
  EXPECT_NE(app.TextOf("CurrencyInfo/Balance").find("12,345個\n無料のストーン\n0個\n合計\n12,345個"),
            std::string::npos);
  // Closes the balance only; the menu below must stay, for the next tap needs its rows.
  VekApp::Instance().Footer()->BackButtonProcessingCalling();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("CurrencyInfo/Balance"));
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  app.Tap("Menu2/Rows/PurchaseLimit");
  app.Wait(0.5f);
  app.TakePicture("purchase-limit");
}

// ---- A store that reports what a test wants ---------------------------------------------------

class ScriptedStore : public platform::Store {
 public:
  // Calls the listener back before it returns, so initialization is over within the same call. The
  // listener is held weakly, and the test has to keep its purchase alive.
  void Initialize(const Setup&, std::weak_ptr<platform::StoreListener> listener_) override {
    listener = listener_;
    listener.lock()->OnInitialized(*this);
  }
  const std::vector<platform::StoreProduct>& Products() const override { return products; }
  // Throws, to show that an exception from the store ends the purchase and doesn't reach the
  // caller.
  void Buy(const std::string&, const std::string&) override { throw std::runtime_error("out of order"); }
  void Confirm(const platform::StoreProduct&) override {}

  // Only "hat" can be bought. Its receipt is a word that can be searched for in the debug report.
  std::vector<platform::StoreProduct> products = {{.id = "sold out"},
                                                  {.id = "hat", .is_available = true, .receipt = "secret"}};
  std::weak_ptr<platform::StoreListener> listener;
};

TEST(PurchaseStep, EndsWhateverTheStoreDoes) {
  const App app;
  auto made = std::make_unique<ScriptedStore>();
  // Taken before the ownership moves to Store, as the pointer is null afterwards. It's valid while
  // this store stays the instance.
  ScriptedStore& store = *made;
  platform::Store::SetInstance(std::move(made));
  const auto purchase = std::make_shared<InAppPurchase>();
  EXPECT_FALSE(InAppPurchase::IsInitialized());
  // Buying before initialization has to end at once too, as nothing would ever call back.
  purchase->BuyProduct("hat");
  EXPECT_TRUE(purchase->IsStorePurchaseProcess());
  purchase->InitializePurchasing({});
  EXPECT_TRUE(purchase->IsEndInit());
  // Three ways to fail: a product that isn't listed, one that isn't available, and one whose Buy()
  // throws.
  for (const char* const product : {"unknown", "sold out", "hat"}) {
    purchase->BuyProduct(product);
    EXPECT_TRUE(purchase->IsStorePurchaseProcess()) << product;
  }
  // Reported while no purchase is waiting for it. The next BuyProduct() must not clear it from the
  // list.
  store.listener.lock()->OnPurchased(store.products[1]);
  purchase->BuyProduct("hat");
  EXPECT_EQ(purchase->GetConsumpPendingProductList().size(), 1u) << "what has come meanwhile isn't lost";
  EXPECT_EQ(VekDbg::Instance().GetDebugReportMsg().find("secret"), std::string::npos);
}

}  // namespace
}  // namespace tovrik

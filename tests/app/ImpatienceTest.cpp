// Drawing, buying, receiving, selling and choosing, by somebody who hits each button again and again.
#include "platform/Preferences.h"
#include "src/core/ItemParam.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

class Impatience : public InSampleWorld {
 protected:
  void Hit(const Spot& spot, int times = 4) { app.TapAtOnce(spot, times); }
  // The condition does the tapping itself: whenever WaitFor asks, it hits once more and then looks
  // for the path.
  void HitUntil(const Spot& spot, const std::string& path) {
    WaitFor(path, [&] {
      Hit(spot, 1);
      return app.IsShown(path);
    });
  }
  // Waits until neither loading nor a fade is going on, then a bit longer for windows that still
  // move.
  void Rest() {
    WaitFor("an answer", [] { return !VekApp::Instance().IsLoading() && !VekApp::Instance().IsFade(-1); });
    app.Wait(0.6f);
  }
  // Sends a request past the pages, to set up what a test needs, and returns when it is complete.
  void Call(const std::string& endpoint, const std::string& body) {
    const auto call = VekWebApi::CreateAdd_Request(endpoint, body);
    WaitFor(endpoint, [&] { return call->IsCmp(); });
  }
  // Give(900, 1, 200), for example, asks for 200 pieces of item 1 of type 900.
  void Give(int type, int id, int count) {
    Call("debug/add_item", R"({"add_item_data":[{"item_type":)" + std::to_string(type) + R"(,"item_id":)" +
                               std::to_string(id) + R"(,"num":)" + std::to_string(count) + "}]}");
  }
  // Reads the sample server's own count. A path without an entry counts as zero.
  int64_t Requests(const char* path) {
    const auto counts = server.GetFaults().Counts();
    const auto* const count = counts.if_contains(path);
    return count == nullptr ? 0 : count->as_int64();
  }
  static int Stones() { return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency(); }
  static int Count(int type, int id) { return InventoryItem::OfUser().GetHaveItemNum(type, id, 0, 0); }
};

TEST_F(Impatience, EmptiesABoxAndFillsItOnce) {
  Open("lotra", "SELECT_LOTRA_ID=2");
  Give(900, 1, 200);
  Rest();
  const std::string page = "Carousel/Snap/Content/Page[1]/Bottom/";
  Hit(page + "Panel/Buttons/All");
  app.Wait(1);
  // Forty hits fall on the same button. The server's counts at the end show whether more than one
  // of them was taken.
  Hit("DrawDialog/Window/Buttons/OK", 40);
  HitUntil(Spot::Units(360, 500), "Results");  // through the whole presentation
  Rest();
  app.TakePicture("impatience-box");
  Hit("Results/Bottom/Buttons/Top");
  Rest();
  app.TakePicture("impatience-box-empty");
  Hit(page + "Panel/Reset");
  app.Wait(1);
  Hit("ResetDialog/Window/Buttons/OK", 40);
  Rest();
  app.TakePicture("impatience-box-reset");
  EXPECT_EQ(Requests("/api/lotra/result"), 1);
  EXPECT_EQ(Requests("/api/lotra/reset"), 1);
}

TEST_F(Impatience, PaysForNothingByTappingOn) {
  Open("lotra", "SELECT_LOTRA_ID=2");
  Give(900, 1, 200);
  Rest();
  app.Tap("Carousel/Snap/Content/Page[1]/Bottom/Panel/Buttons/All");
  const std::string ok = "DrawDialog/Window/Buttons/OK";
  // Six taps 0.4 seconds apart go on for 2.4 seconds. None of them may draw, as they could still
  // belong to the tapping that opened the window.
  for (int tap = 0; tap < 6; ++tap) {
    app.Wait(0.4f);
    Hit(ok, 1);
  }
  EXPECT_EQ(Requests("/api/lotra/result"), 0);
  app.Tap(ok);  // after a rest
  WaitFor("the draw", [&] { return Requests("/api/lotra/result") == 1; });
}

TEST_F(Impatience, ClosesNoWindowThatItHasntSeen) {
  Start();
  // Kept in pixels, because the window soon covers the button. The later taps hit whatever lies at
  // that spot, as a finger would that doesn't stop.
  const Vec2 place = app.PixelsAt("Root/Start");
  HitUntil(Spot::Pixels(place.x, place.y), "AccountChoice/Window");
  for (int tap = 0; tap < 4; ++tap) {
    Hit(Spot::Pixels(place.x, place.y), 1);
    app.Wait(0.1f);
  }
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown("AccountChoice/Window"));
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("AccountChoice/Window"));
}

TEST_F(Impatience, BuysOnce) {
  platform::Preferences::SetInt("WarningTovrikDialog1", 1);  // read long ago
  Open("shop", "SELECT_SHOP_ITEM_ID=3001");
  Call("user/birthday_change", R"({"birthday":19900101})");
  Rest();
  const int before = Stones();
  Hit("ShopItemDetailView/Item/Bar/Buy");
  Rest();
  app.TakePicture("impatience-buying");
  Hit("ShopPurchaseDialogView/Window/Buttons/OK", 40);
  Rest();
  app.TakePicture("impatience-bought");
  // One purchase has to be sent, and it must have cost something, or the single request could be
  // one that failed.
  EXPECT_EQ(Requests("/api/shop/buy"), 1);
  EXPECT_LT(Stones(), before);

  VekApp::Instance().LoadScene("shop", "SELECT_SHOP_ITEM_ID=1001");
  app.Wait(1);
  WaitForPage("shop");
  Rest();
  Hit("ShopItemDetailView/Item/Bar/Buy");
  Rest();
  Hit("ShopPurchaseDialogView/Window/Buttons/OK");
  WaitToSee("PurchaseSheet/Panel/Choices/Buy");
  app.Wait(0.3f);
  app.TakePicture("impatience-paying");
  // This payment goes through the sheet. Sixty hits must still end at a paid currency of 10; a
  // second payment would raise it.
  Hit("PurchaseSheet/Panel/Choices/Buy", 60);
  Rest();
  app.TakePicture("impatience-paid");
  EXPECT_EQ(UserData::Instance().IDataMgr().IUserCurrency().paid_currency, 10);
}

TEST_F(Impatience, ReceivesAllPresents) {
  Open("Home");
  // The number held must stop at 99, and one request has to do for the whole box in spite of the
  // piece that doesn't fit.
  Give(12, 106, 97);  // one more than can be held
  Hit("Safe/Present");
  Rest();
  app.TakePicture("impatience-presents");
  Hit("Lists/Presents/GetAll");
  app.Wait(1);
  Hit("SimpleDialog/Window/Buttons/OK", 60);
  Rest();
  app.TakePicture("impatience-received");
  EXPECT_EQ(Requests("/api/present/get"), 1);
  EXPECT_EQ(Count(ItemType::DioramaParts, 106), 99);
}

TEST_F(Impatience, SellsAndLocks) {
  Open("ItemSale");
  Give(1, 1, 5);
  Rest();
  Hit("Tabs/Viewport/Content/Figure");
  Rest();
  Hit("Tools/Lock", 3);
  Rest();
  app.TakePicture("impatience-lock");
  app.Back();
  Rest();
  // What comes first depends on the things the user owns, so the name of the cell is read from the
  // list.
  const std::string first = "List/Viewport/Content/" + app.Object("List/Viewport/Content").Child(0)->Name();
  Hit(first);
  Rest();
  app.TakePicture("impatience-figure");
  Hit("FigureDetailDialog/Window/Buttons/OK");
  Rest();
  app.TakePicture("impatience-selling");
  Hit("ItemSaleDialog/Window/Number/Plus", 3);
  Hit("ItemSaleDialog/Window/Buttons/OK", 40);
  Rest();
  app.TakePicture("impatience-sold");
  EXPECT_EQ(Requests("/api/user/item_sale"), 1);
}

TEST_F(Impatience, LetsAFigureGoAndGoesOn) {
  Open("figure_select");
  const std::string figure = "Figures/List/Viewport/Content/BaseObj[1]";
  Hit(figure, 1);
  Rest();
  // Noted while the button can be seen. The next two taps come without a wait: the first lets the
  // figure go, the second hits the place of Next, which must not bring the view back.
  const Vec2 next = app.PixelsAt("FigureInfoView/Next");
  Hit(figure, 1);
  Hit(Spot::Pixels(next.x, next.y), 1);
  Rest();
  EXPECT_TRUE(app.IsShown("Figures/List"));
  EXPECT_FALSE(app.IsShown("FigureInfoView"));
}

TEST_F(Impatience, TradesOnce) {
  Open("exchange", "SELECT_EXCHANGE_ID=1");
  Rest();
  const std::string cells = "Shop/View/List/Viewport/Content";
  Hit(*app.Object(cells).Children().begin());
  Rest();
  app.TakePicture("impatience-goods");
  Hit("ShopItemDetailView/Item/Bar/Buy");
  Rest();
  // As in the shop, forty hits may lead to one trade.
  Hit("ShopPurchaseDialogView/Window/Buttons/OK", 40);
  Rest();
  app.TakePicture("impatience-traded");
  EXPECT_EQ(Requests("/api/exchange/purchases"), 1);
}

}  // namespace
}  // namespace tovrik

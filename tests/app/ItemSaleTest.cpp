// The page on which users look at what they own, sell and lock it.
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/ItemParam.h"
#include "src/economy/items/ItemDetailDialog.h"
#include "src/economy/uncalled/ReleaseItemCheckDialog.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// Lets tests give items through the server, work the page with taps and compare what it lists as
// one line of text. Give and TapAndWait return after the answer has come, so a check can follow at
// once. List shows what the page displays, Owned what the app's inventory holds; the two are read
// independently of each other.
class ItemSaleTest : public InSampleWorld {
 protected:
  // On top of what new users have.
  void Give(std::vector<ResponseItemData> items) {
    ApiManager& api = ApiManager::Instance();
    bool is_given = false;
    api.CreateRequest<ApiDebugAddItemMgr>(RequestDebugAddItemModel{.add_item_data = std::move(items)});
    // The callback writes to a local variable, so Give must not return before it has run. The wait
    // below sees to that.
    api.SendApi<ApiDebugAddItemMgr>([&is_given] { is_given = true; });
    WaitFor("the items", [&] { return is_given; });
  }
  // Waits for loading before the tap, so that the panel doesn't catch it, and again after it. The
  // pause in between gives the panel time to appear; without it the second wait could end too
  // early.
  void TapAndWait(const Spot& spot) {
    WaitFor("loading", [] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); });
    app.Tap(spot);
    app.Wait(0.5f);
    WaitFor("the answer", [] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); });
    app.Wait(0.5f);
  }
  void OpenTab(const std::string& name) {
    const std::string tab = "Tabs/Viewport/Content/" + name;
    // A tab too far to the right is pulled in first. The strip is dragged in this one direction,
    // so tabs that have left on the other side are not fetched back.
    if (app.PixelsAt(tab).x > 680) app.Drag("Tabs", {-540, 0});
    TapAndWait(tab);
  }
  // As they stand in the list.
  std::vector<SceneObject*> Cells() const {
    std::vector<SceneObject*> cells;
    for (SceneObject& cell : app.Object("List/Viewport/Content").Children())
      if (cell.IsActiveSelf()) cells.push_back(&cell);
    // Sorts by rows from the top, then from left to right; y grows upwards, hence the minus.
    // Rounding keeps a row together: cells at (100, 900.2) and (300, 899.8) both get -900, so x
    // decides.
    std::ranges::sort(cells, {}, [this](SceneObject* cell) {
      const Vec2 place = app.PixelsAt(*cell);
      return std::pair(-std::lround(place.y), std::lround(place.x));
    });
    return cells;
  }
  // Each cell's name and number, with a mark when it's locked or shall be.
  std::string List() const {
    std::string list;
    for (const SceneObject* cell : Cells()) {
      list +=
          cell->Find("Name/Text")->Get<RichText>()->GetText() + cell->Find("Num")->Get<RichText>()->GetText();
      // The lock goes before the choice: a cell with both shows "!". Each cell ends with a space,
      // and so do the expected strings. A locked cell with the name マノたん and the number ×2 becomes
      // "マノたん×2! ".
      list += cell->Find("Locked")->IsActiveSelf() ? "! " : cell->Find("Chosen")->IsActiveSelf() ? "? " : " ";
    }
    return list;
  }
  // Asks the app's own inventory, not the server, so it also shows whether an answer has been
  // taken over.
  static int Owned(int item_type, int item_id, int param1 = 0) {
    return InventoryItem::OfUser().GetHaveItemNum(item_type, item_id, param1, 0);
  }
};

// Goes through the tabs and compares which tools the list offers and which parts the detail dialog
// shows.
TEST_F(ItemSaleTest, TellOfEachKindWhatThereIsToKnow) {
  Open("ItemSale");
  // Cells().front() below needs at least one cell in each tab.
  Give({{.item_type = 300, .item_id = 1, .num = 1}, {.item_type = 301, .item_id = 101, .num = 3}});
  // The words stand in the order in which the loops below ask for them, each with a space after
  // it. A wrong order here would fail even if the page shows the right parts.
  const struct {
    const char* tab;
    const char* tools;
    const char* shown;
  } TABS[] = {
      {"Item", "", "Num "},
      {"Figure", "Filter Sort Lock ", "Num Cost Lock Web Worlds "},
      {"Diorama", "Sort ", "Cost Worlds "},
      {"DioramaParts", "Sort Lock ", "Num Cost Lock Worlds "},
      {"Stamp", "Sort ", "Worlds "},
      {"ArtEffect", "Sort ", "Worlds "},
      {"Sound", "Sort ", ""},
      {"GalleryBase", "Sort ", ""},
      {"GalleryItem", "Sort Lock ", "Num Cost Lock "},
  };
  for (const auto& [tab, tools, shown] : TABS) {
    OpenTab(tab);
    app.TakePicture(std::string("items-") + tab);
    std::string seen;
    for (const char* tool : {"Filter", "Sort", "Lock"})
      if (app.IsShown(std::string("Tools/") + tool)) seen += std::string(tool) + " ";
    EXPECT_EQ(seen, tools) << tab;

    TapAndWait(*Cells().front());
    app.TakePicture(std::string("items-detail-") + tab);
    // Made a string first, because comparing two char pointers would compare addresses.
    const std::string dialog = std::string(tab) == "Figure" ? "FigureDetailDialog" : "ItemDetailDialog";
    seen.clear();
    // The last part of the path is what gets noted: "Item/Rows/Num" becomes "Num " and "Ways/Web"
    // becomes "Web ".
    for (const char* part : {"Item/Rows/Num", "Item/Rows/Cost", "Item/Icon/Lock", "Ways/Web", "Ways/Worlds"})
      if (app.IsShown(dialog + "/Window/" + part))
        seen += std::string(part).substr(std::string(part).rfind('/') + 1) + " ";
    EXPECT_EQ(seen, shown) << tab;
    // The dialog has to be gone before the next tab can be tapped.
    app.Back();
    app.Wait(0.5f);
    EXPECT_FALSE(app.IsShown(dialog));
  }
}

// Puts items straight into the app's inventory while another page is open, then checks what the
// list makes of them.
TEST_F(ItemSaleTest, LeavesOutWhatIsGoneOrUnknown) {
  Open("Home");
  InventoryItem& inventory = UserData::Instance().IDataMgr().IItemMgr().inventory_item;
  // The numbers differ, so the list tells which entry got through: 6 is expected, 7 and 8 are not.
  inventory.UpdateInventoryItem(
      std::vector<ResponseItemData>{
          {.item_type = 901, .item_id = 54, .num = 7},  // of missions
          {.item_type = 901, .item_id = 2, .num = 0},
          {.item_type = 50,
           .item_id = 2,
           .num = 5,
           .limit_time = "2000/01/01 12:00:00",
           .is_limit_time_over = 1},
          {.item_type = 50, .item_id = 201, .num = 6, .limit_time = "2099/10/25 12:00:00"},
          {.item_type = 50, .item_id = 999, .num = 8},
          {.item_type = 200, .item_id = 2, .num = 0, .is_limit_time_over = 1},
      },
      false);
  VekApp::Instance().LoadScene("ItemSale");
  WaitForPage("ItemSale");
  app.Wait(0.5f);
  app.TakePicture("items-limit");
  // A count of zero alone doesn't remove an item, as ロトラポイント×0 shows. The ticket whose time is
  // over is missing although 5 are there; the one with a limit far ahead is listed.
  EXPECT_EQ(List(),
            "ZRポイント×1,000 ロトラチケット×3 ロトラポイント×0 ポーズの鍵×5 パーツの鍵×5 投票チケット×6 ");
  OpenTab("Sound");
  app.TakePicture("items-none");
  EXPECT_TRUE(app.IsShown("List/NoItem"));
  // Asked while the list is empty: target 65 is then the strip of tabs.
  EXPECT_EQ(PageBase::GetActivePageBase()->FindTutorialGuidTargetObj(65, {}), Ref(app.Object("Tabs")));
}

// Follows the button in the detail dialog to the page where the item can be spent, and checks that
// this page is told what to select.
TEST_F(ItemSaleTest, LeadsToWhereAnItemIsSpent) {
  Open("Home");
  Give({{.item_type = 901, .item_id = 2, .num = 1}, {.item_type = 50, .item_id = 2, .num = 1}});
  const struct {
    const char* item;
    const char* label;  // none: it leads nowhere
    const char* scene;
    const char* param;
    int id;
  } ITEMS[] = {
      {"ポーズの鍵", "", "", "", 0},
      {"ロトラポイント", "交換所へ", "exchange", "SELECT_EXCHANGE_ID", 2},
      {"交換チケット", "交換所へ", "exchange", "SELECT_EXCHANGE_ID", 3},
      {"ロトラチケット", "ロトラへ", "lotra", "SELECT_LOTRA_ID", 1},
  };
  for (const auto& [item, label, scene, param, id] : ITEMS) {
    // An item that leads nowhere leaves the test on this page, so loading it again is needed only
    // after a jump to another scene.
    if (VekApp::GetActiveScene() != "ItemSale") VekApp::Instance().LoadScene("ItemSale");
    WaitForPage("ItemSale");
    const std::vector<SceneObject*> cells = Cells();
    const auto cell = std::ranges::find(
        cells, item, [](SceneObject* it) { return it->Find("Name/Text")->Get<RichText>()->GetText(); });
    // Stops the test here, since the end iterator must not be dereferenced below.
    ASSERT_NE(cell, cells.end()) << item;
    TapAndWait(**cell);
    const std::string way = "ItemDetailDialog/Window/Buttons/OK";
    // *label is the first character, which is 0 for an empty label. So the button must be there
    // exactly when the table names one.
    EXPECT_EQ(app.IsShown(way), *label != 0) << item;
    if (!app.IsShown(way)) {
      app.Tap("ItemDetailDialog/Window/Buttons/Close");
      app.Wait(0.5f);
      continue;
    }
    EXPECT_EQ(app.TextOf(way), label);
    app.Tap(way);
    WaitForPage(scene);
    // The id arrives as a parameter of the new page: ロトラチケット has to open lotra with
    // SELECT_LOTRA_ID=1.
    EXPECT_EQ(PageBase::GetActivePageBase()->GetParam_Int(param), id) << item;
  }
}

// Opens the detail dialog without its page, for results of a draw instead of items from the
// inventory.
TEST_F(ItemSaleTest, TellsOfWhatWasDrawn) {
  Open("Home");
  auto& dialog = Resources::Load<Template>("UI/Items/ItemDetailDialog")
                     ->Instantiate<ItemSale::ItemDetailDialog>(app.Object("Layer"));
  const struct {
    ResponseLotraItem item;
    const char* rows;
  } DRAWN[] = {
      {{.item_type = 1, .item_id = 2, .num = 1},
       "GD-07\n獲得数\n×1\nコスト\n80\nブランド\n北門もけい店\n作品\n鋼の誓い"},
      {{.item_type = 201, .item_id = 1, .num = 1}, "ブランド\nはしばみ工房\nTovrikオリジナル"},
      {{.item_type = 400, .item_id = 101, .num = 3000}, "獲得数\n×3,000"},
  };
  for (const auto& [item, rows] : DRAWN) {
    dialog.SetItem(ResponseLotraResultData{.item = {item}});
    dialog.OpenDialog("", SimpleDialog::SimpleDialogButtonType::Close, nullptr, nullptr, nullptr);
    app.Wait(0.5f);
    const std::string all = app.TextOf("ItemDetailDialog/Window/Item/Rows");
    // Cuts off the first line, so "a\nb\nc" is compared as "b\nc". In a text without a line break
    // find gives npos, and npos + 1 is 0, so the whole text would be compared.
    EXPECT_EQ(all.substr(all.find('\n') + 1), rows);
    EXPECT_FALSE(app.IsShown("ItemDetailDialog/Window/Item/Icon/Lock"));
    app.Tap("ItemDetailDialog/Window/Buttons/Close");
    app.Wait(0.5f);
  }
  std::vector<ItemSale::ScrollItem::Row> rows;
  // The user has more than one figure, and the 2 picks a single one: one row, with グランドール.
  ItemSale::ItemDetailDialog::CreateScrollItem(rows, 2,
                                               *InventoryItem::OfUser().GetItemList(ItemType::Figure));
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->_item_common_data.disp_name, "グランドール");
}

// Sells three of 31 figures while answers get lost and two fingers press the button, and checks
// that the sale happens once. Later numbers build on earlier ones, so changing an amount at the
// top changes most of what follows.
TEST_F(ItemSaleTest, SellsSeveralOnceWhateverHappens) {
  Open("ItemSale");
  OpenTab("Figure");
  Give({{.item_type = 1, .item_id = 1, .num = 30}});  // while the list is seen
  TapAndWait(*Cells().front());
  // The 30 new ones join the one the user already had. The list has taken them in without being
  // opened again.
  EXPECT_EQ(List(), "マノたん×31 グランドール×1 ");
  EXPECT_EQ(app.TextOf("FigureDetailDialog/Window/Buttons/OK"), "売却");
  app.Tap("FigureDetailDialog/Window/Buttons/OK");
  app.Wait(1);
  const std::string window = "ItemSaleDialog/Window/";
  const auto number = [&] { return app.TextOf(window + "Number/Value"); };
  const auto can_tap = [&](const std::string& button) {
    return app.Get<Selectable>(window + button).IsInteractable();
  };
  // The number starts at 0, where there is nothing to sell and nothing to take away.
  EXPECT_FALSE(can_tap("Buttons/OK") || can_tap("Number/Minus") || can_tap("Number/Min"));
  app.Tap(window + "Number/Max");
  // 31 are owned and one has to stay, so 30 is the most.
  EXPECT_EQ(number(), "30") << "one stays";
  EXPECT_FALSE(can_tap("Number/Plus") || can_tap("Number/Max"));
  app.Press(window + "Number/Minus");
  // A held button keeps counting. Six seconds are enough to get from 30 to 0, and the number has
  // to stop there although the finger is still down.
  app.Wait(6);
  EXPECT_EQ(number(), "0");
  app.Release();
  for (int i = 0; i < 3; ++i) app.Tap(window + "Number/Plus");
  app.TakePicture("items-sale");
  // Before and after: 31 - 3 = 28 figures, and 1,000 + 3 × 100 = 1,300 points.
  EXPECT_EQ(app.TextOf(window + "Have"), "所持数\n31\n28");
  EXPECT_EQ(app.TextOf(window + "Gold"), "ZRポイント\n1,000\n1,300");

  // The server does it, but its answers are lost.
  server.GetFaults().Add({{"path", "/api/user/item_sale"}, {"status", 500}, {"times", 4}, {"handled", true}});
  // Both fingers are down before either is lifted, so the button gets two overlapping taps. They
  // must lead to one sale.
  for (const int finger : {0, 1}) app.Press(window + "Buttons/OK", finger);
  for (const int finger : {0, 1}) app.Release(finger);
  WaitToSee("ErrorDialogCanvas/Window");
  // Asks for the answer again. The server has already sold the figures, so this must bring the
  // result of that sale and not make another.
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button2");
  WaitToSee("SaleEndDialog/Window");
  app.TakePicture("items-sold");
  EXPECT_EQ(app.TextOf("SaleEndDialog/Window/Text"),
            "「マノたん」×3を売却し、\nZRポイント×300を受け取りました。");
  // A second sale of three would have given 1,600 points and left 25 figures.
  EXPECT_EQ(Owned(ItemType::Point, 1), 1300);
  TapAndWait("SaleEndDialog/Window/Buttons/Close");
  EXPECT_EQ(List(), "マノたん×28 グランドール×1 ");

  // Leaves room for 250 points below 999,999: 1,300 + 998,449 = 999,749.
  Give({{.item_type = 901, .item_id = 1, .num = 999999 - 1300 - 250}});
  TapAndWait(*Cells().front());
  app.Tap("FigureDetailDialog/Window/Buttons/OK");
  app.Wait(1);
  app.Tap(window + "Number/Max");
  // At 100 points each, two fit into the 250 and a third doesn't, although 27 of the 28 could go
  // otherwise.
  EXPECT_EQ(number(), "2") << "no room for more points";
}

// Locks figures in the list's lock mode, then unlocks and locks one in its detail dialog,
// comparing the marks after each step.
TEST_F(ItemSaleTest, LocksKeepFromSelling) {
  Open("ItemSale");
  Give({{.item_type = 1, .item_id = 1, .num = 1}, {.item_type = 1, .item_id = 3, .num = 1}});
  OpenTab("Figure");
  TapAndWait("Tools/Lock");
  // The third cell is tapped twice, which chooses it and takes the choice back, so it has no mark
  // below. Cells() is read anew for each tap.
  for (const size_t i : {0, 1, 2, 2}) app.Tap(*Cells()[i]);
  EXPECT_EQ(List(), "マノたん×2? グランドール×1? キット・スーネ×1 ");
  app.TakePicture("items-lock-mode");
  // End applies the choice: the marks turn from "?" to "!".
  TapAndWait("Tools/LockMode/End");
  EXPECT_EQ(List(), "マノたん×2! グランドール×1! キット・スーネ×1 ");
  app.TakePicture("items-locked");

  TapAndWait("Tools/Lock");
  // This one is locked already, so the tap would unlock it if the mode were ended with End.
  // Footer/Back drops the choice.
  app.Tap(*Cells()[1]);
  TapAndWait("Footer/Back");
  EXPECT_EQ(List(), "マノたん×2! グランドール×1! キット・スーネ×1 ") << "who goes back changes nothing";

  const std::string window = "FigureDetailDialog/Window/";
  TapAndWait(*Cells().front());
  EXPECT_TRUE(app.IsShown(window + "Buttons/OK/Locked"));
  TapAndWait(window + "Item/Icon/Lock");
  app.TakePicture("items-unlock");
  // Unlocking takes effect after this question. The sell button then loses its lock and can be
  // tapped, with the detail dialog still open.
  TapAndWait("UnlockDialog/Window/Buttons/OK");
  EXPECT_FALSE(app.IsShown(window + "Buttons/OK/Locked"));
  EXPECT_TRUE(app.Get<Button>(window + "Buttons/OK").IsInteractable());
  EXPECT_EQ(List(), "マノたん×2 グランドール×1! キット・スーネ×1 ");
  TapAndWait(window + "Item/Icon/Lock");
  EXPECT_EQ(List(), "マノたん×2! グランドール×1! キット・スーネ×1 ") << "locking asks nothing";
}

// Makes the app and the server disagree about a lock, then sells: the server's word has to count.
TEST_F(ItemSaleTest, TellWhenAnotherDeviceHasLockedIt) {
  Open("ItemSale");
  Give({{.item_type = 1, .item_id = 1, .num = 2}});
  OpenTab("Figure");
  // A copy, so that it keeps the unlocked state whatever the answer to the lock changes in the
  // inventory.
  const auto before = std::make_shared<ResponseItemData>(*InventoryItem::OfUser().Find(1, 1, 0, 0));
  // Sent past the page, as another device would do it. The page's own way of locking isn't
  // involved.
  const auto lock = VekWebApi::CreateAdd_Request(
      "user/item_lock",
      R"({"item_data":[{"item_type":1,"item_id":1,"item_id_param1":0,"item_id_param2":0,"item_lock":1}]})");
  WaitFor("the lock", [&] { return lock->IsCmp(); });
  // This device doesn't know of it.
  UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(before, false, false);
  TapAndWait(*Cells().front());
  app.Tap("FigureDetailDialog/Window/Buttons/OK");
  app.Wait(1);
  // Both buttons work, because the app still takes the figure for unlocked.
  app.Tap("ItemSaleDialog/Window/Number/Plus");
  app.Tap("ItemSaleDialog/Window/Buttons/OK");
  WaitToSee("SaleEndDialog/Window");
  app.TakePicture("items-locked-elsewhere");
  EXPECT_EQ(app.TextOf("SaleEndDialog/Window/Text"),
            "ほかの端末でロックまたは売却されました。\n何も売却していません。");
  // Still 1 + 2 = 3, and now with the mark: the refused sale has brought the app the lock it
  // didn't know of.
  EXPECT_EQ(List(), "マノたん×3! グランドール×1 ");
}

// Sets an order and a filter on one tab and checks that another tab is untouched and that both
// last when the page is left and opened again.
TEST_F(ItemSaleTest, FiltersAndSortsEachTabAlsoOnTheNextVisit) {
  Open("ItemSale");
  Give({{.item_type = 1, .item_id = 3, .num = 1}});
  OpenTab("Figure");
  TapAndWait("Tools/Sort");
  app.TakePicture("items-sort");
  app.Tap("SortDialog/Window/Order/Down");
  // The third type is the cost, and Down puts the highest first.
  app.Tap("SortDialog/Window/Types/Type[3]");
  TapAndWait("SortDialog/Window/Buttons/OK");
  EXPECT_EQ(List(), "グランドール×1 キット・スーネ×1 マノたん×1 ") << "by their costs";
  TapAndWait("Tools/Filter");
  app.TakePicture("items-filter");
  EXPECT_FALSE(app.IsShown("FigureFilterDialog/Window/Filters/Have"));
  app.Tap("FigureFilterDialog/Window/Filters/Field");
  // None of the three names contains "-0", so the figures can be found only by code names such as
  // GD-07.
  app.Type("-0");
  TapAndWait("FigureFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(List(), "グランドール×1 キット・スーネ×1 マノたん×1 ") << "found by their code names";
  TapAndWait("Tools/Filter");
  // Empties the field first, so that "-0" isn't still there when GD is typed.
  app.Tap("FigureFilterDialog/Window/Title/Reset");
  app.Tap("FigureFilterDialog/Window/Filters/Field");
  app.Type("GD");
  TapAndWait("FigureFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(List(), "グランドール×1 ");

  OpenTab("DioramaParts");
  EXPECT_EQ(List(), "公園のベンチ×1 木箱×2 ") << "each tab has its own choice";
  // Going by way of Home makes ItemSale a new page, so the filter can't come from the old page's
  // own state.
  for (const char* page : {"Home", "ItemSale"}) {
    VekApp::Instance().LoadScene(page);
    WaitForPage(page);
  }
  OpenTab("Figure");
  EXPECT_EQ(List(), "グランドール×1 ");
  TapAndWait("Tools/Filter");
  app.Tap("FigureFilterDialog/Window/Filters/Field");
  // Matches no figure, whether the field still holds GD or not. The message then speaks of the
  // conditions and not of an empty inventory.
  app.Type("?");
  TapAndWait("FigureFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(app.TextOf("List/NoItem"), "条件に合うフィギュアは\nありません。");
}

// Releases first a single pose without its parts, then all that is left, and checks the marks on
// the entries after each.
TEST_F(ItemSaleTest, UnlocksPosesAndPartsWithKeys) {
  Open("ItemSale");
  OpenTab("Figure");
  TapAndWait(*Cells().front());
  const std::string release = "FigureDetailDialog/Window/Release/";
  // The same path serves for poses and parts, since both use this list. After Head/Parts is
  // tapped, item(1) is a part.
  const auto item = [&](int number) {
    return release + "List/Viewport/Content/Item[" + std::to_string(number) + "]";
  };
  TapAndWait(item(1));
  app.TakePicture("items-pose-owned");
  // The first pose is owned already, so there is nothing to release.
  EXPECT_FALSE(app.IsShown("ReleaseItemDialog/Window/Buttons/Release"));
  app.Back();
  app.Wait(0.5f);

  TapAndWait(item(2));
  app.TakePicture("items-pose-parts");
  EXPECT_TRUE(app.IsShown("ReleaseMissingItmeDialog"));
  // The second pose needs parts the user lacks. PoseOnly goes on without them, so one more dialog
  // asks about the pose itself.
  TapAndWait("ReleaseMissingItmeDialog/Window/Buttons/PoseOnly");
  TapAndWait("ReleaseItemDialog/Window/Buttons/Release");
  app.Back();
  app.Wait(0.5f);
  EXPECT_EQ(Owned(ItemType::FigurePose, 1, 2), 1);
  EXPECT_FALSE(app.IsShown(item(2) + "/Lock"));
  // The pose is released but its parts are still not there, so Lock goes and Missing stays.
  EXPECT_TRUE(app.IsShown(item(2) + "/Missing"));
  app.TakePicture("items-pose-unlocked");

  // Enough keys of both kinds for the release of everything at once.
  Give({{.item_type = 400, .item_id = 101, .num = 50}, {.item_type = 400, .item_id = 102, .num = 50}});
  TapAndWait(release + "Head/ReleaseAll");
  TapAndWait("ReleaseItemAllDialog/Window/Buttons/Release");
  app.Back();
  app.Wait(0.5f);
  // With nothing left to release the button disappears, and the parts that the second pose lacked
  // have come along.
  EXPECT_FALSE(app.IsShown(release + "Head/ReleaseAll"));
  EXPECT_FALSE(app.IsShown(item(2) + "/Missing"));
  TapAndWait(release + "Head/Parts");
  app.TakePicture("items-parts");
  EXPECT_FALSE(app.IsShown(item(1) + "/Lock"));
}

// Uses the dialog without its page and notes in a variable whether its callback has run.
TEST_F(ItemSaleTest, AsksBeforeKeysAreUsed) {
  Open("Home");
  auto& dialog = Resources::Load<Template>("UI/Items/ReleaseItemCheckDialog")
                     ->Instantiate<ItemSale::ReleaseItemCheckDialog>(app.Object("Layer"));
  const std::string window = "ReleaseItemCheckDialog/Window/";
  int released = 0;
  // Opens the same dialog again for each round, so the second one also shows that a cancelled
  // dialog can be reused.
  const auto ask = [&] {
    dialog.SetData({ItemType::FigurePose, 1, 2, 11002},
                   [&](const auto& pose) { released = pose.item_id_param1; });
    app.Wait(0.5f);
  };
  ask();
  app.TakePicture("items-keys");
  EXPECT_EQ(app.TextOf(window + "Question"), "ポーズの鍵を1個使って、\n「やっほー！」を解放しますか？");
  // Five keys now, four afterwards, one used.
  EXPECT_EQ(app.TextOf(window + "Keys"), "5\n4\n(-1)");
  app.Tap(window + "Buttons/Cancel");
  app.Wait(0.5f);
  // Still 0, so cancelling hasn't called back.
  EXPECT_EQ(released, 0);
  ask();
  app.Tap(window + "Buttons/Release");
  app.Wait(0.5f);
  // The callback gets the pose that SetData was given, whose item_id_param1 is 2.
  EXPECT_EQ(released, 2);
  EXPECT_FALSE(app.IsShown("ReleaseItemCheckDialog"));
}

}  // namespace
}  // namespace tovrik

// The present box, and what the user will lose soon.
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/AppSettingData.h"
#include "src/core/ItemParam.h"
#include "src/economy/items/DeletePointCheckDialog.h"
#include "src/economy/presents/PresentBoxManager.h"
#include "src/economy/presents/PresentGetDialog.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/ItemApi.h"
#include "tests/Client.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

// The steps that the tests of the box share. Taps and pictures pause so that dialogs and icons can
// settle, and counts come from the user data the app holds. The server is reached in two ways: Add
// goes through the app's own API, while LoseReplyOf talks to the server's control address past the
// app.
class PresentBox : public InSampleWorld {
 protected:
  static constexpr const char* BOX = "PresentBoxManager/Window";

  void TapAndWait(const std::string& path) {
    app.Tap(path);
    app.Wait(0.6f);
  }
  // Icons come from bundles.
  void TakePicture(const std::string& name) {
    app.Wait(1.2f);
    app.TakePicture(name);
  }
  // This is what the app believes it has, so it shows whether a reply has been worked into the
  // user's data.
  static int Count(int type, int id) {
    return UserData::Instance().IDataMgr().IItemMgr().inventory_item.GetHaveItemNum(type, id, 0, 0);
  }
  // The callback writes to a local variable, so this must not return before the reply is there.
  void Add(const ResponseItemData& item) {
    bool is_added = false;
    ApiManager::Instance().CreateRequest<ApiDebugAddItemMgr>(
        RequestDebugAddItemModel{.add_item_data = {item}});
    ApiManager::Instance().SendApi<ApiDebugAddItemMgr>([&] { is_added = true; });
    WaitFor("the item", [&] { return is_added; });
  }
  // The server does the work but its reply is cut off, so the app can't tell whether it has
  // succeeded. The endpoint is given without its prefix: "present/get" becomes "/api/present/get".
  void LoseReplyOf(const std::string& endpoint) const {
    Client(server.Address())
        .Post("/control/faults", R"({"path":"/api/)" + endpoint + R"(","handled":true,"cut":-1})",
              "application/json");
  }
};

TEST_F(PresentBox, IsEmptiedThoughNotAllFindsRoom) {
  Open("Home");
  TakePicture("present-home");
  EXPECT_TRUE(app.IsShown("Present/Badge"));
  // Two fingers press the same button together. They may open one box only, since a single Back at
  // the end has to close it.
  app.Press("Safe/Present", 0);
  app.Press("Safe/Present", 1);
  app.Release(0);
  app.Release(1);
  WaitToSee(BOX);
  TakePicture("present-box");

  // One, and its reply is lost.
  const std::string first = "Lists/Presents/Rows/Viewport/Content/Present[1]";
  EXPECT_EQ(app.TextOf(first + "/Texts/Name"), "びっくり");
  TapAndWait(first + "/Get");
  TakePicture("present-get-one");
  LoseReplyOf("present/get");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  WaitToSee("PresentGetDialog/Window");
  TakePicture("present-got-one");
  // The present was handed out before the reply got lost. Asking again must neither lose it nor
  // give it twice.
  EXPECT_EQ(Count(ItemType::Stamp, 13), 1);
  TapAndWait("PresentGetDialog/Window/Close");
  EXPECT_EQ(app.TextOf("Lists/Presents/Count"), "5");

  // Only keys, then everything again.
  TapAndWait("Lists/Presents/Filter");
  // Reset clears the choice, so the tap on Keys then switches on that kind alone.
  TapAndWait("Filters/All/Reset");
  TapAndWait("Kinds/Keys");
  TakePicture("present-filter");
  TapAndWait("ItemTypeFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(app.TextOf("Lists/Presents/Count"), "1");
  TapAndWait("Lists/Presents/Filter");
  TapAndWait("Filters/All/Select");
  TapAndWait("ItemTypeFilterDialog/Window/Buttons/OK");

  // So many of one part leave too little room for those among the presents. What doesn't fit is
  // offered for sale, and here that brings 10 points.
  Add({.item_type = ItemType::DioramaParts, .item_id = 106, .num = 97});
  // Read after Add and before the presents are taken, so that the difference below is the sale
  // alone.
  const int points = Count(ItemType::Point, 1);
  TapAndWait("Lists/Presents/GetAll");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  WaitToSee("PresentGetDialog/Window");
  TakePicture("present-got-all");
  TapAndWait("PresentGetDialog/Window/Close");
  TakePicture("present-sale");
  app.Tap("PresentSaleCheckDialog/Window/Buttons/OK");
  WaitToSee("PresentSaleEndDialog/Window");
  TakePicture("present-sold");
  EXPECT_EQ(Count(ItemType::Point, 1), points + 10);
  TapAndWait("PresentSaleEndDialog/Window/Close");
  TakePicture("present-empty");
  // An empty list locks its button, while the other tab keeps its own badge until its presents are
  // taken too.
  EXPECT_FALSE(app.Get<Button>("Lists/Presents/GetAll").IsInteractable());
  EXPECT_TRUE(app.IsShown("Tabs/Limited/Badge")) << "there are others";

  TapAndWait("Tabs/Limited");
  TakePicture("present-limited");
  TapAndWait("Lists/Limited/GetAll");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  TapWhenSeen("PresentGetDialog/Window/Close");
  EXPECT_FALSE(app.IsShown("Tabs/Limited/Badge"));
  app.Tap("Tabs/History");
  WaitToSee("Lists/History");
  TakePicture("present-history");
  EXPECT_EQ(app.TextOf("Lists/History/Count"), "7") << "what was sold wasn't received";
  app.Back();
  app.Wait(0.6f);
  EXPECT_FALSE(app.IsShown(BOX));
  // The badge at Home goes only now that both lists are empty.
  EXPECT_FALSE(app.IsShown("Present/Badge"));
}

TEST_F(PresentBox, ListsSoManyAndOnlyWhatIsChosen) {
  Open("Home");
  ResponsePresentListModel reply;
  // Every fifth is a sound, which makes 50 sounds and 200 tickets. They never were on the server,
  // so this test opens the box with them but receives none.
  for (int i = 1; i <= 250; ++i)
    reply.present_list.push_back(
        {.index = i, .item_type = i % 5 == 0 ? ItemType::Se : ItemType::Ticket, .item_id = 1, .item_num = i});
  PresentBoxManager& box = PresentBoxManager::Open(reply, nullptr);
  app.Wait(0.5f);
  // The count stops at 200, and the plus tells that there are more than that.
  EXPECT_EQ(app.TextOf("Lists/Presents/Count"), "200+");

  // Music stands for all sounds, and whoever cancels has changed nothing.
  ItemTypeFilterDialog& filter = *box._item_type_filter_dialog;
  ItemTypeFilterDialog::ItemTypes chosen;
  filter.OpenDialog({ItemType::Stamp, ItemType::Bgm, ItemType::Se},
                    [&](const auto& types) { chosen = types; });
  app.Wait(0.5f);
  TapAndWait("Filters/All/Select");
  app.Back();
  app.Wait(0.5f);
  // Voice wasn't given but comes along with Bgm. Everything was selected before Back, so this list
  // also shows that the old choice is restored, and the callback must not have been called.
  const ItemTypeFilterDialog::ItemTypes kept = {ItemType::Stamp, ItemType::Bgm, ItemType::Se,
                                                ItemType::Voice};
  EXPECT_EQ(filter.CreateFilterItemTypeList(), kept);
  EXPECT_TRUE(chosen.empty());
  TapAndWait("Lists/Presents/Filter");
  // All kinds are on when the box opens its filter, so this tap takes the tickets out: 250 - 200 =
  // 50 sounds stay.
  TapAndWait("Kinds/Tickets");
  TapAndWait("ItemTypeFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(app.TextOf("Lists/Presents/Count"), "50");
  TapAndWait("Lists/Presents/GetAll");
  // The question must name the filtered number and not the whole 250.
  EXPECT_NE(app.TextOf("SimpleDialog/Window/Text").find("50件"), std::string::npos);
  app.Back();
  app.Wait(0.5f);

  // A kind that can't be chosen could never be received.
  filter.AllSelect();
  const auto offered = filter.CreateFilterItemTypeList();
  // A type that the dialog lacks counts 0 here, and one that stands under two kinds counts 2.
  for (const int type : {1, 2, 3, 11, 12, 21, 30, 50, 60, 200, 201, 202, 300, 301, 400, 900, 901, 902})
    EXPECT_EQ(std::ranges::count(offered, type), 1) << ItemParam::GetItemTypeName(type);

  // The most points that can be held are 999,999.
  for (const int after : {999999, 1000000}) {
    // From 999,000 a sale up to 999,999 still fits. One point more is too much: the button is
    // locked, the warning shows, and the points stay at 999,000 instead of a sum that can't be
    // reached.
    ResponsePresentGetModel got;
    got.present_sale_info = std::make_shared<PresentSaleInfo>(
        PresentSaleInfo{.gold_before = 999000, .gold_after = after, .present_sale_list = reply.present_list});
    box._present_sale_check_dialog->OpenDialog(got, [] {});
    app.Wait(0.5f);
    const bool is_fine = after == 999999;
    EXPECT_EQ(app.Get<Button>("PresentSaleCheckDialog/Window/Buttons/OK").IsInteractable(), is_fine);
    EXPECT_EQ(app.IsShown("PresentSaleCheckDialog/Window/Over"), !is_fine);
    EXPECT_EQ(app.TextOf("Points/After"), is_fine ? "999,999" : "999,000");
    if (!is_fine) TakePicture("present-sale-over");
    app.Back();
    app.Wait(0.5f);
  }
}

TEST_F(PresentBox, OpensAtThoseThatExpireWhenThereAreNoOthers) {
  Open("Home");
  ResponsePresentListModel reply;
  // The list of ordinary presents stays empty, so the box must choose the other tab by itself.
  reply.present_limit_list.push_back(
      {.index = 1, .item_type = ItemType::Ticket, .item_id = 1, .item_num = 1});
  EXPECT_EQ(PresentBoxManager::Open(reply, nullptr).GetToggleIndex(), PresentBoxManager::LIMITED_PRESENTS);
}

TEST_F(PresentBox, SpeaksTheUsersLanguage) {
  Open("shop");
  // The language is set before the scene loads, so that Home and the box are built with it. The
  // scene's argument opens the box without a tap.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  VekApp::Instance().LoadScene("Home", "PRESENT_BOX=1");
  WaitToSee(BOX);
  TakePicture("present-german");
  EXPECT_NE(app.TextOf("Lists/Presents/Rows").find("Willkommen!"), std::string::npos);
  TapAndWait("Lists/Presents/Filter");
  TakePicture("present-filter-german");
  // The first Back closes the filter and the second the box, which frees the way to the menu.
  app.Back();
  app.Wait(0.5f);
  app.Back();
  app.Wait(0.5f);

  app.Tap("Footer/HomeMenu/Tabs/Menu");
  app.Wait(0.5f);
  TapAndWait("sub_buttons/Other");
  app.TakePicture("expiring-menu");
  app.Tap("Menu2/Rows/Expiring");
  WaitToSee("DeletePointCheckDialog/Window");
  TakePicture("expiring-german");
  EXPECT_NE(app.TextOf("DeletePointCheckDialog/Window/List").find("-30"), std::string::npos);
}

TEST_F(PresentBox, WhatEndsOnTheSameDayHasOneDate) {
  Open("Home");
  auto& dialog = Resources::Load<Template>("Prefabs/DeletePointCheckDialog")
                     ->Instantiate<DeletePointCheckDialog>(app.Object("Layer"));
  // Takes pairs of a limit and a number of items, and returns one sign for each row: its date if
  // that is shown, otherwise a dash.
  const auto dates = [&](const std::vector<std::pair<std::string, int>>& groups) {
    std::vector<ItemLimitData> data;
    for (const auto& [limit, count] : groups)
      data.push_back(
          {limit, std::vector<ResponseItemData>(count, {.item_type = 901, .item_id = 1, .num = 120})});
    dialog.CreateList(data);
    std::string seen;
    for (const auto& item : dialog._list->GetItemList()) {
      const auto& row = *item.As<LimitPointView>();
      seen += row._limit_time_view_obj->IsActiveSelf() ? row._end_time_text->GetText() : "-";
    }
    return seen;
  };
  // Three, one and one item make five rows. The second group ends on the same day as the first, so
  // its row has no date of its own, and the next date is B.
  EXPECT_EQ(dates({{"A", 3}, {"A", 1}, {"B", 1}}), "A---B");
  // An empty limit shows no date, not even in the first row.
  EXPECT_EQ(dates({{"", 1}, {"A", 1}}), "-A");
  EXPECT_FALSE(dialog._none_obj->IsActiveSelf());
  // The same dialog is filled again and again, so no rows may remain from the call before, and the
  // note for an empty list has to come back.
  EXPECT_EQ(dates({}), "");
  EXPECT_TRUE(dialog._none_obj->IsActiveSelf());
}

}  // namespace
}  // namespace tovrik

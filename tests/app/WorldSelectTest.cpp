// The page on which the user chooses the world for a new diorama.
#include "engine/ui/Button.h"
#include "src/app/PageBase.h"
#include "src/browse/WorldAvailableDialog.h"
#include "src/browse/WorldSelectPage.h"
#include "src/net/UserData.h"
#include "src/ui/VekVerticalScrollView.h"
#include "src/works/DioramaSlotService.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// The tests tap through the page as a user would, then read the outcome from the texts on the
// screen or from the page that opens next.
class WorldSelect : public InSampleWorld {
 protected:
  WorldSelect() {
    // The editor and the gallery are tiny scenes with just a RecordingPage, so a test can see
    // where a choice leads and with which parameters without needing anything of a full editor.
    for (const char* scene : {"zr_edit", "gallery"})
      platform::Storage::WriteFile(
          device.folder / ("next/Scenes/" + std::string(scene) + ".json"),
          R"({ "name": "Next", "children": [{ "name": "Page", "RecordingPage": {} }] })");
    Resources::AddFolder(device.folder / "next");
  }
  static void SaveDiorama(int slot_num, int world_id) {
    ZRDiorama::MODEL diorama;
    diorama.name = "diorama";
    diorama.slot_num = slot_num;
    diorama.world_id = world_id;
    // Goes to the path that the service gives for the slot, so the page finds it and counts it for
    // its world.
    WriteSlotFile(diorama, DioramaSlotService::GetZRDioramaDataPath(slot_num), Texture(8, 8).EncodeJpeg());
  }
  // The worlds in their order, each with its numbers: figures, bases, parts, stamps and dioramas.
  std::string Worlds() const {
    // Gives one line for each shown cell, such as "灯りの街: 2 1 2 5 2", in the order of the list.
    // Hidden cells are left out, so a filter that finds nothing gives an empty text.
    std::string worlds;
    for (int i = 1; i <= 2; ++i) {
      const std::string cell = "Viewport/Content/World[" + std::to_string(i) + "]";
      if (!app.IsShown(cell)) continue;
      worlds += app.TextOf(cell + "/Name") + ":";
      for (const char* number :
           {"Items/Figures", "Items/Bases", "Items/Parts", "Items/Stamps", "Dioramas/Number"})
        worlds += " " + app.TextOf(cell + "/" + number);
      worlds += "\n";
    }
    return worlds;
  }
  void TapAndWait(const std::string& path) {
    app.Tap(path);
    app.Wait(0.5f);
  }

  // Places in the list, not world ids: after sorting, the first cell can hold world 2.
  const std::string first = "Viewport/Content/World[1]";
  const std::string second = "Viewport/Content/World[2]";
};

TEST_F(WorldSelect, LeadsIntoTheEditorOfTheChosenWorld) {
  // Slots 1 and 2 belong to world 1 and slot 3 to world 2, hence the last numbers 2 and 1 in the
  // lines below.
  for (const int slot_num : {1, 2, 3}) SaveDiorama(slot_num, slot_num == 3 ? 2 : 1);
  Open("world_select",
       "TRANSITION_PARAM=EDIT_MODE#ZR_DIORAMA_EDIT/ZR_DIORAMA_NAME#/ZR_DIORAMA_BG_NAME#/SLOT_NUM#-1/"
       "IS_DIORAMA_PRESET#0");
  app.Wait(1);
  app.TakePicture("world-select");
  EXPECT_EQ(Worlds(), "灯りの街: 2 1 2 5 2\n鋼の地平: 1 1 2 5 1\n");

  TapAndWait(first);
  app.TakePicture("world-select-info");
  EXPECT_EQ(app.TextOf("WorldInfoView/Titles"), "灯りの街のマノたん\n鋼の誓い\n月夜の社");
  EXPECT_FALSE(app.IsShown("WorldInfoView/Buttons/Exclusion"));
  auto& page = app.Get<WorldSelectPage>("Page");
  // The text is a world id, for which the page looks up the cell; no cell has 77.
  EXPECT_EQ(page.FindTutorialGuidTargetObj(30, {"2"}), Ref(app.Object(second)));
  EXPECT_EQ(page.FindTutorialGuidTargetObj(30, {"77"}), nullptr);
  TapAndWait(first);
  EXPECT_FALSE(app.IsShown("WorldInfoView")) << "a second tap takes the choice back";

  TapAndWait(first);
  TapAndWait(second);
  EXPECT_FALSE(app.IsShown(first + "/Selected"));
  EXPECT_EQ(app.TextOf("WorldInfoView/Name"), "鋼の地平");
  TapAndWait("WorldInfoView/Buttons/Exclusion");
  app.TakePicture("world-select-exclusion");
  EXPECT_EQ(app.TextOf("WorldExclusionView/Window/List"), "紙ちょうちん\n肉球");
  // Back may close only the upper window: the info view's own Close is tapped next.
  app.Back();
  app.Wait(0.5f);
  TapAndWait("WorldInfoView/Close");
  EXPECT_FALSE(app.IsShown(second + "/Selected"));
  TapAndWait(second);
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("WorldInfoView")) << "the back key closes it, too";

  TapAndWait(second);
  app.Tap("WorldInfoView/Buttons/Play");
  // Raises the click once more before the page changes; the choice and its parameters still have
  // to arrive whole.
  app.Get<Button>("WorldInfoView/Buttons/Play").Clicked().Raise();  // quicker than the screen goes dark
  WaitForPage("zr_edit");
  EXPECT_EQ(UserData::Instance()._select_world_id, 2);
  const PageBase& editor = *PageBase::GetActivePageBase();
  EXPECT_EQ(editor.GetParam_String("EDIT_MODE"), "ZR_DIORAMA_EDIT");
  EXPECT_EQ(editor.GetParam_Int("SLOT_NUM"), -1);
  // The default tells an empty name that was handed on from one that wasn't.
  EXPECT_EQ(editor.GetParam_String("ZR_DIORAMA_NAME", "missing"), "");
}

TEST_F(WorldSelect, LeadsIntoARoomOfTheChosenWorld) {
  Open("world_select_gallery", "TRANSITION_PARAM=GALLERY_SLOT_ID#5");
  TapAndWait(second);
  app.Tap("WorldInfoView/Buttons/Play");
  WaitForPage("gallery");
  // The choice for the gallery has a field of its own, and the one for the editor stays at -1.
  // GALLERY_SLOT_ID isn't handed on, unlike the editor's parameters in the test above.
  EXPECT_EQ(UserData::Instance()._select_gallery_world_id, 2);
  EXPECT_EQ(UserData::Instance()._select_world_id, -1);
  EXPECT_FALSE(PageBase::GetActivePageBase()->IsParamKey("GALLERY_SLOT_ID"));
}

TEST_F(WorldSelect, SortsAndFindsWorldsAlsoOnTheNextVisit) {
  SaveDiorama(1, 2);
  Open("world_select");
  const std::string both = Worlds();
  TapAndWait(first);
  TapAndWait("Tools/Sort");
  app.TakePicture("world-select-sort");
  app.Tap("SortDialog/Window/Types/Type[3]");
  app.Tap("SortDialog/Window/Order/Down");
  TapAndWait("SortDialog/Window/Buttons/OK");
  EXPECT_FALSE(app.IsShown("WorldInfoView"));
  EXPECT_TRUE(Worlds().starts_with("鋼の地平")) << Worlds();

  // Reset changes only the open dialog, and leaving by Back drops it, so the list keeps its order.
  TapAndWait("Tools/Sort");
  app.Tap("SortDialog/Window/Title/Reset");
  app.Back();
  app.Wait(0.5f);
  EXPECT_TRUE(Worlds().starts_with("鋼の地平")) << "only OK counts";

  // Starts with Reset, so nothing is left of the search before; without is a kind of name to leave
  // out. Returns the first world's name. With no world shown, find gives npos and substr of the
  // empty text is empty, too.
  const auto search = [&](const std::string& text, const std::string& without) {
    TapAndWait("Tools/Filter");
    app.Tap("WorldFilterDialog/Window/Title/Reset");
    app.Tap("WorldFilterDialog/Window/Filters/Field");
    app.Type(text);
    if (!without.empty()) app.Tap("WorldFilterDialog/Window/Filters/Names/" + without);
    app.Step();
    app.TakePicture("world-select-filter");
    TapAndWait("WorldFilterDialog/Window/Buttons/OK");
    return Worlds().substr(0, Worlds().find(':'));
  };
  // 月夜 is in a title of the first world, 月夜の社, so nothing is found once titles are left out. 地平 is
  // in the second world's own name and doesn't need them.
  EXPECT_EQ(search("月夜", ""), "灯りの街") << "by the name of a title";
  EXPECT_EQ(search("月夜", "Title"), "");
  app.TakePicture("world-select-none");
  EXPECT_TRUE(app.IsShown("NoWorld"));
  EXPECT_EQ(search("地平", "Title"), "鋼の地平");

  // The way over another page makes world_select anew, and both sorting and filter have to outlast
  // that.
  VekApp::Instance().LoadScene("zr_edit");
  WaitForPage("zr_edit");
  VekApp::Instance().LoadScene("world_select");
  WaitForPage("world_select");
  EXPECT_EQ(Worlds().substr(0, Worlds().find(':')), "鋼の地平");
  TapAndWait("Tools/Filter");
  app.Tap("WorldFilterDialog/Window/Title/Reset");
  TapAndWait("WorldFilterDialog/Window/Buttons/OK");
  EXPECT_TRUE(Worlds().starts_with("鋼の地平"));
  // The same lines in another order have the same length, so both worlds are back.
  EXPECT_EQ(Worlds().size(), both.size());
}

TEST_F(WorldSelect, KeepsTheChosenWorldInSight) {
  Open("zr_edit");
  std::string rows;
  // Twenty rows for world 1 and one for world 2, released in 2999, make 21 in the table but 20 in
  // the list.
  for (int i = 0; i < 20; ++i)
    rows +=
        R"({"world_id":1,"disp_name_id":2001,"entry_title_id_param":"-1","release_date":"2024/04/01 12:00:00"},)";
  rows +=
      R"({"world_id":2,"disp_name_id":2003,"entry_title_id_param":"2","release_date":"2999/04/01 12:00:00"})";
  // Written and loaded while another page is open, so world_select makes its list from the new
  // rows.
  Master::Write("m_world", R"({"record_data":[)" + rows + "]}");
  MDataMgr::Instance().StartupLoad();
  VekApp::Instance().LoadScene("world_select");
  WaitForPage("world_select");
  auto& list = app.Get<Vek::VekVerticalScrollView>("List");
  EXPECT_EQ(list.GetScrollDataNum(), 20) << "one isn't released";
  const auto marked = [&] {
    // Counts active cells only, since views that the list has put aside may still be among its
    // children.
    std::vector<float> heights;
    for (SceneObject& cell : app.Object("List/Viewport/Content").Children())
      if (cell.IsActive() && cell.Find("Selected")->IsActiveSelf()) heights.push_back(app.PixelsAt(cell).y);
    return heights;
  };
  app.Tap(Spot::Units(360, 160));
  app.Wait(0.5f);
  app.TakePicture("world-select-many");
  // All 20 rows have world_id 1, so the mark has to go by the row, not by the id. This is an
  // ASSERT because marked()[0] needs an element.
  ASSERT_EQ(marked().size(), 1U);
  EXPECT_GT(marked()[0], app.PixelsAt("WorldInfoView/Name").y);
  // The chosen row leaves the screen, and the row that takes over its view mustn't inherit the
  // mark.
  list.SetScrollPosition(0);
  EXPECT_EQ(marked().size(), 0U) << "views are used again for other worlds";
  TapAndWait("WorldInfoView/Close");
  app.TakePicture("world-select-end");
  list.SetScrollPosition(1);
  EXPECT_EQ(marked().size(), 0U);
}

TEST_F(WorldSelect, TellsWhereAnItemCanBeUsed) {
  Open("world_select");
  auto& dialog = Resources::Load<Template>("Prefabs/WorldAvailableDialog")
                     ->Instantiate<WorldAvailableDialog>(app.Object("Layer"));
  // One dialog serves all three calls. Its list is read before Back, since afterwards it is no
  // longer shown.
  const auto worlds_of = [&](int title_id, int item_type, int item_id) {
    dialog.SetData(title_id, item_type, item_id);
    app.Wait(0.5f);
    app.TakePicture("world-available-" + std::to_string(item_id));
    const std::string worlds = app.TextOf("WorldAvailableDialog/Window/List");
    app.Back();
    app.Wait(0.5f);
    EXPECT_FALSE(app.IsShown("WorldAvailableDialog"));
    return worlds;
  };
  EXPECT_EQ(worlds_of(0, 12, 101), "灯りの街\n鋼の地平");
  EXPECT_EQ(worlds_of(0, 21, 4), "灯りの街");
  // An item that fits no world gives an empty list.
  EXPECT_EQ(worlds_of(77, 1, 1), "");
}

}  // namespace
}  // namespace tovrik

// The page of the user's figures: finding one, its poses and parts, and the way into the editor and back.
#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "src/app/VekApp.h"
#include "src/browse/ShopFilterDialog.h"
#include "src/core/AppSettingData.h"
#include "src/core/ItemParam.h"
#include "src/figure/ZRObj.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/SoundManager.h"
#include "src/works/ZRDataServerService.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

// Opens the page in the sample world and works it by taps. Cells are counted from 0 in the helpers
// but from 1 in the paths, so Pose(2) is BaseObj[3].
class FigureSelect : public InSampleWorld {
 protected:
  // Waits first, as a tap during loading would meet the loading panel, and afterwards gives
  // dialogs half a second to move in or out.
  void TapAndWait(const std::string& path) {
    WaitFor("loading", [] { return !VekApp::Instance().IsDisplayingLightLoadingPanel(); });
    app.Tap(path);
    app.Wait(0.5f);
  }
  // In place of the editor, for what it is told.
  void ReplaceEditor() {
    // A scene of the same name whose page merely keeps its parameters. It has to be added before
    // the editor is opened.
    platform::Storage::WriteFile(
        device.folder / "next/Scenes/zr_edit.json",
        R"({ "name": "Next", "children": [{ "name": "Page", "RecordingPage": {} }] })");
    Resources::AddFolder(device.folder / "next");
  }
  std::string Figures() const { return Names("Figures/List", 4); }
  // Joins the names of the cells that are visible among the first count. Each is followed by a
  // space, hence the space at the end of the expected texts.
  std::string Names(const std::string& list, int count) const {
    std::string names;
    for (int i = 1; i <= count; ++i) {
      const std::string cell = list + "/Viewport/Content/BaseObj[" + std::to_string(i) + "]";
      if (app.IsShown(cell)) names += app.TextOf(cell + "/Name/Text") + " ";
    }
    return names;
  }
  void OpenPosesOf(int cell) {
    TapAndWait("Figures/List/Viewport/Content/BaseObj[" + std::to_string(cell + 1) + "]");
    TapAndWait("FigureInfoView/Next");
  }
  static std::string Pose(int cell) {
    return "Poses/List/Viewport/Content/BaseObj[" + std::to_string(cell + 1) + "]";
  }
  // Writes the pose and its picture as the app would keep them. It has to happen before the page
  // opens and reads the slots.
  static void SavePose(int slot_num, const std::string& name) {
    ZRPose::MODEL pose;
    pose.name = name;
    pose.slot_num = slot_num;
    WriteSlotFile(pose, PathOf(slot_num), Texture(64, 64, Pixel{90, 120, 200, 255}).EncodeJpeg());
  }
  static std::string PathOf(int slot_num) { return ZRObj::s_GetZRPosePath_User("Mano_tan", slot_num); }
  // Puts the number of keys straight into the user's inventory, without asking the server.
  static void OwnKeys(int count) {
    UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(
        std::make_shared<ResponseItemData>(
            ResponseItemData{.item_type = ItemType::ReleaseKey, .item_id = 101, .num = count}),
        false, false);
  }
};

TEST_F(FigureSelect, LeadsFromAFilterIntoTheEditorAndBack) {
  Open("figure_select");
  app.Wait(1);
  app.TakePicture("figure-select");
  EXPECT_EQ(Figures(), "マノたん グランドール キット・スーネ ホー便 ");
  TapAndWait("Figures/List/Viewport/Content/BaseObj[3]");
  EXPECT_FALSE(app.IsShown("FigureInfoView")) << "it isn't the user's";
  EXPECT_NE(app.TextOf("Popups").find("まだ持っていません。"), std::string::npos);

  // Resets the dialog before it sets anything, so each call stands for itself and doesn't add to
  // the filter before it.
  const auto filter = [&](std::initializer_list<const char*> taps, const std::string& text) {
    TapAndWait("Tools/Filter");
    app.Tap("FigureFilterDialog/Window/Title/Reset");
    app.Tap("FigureFilterDialog/Window/Filters/Field");
    app.Type(text);
    for (const char* path : taps) app.Tap(std::string("FigureFilterDialog/Window/Filters/") + path);
    app.Step();
    app.TakePicture("figure-select-filter");
    TapAndWait("FigureFilterDialog/Window/Buttons/OK");
    return Figures();
  };
  EXPECT_EQ(filter({"Have/Owned"}, ""), "マノたん グランドール ");

  TapAndWait("Tools/Sort");
  app.Tap("SortDialog/Window/Types/Type[3]");
  app.Tap("SortDialog/Window/Order/Down");
  TapAndWait("SortDialog/Window/Buttons/OK");
  EXPECT_EQ(Figures(), "グランドール マノたん ") << "the dearest first";
  TapAndWait("Figures/List/Viewport/Content/BaseObj[2]");
  EXPECT_EQ(app.TextOf("FigureInfoView/Head/Name"), "マノたん");
  app.TakePicture("figure-select-info");
  TapAndWait("FigureInfoView/Head/Close");
  EXPECT_FALSE(app.IsShown("FigureInfoView/Details"));
  app.TakePicture("figure-select-info-closed");
  TapAndWait("FigureInfoView/Head/Open");
  EXPECT_TRUE(app.IsShown("FigureInfoView/Details"));

  // The order chosen above still holds under a new filter.
  EXPECT_EQ(filter({"Have/Other"}, "ホー"), "ホー便・お正月 ホー便 ");
  EXPECT_FALSE(app.IsShown("FigureInfoView")) << "its figure is out of the list";
  // The text is also looked for outside the name. Limited to names, as in the next call, it finds
  // nothing.
  EXPECT_EQ(filter({}, "GD-07"), "グランドール ");
  EXPECT_EQ(filter({"Names/Name"}, "GD-07"), "");
  app.TakePicture("figure-select-none");
  // Leaves a single figure, so cell 0 below is surely this one.
  EXPECT_EQ(filter({"Have/Owned"}, "グラン"), "グランドール ");

  OpenPosesOf(0);
  app.Wait(0.5f);
  app.TakePicture("figure-select-poses");
  app.Back();
  app.Wait(0.5f);
  EXPECT_TRUE(app.IsShown("FigureInfoView")) << "the figure is still chosen";
  EXPECT_FALSE(app.IsShown("FigureInfoView/Details")) << "folded since the one before was left out";
  TapAndWait("FigureInfoView/Next");
  TapAndWait(Pose(0));
  app.TakePicture("figure-select-pose");
  app.Tap("Poses/Chosen/Buttons/Next");
  WaitForPage("zr_edit");
  WaitFor("the editor", [&] { return app.IsShown("FigureView/Bottom/Pose"); });
  app.Wait(0.5f);
  app.TakePicture("figure-select-editor");
  app.Tap("Header/Bar/Back");
  WaitForPage("figure_select");
  // Coming back from the editor, the page has the same figure chosen again.
  EXPECT_EQ(app.TextOf("FigureInfoView/Head/Name"), "グランドール")
      << "nothing was changed, so nothing is asked";
}

TEST_F(FigureSelect, UnlocksAPoseWithItsKeysOnly) {
  Open("figure_select");
  OpenPosesOf(0);
  // Without keys the way leads as far as the last dialog, but its button can't be pressed.
  OwnKeys(0);
  TapAndWait(Pose(2));
  app.TakePicture("figure-select-locked");
  EXPECT_FALSE(app.IsShown("Chosen/Buttons/Next"));
  TapAndWait("Chosen/Buttons/Release");
  app.TakePicture("figure-select-missing-parts");
  // The pose also needs parts that the user lacks; this goes on with the pose alone.
  TapAndWait("ReleaseMissingItmeDialog/Window/Buttons/PoseOnly");
  app.TakePicture("figure-select-no-key");
  EXPECT_FALSE(app.Get<Button>("ReleaseItemDialog/Window/Buttons/Release").IsInteractable());
  app.Back();
  app.Wait(0.5f);

  OwnKeys(5);
  TapAndWait("Chosen/Buttons/Release");
  TapAndWait("ReleaseMissingItmeDialog/Window/Buttons/PoseOnly");
  app.Tap("ReleaseItemDialog/Window/Buttons/Release");
  // The answer to the unlocking takes a while, so the dialog is waited for.
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(0.5f);
  app.TakePicture("figure-select-unlocked");
  // Unlocked, the pose offers the way on to the editor and has lost its lock.
  EXPECT_TRUE(app.IsShown("Chosen/Buttons/Next"));
  EXPECT_FALSE(app.IsShown(Pose(2) + "/Lock"));

  TapAndWait("Poses/Head/ReleaseAll");
  app.TakePicture("figure-select-all");
  app.Back();
  app.Wait(0.5f);
  TapAndWait("Poses/Tabs/Parts");
  app.Wait(0.5f);
  app.TakePicture("figure-select-parts");
}

TEST_F(FigureSelect, RenamesAndDeletesPosesHereAndOnTheServer) {
  ReplaceEditor();
  // Slot 2 is cell 1, as slots count from 1; cell 0 stays empty.
  SavePose(2, "jump");
  Open("figure_select");
  OpenPosesOf(0);
  TapAndWait("Poses/Tabs/User");
  TapAndWait(Pose(0));
  EXPECT_FALSE(app.IsShown("Poses/Chosen")) << "a free slot";
  TapAndWait(Pose(1));
  app.TakePicture("figure-select-own");

  const auto rename = [&](const std::string& typed) {
    TapAndWait("Chosen/Rename");
    app.Tap("NameChange/Window/Field");
    app.Type(typed);
    app.TakePicture("figure-select-rename");
    app.Tap("NameChange/Window/Change");
    app.Wait(0.5f);
  };
  // Has to be announced before the rename that fails.
  app.ExpectError("can't be written");
  {
    // Writing fails as long as this lives. The braces end it before the second rename, which has
    // to succeed.
    const FullDisk full;
    rename("!");
  }
  EXPECT_NE(app.TextOf("DoneDialog").find("できません"), std::string::npos);
  app.Back();
  app.Wait(0.5f);
  // The failed rename must leave the old name in place.
  EXPECT_EQ(app.TextOf(Pose(1) + "/Name/Text"), "jump");

  // A reference, so it follows each later change, while before is a copy to compare with. The copy
  // has to be taken before the step that uploads.
  const std::string& server_copy =
      ZRDataServerService::Instance()._user_edit_data_check_hash_data.pose_hash_val;
  std::string before = server_copy;
  // Typed behind the old name, which gives "jump, SLOT=3". Comma and equals sign look like a
  // further scene parameter, and the name has to reach the editor whole all the same.
  rename(", SLOT=3");
  app.Tap("DoneDialog/Window/Close");
  WaitFor("the upload", [&] { return server_copy != before; });
  EXPECT_EQ(app.TextOf(Pose(1) + "/Name/Text"), "jump, SLOT=3");

  TapAndWait("Chosen/Buttons/Next");
  WaitForPage("zr_edit");
  const PageBase& editor = *PageBase::GetActivePageBase();
  // The slot is still 2, not the 3 from the name.
  EXPECT_EQ(editor.GetParam_String("POSE_NAME"), ZRPose::s_GetUniqueName(false, "jump, SLOT=3", 2));
  // The default of -1 tells a missing parameter from one that is 0.
  EXPECT_EQ(editor.GetParam_Int("IS_PRISET_POSE", -1), 0);

  // With the figure given by name it is already chosen, so the test can go straight on to its
  // poses.
  VekApp::Instance().LoadScene("figure_select", "ZR_NAME=Mano_tan");
  WaitForPage("figure_select");
  TapAndWait("FigureInfoView/Next");
  TapAndWait("Poses/Tabs/User");
  TapAndWait(Pose(1));
  TapAndWait("Chosen/Buttons/Delete");
  app.TakePicture("figure-select-delete");
  // Leaving the question without an answer must delete nothing.
  app.Back();
  app.Wait(0.5f);
  EXPECT_TRUE(VekPath::FileExists(PathOf(2)));
  before = server_copy;
  TapAndWait("Chosen/Buttons/Delete");
  app.Tap("Layer/ConfirmDialog/Window/Buttons/OK");
  WaitFor("the deletion", [&] { return server_copy != before; });
  TapWhenSeen("DoneDialog/Window/Close");
  EXPECT_FALSE(VekPath::FileExists(PathOf(2)));
  // The picture is a file of its own and has to go with the pose.
  EXPECT_FALSE(VekPath::FileExists(SlotFiles::GetImagePath(PathOf(2))));
  EXPECT_FALSE(app.IsShown("Poses/Chosen"));
}

TEST_F(FigureSelect, TapsSoundAndSwipesDoNot) {
  Open("figure_select");
  // Without the music, what is heard comes from the touches.
  VekApp::Instance().GetAppSettingData().bgm_volume = 0;
  VekApp::Instance().Sound()->ChangeVolumeBGM(-1);
  AudioTap tap;
  // Lets earlier sounds fade for a second and reads the tap once to empty it. Whatever is louder
  // than 0.01 within 0.2 seconds after the touch then belongs to that touch.
  const auto is_heard = [&](const Action& touch) {
    app.Wait(1);
    tap.Read();
    touch();
    app.Wait(0.2f);
    return std::ranges::any_of(tap.Read(), [](const auto& sample) { return sample[0] > 0.01f; });
  };
  const std::string card = "Figures/List/Viewport/Content/BaseObj[1]";
  EXPECT_FALSE(is_heard([&] { app.Drag(card, {0, -150}); }));
  // The order counts: the second tap opens the dialog that the next three are in, and the last one
  // closes it.
  for (const std::string& path :
       {card, std::string("Tools/Sort"), std::string("SortDialog/Window/Order/Down"),
        std::string("SortDialog/Window/Types/Type[2]"), std::string("SortDialog/Window/Buttons/Close")})
    EXPECT_TRUE(is_heard([&] { app.Tap(path); })) << path;
  TapAndWait("Tools/Filter");
  app.Tap("FigureFilterDialog/Window/Buttons/Close");
  // Looked at without a wait, while the dialog is still on its way out.
  EXPECT_EQ(app.Get<FigureFilter::FigureFilterDialog>("FigureFilterDialog")._hide_animator->StateName(),
            "Cancel");
  app.Wait(0.5f);
  TapAndWait("FigureInfoView/Next");
  EXPECT_TRUE(is_heard([&] { app.Tap(Pose(1)); }));
  TapAndWait("Poses/Tabs/User");
  EXPECT_FALSE(is_heard([&] { app.Tap(Pose(1)); })) << "the slot is empty";
}

TEST_F(FigureSelect, AFilterForABrandThatIsGoneLetsAllThrough) {
  Open("Home");
  // Both files have to be there before the page loads, as that is when it reads them: one names a
  // brand that isn't on offer, the other is no valid JSON.
  platform::Storage::WriteFile(VekPath::GetDataPath("filter_data_filter_list"), R"({"select_brand_id":77})");
  platform::Storage::WriteFile(VekPath::GetDataPath("sort_data_filter_list"), "{ damaged");
  VekApp::Instance().LoadScene("figure_select");
  WaitForPage("figure_select");
  const std::string all = "マノたん グランドール キット・スーネ ホー便 ";
  EXPECT_EQ(Figures(), all);
  TapAndWait("Tools/Filter");
  const auto& brands = app.Get<Dropdown>("FigureFilterDialog/Window/Filters/Brand");
  // The unknown brand falls back to the first entry, so confirming the dialog as it stands still
  // filters nothing.
  EXPECT_EQ(brands.Value(), 0);
  app.Tap("FigureFilterDialog/Window/Filters/Brand");
  app.Step();
  app.TakePicture("figure-select-brands");
  app.Back();
  app.Step();
  TapAndWait("FigureFilterDialog/Window/Buttons/OK");
  EXPECT_EQ(Figures(), all);
}

TEST_F(FigureSelect, TheShopsFilterLastsAsLongAsItsDialog) {
  Open("figure_select");
  // Made by the test itself, below the page's layer. It is the same object for both openings,
  // which is what keeps its choice.
  auto& dialog = Resources::Load<Template>("UI/Browse/ShopFilterDialog")
                     ->Instantiate<ShopFilter::ShopFilterDialog>(app.Object("Layer"));
  ShopFilter::ShopFilterData data;
  const auto open = [&] {
    // Runs when the dialog is confirmed with OK; data then holds the whole choice and not just
    // what changed.
    dialog.OpneDialog([&](const ShopFilter::ShopFilterData& chosen) { data = chosen; });
    app.Wait(0.5f);
    app.TakePicture("shop-filter");
  };
  const std::string window = "ShopFilterDialog/Window/";
  open();
  app.Tap(window + "Filters/Kinds/Music");
  TapAndWait(window + "Buttons/OK");
  // Kinds begin switched on, and the tap turned off the seventh, index 6.
  EXPECT_EQ(data.shop_kind_flg_list, (std::vector<bool>{true, true, true, true, true, true, false, true}));
  // Leaving out a kind doesn't count as a departure from the default, but one of the others does,
  // as the last line shows.
  EXPECT_TRUE(dialog.IsDefaultFilter());
  open();
  app.Tap(window + "Filters/Others/TimeLimit");
  TapAndWait(window + "Buttons/OK");
  EXPECT_EQ(data.shop_other_flg_list, (std::vector<bool>{false, true}));
  // Still off from the first time: opening the dialog again doesn't reset it.
  EXPECT_FALSE(data.shop_kind_flg_list[6]);
  EXPECT_FALSE(dialog.IsDefaultFilter());
}

}  // namespace
}  // namespace tovrik

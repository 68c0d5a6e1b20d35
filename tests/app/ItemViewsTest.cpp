/*
 * Tests small views that show items, messages and tips, each on top of one plain scene and without
 * the page that normally uses it. The fixture starts the app and loads the scene, then each test
 * makes its view or asks the footer for it. Errors that a view is bound to log are announced
 * before it is made.
 */
#include "engine/ui/Button.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/ui/ItemDescriptionDialogView.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class ItemViewsTest : public testing::Test {
 protected:
  // The member app is built before this body runs, although it is declared below.
  ItemViewsTest() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
  }
  App app{{.width = 720, .height = 1280, .draws = true}};
};

TEST_F(ItemViewsTest, DescribeAnItemInFrontOfEverything) {
  app.ExpectError("NotFound ProjectZR Download Data");
  app.ExpectError("アセットバンドルデータなし");
  // One round for a figure and one for another type, so that the brand is seen both shown and
  // hidden. The rounds also close the view in different ways, by Back and by its button.
  for (const int type : {1, 2}) {
    auto& view = ItemDescriptionDialogViewWithCanvas::Create();
    view.SetData(type, 25, 0, 0);
    view.Show();
    app.Wait(0.4f);
    EXPECT_EQ(app.IsShown("Window/Brand"), type == 1) << "only figures have a brand";
    app.TakePicture("ItemViews.popup" + std::to_string(type));
    if (type == 1)
      app.Back();
    else
      app.Tap("Window/OK");
    app.Wait(0.4f);
    EXPECT_FALSE(app.IsShown("ItemDescriptionDialogViewWithCanvas"));
  }
}

TEST_F(ItemViewsTest, HideWhatIsNotKnown) {
  // The view's fields are given the children by name. _dialog_parent is left out on purpose, as
  // the first check depends on it.
  auto& view = *app.LoadDocument(R"({ "name": "Info", "rect": { "anchor": "fill" },
    "ItemDetailInfoView": { "_item_name_text": "Name", "_item_code_name_text": "Code/Text", "_description_text": "Text",
      "_bland_text": "Brand/Text", "_series_text": "Series/Text", "_web_button": "Web", "_world_button": "World",
      "_tovrik_original_icon_obj": "Original" },
    "children": [{ "name": "Name", "RichText": {} }, { "name": "Text", "RichText": {} },
      { "name": "Code", "children": [{ "name": "Text", "RichText": {} }] },
      { "name": "Brand", "children": [{ "name": "Text", "RichText": {} }] },
      { "name": "Series", "children": [{ "name": "Text", "RichText": {} }] },
      { "name": "Web", "Image": {}, "Button": {} }, { "name": "World", "Image": {}, "Button": {} },
      { "name": "Original" }] })")
                    .Get<ItemDetailInfoView>();
  // Names of the visible rows in their order among the children, each followed by a space.
  const auto shown = [&] {
    std::string names;
    for (const SceneObject& row : view.Owner().Children())
      if (row.IsActiveSelf()) names += row.Name() + " ";
    return names;
  };
  view.SetItemName(7);
  // The 0 here and the -1 for the title stand for nothing known: the rows Text and Series have to
  // vanish.
  view.SetDescription(0);
  view.SetCodeName(1, 25, 0, 0, true);
  view.SetBarand(3);
  view.SetTitle(-1);
  view.SetupWebButton(1, 25, false);
  view.SetupWorldButton(3, 1, 25, false);
  EXPECT_EQ(shown(), "Name Brand Original ") << "without a place for its dialog there is no world button";

  // The same call for the world button now succeeds, as its dialog has a place to go.
  view._dialog_parent = view.Owner();
  view.SetupWorldButton(3, 1, 25, false);
  view.SetupWebButton(1, 25, true);
  app.Step();
  app.Tap("Info/World");
  app.Step();
  app.TakePicture("ItemViews.worlds");
  app.Tap("WorldAvailableDialog/Window/Close");
  app.Wait(0.5f);
  // World has joined the rows and Original has gone. Web stays hidden, even with true as its last
  // argument.
  EXPECT_EQ(shown(), "Name Brand World ");
}

TEST_F(ItemViewsTest, ToastsShowTogetherAndAreUsedAgain) {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  const auto shown = [&] { return app.TextOf("Popups"); };
  footer->ShowInfoPopup("変更しました。");
  footer->ShowInfoPopup("閉じる");
  EXPECT_EQ(shown(), "変更しました。\n閉じる");
  // Long enough for both toasts to disappear, so the next one comes up alone.
  app.Wait(2.4f);
  EXPECT_EQ(shown(), "");
  footer->ShowInfoPopup("キャンセル");
  EXPECT_EQ(shown(), "キャンセル");
  // Counted after three toasts, of which two were up together. Hidden ones are still children, so
  // the number would grow if toasts were not used again.
  EXPECT_EQ(app.Object("Popups").ChildCount(), 3);
}

TEST_F(ItemViewsTest, TipsCanBeClosedOnTheLastOne) {
  app.ExpectError("NotFound ProjectZR Download Data");
  app.ExpectError("アセットバンドルデータなし");
  bool is_closed = false;
  // Two tips, so the first isn't the last one and has no button to close it yet.
  VekApp::Instance().Footer()->OpenTips({1, 2}, [&] { is_closed = true; });
  app.Step();
  EXPECT_FALSE(app.IsShown("TipsView/Window/Close"));
  app.Tap("TipsView/Window/Pages/Next");
  app.Wait(0.5f);
  app.TakePicture("ItemViews.tips");
  app.Tap("TipsView/Window/Close");
  // Checked without waiting: the callback runs and the view goes with the tap itself.
  EXPECT_TRUE(is_closed);
  EXPECT_FALSE(app.IsShown("TipsView"));
}

}  // namespace
}  // namespace tovrik

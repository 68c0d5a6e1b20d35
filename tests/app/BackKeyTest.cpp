/*
 * Presses the Android back key over stacked windows, menus, dialogs and whole pages, and checks
 * which of them answers. The fixture loads a scene and puts a counter into the footer's own back
 * action, so page_backs tells how many presses got through to the page, while the other checks
 * look at what is still shown. Back() waits after a press, because windows take time to close;
 * tests that press during the closing call app.Back() directly.
 */
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/photo/uncalled/AlbumDeleteConfirmationDialog.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/ErrorDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/WebviewDialogView.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class BackKeyTest : public testing::Test {
 protected:
  BackKeyTest() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
    footer = VekApp::Instance().Footer();
    footer->_back_btn_act = [this] { ++page_backs; };
  }
  // And lets what closes finish.
  void Back() {
    app.Back();
    app.Wait(0.4f);
  }
  void OpenBox() { footer->GetSimpleDialog()->OpenDialog("Title", "Text", nullptr); }
  bool IsBoxOpen() { return footer->GetSimpleDialog()->IsActive(); }
  bool IsSettingOpen() { return app.IsShown("AppSettingManager/Window"); }

  App app{{.width = 720, .height = 1280}};
  Ref<Footer> footer;
  int page_backs = 0;
};

TEST_F(BackKeyTest, ClosesWhatIsOnTopInWhateverOrderViewsGo) {
  footer->OpenAppSettingDialog();
  app.Wait(0.4f);
  int answers = 0;
  ClosableWindow::Ask(
      "確認", "確認", [&] { ++answers; }, nullptr);
  app.Wait(0.4f);
  // The question was opened last, so this press answers it and leaves the settings open. The next
  // one closes the settings, and neither reaches the page.
  Back();
  EXPECT_EQ(answers, 1);
  EXPECT_TRUE(IsSettingOpen());
  Back();
  EXPECT_FALSE(IsSettingOpen());
  EXPECT_EQ(page_backs, 0);

  // The one beneath goes first.
  footer->OpenAppSettingDialog();
  const Ref<Prefab::WebviewDialogView> page = Prefab::WebviewDialogView::LoadDialogView();
  page->Show();
  app.Wait(0.4f);
  // Takes the settings away from under the web view, so the next press has to find the web view
  // although the views didn't go in the reverse order of their opening.
  footer->Logout();
  app.Wait(0.4f);
  EXPECT_FALSE(IsSettingOpen());
  Back();
  EXPECT_FALSE(page);
  EXPECT_EQ(page_backs, 0);

  // Opened twice, and pressed again while it closes.
  footer->OpenAppSettingDialog();
  footer->OpenAppSettingDialog();
  app.Wait(0.4f);
  // No wait here, so the second press falls into the closing. The first closes the settings,
  // opened twice but needing one press, and the second already counts for the page.
  app.Back();
  EXPECT_EQ(page_backs, 0);
  app.Back();
  EXPECT_EQ(page_backs, 1);
  footer->OpenAppSettingDialog();
  app.Wait(0.4f);
  EXPECT_TRUE(IsSettingOpen()) << "opened while it closed";
  Back();
  EXPECT_FALSE(IsSettingOpen());
  EXPECT_EQ(page_backs, 1);
}

TEST_F(BackKeyTest, LeavesAPageWhatItSetBeneathAnOpenBox) {
  OpenBox();
  app.Wait(0.4f);
  // Set while the box is open. It adds 10 and not 1, so a final count of 10 proves that this
  // action ran once and the fixture's never did.
  footer->_back_btn_act = [this] { page_backs += 10; };
  int panel_backs = 0;
  AndroidBackButtonMgr& back_key = VekApp::Instance().AndroidBackBtnMgr();
  // Added after the box was opened, yet the box takes the first press, this action the second and,
  // once it is removed, the page the third.
  back_key.AddBackBtnAct([&] { ++panel_backs; });
  Back();
  EXPECT_FALSE(IsBoxOpen()) << "it stands in front of all that a page opens";
  Back();
  EXPECT_EQ(panel_backs, 1);
  back_key.RemoveBackBtnAct();
  Back();
  EXPECT_EQ(page_backs, 10);

  OpenBox();
  VekApp::Instance().LoadScene("RecordingB");
  // The key has to be enabled as well as the scene active, or the press below might come too early
  // to be answered.
  app.WaitFor("the next page",
              [&] { return VekApp::GetActiveScene() == "RecordingB" && back_key.IsEnabled(); });
  EXPECT_TRUE(IsBoxOpen());
  Back();
  EXPECT_FALSE(IsBoxOpen());
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingB");
  app.Back();
  app.WaitFor("the page before", [] { return VekApp::GetActiveScene() != "RecordingB"; });
  EXPECT_EQ(page_backs, 10) << "that page is gone";
}

TEST_F(BackKeyTest, LeadsFromTheSettingsThroughTheMenuToThePage) {
  app.Tap("Footer/MenuOpen");
  app.Tap("sub_buttons/Settings");
  app.Tap("Menu3/Rows/App");
  app.Wait(0.4f);
  // Four presses, one step each: the settings close, Menu3 gives way to Menu1, the menu closes,
  // and the page gets the last one.
  Back();
  EXPECT_FALSE(IsSettingOpen());
  EXPECT_TRUE(app.IsShown("List/Menu3"));
  Back();
  EXPECT_TRUE(app.IsShown("List/Menu1"));
  Back();
  EXPECT_FALSE(footer->IsShowMenuList());
  EXPECT_EQ(page_backs, 0);
  Back();
  EXPECT_EQ(page_backs, 1);
}

TEST_F(BackKeyTest, DoesntPassAnErrorThatWantsAnAnswer) {
  const auto error = ErrorDialog::Create();
  error->Show(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  app.Wait(0.4f);
  Back();
  EXPECT_TRUE(app.IsShown("ErrorDialogCanvas"));
  EXPECT_EQ(page_backs, 0);
}

TEST_F(BackKeyTest, WaitsWhileTheAppIsBusy) {
  OpenBox();
  app.Wait(0.4f);
  {
    // Lives to the end of this block. The press inside is lost and not kept for later: the box is
    // still open until it is pressed again.
    const LightLoadingPanel panel;
    Back();
    EXPECT_TRUE(IsBoxOpen());
  }
  Back();
  EXPECT_FALSE(IsBoxOpen());
  EXPECT_EQ(page_backs, 0);
}

TEST_F(BackKeyTest, EndsTheNoticeOfDeletedPhotosOnce) {
  SceneObject& notice = app.LoadDocument(R"({"name": "Notice", "active": false, "rect": {},
    "AlbumDeleteConfirmationDialog": {"_mask": "Mask", "_close_button": "OK"},
    "children": [{"name": "Mask", "use": "Style/Mask"}, {"name": "OK", "use": "Style/Button"}]})");
  int ends = 0;
  notice.Get<AlbumDeleteConfirmationDialog>()->ShowDialog([&] { ++ends; });
  app.Wait(0.4f);
  Back();
  Back();
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(page_backs, 1);

  std::string ended;
  notice.Get<AlbumDeleteConfirmationDialog>()->ShowDialog([&] { ended += "first "; });
  app.Wait(0.4f);
  app.Back();
  // Both callbacks are pending for a moment. The first must run for the first showing alone, and
  // the second has to wait for its own press.
  notice.Get<AlbumDeleteConfirmationDialog>()->ShowDialog([&] { ended += "second"; });  // while it closes
  app.Wait(0.4f);
  EXPECT_EQ(ended, "first ");
  Back();
  EXPECT_EQ(ended, "first second");
}

}  // namespace
}  // namespace tovrik

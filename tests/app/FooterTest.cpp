/*
 * Drives the footer of a running app by taps and direct calls, and checks which menu is open,
 * which tabs are marked and whose callbacks run. The fixture loads a scene and takes the footer
 * from VekApp, so the tests work on the same object as the app's pages. Calls on the footer change
 * its state at once or over some frames, so waits stand between an action and the check or picture
 * that depends on it. Pages can put their own callbacks into the footer; one test follows them
 * until Reset() drops them.
 */
#include "src/app/Footer.h"

#include "engine/ui/Button.h"
#include "engine/ui/UiLayer.h"
#include "src/app/FooterMenu.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialReleaseFunctionLockManager.h"
#include "src/core/AppSettingData.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using LockTarget = ProjectDefine::ReleaseFunctionLockTarget;

class FooterTest : public testing::Test {
 protected:
  FooterTest() {
    app.LoadScene("RecordingA");
    footer = VekApp::Instance().Footer();
    app.Wait(0.5f);
  }
  // The places whose tabs are marked.
  std::string Marked() {
    // Names come in the order in which GetAllBelow() finds the toggles. A place with two marked
    // toggles is named twice, as in "Home Home ", and the space after each name is part of what
    // the tests compare.
    std::string names;
    for (const ButtonToggle* toggle : footer->Owner().GetAllBelow<ButtonToggle>(true))
      if (toggle->isOn()) names += toggle->Owner().Name() + " ";
    return names;
  }
  // The entry holds the opposite of the argument: Lock(true) stores {Lotra, false}. The whole list
  // is replaced, so no other target keeps an entry. The tests call ShowHomeMenu() afterwards to
  // have the footer take it up.
  void Lock(bool is_locked) {
    UserData::Instance().IDataMgr().ITutorial().lock_target_param_list = {{LockTarget::Lotra, !is_locked}};
  }

  // Declared before footer, so it is built first and destroyed last: the reference doesn't outlast
  // the app that it points into.
  App app{{.width = 720, .height = 1280, .draws = true}};
  Ref<Footer> footer;
};

TEST_F(FooterTest, MarksThePlaceOfTheScene) {
  struct Case {
    const char* scene;
    const char* params;
    Footer::FOOTER_TRANSITION_ITEMS item;
    const char* marked;
  };
  // The scene zr_edit serves two places, so its params decide: ZR_DIORAMA_EDIT or the number 2
  // means Diorama, while ZR_FIGURA2 or no mode means Figure. Upper and lower case count, too:
  // "Home" marks its tabs, "home" ends at NONE. One footer runs through the cases, so an empty
  // expectation also shows that the marks of the case before are gone.
  for (const Case& example : {
           Case{"Home", "", Footer::HOME, "Home Home "},
           Case{"figure_select", "", Footer::FIGURE, "Figure Figure "},
           Case{"zr_edit", "", Footer::FIGURE, "Figure Figure "},
           Case{"zr_edit", "EDIT_MODE=ZR_FIGURA2,ZR_NAME=a", Footer::FIGURE, "Figure Figure "},
           Case{"zr_edit", "SLOT_NUM=1,EDIT_MODE=ZR_DIORAMA_EDIT", Footer::DIORAMA, "Diorama Diorama "},
           Case{"zr_edit", "EDIT_MODE=2", Footer::DIORAMA, "Diorama Diorama "},
           Case{"world_select", "", Footer::DIORAMA, "Diorama Diorama "},
           Case{"album", "", Footer::ALBUM, "Album "},
           Case{"gallery", "", Footer::GALLERY, "Gallery "},
           Case{"sns", "", Footer::SNS, ""},
           Case{"home", "", Footer::NONE, ""},
       }) {
    footer->SetActiveFooterMenuBtn(example.scene, example.params);
    // Both are checked, since a place can be active without a marked tab, as SNS is.
    EXPECT_TRUE(footer->IsActive(example.item)) << example.scene;
    EXPECT_EQ(Marked(), example.marked) << example.scene << " " << example.params;
  }
}

TEST_F(FooterTest, OpensTheMenuOverThePageAndPutsEverythingBack) {
  app.TakePicture("Footer.page");
  footer->SetBackBtnEnabled(false);
  app.Tap("Footer/MenuOpen");
  footer->ShowInfoPopup("変更しました。");
  app.Wait(0.3f);
  app.TakePicture("Footer.menu");
  EXPECT_TRUE(footer->IsShowMenuList());
  EXPECT_FALSE(app.IsShown("Footer/MenuOpen"));

  app.Tap("sub_buttons/Other");
  app.Step();
  app.TakePicture("Footer.information");
  app.Tap("Menu2/Back");
  app.Tap("sub_buttons/Settings");
  app.Step();
  app.TakePicture("Footer.settings");
  app.Tap("Menu3/Rows/App");
  app.Wait(0.4f);
  // The pull to the left takes the handle to its end, so the volume can be compared with exactly
  // 0.
  app.Drag("Content/MasterVolume/Slider/Handles/Handle", {-600, 0});
  app.Tap("AppSettingManager/Window/Close");
  EXPECT_EQ(VekApp::Instance().GetAppSettingData().master_volume, 0);
  app.Wait(0.4f);

  app.Tap("List/Tabs/Close");
  EXPECT_FALSE(footer->IsShowMenuList());
  EXPECT_TRUE(app.IsShown("Footer/MenuOpen"));
  EXPECT_FALSE(app.IsShown("Footer/Back")) << "the page had hidden it";
}

TEST_F(FooterTest, LiesBeneathThePagesDialogsInWhateverOrderTheyGo) {
  SceneObject& page = app.LoadDocument(R"({ "name": "Page", "rect": {}, "UiLayer": {}, "children": [
      { "name": "A", "use": "Prefabs/ConfirmDialog" }, { "name": "B", "use": "Prefabs/ConfirmDialog" } ] })");
  // Through the same camera, the page's layer and the footer compete for the same taps, and their
  // order alone decides.
  page.Get<UiLayer>()->_camera = VekApp::Instance().FooterCanvas()->_camera;
  // Measured once, while no dialog is open. Later taps go to these pixels and so reach whatever
  // lies on top there, not an object chosen by name.
  const Vec2 place = app.PixelsAt("Footer/MenuOpen");
  const auto tap = [&] {
    app.Tap(Spot::Pixels(place.x, place.y));
    app.Wait(0.5f);
  };
  for (const bool is_older_first : {false, true}) {
    // Together with the outer loop this gives four rounds: either dialog may be opened first, and
    // the older one is closed by code or stays beneath the newer.
    for (const auto& [older, newer] : {std::pair("A", "B"), std::pair("B", "A")}) {
      const Ref<ConfirmDialog> first = page.Find(older)->Get<ConfirmDialog>();
      const Ref<ConfirmDialog> second = page.Find(newer)->Get<ConfirmDialog>();
      for (const Ref<ConfirmDialog>& dialog : {first, second}) dialog->OpenDialog("", "?", nullptr, nullptr);
      app.Wait(0.5f);
      if (is_older_first) {
        first->CloseDialog();
        app.Wait(0.5f);
      }
      // With both open, the first tap closes the newer, the second the older, and the third
      // reaches the footer. If the older is closed already, one tap clears the way and the next
      // opens the menu.
      tap();
      EXPECT_FALSE(second->IsActive()) << newer;
      EXPECT_EQ(first->IsActive(), !is_older_first) << older;
      if (!is_older_first) tap();
      EXPECT_FALSE(first->IsActive() || footer->IsShowMenuList());
      tap();
      EXPECT_TRUE(footer->IsShowMenuList());
      // The next round needs the footer's button uncovered again.
      footer->HideMenuList();
    }
  }
}

TEST_F(FooterTest, LetsAPageTakeOverItsButtonsUntilTheNextOneStarts) {
  std::string taken;
  footer->_back_btn_act = [&] { taken += "back "; };
  footer->_menu_open_btn_act = [&] { taken += "open "; };
  footer->_menu_close_btn_act = [&] { taken += "close "; };
  footer->_present_btn_act = [&] { taken += "present "; };
  app.Tap("Footer/Back");
  app.Tap("Footer/MenuOpen");
  // The page's callback has replaced the opening itself, so the tap on MenuOpen left the menu
  // closed and the test must show it.
  footer->ShowMenuList();
  app.Tap("Places/Present");
  // This spot beside the menu gives the first "close ", the Close tab the second: both ways out
  // lead to the page's callback.
  app.Tap(Spot::Units(360, 1200));
  app.Tap("List/Tabs/Close");
  EXPECT_EQ(taken, "back open present close close ");

  footer->SetBackBtnInteractable(false);  // as tutorials do
  // Reset() drops the four callbacks and makes Back usable again. The taps that follow open and
  // close the menu by the footer's own means, and the text in taken grows no further.
  footer->Reset();
  EXPECT_TRUE(footer->_back_btn->IsInteractable());
  app.Tap("Footer/MenuOpen");
  app.Tap(Spot::Units(360, 1200));
  EXPECT_FALSE(footer->IsShowMenuList());
  EXPECT_TRUE(app.IsShown("Footer/Back"));
  EXPECT_EQ(taken, "back open present close close ");
}

TEST_F(FooterTest, GoesToTheTabsButNotToThePlaceWhereTheUserIs) {
  int went_home = 0, went_to_shop = 0;
  footer->_home_btn_act = [&] { ++went_home; };
  footer->_shop_btn_act = [&] { ++went_to_shop; };
  footer->SetActiveFooterMenuBtn("Home", "");
  footer->ShowHomeMenu();
  app.Step();
  app.TakePicture("Footer.home");
  // With Home as the current scene, the home menu's own Home tab ignores the tap. The Home tab of
  // the menu list does run the callback, which is why the count is 0 first and 1 at the end.
  app.Tap("HomeMenu/Tabs/Home");
  app.Tap("HomeMenu/Tabs/Shop");
  EXPECT_EQ(went_home, 0);
  EXPECT_EQ(went_to_shop, 1);
  app.Tap("HomeMenu/Tabs/Menu");
  app.Tap("List/Tabs/Home");
  EXPECT_EQ(went_home, 1);
}

TEST_F(FooterTest, LeadsToOtherPagesAndBack) {
  const auto arrive = [&](const std::string& scene) {
    app.WaitFor(scene, [&] { return VekApp::GetActiveScene() == scene; });
    app.Wait(1);
  };
  app.Tap("Footer/MenuOpen");
  app.Tap("Places/Album");
  arrive("album");
  EXPECT_FALSE(footer->IsShowMenuList());
  EXPECT_EQ(Marked(), "Album ");
  app.TakePicture("Footer.album");
  app.Tap("Footer/MenuOpen");
  app.Tap("Places/Gallery");
  arrive("gallery_select");
  app.Tap("Footer/Back");
  arrive("album");
}

TEST_F(FooterTest, SaysWhyAFeatureIsLockedAndShowsWhenItIsNot) {
  Lock(true);
  footer->ShowHomeMenu();
  app.Step();
  EXPECT_FALSE(footer->_home_menu_lotra_btn->GetButton()->IsInteractable());
  app.Tap("HomeMenu/Tabs/Lotra/Lock");
  app.Wait(0.4f);
  app.TakePicture("Footer.locked");
  app.Tap("SimpleDialog/Window/Buttons/Close");
  app.Wait(0.4f);

  // The unlocking is now due, but has to wait until it can be seen. A second passes beneath the
  // cover; half a second after FadeIn() the lock must still be there, and a second later it is
  // gone. Had it run under the cover, the first of these checks would fail.
  footer->SetReleaseLock(LockTarget::Lotra);
  const int cover = VekApp::Instance().FadeOut(-1, nullptr);
  app.Wait(0.3f);
  footer->ShowHomeMenu();
  app.Wait(1);  // nobody sees the page yet
  VekApp::Instance().FadeIn(cover, nullptr);
  app.Wait(0.5f);
  app.TakePicture("Footer.unlocking");
  EXPECT_TRUE(app.IsShown("HomeMenu/Tabs/Lotra/Lock"));
  app.Wait(1);
  EXPECT_FALSE(app.IsShown("HomeMenu/Tabs/Lotra/Lock"));
  EXPECT_TRUE(footer->_home_menu_lotra_btn->GetButton()->IsInteractable());

  Lock(true);  // another user's
  footer->ShowHomeMenu();
  // Without SetReleaseLock() there is nothing to play: the button is usable right after
  // ShowHomeMenu().
  Lock(false);
  footer->ShowHomeMenu();
  EXPECT_TRUE(footer->_home_menu_lotra_btn->GetButton()->IsInteractable());
}

}  // namespace
}  // namespace tovrik

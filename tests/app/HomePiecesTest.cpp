// The bar and the panel that a scene may hold.
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/home/uncalled/Header.h"
#include "src/home/uncalled/HomeSlidePanel.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class HomePieces : public testing::Test {
 protected:
  HomePieces() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
  }
  App app{{.width = 720, .height = 1280, .draws = true}};
};

TEST_F(HomePieces, TheHeaderLeadsBackUnlessToldOtherwise) {
  // Leaves C and then B in the history, so the way back from B leads to C, whose start is looked
  // for at the end.
  for (const char* scene : {"RecordingC", "RecordingB"}) {
    VekApp::Instance().LoadScene(scene);
    app.Wait(1);
  }
  Header& header = *app.LoadTemplate("UI/Home/HeaderBar").Get<Header>();
  header.Startup();
  header.SetHeaderText("Mira's figures");
  EXPECT_EQ(app.TextOf("HeaderBar"), "Mira's figures") << "no key";
  // The first text is no key and is shown as it stands. The second is a key and comes out in the
  // language that is set here, before the call.
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  header.SetHeaderText("ブロックしたユーザー");
  EXPECT_EQ(app.TextOf("HeaderBar"), "Blockierte Personen");
  app.Step();
  app.TakePicture("header-bar");
  EXPECT_FALSE(app.IsShown("HeaderBar/Header/SortButton"));

  std::string log;
  for (const Ref<SceneObject>& button :
       {header.ListBtnObj(), header.FigureBtnObj(), header.SortBtnObj(), header.DbgBtnObj()})
    button->SetActive(true);
  // The list button gets no action, so its tap adds nothing to the log.
  header._button_action_sort = [&] { log += "sort "; };
  header._button_action_back = [&] { log += "back "; };
  app.Step();
  app.TakePicture("header-bar-full");
  app.Tap("HeaderBar/Header/SortButton");
  app.Tap("HeaderBar/Header/ListButton");
  app.Tap("HeaderBar/Header/BackButton");
  EXPECT_EQ(log, "sort back ");

  // Reset takes the back action away, so the next tap falls to the default. The log of pages is
  // emptied before that tap, so a start found afterwards comes from it.
  header.Reset();
  EXPECT_FALSE(app.IsShown("HeaderBar/Header/SortButton"));
  RecordingPage::TakeLog();
  app.Step();
  app.Tap("HeaderBar/Header/BackButton");
  app.Wait(1);
  const std::string pages = RecordingPage::TakeLog();
  EXPECT_NE(pages.find("C.start"), std::string::npos) << pages;
}

TEST_F(HomePieces, ThePanelClosesAfterItsAnimation) {
  HomeSnsView& panel = *app.LoadTemplate("UI/Home/SlidePanel").Get<HomeSnsView>();
  panel.Startup();
  const auto is_open = [&] { return app.IsShown("SlidePanel/List"); };
  app.Tap("SlidePanel/Open");
  EXPECT_TRUE(is_open());
  app.Wait(0.5f);
  app.TakePicture("slide-panel");

  // The second call comes 0.15 seconds into the closing. After 0.3 seconds in total the list is
  // still there, because the animation counts from the later call.
  panel.Hide();
  app.Wait(0.15f);
  panel.Hide();  // starts again
  app.Wait(0.15f);
  EXPECT_TRUE(is_open());
  panel.Show();
  app.Wait(0.5f);
  EXPECT_TRUE(is_open()) << "opened while it was closing";

  app.Tap("SlidePanel/List/Bar/Close");
  app.Wait(0.5f);
  EXPECT_FALSE(is_open());
  // The panel is already closed here. Hiding it once more must not disturb the Show right after
  // it: the list has to come to rest at y 0.
  panel.Hide();
  panel.Show();
  app.Wait(0.5f);
  EXPECT_EQ(app.Object("SlidePanel/List").Rect().AnchoredPosition().y, 0) << "the way in, not out";
  app.Back();
  app.Wait(0.5f);
  EXPECT_FALSE(is_open());
}

}  // namespace
}  // namespace tovrik

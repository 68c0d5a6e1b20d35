/*
 * Checks the history of visited scenes by itself, and then whole scene changes in a running app.
 * The recording pages log each step they go through; a test starts a change, lets frames pass
 * until the back button is enabled again, and compares the log, the active scene and the scenes
 * that are left. Further tests overtake a change, make it fail, or measure the brightness of each
 * frame.
 */
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Image.h"
#include "src/app/PrevScene.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

TEST(PrevScene, KeepsTheWayBack) {
  PrevScene history;
  const auto visit = [&](const char* scene, const char* params = "") {
    history.AddPrevSceneData(scene, params);
  };
  const auto shown = [&] {
    std::string all;
    for (const PrevSceneData& entry : history.List()) all += entry.scene_name + "(" + entry.params_str + ") ";
    return all;
  };
  // An empty history still leads back to Home, and removing from it does nothing.
  EXPECT_EQ(history.GetPrevSceneData().scene_name, "Home");
  history.RemovePrevSceneData();
  visit("Home", "X=1");
  // With a single entry neither call returns its X=1, though the list keeps it, as shown() proves
  // further down.
  EXPECT_EQ(history.GetHeadSceneParam(), "");
  EXPECT_EQ(history.GetPrevSceneData().params_str, "");
  // None of these scenes enters the history, so going back never leads to them.
  for (const char* unrecorded : {"Splash", "Title", "title", "download", "ZR_edit", "gallery"})
    visit(unrecorded);
  visit("shop", "A=1");
  // The same scene again replaces the parameters of the last entry: A=2 takes the place of A=1.
  visit("shop", "A=2");
  visit("lotra", "B=1");
  EXPECT_EQ(shown(), "Home(X=1) shop(A=2) lotra(B=1) ");
  EXPECT_EQ(history.GetHeadSceneParam(), "B=1");
  EXPECT_EQ(history.GetPrevSceneData().params_str, "A=2");
  visit("shop", "A=3");  // the screen before: a step back
  EXPECT_EQ(shown(), "Home(X=1) shop(A=3) ");
  history.RemovePrevSceneData();
  EXPECT_EQ(shown(), "Home(X=1) ");
}

class SceneChange : public testing::Test {
 protected:
  // The members are set up before this body runs, so this drops what loading RecordingA has
  // logged.
  SceneChange() { RecordingPage::TakeLog(); }
  void WaitForEnd() {
    // The back button is disabled from LoadScene until the change is complete, which makes it the
    // sign of the end.
    _app.WaitFor(
        "the end of the scene change", [&] { return _vek.AndroidBackBtnMgr().IsEnabled(); }, 60);
  }

  App _app;
  // The comma loads the first scene before the reference is taken. It needs _app, which therefore
  // has to be declared above.
  VekApp& _vek = (_app.LoadScene("RecordingA"), VekApp::Instance());
};

TEST_F(SceneChange, RunsTheStepsOfBothPages) {
  _vek.LoadScene("RecordingB", "P=1");
  EXPECT_FALSE(_vek.AndroidBackBtnMgr().IsEnabled());
  WaitForEnd();
  // The old page still gets frames while the new one prepares, and A.destroy comes only after the
  // first B.prestart. In the reload below B.destroy comes before B.bgm.
  EXPECT_EQ(RecordingPage::TakeLog(),
            "A.frame A.preend A.frame A.end A.frame B.bgm B.prestart A.frame A.destroy B.prestart B.start(1) "
            "B.frame");
  EXPECT_EQ(Scenes::All().size(), 1u);

  _vek.LoadScene("RecordingB", "P=2");
  WaitForEnd();
  EXPECT_EQ(RecordingPage::TakeLog(),
            "B.frame B.preend B.end B.destroy B.bgm B.prestart B.prestart B.start(2) B.frame");
}

TEST_F(SceneChange, GoesBackToWhatWasLeft) {
  _vek.LoadScene("RecordingA", "P=1");
  WaitForEnd();
  _vek.LoadScene("RecordingB", "P=2");
  WaitForEnd();
  // Emptied here, so that the A.start(1) found below can only come from going back.
  RecordingPage::TakeLog();
  _vek.LoadPrevScene();
  WaitForEnd();
  EXPECT_NE(RecordingPage::TakeLog().find("A.start(1)"), std::string::npos);
  EXPECT_EQ(_vek.PrevScene().List().size(), 1u);
}

// A page says itself when it has started, and another change may come before that.
TEST_F(SceneChange, WaitsForThePageAndCanBeOvertaken) {
  _vek.LoadScene("RecordingC");
  _app.WaitFor("the new page", [] { return VekApp::GetActiveScene() == "RecordingC"; });
  // RecordingC is active but hasn't said that it has started, so even 30 frames later the change
  // isn't over and the page gets no frames.
  _app.Step(30);
  EXPECT_FALSE(_vek.AndroidBackBtnMgr().IsEnabled());
  EXPECT_EQ(RecordingPage::TakeLog().find("C.frame"), std::string::npos);
  const Ref<PageBase> page = PageBase::GetActivePageBase();
  // Another scene becomes active before the page reports its start. The change must still end with
  // RecordingC as the active one.
  Scenes::SetActive(Scenes::CreateEmpty("Surroundings"));
  page->SetStartFrameCmp();
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingC");

  _vek.LoadScene("RecordingC", "P=again");
  _app.Step(30);
  // The second RecordingC never reports its start. The next change must not wait for it, nor leave
  // its scene behind.
  _vek.LoadScene("RecordingB");
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingB");
  EXPECT_EQ(Scenes::All().size(), 1u);
}

// Two taps in haste: however close they are, the page of the first one never comes.
TEST_F(SceneChange, OfTwoTheLaterOneCounts) {
  for (int pause = 0; pause < 4; ++pause) {
    _vek.LoadScene("RecordingB");
    _app.Step(pause);
    _vek.LoadScene("RecordingA");
    WaitForEnd();
    EXPECT_EQ(VekApp::GetActiveScene(), "RecordingA") << pause;
  }
  // The log was never emptied in the loop, so this covers all four pauses, from 0 to 3 frames.
  EXPECT_EQ(RecordingPage::TakeLog().find("B."), std::string::npos);
}

TEST_F(SceneChange, APageThatFailsToEndIsLeft) {
  _app.ExpectError("the page can't end");
  _app.Get<RecordingPage>("Page")._fails_to_end = true;
  _vek.LoadScene("RecordingB");
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingB");
  // The log shows that A.end was reached before it failed. The change goes on regardless, and the
  // error dialog tells of it.
  EXPECT_NE(RecordingPage::TakeLog().find("A.preend A.frame A.end"), std::string::npos);
  EXPECT_TRUE(_vek.GetErrorDialog().IsShowDialog());
}

// Whatever ends a change for good leaves a way out of the darkness.
TEST_F(SceneChange, FailureLeadsToTheTitle) {
  _app.ExpectError("no_such_scene");
  _vek.LoadScene("no_such_scene");
  _app.WaitFor("the error dialog", [&] { return _vek.GetErrorDialog().IsShowDialog(); });
  _app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "Title");
  // Gives a late fade or a second dialog the time to show up.
  _app.Step(30);
  EXPECT_FALSE(_vek.IsFade(-1));
  EXPECT_FALSE(_vek.GetErrorDialog().IsShowDialog());
}

// Looks at every frame: the screen gets dark once and bright once, and nothing shines through between.
TEST(SceneChangeOnTheScreen, NeverFlashes) {
  App app({.width = 72, .height = 128, .draws = true});
  app.LoadScene("RecordingA");
  VekApp& vek = VekApp::Instance();
  vek.GetAppSettingData().localization_type = static_cast<int>(LocalizationType::En);
  app.Get<Image>("FadeView")
      .SetColor(Color(0, 0, 0, 1));  // as light as the pages it couldn't be told from them
  const auto brightness = [] {
    double sum = 0;
    const auto picture = Renderer::CaptureScreen();
    for (const Pixel& pixel : picture->Pixels()) sum += pixel.r + pixel.g + pixel.b;
    // The mean of all colour channels, from 0 for black to 1 for white; a purely red screen gives
    // a third.
    return sum / (3.0 * 255 * static_cast<double>(picture->Pixels().size()));
  };
  // The changes build on each other: back leads to RecordingB only because the entry before it has
  // left that page. The last one aims at RecordingA, since its page moves on at once.
  const struct {
    const char* what;
    const char* target;
    std::function<void()> change;
  } CHANGES[] = {
      {"first load", "RecordingB", [&] { vek.LoadScene("RecordingB"); }},
      {"reload", "RecordingB", [&] { vek.LoadScene("RecordingB", "P=1"); }},
      {"another page", "RecordingA", [&] { vek.LoadScene("RecordingA"); }},
      {"back", "RecordingB", [&] { vek.LoadPrevScene(); }},
      {"a page that leaves at once", "RecordingA", [&] { vek.LoadScene("RecordingB", "P=leave"); }},
  };
  for (const auto& [what, target, change] : CHANGES) {
    SCOPED_TRACE(what);
    change();
    std::vector<double> seen{brightness()};
    do {
      app.Step();
      seen.push_back(brightness());
      // Until the target is active the screen may only get darker or stay as it is. A reload has
      // its target active from the start, so there the sorting below has to show it.
      if (VekApp::GetActiveScene() != target) {
        EXPECT_LE(seen.back(), seen.end()[-2]) << "frame " << seen.size();
      }
      if (Scenes::FindObject("Label")) {
        EXPECT_EQ(app.TextOf("Label"), "Cancel") << "frame " << seen.size();
      }
    } while ((vek.IsFade(-1) || !vek.AndroidBackBtnMgr().IsEnabled()) && seen.size() < 100);
    const auto darkest = std::ranges::min_element(seen);
    EXPECT_LT(*darkest, 0.2);
    // Equal neighbours are allowed: 0.9 0.5 0 0 0.6 0.9 passes. A flash as in 0.9 0.5 0.6 0 0.9
    // breaks the falling part.
    EXPECT_TRUE(std::is_sorted(seen.begin(), darkest, std::greater())) << testing::PrintToString(seen);
    EXPECT_TRUE(std::is_sorted(darkest, seen.end())) << testing::PrintToString(seen);
    EXPECT_GT(seen.back(), 0.8);
  }
}

}  // namespace
}  // namespace tovrik

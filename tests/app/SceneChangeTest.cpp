#include "src/core/PrevScene.h"
#include "src/core/VekApp.h"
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
  EXPECT_EQ(history.GetPrevSceneData().scene_name, "Home");
  history.RemovePrevSceneData();
  visit("Home", "X=1");
  EXPECT_EQ(history.GetHeadSceneParam(), "");
  EXPECT_EQ(history.GetPrevSceneData().params_str, "");
  for (const char* unrecorded : {"Splash", "Title", "title", "download", "ZR_edit", "gallery"})
    visit(unrecorded);
  visit("shop", "A=1");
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
  SceneChange() { RecordingPage::TakeLog(); }
  void WaitForEnd() {
    _app.WaitFor(
        "the end of the scene change", [&] { return _vek.AndroidBackBtnMgr().IsEnabled(); }, 60);
  }

  App _app;
  VekApp& _vek = (_app.LoadScene("RecordingA"), Singleton<VekApp>::Instance());
};

TEST_F(SceneChange, RunsTheStepsOfBothPages) {
  _vek.LoadScene("RecordingB", "P=1");
  EXPECT_FALSE(_vek.AndroidBackBtnMgr().IsEnabled());
  WaitForEnd();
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
  _app.Step(30);
  EXPECT_FALSE(_vek.AndroidBackBtnMgr().IsEnabled());
  EXPECT_EQ(RecordingPage::TakeLog().find("C.frame"), std::string::npos);
  const Ref<PageBase> page = PageBase::GetActivePageBase();
  Scenes::SetActive(Scenes::CreateEmpty("Surroundings"));
  page->SetStartFrameCmp();
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingC");

  _vek.LoadScene("RecordingC", "P=again");
  _app.Step(30);
  _vek.LoadScene("RecordingB");
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "RecordingB");
  EXPECT_EQ(Scenes::All().size(), 1u);
}

// Whatever ends a change for good leaves a way out of the darkness.
TEST_F(SceneChange, FailureLeadsToTheTitle) {
  _app.ExpectError("no_such_scene");
  _vek.LoadScene("no_such_scene");
  _app.WaitFor("the error dialog", [&] { return _vek.GetErrorDialog().IsShowDialog(); });
  _app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForEnd();
  EXPECT_EQ(VekApp::GetActiveScene(), "Title");
  _app.Step(30);
  EXPECT_FALSE(_vek.IsFade(-1));
  EXPECT_FALSE(_vek.GetErrorDialog().IsShowDialog());
}

}  // namespace
}  // namespace tovrik

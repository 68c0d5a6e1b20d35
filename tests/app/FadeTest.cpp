/*
 * Covers and uncovers the screen with numbered overlays and checks when each fade reports its end.
 * Note gives an action that appends a word to _log, so a single string shows which fades ended and
 * in what order. Hiding or stopping a fade still runs its action, while a newer fade on the same
 * overlay silently drops the older one's.
 */
#include "src/ui/FadeManager.h"

#include "engine/testing/TestDriver.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class Fade : public testing::Test {
 protected:
  Action Note(const char* what) {
    return [this, what] { _log += what; };
  }
  // Compares the whole log, so an action that runs unexpectedly makes the wait fail too.
  void Until(const std::string& log) {
    _app.WaitFor(
        log, [&] { return _log == log; }, 30);
  }
  float Opacity(int index) { return _fades._fade_parent->Child(index)->Get<GroupAlpha>()->_alpha; }

  TestDriver _app;
  FadeManager& _fades = *_app.LoadTemplate("Prefabs/FadeManager").Get<FadeManager>();
  // Members are made in this order, so the overlays are ready before a test begins.
  int _first = _fades.Initialize();
  std::string _log;
};

TEST_F(Fade, CoversAndUncovers) {
  EXPECT_EQ(_fades.FadeOut(Note("covered ")), 0);
  Until("covered ");
  EXPECT_TRUE(_fades.IsFinishedFadeOut(0));
  EXPECT_EQ(_fades.FadeOut(Note("second ")), 1);  // the first one is taken
  Until("covered second ");

  EXPECT_EQ(_fades.FadeIn(-1, Note("both ")), -1);
  Until("covered second both ");
  _app.Step(2);
  EXPECT_FALSE(_fades.IsFade(-1));
  // Nothing is covered any more, so the action runs within the call.
  EXPECT_EQ(_fades.FadeIn(0, Note("at once")), -1);
  EXPECT_EQ(_log, "covered second both at once");

  _fades.DeleteFade(0);
  EXPECT_EQ(_fades.CreateFadeView(), 1);
}

TEST_F(Fade, CatchesUpOnSlowFrames) {
  _fades.ChangeFadeSpeed(0, 0.1f);
  _fades.FadeOut(0, nullptr);
  EXPECT_FLOAT_EQ(Opacity(0), 0);
  Time::SetScale(6);  // frames of a tenth of a second: three ticks each
  _app.Step();
  // Three ticks of 0.1 each.
  EXPECT_NEAR(Opacity(0), 0.3f, 0.001f);
}

// Two that pull at one overlay would never end.
TEST_F(Fade, NewerOneEndsTheOlder) {
  _fades.FadeOut(0, Note("never "));
  _app.Step(6);
  _fades.FadeIn(0, Note("in "));
  _app.Step();
  _fades.FadeOut(0, Note("out"));
  Until("in out");
  EXPECT_TRUE(_fades.IsFinishedFadeOut(0));
  _fades.FadeHide(0);
  EXPECT_FALSE(_fades.IsFade(0));
}

TEST_F(Fade, TellsThatItGoesOn) {
  _fades.FadeOut(0, Note("covered"));
  Until("covered");
  const Ref<SceneObject> sign = _fades._fade_parent->Child(0)->Find("Waiting");
  _app.Wait(0.5f);
  EXPECT_FALSE(sign->IsActive());
  _app.Wait(1);
  EXPECT_TRUE(sign->IsActive());
}

TEST_F(Fade, HidingEndsIt) {
  _fades.FadeOut(0, Note("ended"));
  _app.Step(3);
  _fades.FadeHide(0);
  _app.Step(10);
  EXPECT_FALSE(_fades.IsFade(0));
  EXPECT_EQ(_log, "ended");
}

TEST_F(Fade, CanBeBrokenOff) {
  _fades.FadeOut(0, Note("ended"));
  _app.Step(3);
  _fades._fade_parent->Child(0)->Get<FadeView>()->StopFade();
  Until("ended");
  EXPECT_FALSE(_fades.IsFade(0));
}

}  // namespace
}  // namespace tovrik

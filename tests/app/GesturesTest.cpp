/*
 * Feeds touches, keys and the wheel to two gesture readers and compares what they tell with a
 * short text. Listen connects each action of a reader to one string, and Step runs frames, then
 * hands the string out and empties it, so an expectation covers just what happened since the last
 * Step. TapAction is only updated once a frame, while TapAction2 gets its events from an object on
 * the layer through a chain that it shares with other tools.
 */
#include "engine/testing/TestDriver.h"
#include "src/ui/TapAction.h"
#include "src/ui/TapAction2.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// Writes down what a reader tells.
void Listen(TapGestures& reader, std::string& story) {
  // Whole numbers keep the texts free of float noise.
  const auto number = [](float value) { return std::to_string(static_cast<int>(std::round(value))); };
  // The helpers are captured by copy here and below, because the actions outlive this function,
  // and story by reference, because the test reads it.
  const auto point = [number](Vec2 value) { return number(value.x) + "," + number(value.y); };
  reader.SetAction_DragStart([&story, point](Vec2 at) { story += "start " + point(at) + "; "; });
  reader.SetAction_Drag([&story, point](Vec2 delta, Vec2, Vec2) {
    // Steps without movement are left out, so a finger at rest adds nothing.
    if (delta != Vec2(0)) story += "drag " + point(delta) + "; ";
  });
  reader.SetAction_DragEnd([&story](Vec2, Vec2, Vec2) { story += "end; "; });
  reader.SetAction_DoubleTap([&story](Vec2) { story += "double; "; });
  reader.SetAction_TripleTap([&story](Vec2) { story += "triple; "; });
  reader.SetAction_2Drag(
      [&story, point](Vec2 old, Vec2, Vec2 now, Vec2) { story += "two " + point(now - old) + "; "; });
  reader.SetAction_Pinch([&story, number](float pixels) { story += "pinch " + number(pixels) + "; "; });
  reader.SetAction_2RotationTap([&story, number](float degrees) {
    // Small turns of up to one degree are dropped. A pinch isn't filtered, which is why "pinch 0"
    // can turn up.
    if (std::abs(degrees) > 1) story += "turn " + number(degrees) + "; ";
  });
  reader.SetAction_Wheel([&story, number](float amount) { story += "wheel " + number(amount) + "; "; });
}

class TapActionTest : public testing::Test {
 protected:
  TapActionTest() { Listen(reader, story); }
  // The driver goes first, so that the reader sees the input of the same frame.
  std::string Step(int frames = 1) {
    for (; frames > 0; --frames) {
      app.Step();
      reader.Update();
    }
    return std::exchange(story, "");
  }
  // Step empties the story, so what is told during the taps is gathered in story_of_taps and isn't
  // lost.
  void Tap() {
    Input::TouchDown(0, {100, 100});
    story_of_taps += Step();
    Input::TouchUp(0, {100, 100});
    story_of_taps += Step(2);
  }
  TestDriver app;
  TapAction reader;
  std::string story;
  std::string story_of_taps;
};

TEST_F(TapActionTest, ReadsOneFinger) {
  Input::TouchDown(0, {100, 100});
  EXPECT_EQ(Step(), "start 100,100; ");
  Input::TouchMove(0, {120, 100.5f});  // less than a pixel doesn't count
  // The reader itself drops the half pixel: std::round would make 1 of 0.5 and the text would say
  // 20,1.
  EXPECT_EQ(Step(), "drag 20,0; ");
  Input::TouchUp(0, {120, 110});
  EXPECT_EQ(Step(), "end; ");
  Input::MouseWheel({0, -2});
  EXPECT_EQ(Step(), "wheel -2; ");
}

TEST_F(TapActionTest, ReadsTwoFingersUntilAllAreLifted) {
  Input::TouchDown(0, {100, 100});
  Input::TouchDown(1, {200, 100});
  // Two fingers that come down together must not begin a drag of one finger.
  EXPECT_EQ(Step(), "");
  Input::TouchMove(0, {100, 130});
  Input::TouchMove(1, {200, 130});
  EXPECT_EQ(Step(), "two 0,30; ");
  Input::TouchMove(0, {80, 130});
  Input::TouchMove(1, {220, 130});
  // The distance grows from 100 to 140 while the middle stays at 150,130, so there is a pinch but
  // no "two".
  EXPECT_EQ(Step(), "pinch 40; ");
  Input::TouchMove(0, {150, 60});
  Input::TouchMove(1, {150, 200});
  // The line between the fingers goes from level to upright with the same length of 140: a quarter
  // turn without a pinch.
  EXPECT_EQ(Step(), "pinch 0; turn 90; ");
  Input::TouchUp(1, {150, 200});
  Step();
  // The finger that is left moves far but may not turn into a drag.
  Input::TouchMove(0, {10, 10});
  EXPECT_EQ(Step(), "");
}

TEST_F(TapActionTest, CountsTaps) {
  Tap();
  EXPECT_EQ(Step(60), "");
  Tap();
  Tap();
  // A double tap is told only after a pause, since a third tap could still follow. The third needs
  // no pause.
  EXPECT_EQ(Step(60), "double; ");
  story_of_taps.clear();
  Tap();
  Tap();
  Tap();
  EXPECT_NE(story_of_taps.find("triple; "), std::string::npos);  // at once
}

// The chain is declared before the reader and so is destroyed after it.
class TapAction2Test : public testing::Test {
 protected:
  TapAction2Test() {
    app.LoadDocument(
        R"({ "name": "Layer", "rect": {}, "UiLayer": {}, "children": [ { "name": "input_canvas", "Image": {} } ] })");
    reader.Startup(app.Object("input_canvas"), chain);
    Listen(reader, story);
  }
  std::string Step(int frames = 1) {
    for (; frames > 0; --frames) {
      app.Step();
      reader.Update();
    }
    return std::exchange(story, "");
  }
  // The reader isn't updated after the finger is lifted, so what the tap leads to appears in the
  // next Step of the test.
  void Tap(Vec2 at) {
    Input::TouchDown(0, at);
    Step();
    Input::TouchUp(0, at);
    app.Step();
  }
  TestDriver app;
  VekEvent::VekEventMgr chain;
  TapAction2 reader;
  std::string story;
};

TEST_F(TapAction2Test, TakesTheWheelWithControlForAPinch) {
  app.Wheel("input_canvas", 1);
  EXPECT_EQ(Step(), "wheel 1; ");
  Input::PressKey(Key::Control, true);
  app.Wheel("input_canvas", 1);
  // With Control held the same turn of the wheel is told as a pinch and no longer as a wheel.
  EXPECT_EQ(Step(), "pinch 54; ");
}

TEST_F(TapAction2Test, BeginsAnewAfterADoubleTapWhenNobodyAsksForMore) {
  reader.SetAction_TripleTap(nullptr);
  for (int i = 0; i < 2; ++i) {
    Tap({500, 500});
    // In the second round this is the third tap in quick succession. It must count as a first one,
    // as there is no action for a triple tap.
    EXPECT_EQ(Step(), "");
    Tap({510, 500});
    EXPECT_EQ(Step(), "double; ");
  }
}

TEST_F(TapAction2Test, TellsNearTapsFromFarOnesAndDrags) {
  Tap({500, 500});
  // Taps 20 pixels apart belong together, while the 400 pixels further down are too far for a
  // double tap.
  Tap({520, 500});
  EXPECT_EQ(Step(), "double; ");
  Tap({510, 500});
  EXPECT_EQ(Step(), "triple; ");
  Tap({500, 500});
  Tap({900, 500});
  // The long wait also lets the count of taps run out before the drag begins.
  EXPECT_EQ(Step(60), "");

  Input::TouchDown(0, {500, 500});
  Step();
  Input::TouchMove(0, {560, 500});
  // The first move only starts the drag, at the point reached and not where the finger came down.
  // Its 60 pixels aren't told as a drag.
  EXPECT_EQ(Step(), "start 560,500; ");
  Input::TouchMove(0, {600, 500});
  EXPECT_EQ(Step(), "drag 40,0; ");
  // With Shift the one pointer counts as two fingers, and the drag goes on as before once the key
  // is up.
  Input::PressKey(Key::Shift, true);  // a mouse has one finger
  Input::TouchMove(0, {600, 520});
  EXPECT_EQ(Step(), "two 0,20; ");
  Input::PressKey(Key::Shift, false);
  Input::TouchMove(0, {600, 500});
  EXPECT_EQ(Step(), "drag 0,-20; ");
  Input::TouchUp(0, {600, 500});
  EXPECT_EQ(Step(), "end; ");
  Tap({600, 500});
  EXPECT_EQ(Step(60), "");
}

TEST_F(TapAction2Test, LeavesEventsToToolsThatCameLater) {
  // Returning true takes the event, so the reader that joined the chain earlier never hears of the
  // drag.
  chain.CreateVekEvent(VekEvent::VekEventType::BeginDrag, "Gizmo", [](PointerEvent&) { return true; });
  Input::TouchDown(0, {500, 500});
  Step();
  Input::TouchMove(0, {560, 500});
  EXPECT_EQ(Step(), "");
}

TEST_F(TapAction2Test, FingersWhoseToolHasGoneDoNothingUntilTheyAreLifted) {
  for (const auto type : {VekEvent::VekEventType::PointerDown, VekEvent::VekEventType::BeginDrag})
    chain.CreateVekEvent(type, "Gizmo", [](PointerEvent&) { return true; });
  Input::TouchDown(0, {500, 500});
  Step();
  Input::TouchMove(0, {560, 500});
  Step();
  // The tool goes in the middle of its drag. The reader must not take over a finger whose
  // beginning it hasn't seen, so only the next touch counts.
  chain.RemoveEvent_fromKeyName("Gizmo");
  Input::TouchMove(0, {700, 600});
  Step();
  Input::TouchUp(0, {700, 600});
  EXPECT_EQ(Step(), "");
  Input::TouchDown(0, {500, 500});
  Step();
  Input::TouchMove(0, {560, 500});
  EXPECT_EQ(Step(), "start 560,500; ");
}

TEST_F(TapAction2Test, PinchesAfterTheFirstRealSpread) {
  Input::TouchDown(0, {400, 500});
  Input::TouchDown(1, {600, 500});
  Step();
  // The first spread from 200 to 260 isn't checked. The next one, from 260 to 300, must give
  // exactly 40.
  Input::TouchMove(0, {370, 500});
  Input::TouchMove(1, {630, 500});
  Step();
  Input::TouchMove(0, {350, 500});
  Input::TouchMove(1, {650, 500});
  // Searches the text, as other gestures may be told in the same frame.
  EXPECT_NE(Step().find("pinch 40; "), std::string::npos);
}

}  // namespace
}  // namespace tovrik

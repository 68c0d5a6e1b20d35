/*
 * Builds an event chain by hand and checks who is asked and in which order, then drives two UI
 * components through a running app. The chain tests share one fixture: handlers made by Tool write
 * their name into one string, and Call empties that string, sends one event and hands the string
 * back, so it reads as the order of the calls. The component tests load their objects from JSON
 * and let touches or frames pass.
 */
#include "engine/testing/TestDriver.h"
#include "src/editor/tools/UI3D.h"
#include "src/ui/PointDownAction.h"
#include "src/ui/VekEvent.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using VekEvent::VekEventType;

class PointerChainTest : public testing::Test {
 protected:
  // The handler copies the name but holds a pointer to the fixture, so it must not be called once
  // the test is gone.
  VekEvent::VekEventFunc Tool(const std::string& name, bool is_consumed = false) {
    return [this, name, is_consumed](PointerEvent&) {
      asked += name + " ";
      return is_consumed;
    };
  }
  std::string Call(VekEventType type, bool is_consumed) {
    asked.clear();
    PointerEvent event;
    EXPECT_EQ(chain.CallEvent(type, event), is_consumed);
    return asked;
  }

  VekEvent::VekEventMgr chain;
  std::string asked;
};

TEST_F(PointerChainTest, AsksTheNewestToolFirstUntilOneConsumes) {
  chain.CreateVekEvent(VekEventType::Drag, "", Tool("camera", true));
  chain.CreateVekEvent(VekEventType::Drag, "gizmo", Tool("gizmo"));
  chain.CreateVekEvent(VekEventType::PointerDown, "gizmo", Tool("press"));
  // A low priority handler comes right after its target: panel follows gizmo. If the target isn't
  // there, as with "missing", it goes to the front like any new one.
  chain.CreateVekEvent_TargetLowPriority(VekEventType::Drag, "panel", "gizmo", Tool("panel"));
  chain.CreateVekEvent_TargetLowPriority(VekEventType::Drag, "first", "missing", Tool("first"));
  EXPECT_EQ(Call(VekEventType::Drag, true), "first gizmo panel camera ");
  EXPECT_EQ(Call(VekEventType::PointerDown, false), "press ");
  EXPECT_EQ(Call(VekEventType::PointerUp, false), "");

  // The key counts for the whole chain, so the Drag handler and the PointerDown handler both go.
  chain.RemoveEvent_fromKeyName("gizmo");
  EXPECT_EQ(Call(VekEventType::Drag, true), "first panel camera ");
  EXPECT_EQ(Call(VekEventType::PointerDown, false), "");
}

TEST_F(PointerChainTest, ToolsMayComeAndGoDuringAnEvent) {
  chain.CreateVekEvent(VekEventType::PointerUp, "camera", Tool("camera"));
  chain.CreateVekEvent(VekEventType::PointerUp, "panel", Tool("panel"));
  chain.CreateVekEvent(VekEventType::PointerUp, "gizmo", [this](PointerEvent&) {
    chain.RemoveEvent_fromKeyName("gizmo");
    chain.RemoveEvent_fromKeyName("panel");
    chain.CreateVekEvent(VekEventType::PointerUp, "new", Tool("new"));
    return false;
  });
  // The newest handler, gizmo, runs first and changes the chain under the running event. The panel
  // it removed must not be asked any more, and the one it added has to wait for the next event.
  EXPECT_EQ(Call(VekEventType::PointerUp, false), "camera ");
  EXPECT_EQ(Call(VekEventType::PointerUp, false), "new camera ");
}

TEST(PointDownAction, RunsBeforeTheFingerIsUp) {
  TestDriver app;
  PointDownAction& action =
      *app.LoadDocument(
              R"({ "name": "Pad", "rect": { "size": [200, 200] }, "Image": {}, "PointDownAction": {} })")
           .Get<PointDownAction>();
  // There is no action yet, and a tap must do nothing then.
  app.Tap("Pad");
  int count = 0;
  action.SetAction([&] { ++count; });
  app.Press("Pad");
  EXPECT_EQ(count, 1);
  app.Release();
  EXPECT_EQ(count, 1);
}

TEST(UI3D, KeepsItsSizeOnTheScreen) {
  TestDriver app;
  app.LoadDocument(
      R"({ "name": "Camera", "position": [0, 0, -5], "Camera": { "_is_main": true, "_field_of_view": 90 } })");
  SceneObject& gizmo = app.LoadDocument(R"({ "name": "Gizmo", "scale": [1, 2, 1], "UI3D": {} })");
  app.Step();
  EXPECT_EQ(gizmo.LocalScale(), Vec3(1, 2, 1)) << "nobody has started it";

  gizmo.Get<UI3D>()->Startup();
  app.Object("Camera").SetPosition({0, 0, -10});
  app.Step();
  // With 90 degrees the view is 10 high at a distance of 5 and 20 high at 10, so a height of 2
  // becomes 4.
  EXPECT_NEAR(gizmo.LocalScale().y, 4, 0.001f);
  gizmo.Get<UI3D>()->SetBaseScale(0.5f, 0.5f, 0.5f);
  // The new base is a share of the view's height, 0.5 * 20 = 10, and it holds at once, without
  // another frame.
  EXPECT_NEAR(gizmo.LocalScale().x, 10, 0.001f);
}

}  // namespace
}  // namespace tovrik

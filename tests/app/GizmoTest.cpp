/*
 * Drags the handles that move and turn a box and checks on the screen that the box follows the
 * finger. The handles and a reader for the camera share one event chain, so a drag goes to the
 * handle it hits, and otherwise to the camera, which counts its moves. Positions in the world are
 * turned into pixels and then into units of the layer, because the drags are given in those.
 */
#include "engine/testing/TestDriver.h"
#include "src/editor/tools/PositionCtrlPanel.h"
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/ui/TapAction2.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// A box in front of the camera, which looks along z and gets what the handles leave.
class Gizmos : public testing::Test {
 protected:
  Gizmos() {
    app.LoadDocument(R"({ "name": "Layer", "rect": {}, "UiLayer": {}, "children": [
                          { "name": "input_canvas", "Image": {} } ] })");
    camera_reader.Startup(app.Object("input_canvas"), chain);
    camera_reader.SetAction_Drag([this](Vec2, Vec2, Vec2) { ++camera_moves; });
  }
  Vec2 Seen(Vec3 point) const { return Camera::Main()->WorldToScreen(point); }
  // From a point of the gizmo.
  void Drag(const ObjCtrlPanel& gizmo, Vec3 grip, Vec2 units) {
    const Vec2 pixels = Seen(gizmo.Owner().ToWorld(grip));
    // Counts anew for each drag, so a test can tell who got this one.
    camera_moves = 0;
    app.Drag(Spot::Pixels(pixels.x, pixels.y), units);
    app.Step();
  }

  VekEvent::VekEventMgr chain;  // the handles take leave of it
  TestDriver app;
  // Loaded through app, so it has to be declared after it.
  SceneObject& camera = app.LoadDocument(
      R"({ "name": "Camera", "position": [0.5, 0.5, -6], "Camera": { "_is_main": true, "_field_of_view": 40 } })");
  SceneObject& box = SceneObject::Create("Box");
  TapAction2 camera_reader;
  int camera_moves = 0;
};

TEST_F(Gizmos, ArrowsMoveAlongTheirAxesAndTheMiddleFreely) {
  const auto gizmo = PositionCtrlPanel::CreateAndSetupObject(box, chain, true);
  int begun = 0, ended = 0;
  gizmo->_act_begin_drag = [&] { ++begun; };
  gizmo->_act_end_drag = [&] { ++ended; };
  struct Case {
    Vec3 grip;
    Vec3 axes;  // that the box moves along
  };
  for (const auto& [grip, axes] :
       {Case{{0.15f, 0, 0}, {1, 0, 0}}, Case{{0, 0.15f, 0}, {0, 1, 0}}, Case{{0, 0, 0}, {1, 1, 0}}}) {
    box.SetPosition(Vec3(0));
    // Gives the gizmo a frame to follow the box back before its grip is looked up on the screen.
    app.Step();
    Drag(*gizmo, grip, {120, 80});
    // For the x arrow a drag of 120,80 should move the box by about 120,0: the part across the
    // axis is lost.
    const Vec2 way = (Seen(box.Position()) - Seen(Vec3(0))) / app.PixelsPerUnit();
    EXPECT_NEAR(way.x, 120 * axes.x, 12);
    EXPECT_NEAR(way.y, 80 * axes.y, 12);
    // The factor blanks out the axes that may move. The others must be exactly 0, not just near
    // it.
    EXPECT_EQ(box.Position() * (Vec3(1) - axes), Vec3(0));
    EXPECT_EQ(camera_moves, 0);
  }
  EXPECT_EQ(begun, 3);
  EXPECT_EQ(ended, 3);

  gizmo->SetDisableAllAxis();
  gizmo->SetEnableAxis(ObjCtrlPanel::X | ObjCtrlPanel::Z, true);
  const Vec3 before = box.Position();
  // With y switched off, its arrow no longer holds the finger, so the box stays and the camera
  // gets the drag.
  Drag(*gizmo, {0, 0.15f, 0}, {0, 80});
  EXPECT_EQ(box.Position(), before);
  EXPECT_GT(camera_moves, 0);
}

TEST_F(Gizmos, RingsTurnWithTheFinger) {
  const auto gizmo = RotationCtrlPanel2::CreateAndSetupObject(box, chain, RotationCtrlPanel2::RESOURCE);
  struct Case {
    int axis;
    Vec3 grip;
    Vec2 units;
  };
  // What the finger holds goes where the finger goes, also on a ring that is seen from its edge.
  for (const auto& [axis, grip, units] :
       {Case{ObjCtrlPanel::Z, {0.2f, 0, 0}, {0, 60}}, Case{ObjCtrlPanel::Y, {0, 0, -0.2f}, {60, 0}},
        Case{ObjCtrlPanel::X, {0, 0, -0.2f}, {0, -60}}}) {
    box.SetLocalRotation(NO_ROTATION);
    gizmo->SetDisableAllAxis();
    // Only one ring is on at a time, since the X and Y cases grip the same point, where their
    // rings cross.
    gizmo->SetEnableAxis(axis, true);
    app.Step();
    const Vec2 before = Seen(gizmo->Owner().ToWorld(grip));
    Drag(*gizmo, grip, units);
    const Vec2 way = (Seen(gizmo->Owner().ToWorld(grip)) - before) / app.PixelsPerUnit();
    // The part of the way that lies along the drag, whose length is 60. A way of 5,50 with a drag
    // of 0,60 gives 3000 / 60 = 50. Less than 60 is allowed, as the point held moves on a circle.
    EXPECT_GT(glm::dot(way, units) / 60, 35) << axis;
    EXPECT_EQ(camera_moves, 0);
  }
}

}  // namespace
}  // namespace tovrik

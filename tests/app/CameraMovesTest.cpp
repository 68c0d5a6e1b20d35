/*
 * Runs the timed camera moves to their end and checks where the camera stands and looks, then what
 * happens when a direct change cuts in. The moves are coroutines started on CameraFreeMove, which
 * also takes the changes from fingers, so both work on one camera and must agree about its state.
 * A separate table checks which side of the view cube a tap finds.
 */
#include "engine/testing/TestDriver.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/figure/CamUtil.h"
#include "src/figure/CameraFreeMove.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class CameraMoves : public testing::Test {
 protected:
  CameraMoves() {
    app.LoadDocument(
        R"({ "name": "Eye", "rect": null, "Camera": { "_is_main": true }, "CameraFreeMove": {} })");
    move = app.Get<CameraFreeMove>("Eye");
    // Four units from the target at the same height, looking along +z.
    move->ResetVal({0, 1, -4}, {0, 1, 0});
  }
  SceneObject& Eye() const { return move->Owner(); }
  void Run(Task task) {
    const TaskHandle handle = move->StartTask(std::move(task));
    // Waits for the task to end, so the checks that follow see final values and none from midway.
    app.WaitFor("the move", [&] { return !handle.IsRunning(); });
  }

  TestDriver app;
  Ref<CameraFreeMove> move;
};

TEST_F(CameraMoves, EndWithWhatWasAskedFor) {
  // Straight down, the direction alone doesn't tell which way is up in the picture. The turn of 35
  // degrees has to be kept from the rotation.
  const Quat down = FromEuler({90, 35, 0});
  Run(CamUtil::MoveTo_Pos_Rot_FOV_Coroutine(move->cam(), {0, 10, 0}, down, 45, 0.3f));
  EXPECT_EQ(Eye().Position(), Vec3(0, 10, 0));
  EXPECT_TRUE(Near(Eye().Rotation(), down));
  EXPECT_EQ(move->cam()->_field_of_view, 45);

  // Fingers go on from there: the ground goes with them, and the view stays straight.
  move->MovePos(1, 0, 0);
  // Two units forward from a height of 10 is 8, as forward is down here.
  move->ResetVal(Eye().Position() + Eye().Forward() * 2.0f, move->_to_look_at_pos);
  EXPECT_TRUE(Near(Eye().Rotation(), down));
  EXPECT_NEAR(Eye().Position().y, 8, 0.001f);

  Run(CamUtil::MoveTo_Pos_Look_Coroutine(move->cam(), {3, 1, 0}, {0, 1, 0}, 0.3f));
  EXPECT_TRUE(Near(Eye().Forward(), Vec3(-1, 0, 0)));
  // A quarter turn around the target: the camera stays 3 away and goes from +x to -z.
  Run(CamUtil::MoveToRotate_Pos_Coroutine(move->cam(), {0, 1, 0}, {0, 1, 0}, 90, 0.3f));
  EXPECT_NEAR(glm::distance(Eye().Position(), Vec3(0, 1, -3)), 0, 0.0001f);
  Run(CamUtil::MoveTo_FitDistance_Hei(move->cam(), {0, 1, 0}, 1, 0.3f, 0.5f));
  // Uses the 45 degrees that the first move left; at the target the view must be 2 high.
  EXPECT_NEAR(CamUtil::GetCalcFrustumHeight(Eye().Position(), 45, {0, 1, 0}), 2, 0.001f);
}

TEST_F(CameraMoves, GiveWayToTheFinger) {
  const TaskHandle handle =
      move->StartTask(CamUtil::MoveTo_Pos_Look_Coroutine(move->cam(), {0, 9, 0}, {5, 0, 0}, 1));
  app.Wait(0.5f);
  // Comes halfway through a move of one second. The wait after it is long enough for that move to
  // have reached its end, so an unchanged position proves that it was stopped.
  move->ResetVal({4, 1, 0}, {0, 1, 0});
  app.Wait(1);
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_EQ(Eye().Position(), Vec3(4, 1, 0));
}

TEST(ViewCube, IsTappedOnTheSideThatIsSeen) {
  // Sides are given by their outward normals. An unturned camera looks along +z and so sees the
  // side at -z. At 30, 225 three sides are in view and the point decides, while 0.95, 0.95 misses
  // the cube seen from the front.
  const struct {
    Vec3 camera;  // as Euler angles
    Vec2 point;
    std::optional<Vec3> side;
  } taps[] = {
      {{0, 0, 0}, {0, 0}, Vec3(0, 0, -1)},           {{0, 180, 0}, {0.3f, 0.3f}, Vec3(0, 0, 1)},
      {{0, 90, 0}, {0, 0}, Vec3(-1, 0, 0)},          {{90, 0, 0}, {0, 0}, Vec3(0, 1, 0)},
      {{30, 225, 0}, {0, 0.6f}, Vec3(0, 1, 0)},      {{30, 225, 0}, {0.4f, -0.2f}, Vec3(0, 0, 1)},
      {{30, 225, 0}, {-0.4f, -0.2f}, Vec3(1, 0, 0)}, {{0, 0, 0}, {0.95f, 0.95f}, std::nullopt},
  };
  for (const auto& tap : taps)
    EXPECT_EQ(CamViewCtrl::FindSide(tap.point, FromEuler(tap.camera)), tap.side)
        << tap.camera.y << " at " << tap.point.x << ", " << tap.point.y;
}

}  // namespace
}  // namespace tovrik

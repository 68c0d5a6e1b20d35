// Placing things and posing figures among others, as the hand expects it.
#include "src/editor/tools/RotationCtrlPanel2.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

TEST_F(Editor, FiguresStandBesideEachOtherAndSlideOverTheFloor) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Add("Mano_tan");
  SceneObject& second = *Objects()[1]->_top_obj;
  const Vec3 place = second.Position();
  const float distance = glm::distance(place, Objects()[0]->_top_obj->Position());
  // The second figure must neither stand inside the first nor far away from it.
  EXPECT_GT(distance, 0.5f);
  EXPECT_LT(distance, 1.2f);

  app.Drag(At(place), {-60, -100});
  app.Wait(0.2f);
  EXPECT_GT(glm::distance(second.Position(), place), 0.3f);
  // The drag goes across the screen, but the figure has to stay at its height above the floor.
  EXPECT_EQ(second.Position().y, place.y);
  TakePicture("placing-beside");
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Near(second.Position(), place));
  EXPECT_EQ(Sub()._select_zr_obj, Objects()[1]) << "the hand goes on with it";
}

TEST_F(Editor, WhoIsPosedIsWithinReach) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  SceneObject& eye = Page().MainCamera().Owner();
  // Moves the figure 1.2 to the camera's left, so that posing has to bring it within reach. The
  // camera's place is noted before that, because OK must return to it.
  Objects()[0]->_top_obj->SetPosition(Objects()[0]->_top_obj->Position() - eye.Right() * 1.2f);
  const Vec3 composed = eye.Position();
  Tap("ObjectMenu/Main/Right/Pose");
  app.Wait(0.5f);
  const ZRObj_PoseEditExtension& tool = Sub()._zr_obj_pose_edit_extension;
  EXPECT_TRUE(tool.IsInReach(*Page()._input_canvas));
  TakePicture("placing-pose");

  // One joint after the other is turned; undoing keeps the last one.
  app.Tap(At("R_Hand"));
  Tap("Posing/Selected/Turn");
  app.Tap(At("L_Foot"));
  app.Wait(0.2f);
  ASSERT_TRUE(tool._rot_bone_ctrl_panel);
  // The three calls stand for one drag by hand, in its order: begin, turn, end. One undo then
  // takes back the turn as a whole.
  tool._rot_bone_ctrl_panel->_act_begin_drag();
  tool._rot_bone_ctrl_panel->_turn_act({1, 0, 0}, 20);
  tool._rot_bone_ctrl_panel->_act_end_drag();
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(app.IsShown("Posing/Selected"));
  ASSERT_TRUE(tool._ctrl_point_tail);
  // L_Foot was chosen after R_Hand, so undoing the turn must not fall back to the hand or close
  // the turning panel.
  EXPECT_EQ(tool._ctrl_point_tail->Get<PoseCtrlPoint>()->_bone->Owner().Name(), "L_Foot");
  EXPECT_TRUE(tool._rot_bone_ctrl_panel);

  Tap("Posing/Main/OK");
  app.Wait(0.5f);
  EXPECT_TRUE(Near(eye.Position(), composed));
}

}  // namespace
}  // namespace tovrik

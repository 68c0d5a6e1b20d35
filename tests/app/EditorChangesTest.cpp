// Changes that meet others, and those to which no control leads.
#include "src/editor/tools/CamViewCtrl.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

// The first undo takes back the drag and stays within posing. The second reaches a change from
// before posing began, and the figure being posed is replaced by a new object, so the mode has to
// end and give the steps back.
TEST_F(Editor, PosingEndsWhenUndoingMakesTheFigureAnew) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Tap("Header/Steps/Props");
  Add("Park_bench");
  Tap("Layers/Scroll View/Viewport/Content/Layer(Clone)/DelButton");
  Tap("Header/Steps/Figures");
  Tap("Layers/Scroll View/Viewport/Content/Layer(Clone)");
  Tap("ObjectMenu/Main/Right/Pose");
  DragBone("R_Hand", {-40, 80});
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(app.IsShown("Posing"));
  Tap("Header/Bar/History/Undo");  // the bench has to be loaded again, and with it all else
  app.Wait(0.5f);
  EXPECT_EQ(Objects().size(), 2u);
  EXPECT_FALSE(Sub().IsPoseEditing());
  EXPECT_FALSE(app.IsShown("Posing"));
  EXPECT_TRUE(app.IsShown("Header/Steps"));
}

TEST_F(Editor, APoseThatIsUndoneOnTheWayThereIsRedoneWhole) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  const Ref<ZRObj> figure = Objects()[0];
  // The pose takes half a second to blend in and the undo comes after three frames, in the middle
  // of it. Redoing must lead to the full Pose2 and not to the halfway state at which it was
  // interrupted.
  Page().StartTask(figure->StartLoadChangePoseMotion(figure->GetZRPose_Preset("Pose2"), 0.5f));
  app.Step(3);
  Tap("Header/Bar/History/Undo");
  Tap("Header/Bar/History/Redo");
  EXPECT_EQ(Objects()[0]->_now_zr_pose->_name, "Pose2");
}

TEST_F(Editor, WhatExpiresBeforeItIsBroughtBackStaysInItsSlot) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Sub()._diorama_slot_num = 1;
  Tap("Layers/Scroll View/Viewport/Content/Layer(Clone)/DelButton");
  // Comes between deleting and undoing, so that it's the undo which meets the changed ownership.
  Own(ItemType::Figure, MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName("Mano_tan")->id, 0,
      0);
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(app.IsShown("DoneDialog"));
  // With -1, as for a new diorama, the open one no longer stands for slot 1, and saving it doesn't
  // silently replace what that slot holds.
  EXPECT_EQ(Sub()._diorama_slot_num, -1);
}

// The lock is set before the second figure is added. Undoing the addition must return to a state
// in which the first is locked already.
TEST_F(Editor, UndoingAChangeLeavesTheLocksOfBefore) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Tap("ObjectMenu/Main/Lock");
  Add("Mano_tan");
  Tap("Header/Bar/History/Undo");
  ASSERT_EQ(Objects().size(), 1u);
  EXPECT_TRUE(Objects()[0]->_is_lock);
}

TEST_F(Editor, AnotherPropTakesThePlaceOfTheSelectedOne) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  app.Back();
  app.Wait(0.5f);
  Tap("Header/Steps/Props");
  Add("Park_bench");
  Tap("ObjectMenu/Main/Turn");
  Tap("ObjectMenu/Turning/Y");
  const SceneObject& bench = *Objects()[0]->_top_obj;
  // Copied, because the bench is gone by the time the lamp is compared with it.
  const Vec3 place = bench.Position();
  const Quat turn = bench.Rotation();
  const auto before = Now();

  Page().StartTask(Sub()._adding.tmp_StartChangeZRObjSelectCoroutin(ZRPackage::ZR_TYPE::OBJ));
  WaitToSee("Dialog-DioramaFigure/Panel");
  app.Wait(0.5f);
  auto& sheet = app.Get<AddZRObjDialog>("Dialog-DioramaFigure");
  app.Tap(*sheet._scroller->FindItemView("Lamp_post"));
  // Waits for both the count and the name, so that neither the bench alone nor both things side by
  // side will do.
  WaitFor("the lamp",
          [&] { return Objects().size() == 1 && Objects()[0]->GetZRPackageName() == "Lamp_post"; });
  app.Wait(0.5f);
  EXPECT_EQ(Objects()[0]->_top_obj->Position(), place);
  EXPECT_EQ(Objects()[0]->_top_obj->Rotation(), turn);
  EXPECT_EQ(Sub()._select_zr_obj, Objects()[0]);
  // A single undo has to bring back the bench and take away the lamp together.
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*before, true, false)) << "it's one change";
}

TEST_F(Editor, StepsLeadBackAndForth) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  app.Back();
  using enum STEP_ITEMS;
  // The last step stands twice because NextStep has to stay there once it's reached. The way back
  // below ends the same way, at the first step.
  for (const STEP_ITEMS step : {DIORAMA_EFFECT_PARTS_SELECT, DIORAMA_PHOTOGRAPHING, DIORAMA_PHOTOGRAPHING}) {
    Sub().NextStep();
    EXPECT_EQ(Sub()._now_diorama_step, step);
  }
  for (const STEP_ITEMS step :
       {DIORAMA_EFFECT_PARTS_SELECT, DIORAMA_FIGURE_SELECT, DIORAMA_BASE_SELECT, DIORAMA_BASE_SELECT}) {
    Sub().PrevStep();
    EXPECT_EQ(Sub()._now_diorama_step, step);
  }
}

TEST_F(Editor, TheCameraTurnsFromBesideTheListOfPlacedThings) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  app.Back();
  app.Wait(0.5f);
  ASSERT_TRUE(app.IsShown("Layers/Add"));
  const Vec3 before = Page().MainCamera().Owner().Position();
  // Starts the finger in the row of the list but beside its button, where the touch has to reach
  // the camera.
  app.Drag(Spot::Units(400, 68), {80, 0});
  app.Wait(0.3f);
  EXPECT_GT(glm::distance(Page().MainCamera().Owner().Position(), before), 0.1f);
}

TEST_F(Editor, TheCameraCanStayAbove) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  SceneObject& eye = Page().MainCamera().Owner();
  Tap("ObjectMenu/Moving/Sky");
  app.Wait(0.8f);
  const Vec3 above = eye.Position();
  // Ended with false, the mode is over but the eye isn't flown back, so its position has to match
  // exactly and not just nearly.
  Page().StartTask(Sub()._sky_mode.EndReqSkyMode(false));
  app.Wait(0.8f);
  EXPECT_FALSE(Sub()._sky_mode.IsSkyMode());
  EXPECT_EQ(eye.Position(), above);
}

TEST_F(Editor, NobodyLeavesWithoutSeeingIt) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("Header/Bar/Right/Steps");
  Tap("StepMenu/Window/Tools/UIOff");
  // With the controls hidden, Back must neither leave the editor nor show them; only the button
  // made for it brings them back.
  app.Back();
  app.Wait(1);
  EXPECT_EQ(VekApp::GetActiveScene(), "zr_edit");
  EXPECT_FALSE(app.IsShown("FigureView/Bottom/Pose"));
  Tap("UI_ON_Canvas/Button");
  EXPECT_TRUE(app.IsShown("StepMenu/Window"));
}

TEST_F(Editor, AModeThatIsStoppedLeavesTheScreenAsItWas) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  const Ref<Graphic> cube = Page()._cam_view_ctrl->Get<Graphic>();
  // Gathers what a mode may take over, so that the state before it and after it can be compared in
  // one go.
  const auto look = [&] {
    return std::tuple(app.IsShown("StepMenu/Window"), app.IsShown(POSES),
                      VekApp::Instance().FooterObj()->IsActive(), cube->CatchesTouches());
  };
  const auto before = look();
  for (const bool is_pose : {false, true}) {
    const TaskHandle mode =
        Page().StartTask(is_pose ? Page().StartPoseSelectCorutine(Sub()._select_zr_obj, {})
                                 : Sub()._steps.ShowStepItemsListCoroutine(false));
    app.Wait(0.5f);
    // Makes sure that the mode really changed something, or the comparison after stopping it would
    // always pass.
    EXPECT_NE(look(), before);
    // Stops the task halfway, without its normal end, so giving the screen back can't depend on
    // the mode running to its last line.
    mode.Stop();
    EXPECT_EQ(look(), before);
  }
}

TEST_F(Editor, ThePictureOfTheScreenHasNoControls) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  app.Wait(6);  // until no mission is announced any more
  const auto task = Page().StartTask(Page().tmp_StartScreenShotCorutin());
  WaitFor("the picture", [&] { return !task.IsRunning(); });
  const std::shared_ptr<Texture> picture = *task.Result();
  ASSERT_TRUE(picture);
  const auto pixels = picture->Pixels();
  // Bare means that each pixel equals the first of the whole picture. The first and last quarter
  // of the pixels are whole rows at its two ends, where controls would show.
  const auto is_bare = [&](std::span<const Pixel> part) {
    return std::ranges::count(part, pixels.front()) == std::ssize(part);
  };
  EXPECT_TRUE(is_bare(pixels.first(pixels.size() / 4)));
  EXPECT_TRUE(is_bare(pixels.last(pixels.size() / 4)));
  // Hiding the controls is for the picture only; they have to be back afterwards.
  EXPECT_TRUE(app.IsShown("FigureView/Bottom/Pose"));
}

}  // namespace
}  // namespace tovrik

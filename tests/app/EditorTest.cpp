// The whole editor, by taps and drags.
#include "engine/graphics/Light.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/UiLayer.h"
#include "platform/Permissions.h"
#include "platform/SimulatedRoom.h"
#include "src/app/Footer.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/editor/EditControls.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/PoseSaveSlotDialog.h"
#include "src/editor/tools/RandomLightSettingView.h"
#include "src/figure/Screenshot.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/WorkSync.h"
#include "src/works/WorkingDataService.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

TEST_F(Editor, APoseIsMadeByHandSavedAndFoundAgain) {
  Surroundings::SetAmbient({0.1f, 0, 0.2f, 1});  // as a room has left them
  Surroundings::SetFog({.is_on = true});
  Edit("EDIT_MODE=ZR_FIGURA2");
  EXPECT_EQ(Surroundings::Ambient(), Surroundings::STANDARD_AMBIENT);
  EXPECT_FALSE(Surroundings::GetFog().is_on);
  TakePicture("editor-figure");
  Tap("FigureView/Side/Turntable");
  Tap("FigureView/Side/Light");
  // Back closes the light settings and stays in the editor.
  app.Back();
  EXPECT_FALSE(Page()._random_light_setting_view->IsOpen());
  Tap("Header/Bar/Right/Steps");
  TakePicture("editor-figure-menu");
  Tap("StepMenu/Window/Tools/UIOff");
  EXPECT_FALSE(app.IsShown("FigureView/Bottom/Pose"));
  Tap("UI_ON_Canvas/Button");
  Tap("StepMenu/Window/Close");
  Tap("FigureView/Bottom/Pose");
  // The turntable was started above and has to stand still while posing, or the drags would meet a
  // figure that turns away.
  const Quat side = Page()._zr_base->Rotation();
  TakePicture("editor-posing");
  const auto before = Now();
  // Each drag makes one step in the history, so three undos lead back to the start and three redos
  // to the finished pose.
  DragBone("R_Hand", {-60, 160});
  DragBone("L_Hand", {60, 160});
  DragBone("R_Foot", {-80, 60});
  TakePicture("editor-posed");
  EXPECT_EQ(Page()._zr_base->Rotation(), side) << "the turntable rests";
  const auto posed = Now();
  EXPECT_FALSE(posed->IsValEqual(*before, true, false));
  Tap("Header/Bar/History/Undo");
  Tap("Header/Bar/History/Undo");
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*before, true, false));
  for (int i = 0; i < 3; ++i) Tap("Header/Bar/History/Redo");
  EXPECT_TRUE(Now()->IsValEqual(*posed, true, false));
  TakePicture("editor-redone");

  Tap("Posing/Main/Save");
  app.Wait(0.5f);
  TakePicture("editor-save-pose");
  Tap("PoseSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[2]");
  Tap("PoseSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(0.5f);
  // Dragged after saving, so that undoing it returns to the saved pose, which must still know its
  // slot.
  DragBone("R_Hand", {30, -60});
  Tap("Header/Bar/History/Undo");
  EXPECT_EQ(Sub()._select_zr_obj->_now_zr_pose->_slot_num, 2) << "the next save has to ask where to";
  // Four drags were made in all and one is undone already. If saving had made a step of its own,
  // three more undos would stop one drag short of the start.
  for (int i = 0; i < 3; ++i) Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*before, true, false)) << "saving is nothing to be undone";
}

TEST_F(Editor, ZoomLeadsBackToTheViewAndPosesArePicturedWhole) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Pose");
  // Moves the camera first, so that zooming out has to return to this view and not simply to the
  // standard one.
  app.Drag(Spot::Units(90, 400), {70, 20});
  const SceneObject& eye = Page().MainCamera().Owner();
  const Vec3 place = eye.Position(), forward = eye.Forward();
  app.Tap(At("R_Hand"));
  Tap("Posing/GroupBase/Zoom");
  app.Wait(0.5f);
  EXPECT_LT(glm::distance(eye.Position(), Sub()._select_zr_obj->GetZRBoneObj("R_Hand")->Owner().Position()),
            1.5f);
  TakePicture("editor-zoomed");

  Tap("Posing/Main/Save");
  Tap("PoseSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[2]");
  Tap("PoseSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  // Saved while the camera is close to the hand, yet the picture has to show the whole figure.
  const auto picture = Texture::FromFile(PoseSaveSlotDialog::GetPicturePath(*Sub()._select_zr_obj, 2));
  ASSERT_TRUE(picture);
  // Reads a pixel of the 256 pixels wide picture, so {128, 128} is at 128 * 256 + 128 = 32896. A
  // green above 240 counts as the bright background.
  const auto is_empty = [&](int x, int y) {
    return picture->Pixels()[static_cast<size_t>(y * 256 + x)].g > 240;
  };
  EXPECT_FALSE(is_empty(128, 128));
  // Walks along all four sides two pixels from the border, at 2 and at 255 - 2 = 253. Any part of
  // the figure there would mean that it's cut off.
  for (int i = 0; i < 256; ++i)
    EXPECT_TRUE(is_empty(i, 2) && is_empty(i, 253) && is_empty(2, i) && is_empty(253, i)) << i;

  // The same button that zoomed in leads back out.
  Tap("Posing/GroupBase/Zoom");
  app.Wait(0.5f);
  EXPECT_LT(glm::distance(eye.Position(), place), 0.001f);
  EXPECT_LT(glm::distance(eye.Forward(), forward), 0.001f);
}

TEST_F(Editor, AComposedViewOutlivesPosingNearAPoint) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Page().MoveZoom(4);  // too near for its points to be within reach
  const SceneObject& eye = Page().MainCamera().Owner();
  const Vec3 place = eye.Position();
  Tap("ObjectMenu/Main/Right/Pose");
  app.Wait(0.5f);
  // Posing has to have moved the eye by now; otherwise the checks that the old place is kept would
  // say nothing.
  ASSERT_GT(glm::distance(eye.Position(), place), 0.1f);
  EXPECT_LT(glm::distance(Now()->cam_list[0].position, place), 0.001f) << "killed now, it would be lost";
  app.Tap(At("R_Hand"));
  Tap("Posing/GroupBase/Zoom");
  app.Wait(0.6f);
  // Posing ends while still zoomed in. Two views lie on top of each other then, and it's the
  // composed one below both that has to return.
  Tap("Posing/Main/OK");
  app.Wait(0.6f);
  EXPECT_LT(glm::distance(eye.Position(), place), 0.001f);

  const auto& views = Page()._multi_camera_base->_toggle_list;
  Tap("ObjectMenu/Main/Right/Pose");
  app.Wait(0.5f);
  // Changes the view in the middle of posing and ends posing there, so the first view has to get
  // its place back although it isn't the one shown.
  app.Tap(*views[1]);
  Tap("Posing/Main/OK");
  app.Tap(*views[0]);
  EXPECT_LT(glm::distance(eye.Position(), place), 0.001f) << "it was left while posing";
}

TEST_F(Editor, AHandMadePoseIsNotLostWithoutAQuestion) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Pose");
  DragBone("R_Hand", {-60, 160});
  // The first Back only ends posing. The second would leave the editor, and that's where the
  // question comes.
  Tap("Header/Bar/Back");  // to the figure
  Tap("Header/Bar/Back");
  app.TakePicture("editor-leave-pose");
  Tap("DioramaSaveCheckDialog/Window/Close");
  EXPECT_EQ(VekApp::GetActiveScene(), "zr_edit");
  Tap("Header/Bar/Back");
  // Saving from the question goes by way of the slots and then carries on with leaving, with no
  // further Back needed.
  Tap("DioramaSaveCheckDialog/Window/Save");
  Tap("PoseSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[2]");
  Tap("PoseSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  WaitForPage("figure_select");
  EXPECT_TRUE(VekPath::FileExists(ZRObj::s_GetZRPosePath_User("Mano_tan", 2)));
}

TEST_F(Editor, TheMusicLeadsToTheShopThoughNotWithoutAQuestion) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Pose");
  DragBone("R_Hand", {-60, 160});
  Tap("Header/Bar/Back");
  Tap("Header/Bar/Right/Steps");
  // The order matters: Close stays in the editor, so the question can be asked a second time,
  // while NotSave goes on to the shop and ends the loop's use of the editor.
  for (const char* answer : {"Close", "NotSave"}) {
    Tap("StepMenu/Window/Tools/Bgm");
    if (answer == std::string("Close")) app.TakePicture("editor-music");
    Tap("Dialog-BgmList/Window/Buttons/Shop");
    if (answer == std::string("Close")) app.TakePicture("editor-music-leave");
    EXPECT_EQ(VekApp::GetActiveScene(), "zr_edit");
    Tap("DioramaSaveCheckDialog/Window/" + std::string(answer));
  }
  WaitForPage("shop");
  EXPECT_EQ(PageBase::GetActivePageBase()->GetParam_Int("SELECT_SHOP_KIND"), 8);
}

TEST_F(Editor, TheMenuOfTheArViewAsksForAHandMadePoseToo) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  const Footer& footer = *VekApp::Instance().Footer();
  // Goes the whole way from the figure to the footer's menu: into AR, past its warning, and on to
  // the menu button once the mode is really on.
  const auto open_ar_menu = [&] {
    app.Tap("FigureView/Bottom/AR");
    TapWhenSeen("OverCanvas/AR_WarningDialog/Window/Buttons/OK");
    WaitFor("the AR view", [&] { return Page().IsArMode(); });
    Tap(footer.GetMenuOpneBtnObj()->Path());
  };
  open_ar_menu();
  EXPECT_TRUE(footer.IsShowMenuList()) << "nothing has changed";
  // The first Back closes the menu, the second leaves AR, so that posing can begin from the figure
  // again.
  app.Back();
  app.Wait(0.5f);
  app.Back();
  app.Wait(0.5f);
  Tap("FigureView/Bottom/Pose");
  DragBone("R_Hand", {-60, 160});
  Tap("Header/Bar/Back");
  open_ar_menu();
  app.TakePicture("editor-ar-menu");
  Tap("DioramaSaveCheckDialog/Window/Close");
  // Refusing the question leaves all as it was: no menu, and still in AR.
  EXPECT_FALSE(footer.IsShowMenuList());
  EXPECT_TRUE(Page().IsArMode());

  Tap(footer.GetMenuOpneBtnObj()->Path());
  Tap("DioramaSaveCheckDialog/Window/Save");
  Tap("PoseSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[2]");
  Tap("PoseSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  // After saving, the menu that was asked for opens by itself.
  WaitFor("the menu", [&] { return footer.IsShowMenuList(); });
  TakePicture("editor-ar-saved");
  EXPECT_TRUE(VekPath::FileExists(ZRObj::s_GetZRPosePath_User("Mano_tan", 2)));
}

TEST_F(Editor, APhotoIsSavedWhenAskedAndThenForSure) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Photo");
  // Taken once, before the shutter is pressed, so that the second tap lands on the same spot even
  // if the button has gone by then.
  const Vec2 pixels = app.PixelsAt("TakePhoto/Bottom/Shutter");
  const Spot finger = Spot::Pixels(pixels.x, pixels.y);
  Page().MainCamera()._stage = nullptr;  // with all lamps
  app.Tap(finger);
  app.Wait(0.2f);
  app.Tap(finger);
  app.Wait(0.7f);
  TakePicture("editor-photo");
  EXPECT_FALSE(app.IsShown("DoneDialog/Window")) << "the second tap was still for the shutter";

  Tap("layout/Top/OkBtn");
  app.Tap("layout/Save/AlbumButton");
  // Comes while the album is still being written and must be ignored, or the layout would close
  // before the saving is done.
  app.Back();
  EXPECT_TRUE(app.IsShown("layout/Save")) << "left while it saves";
  TapWhenSeen("DoneDialog/Window/Close");
  // Once the saving is over, Back works again and leads out in two steps.
  app.Back();
  app.Wait(0.2f);
  app.Back();
  WaitFor("the editor again", [&] { return Page()._photo_decoration_panel->IsEnd(); });
  // Exactly one file: the hasty second tap on the shutter took no photo of its own.
  EXPECT_EQ(VekPath::GetFindFileList(Screenshot::GetPhotographingFolderPath(), true, ".*\\.png$").size(), 1u);
}

TEST_F(Editor, ADioramaIsBuiltSavedAndOpenedAgain) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=-1");
  Add("Mano_tan");
  TakePicture("editor-added");

  Add("Mano_tan");
  Tap("Header/Steps/Props");
  Add("Park_bench");
  TakePicture("editor-three");
  // Turning has to happen on the spot, so the place is kept for comparison.
  const Vec3 place = Objects()[2]->Owner().Position();
  Tap("ObjectMenu/Main/Turn");
  TakePicture("editor-turn");
  Tap("ObjectMenu/Turning/Y");
  EXPECT_EQ(Objects()[2]->Owner().Position(), place);
  const auto built = Now();
  // As many undos as redos, so the built state must come back. Fewer than three objects in between
  // shows that undoing had an effect.
  for (int i = 0; i < 5; ++i) Tap("Header/Bar/History/Undo");
  TakePicture("editor-undone");
  EXPECT_LT(Objects().size(), 3u);
  for (int i = 0; i < 5; ++i) Tap("Header/Bar/History/Redo");
  EXPECT_TRUE(Now()->IsValEqual(*built, true, false));
  TakePicture("editor-redone2");

  Tap("Header/Bar/Right/Save");
  app.Tap("DioramaSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[3]");
  TakePicture("editor-slots");
  Tap("DioramaSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(0.5f);
  // Looks the diorama up by the slot number that the editor now has, which shows that saving has
  // set it.
  const auto saved = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(Sub()._diorama_slot_num);
  ASSERT_TRUE(saved);
  EXPECT_TRUE(Now()->IsValEqual(*saved, true, false));
  // The copy for resuming must carry the same slot number, so that work taken up later still
  // belongs to the slot it was saved in.
  const auto resumable = WorkingDataService::LoadZRDioramaModel();
  ASSERT_TRUE(resumable);
  EXPECT_EQ(resumable->slot_num, saved->slot_num);

  Tap("Header/Bar/Right/Save");
  // Saves the same diorama to another slot, which makes a second one beside the first. Its name
  // gets a number so that the two can be told apart.
  app.Tap("DioramaSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[4]");
  Tap("DioramaSaveSlotDialog/Window/Save");
  TapWhenSeen("DoneDialog/Window/Close");
  app.Wait(0.5f);
  EXPECT_EQ(DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(Sub()._diorama_slot_num)->name,
            saved->name + " (2)");
  for (int i = 0; i < 3; ++i) {
    Tap("Header/Bar/Right/Steps");
    if (i == 0) {  // of a new diorama
      TakePicture("editor-steps");
      EXPECT_GT(app.Get<UiLayer>("DioramaHint")._order, app.Get<UiLayer>("StepMenu")._order);
    }
    Tap("StepMenu/Window/Close");
  }

  // Nothing is left to be saved: one leaves without a question, and finds it in the list.
  const auto stamp = ABMgr::Instance().LoadABFile_Async(VekPath::GetABPath_Stamp(1), IStamp::CATEGORY);
  Tap("Header/Bar/Back");
  WaitForPage("diorama_select");
  // The handle was fetched while the editor was open; its count has to be down to zero once the
  // list of dioramas shows.
  EXPECT_EQ(stamp->GetCnt(), 0) << "stamps stay in memory";
  app.Wait(1);
  app.TakePicture("editor-left");
}

TEST_F(Editor, AFigureThatIsGoneLeadsBack) {
  app.ExpectError("Package Load Error :Nobody");
  // Loads the scene directly, because the page that comes up is the list of figures and not the
  // editor.
  VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_FIGURA2,ZR_NAME=Nobody");
  WaitForPage("figure_select");
  app.Wait(0.5f);
  EXPECT_TRUE(VekApp::Instance().Footer()->GetSimpleDialog()->IsActive()) << "the user isn't told why";
}

TEST_F(Editor, TheRealBackgroundIsWhatTheCameraSees) {
  const auto make = [] { return std::make_shared<platform::SimulatedRoom>(); };
  // Two simulated cameras with different names, so that choosing between devices can be tested
  // without a real one.
  platform::CameraDevice::SetKinds({{"Wide", make}, {"Near", make}});
  platform::CameraDevice::Choose("Near");  // in an earlier editor
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Tap("Header/Steps/Photo");
  const Ref<ToggleText> toggle = Page()._take_photo->_step_ui_take_photo_view_setting_ar_tgl;
  app.Tap("TakePhoto/Setting/Open/Background");
  app.Wait(0.5f);
  TakePicture("editor-camera-warning");
  app.Back();
  // The toggle goes on with the tap and has to go off again when the warning is left by Back.
  EXPECT_FALSE(toggle->isOn()) << "the warning was refused";
  app.Wait(0.5f);
  // Writes the thumbnail to a file and reads it back, so that what's compared is what would be
  // stored.
  const auto thumbnail = [&] {
    const std::string path = VekPath::GetDataPath("thumbnail.jpg");
    EXPECT_TRUE(Page().SaveThumbnail(path));
    return Texture::FromFile(path);
  };
  // A corner pixel with the camera off. The same pixel is read again with the camera on and must
  // not have changed, which shows that the room isn't in the thumbnail.
  const Pixel sky = thumbnail()->At(0, 0);

  app.Tap("TakePhoto/Setting/Open/Background");
  TapWhenSeen("OverCanvas/BackCamera_WarningDialog/Window/Buttons/OK");
  WaitFor("the camera", [&] { return Sub()._ar.IsBackCamMode(); });
  app.Wait(0.5f);
  TakePicture("editor-camera");
  EXPECT_TRUE(thumbnail()->At(0, 0) == sky) << "the user's room stays here";
  // The device chosen before the editor was opened is the one it starts with; each tap then goes
  // on to another.
  EXPECT_EQ(app.TextOf("TakePhoto/Setting/Open/Device"), "Near");
  app.Tap("TakePhoto/Setting/Open/Device");
  EXPECT_EQ(app.TextOf("TakePhoto/Setting/Open/Device"), "Wide");
  app.Tap("TakePhoto/Setting/Open/Background");
  WaitFor("the end", [&] { return !Sub()._ar.IsBackCamMode(); });
  EXPECT_FALSE(toggle->isOn());

  // Without permission the warning can be accepted, but the mode never starts and the toggle has
  // to fall back by itself.
  platform::Permissions::Set(platform::Permissions::CAMERA, platform::Permission::Denied);
  app.Tap("TakePhoto/Setting/Open/Background");
  TapWhenSeen("OverCanvas/BackCamera_WarningDialog/Window/Buttons/OK");
  WaitFor("the answer", [&] { return !toggle->isOn(); });
  EXPECT_FALSE(Sub()._ar.IsBackCamMode());
}

TEST_F(Editor, WhatAKilledEditorWasDoingGoesOn) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Tap("ObjectMenu/Moving/Land");
  const std::string path = WorkingDataService::GetDioramaWorkDataPath();
  const auto left = Now();

  VekApp::Instance().ShowDarkLoadingPanel();     // another base is on its way
  VekApp::Instance().LoadScene("figure_stage");  // the user hasn't left it
  WaitForPage("figure_stage");
  // The panel was shown before the change of page and nothing here hides it, so the change itself
  // has to.
  EXPECT_FALSE(VekApp::Instance().IsDisplayingDarkLoadingPanel());
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_JSON_PATH=" + path);
  // The work file alone has to be enough to bring back the figure and where it was put.
  EXPECT_TRUE(Now()->IsValEqual(*left, true, false));
  EXPECT_TRUE(platform::Storage::ReadFile(path)) << "killed again at once, it would be lost";

  // What can't be loaded any more isn't lost by going on without it.
  VekApp::Instance().LoadScene("figure_stage");
  WaitForPage("figure_stage");
  // Changes the kept model itself, so that later comparisons are made with the one that can't be
  // loaded.
  left->_zr_obj_snapshot_model_list[0].zr_package_name = "Nobody";
  ASSERT_TRUE(WriteDocument(*left, path));
  // Where there is no other place for it, home asks for it again.
  std::vector<std::string> in_the_way = {VekPath::GetDataPath(WorkSync::ASIDE_FOLDER)};
  for (int slot_num = 1; slot_num <= DioramaSlotService::SLOT_NUM; ++slot_num)
    in_the_way.push_back(DioramaSlotService::GetZRDioramaDataPath(slot_num));
  // Fills each slot, from 1 to SLOT_NUM, and puts a plain file where the folder for things set
  // aside would go, so that the diorama has nowhere to be moved to.
  for (const std::string& file : in_the_way) ASSERT_TRUE(platform::Storage::WriteFile(file, "{}"));
  VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_JSON_PATH=" + path);
  // With no other place for it, the work has to stay where it is, unchanged and without a leftover
  // copy beside it, and the user ends up at home.
  WaitForPage("Home");
  EXPECT_TRUE(WorkingDataService::Instance().ExistsWorkData());
  EXPECT_TRUE(WorkingDataService::LoadZRDioramaModel()->IsValEqual(*left, true, false));
  EXPECT_FALSE(VekPath::FileExists(path + ".kept"));

  // With the blocking files gone, the same opening succeeds: the editor starts empty and the
  // diorama is found among the slots.
  for (const std::string& file : in_the_way) std::filesystem::remove(file);
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT,ZR_DIORAMA_JSON_PATH=" + path);
  EXPECT_TRUE(Objects().empty());
  EXPECT_TRUE(std::ranges::any_of(
      DioramaSlotService::Instance().GetZRDioramaModelList(),
      [&](const ZRDiorama::ModelPtr& kept) { return kept->IsValEqual(*left, true, false); }));
}

}  // namespace
}  // namespace tovrik

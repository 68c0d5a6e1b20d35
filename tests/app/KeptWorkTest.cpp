// What the user has made in the editor, and every way to lose it.
#include "src/core/util/SavedRecord.h"
#include "src/editor/EditControls.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRPoseService.h"
#include "tests/app/InEditor.h"

namespace tovrik {
namespace {

// Helpers for tests that make something in the editor and then leave, undo or lose it. They go
// through the same buttons as the user where they can, and look at the result in the current
// diorama, in the temporary work data or in the slot's file.
class KeptWork : public Editor {
 protected:
  // Asks the header's button and not the log behind it, so these also check that the button
  // follows each step.
  bool CanUndo() const { return Page()._header->_step_ui_header_undo_btn->IsInteractable(); }
  bool CanRedo() const { return Page()._header->_step_ui_header_redo_btn->IsInteractable(); }
  // Saving the figure's pose meets what the server says.
  void SavePoseAndMeet(const boost::json::object& answer) {
    // Needs at least one object, since the first one is selected. The figure step comes before the
    // selection, and the pose button after both.
    Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_FIGURE_SELECT);
    Sub()._selection.SetSelectZRObj(Objects().front());
    app.Wait(0.5f);
    Tap("ObjectMenu/Main/Right/Pose");
    // The answer has to be waiting before the dialog's save button is tapped, because that is the
    // save it is meant for.
    server.GetFaults().Add(answer);
    Tap("Posing/Main/Save");
    Tap("PoseSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[1]");
    app.Tap("PoseSaveSlotDialog/Window/Save");
  }
  // A diorama of one figure, in a slot. Gives its file.
  std::string SaveDiorama() {
    Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
    Add("Mano_tan");
    Tap("Header/Bar/Right/Save");
    app.Tap("DioramaSaveSlotDialog/Window/Slots/Viewport/Content/BaseObj[3]");
    Tap("DioramaSaveSlotDialog/Window/Save");
    TapWhenSeen("DoneDialog/Window/Close");
    app.Wait(0.5f);
    // The slot's number is read after saving, when the choice in the dialog has been taken over.
    // The editor stays open, so callers can go on changing the same diorama.
    return DioramaSlotService::GetZRDioramaDataPath(Sub()._diorama_slot_num);
  }
};

TEST_F(KeptWork, OutlivesBeingThrownOut) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  // This answer ends at the title, with the diorama never saved to a slot. What comes back after
  // the next start can only be the temporary work data.
  SavePoseAndMeet({{"path", "/api/pose/save"}, {"code", 9004}});
  TapWhenSeen("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  app.Tap("Root/Start");
  WaitToSee("SimpleDialog/Window");
  app.TakePicture("kept-work-question");
  // Neither a tap outside nor the back key may close the question, or the work would be given up
  // without an answer.
  app.Tap(Spot::Units(360, 1240));  // beside it
  app.Back();
  app.Wait(0.5f);
  ASSERT_TRUE(app.IsShown("SimpleDialog/Window")) << "only its buttons answer";
  app.Tap("SimpleDialog/Window/Buttons/OK");
  WaitForPage("zr_edit");
  WaitForEditor();
  ASSERT_EQ(Objects().size(), 1u);

  // Maintenance of a part leads home, past that question: home asks, and so does the next editor.
  SavePoseAndMeet({{"path", "/api/pose/save"}, {"code", 9003}, {"sys_info", {{"mainte_type", 2}}}});
  TapWhenSeen("MaintenanceDialogCanvas/Window/Button");
  WaitForPage("Home");
  WaitToSee("SimpleDialog/Window");
  app.TakePicture("kept-work-at-home");
  // Goes into the editor with home's question still open, and asks for another mode than the
  // diorama's. The work must win over that mode once the user says OK.
  VekApp::Instance().LoadScene("zr_edit", "EDIT_MODE=ZR_FIGURA2");
  WaitForPage("zr_edit");
  WaitToSee("SimpleDialog/Window");
  app.TakePicture("kept-work-in-editor");
  app.Tap("SimpleDialog/Window/Buttons/OK");
  // The scene has this name already before the tap, so the name alone would hold at once. The edit
  // mode tells that the kept diorama has been opened.
  WaitFor("the diorama",
          [&] { return VekApp::GetActiveScene() == "zr_edit" && Page().IsEditMode_Diorama(); });
  WaitForEditor();
  EXPECT_EQ(Objects().size(), 1u);

  // Who leaves without saving has said so.
  Tap("Header/Bar/Back");
  // Refusing to save also removes the temporary data; otherwise the next start would ask about
  // work that the user has given up.
  Tap("DioramaSaveCheckDialog/Window/NotSave");
  WaitForPage("diorama_select");
  EXPECT_FALSE(WorkingDataService::Instance().ExistsWorkData());
}

TEST_F(KeptWork, IsAskedAboutOnlyWhereSomethingWasDone) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  if (app.IsShown("Dialog-DioramaFigure/Panel")) app.Back();
  app.Wait(0.5f);
  Sub().ChangeDioramaStep(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);  // looking around
  app.Wait(0.5f);
  // Even an explicit temporary save must leave nothing behind here, as only the step and perhaps a
  // dialog have changed. The way back is then free of questions.
  WorkingDataService::Instance().SaveTmpData();
  EXPECT_FALSE(WorkingDataService::Instance().ExistsWorkData());
  Tap("Header/Bar/Back");
  WaitForPage("diorama_select");

  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  // The opposite case: one added figure is enough, and the work data is there without a call of
  // SaveTmpData in this test.
  Add("Mano_tan");
  EXPECT_TRUE(WorkingDataService::Instance().ExistsWorkData());
  Tap("Header/Bar/Back");
  EXPECT_TRUE(app.IsShown("DioramaSaveCheckDialog/Window/NotSave"));
}

TEST_F(KeptWork, IsNotSavedByANewName) {
  const std::string path = SaveDiorama();
  const std::string name = ZRDiorama::MODEL::CreateLoad(path)->name;
  // This second figure stays unsaved. Renaming writes to the slot's file, and must not take the
  // figure along.
  Add("Mano_tan");
  Tap("Header/Bar/Right/Steps");
  Tap("StepMenu/Window/Diorama/Name");
  Tap("Dialog-ChangeName/Window/Field");
  // The field begins with the present name and typing adds to it, so the file should say the old
  // name with \"!\" behind it.
  app.Type("!");
  app.Tap("Dialog-ChangeName/Window/Change");
  TapWhenSeen("DoneDialog/Window/Close");
  const auto saved = ZRDiorama::MODEL::CreateLoad(path);
  EXPECT_EQ(saved->name, name + "!");
  // One object, not two: only the name went into the file. The question on the way back shows that
  // the second figure still counts as unsaved.
  EXPECT_EQ(saved->_zr_obj_snapshot_model_list.size(), 1u);
  Tap("StepMenu/Window/Close");
  Tap("Header/Bar/Back");
  EXPECT_TRUE(app.IsShown("DioramaSaveCheckDialog/Window/NotSave"));
}

TEST_F(KeptWork, IsAskedAboutWhenOnlyItsViewsBlurOrLocksAreNew) {
  const std::string path = SaveDiorama();
  // The path is escaped because the parameters are themselves a list parted by commas and equals
  // signs.
  const std::string params = "EDIT_MODE=ZR_DIORAMA_EDIT,SLOT_NUM=" + std::to_string(Sub()._diorama_slot_num) +
                             ",ZR_DIORAMA_JSON_PATH=" + ParamsStr::Escape(path);
  Tap("Header/Bar/Back");
  WaitForPage("diorama_select");
  const auto saved = ZRDiorama::MODEL::CreateLoad(path);
  // The file is changed while no editor has it open, and the service then reads it again; without
  // that it could still answer with the diorama it had loaded before.
  saved->cam_list[0].fov = 40;  // the other views weren't seen since
  WriteDocument(*saved, path);
  DioramaSlotService::Instance().LoadDioramaData();  // as the next start does
  const auto look_around = [&] { app.Drag(Spot::Units(500, 500), {150, 40}); };
  const auto show_view = [&](size_t no) { app.Tap(*Page()._multi_camera_base->_toggle_list[no]); };
  // A null name means that leaving must not ask. Dragging in the view that is open at first isn't
  // asked about, even if another view is shown afterwards, but the same drag in the second view
  // is.
  const std::pair<const char*, std::function<void()>> CHANGES[] = {
      {nullptr, look_around},
      {nullptr,
       [&] {
         look_around();
         show_view(1);
       }},
      {"a view",
       [&] {
         show_view(1);
         look_around();
         EXPECT_TRUE(WorkingDataService::Instance().ExistsWorkData()) << "killed now, it would be lost";
         show_view(0);
       }},
      {"a zoom", [&] { Page()._cam->UpdateFOV(30); }},
      {"a zoom in another view",
       [&] {
         show_view(1);
         Page()._cam->UpdateFOV(30);
         EXPECT_EQ(Now()->cam_list[0].fov, 80) << "saved and opened again, it would be lost";
       }},
      {"blur", [&] { Sub()._lens.SetEnableDepthOfField(true); }},
      {"a lock", [&] { Objects().front()->_is_lock = true; }}};
  for (const auto& [what, change] : CHANGES) {
    // Opens the saved file anew for each case. As the case before ended without saving, changes
    // don't add up, and a question can only come from the change just made.
    Edit(params);
    Tap("Header/Steps/Photo");
    change();
    Tap("Header/Bar/Back");
    // The name is replaced by an empty text when null, since a null char pointer must not be
    // streamed.
    EXPECT_EQ(app.IsShown("DioramaSaveCheckDialog/Window/NotSave"), what != nullptr) << (what ? what : "");
    if (what) app.Tap("DioramaSaveCheckDialog/Window/NotSave");
    WaitForPage("diorama_select");
  }
}

TEST_F(KeptWork, HasEachChangeOfItsView) {
  SaveDiorama();
  Tap("Header/Steps/Photo");
  const bool could_undo = CanUndo();
  const CameraSetView& zoom = *Page()._camera_set_view;
  const DOFPanel& blur = *Page()._dof_panel;
  const auto slide = [&](const Ref<Slider>& slider, float way) {
    app.Drag(slider->Find("Handles/Handle")->Path(), {way, 0});
  };
  // The order matters, because the changes build on each other: the reset has something to undo
  // only after the zoom, and the blur is switched on before its sliders are moved.
  const std::pair<const char*, std::function<void()>> CHANGES[] = {
      {"zoom", [&] { slide(zoom._fov_slider, 60); }},
      {"zoom reset", [&] { app.Tap(*zoom._reset_btn); }},
      {"nearer", [&] { app.Tap(*zoom._near_btn); }},
      {"farther", [&] { app.Tap(*zoom._far_btn); }},
      {"a side", [&] { app.Tap(*Page()._cam_view_ctrl); }},
      {"two fingers", [&] { app.Pinch(Spot::Units(360, 600), 100, 300); }},
      {"blur", [&] { app.Tap(*blur._enable_tgl); }},
      {"focus", [&] { slide(blur._focus_distance_slider, 60); }},
      {"lens", [&] { slide(blur._focal_length_slider, 60); }},
      {"aperture", [&] { slide(blur._aperture_slider, -60); }}};
  const auto view_of = [](const ZRDiorama::ModelPtr& diorama) {
    return diorama ? Util::JsonSerializeObject(diorama->cam_list.at(0)) : "";
  };
  Tap(Page()._take_photo->_step_ui_take_photo_camera_set_view_btn->Owner().Path());
  for (const auto& [what, change] : CHANGES) {
    // Compares as std::string, since two char pointers would be compared by address. From here on
    // the lens panel is open, which the last four changes need.
    if (what == std::string("blur")) Tap(Page()._take_photo->_step_ui_take_photo_lens_btn->Owner().Path());
    const std::string before = view_of(Now());
    change();
    app.Wait(0.4f);
    EXPECT_NE(view_of(Now()), before) << what;
    // Nothing here calls SaveTmpData, so the change itself must have led to the save within the
    // 0.4 seconds.
    EXPECT_EQ(view_of(WorkingDataService::LoadZRDioramaModel()), view_of(Now()))
        << what << ": killed now, it would be lost";
  }
  EXPECT_EQ(CanUndo(), could_undo) << "undoing leaves the views as they are";
}

TEST_F(KeptWork, ComesToOtherDevicesWithThePosesOfProps) {
  const std::string path = ZRObj::s_GetZRPosePath_User("Robo_pup", 1);
  Place("Robo_pup").CreateZRPose("Sit", 1)->Save(path);
  const auto pose = platform::Storage::ReadFile(path);
  ASSERT_TRUE(pose);
  const auto package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName("Robo_pup");
  ZRPoseService& poses = ZRPoseService::Instance();
  Await(poses.Upload({.item_type = ItemType::FigurePose,
                      .item_id = package->id,
                      .model = ZRPose::MODEL::Create_fromJsonStr(*pose)}));

  // Plays another device: the file, the ledger and the hashes all go, so that nothing local speaks
  // of the pose and the check has to fetch it from the server.
  std::filesystem::remove(path);
  WorkLedger::Instance()._model.work_list.clear();
  ZRDataServerService::Instance()._user_edit_data_check_hash_data = {};
  Await(poses.DifferencialCheckAndDownload());
  EXPECT_EQ(platform::Storage::ReadFile(path), pose);
}

TEST_F(KeptWork, ComesBackStepByStep) {
  Edit("EDIT_MODE=ZR_FIGURA2");
  Tap("FigureView/Bottom/Pose");
  EXPECT_FALSE(CanUndo()) << "nothing has changed";
  const auto preset = Now();
  DragBone("R_Hand", {-60, 160});
  const auto by_hand = Now();
  EXPECT_TRUE(CanUndo());
  // Without this the hand's point would still be held, and the button for the list belongs to the
  // state where nothing is selected.
  app.Tap(Spot::Units(60, 800));  // the point is let go
  Tap("Posing/NotSelected/Poses");
  WaitToSee(POSES);
  app.Tap(std::string(POSES) + "/Scroll View/Viewport/Content/BaseObj[1]");
  app.Wait(1.5f);
  EXPECT_FALSE(Now()->IsValEqual(*by_hand, true, false));
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*by_hand, true, false)) << "a pose from the list took its place for good";

  // Leaving the pose step and coming back must keep the history: the next undo still gets from the
  // hand-made pose to the preset, which is the first state.
  Tap("Posing/Main/OK");
  Tap("FigureView/Bottom/Pose");
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*preset, true, false));
  EXPECT_FALSE(CanUndo());
  Tap("Header/Bar/History/Redo");
  EXPECT_TRUE(CanRedo()) << "the pose from the list";
  // A new change after an undo drops what could be redone, here the pose from the list. The undo
  // that follows leads back to by_hand, the state just before this drag.
  DragBone("L_Hand", {60, 160});
  EXPECT_FALSE(CanRedo());
  Tap("Header/Bar/History/Undo");
  EXPECT_TRUE(Now()->IsValEqual(*by_hand, true, false)) << "one step, not two";
}

TEST_F(KeptWork, IsUndoneWhereItWasDone) {
  Edit("EDIT_MODE=ZR_DIORAMA_EDIT");
  Add("Mano_tan");
  Tap("ObjectMenu/Moving/Land");
  Tap("Header/Steps/Props");
  Add("Robo_pup");
  const Ref<ZRObj> pup = Objects()[1];
  // The pose is set by code below, so the state before it has to be logged by hand; otherwise the
  // undo would have no step that ends just before the pose.
  Sub().AddBackupZRDioramaLog();
  pup->SetZRPose("Pose1");
  WorkingDataService::Instance().SaveTmpData();
  const auto posed = Now();
  Tap("Header/Steps/Photo");
  Tap("Header/Bar/History/Undo");
  // The undo was tapped in the photo step, but the change belongs to the props, so the editor goes
  // back to that step as well.
  EXPECT_EQ(Sub()._now_diorama_step, STEP_ITEMS::DIORAMA_EFFECT_PARTS_SELECT);
  EXPECT_FALSE(Now()->IsValEqual(*posed, true, false));
  Tap("Header/Bar/History/Redo");
  EXPECT_TRUE(Now()->IsValEqual(*posed, true, false)) << "props have poses too";
}

}  // namespace
}  // namespace tovrik

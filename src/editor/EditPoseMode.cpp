/*
 * Runs the posing of one figure as a single task: it hides the rest of the editor, starts the pose
 * tool, waits for the end and puts everything back in PutBackAfterPoseEdit.
 * _work._pose_edit_end_act is the one way out, shared by the OK button, the back button and
 * EndPoseEdit. Alongside, it moves the camera by itself, to the figure when its points are out of
 * reach and near a point when the user asks. _composed and _zoomed_from keep the views to return
 * to, so that a camera moved for posing isn't mistaken for the one the user composed.
 */
#include "src/editor/EditPoseMode.h"

#include "engine/core/Answer.h"
#include "src/app/VekApp.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditSkyMode.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/ZRObj_PoseEditExtension.h"
#include "src/figure/CamUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

EditPoseMode::EditPoseMode(EditedWork& work, EditSkyMode& sky_mode, EditSelection& selection,
                           ZRObj_PoseEditExtension& tool)
    : EditPart(work), _sky_mode(sky_mode), _selection(selection), _tool(tool) {
  for (const Ref<Button>& button :
       {_page._object_menu->_pose_edit_btn, _page._figure_view->_step_ui_figure_edit_btn})
    Util::SetButtonAct(button, [this] {
      _page.CloseToggleMenu();
      _page.StartTask(StartPoseEditCroutine(_work._select_zr_obj));
    });

  // The snapshot is taken as a change starts, so it holds the pose from before it.
  _tool._start_change_act = [this](Ref<ZRObj>) {
    ShowPointControls(true);
    _work.AddBackupZRDioramaLog();
  };
  _tool._end_change_act = [this] {
    ZoomToPoint(false);
    ShowPointControls(false);
  };
  // The two toggles show one state between them: turning is on exactly when moving is off.
  _tool._mode_change_act = [this](bool is_rot) {
    _panel->_step_ui_poseing_selected_toggle_rotate_tgl->SetEnableToggle(true, is_rot);
    _panel->_step_ui_poseing_selected_toggle_mode_tgl->SetEnableToggle(true, !is_rot);
  };

  Util::SetButtonAct(_panel->_step_ui_poseing_ok_btn, [this] { Run(_work._pose_edit_end_act); });
  Util::SetButtonAct(_panel->_step_ui_poseing_notselected_pose_btn, [this] {
    _page.StartTask(_page.StartPoseSelectCorutine(_tool._zr_obj, [this] { _work.UpdateCostDisplay(); }));
  });
  Util::SetButtonAct(_panel->_step_ui_poseing_save_btn,
                     [this] { _page.StartTask(_tool.SavePoseData(_tool._zr_obj)); });
  Util::SetButtonAct(_panel->_step_ui_poseing_notselected_parts_btn, [this] {
    _tool.CancelCtrlPoint();
    _tool.StartPartsSelectDlg();
  });
  _panel->_step_ui_poseing_selected_toggle_mode_tgl->SetValueChangedFunc(
      [this](bool) { _tool.SetCtrlRotMode(false); });
  _panel->_step_ui_poseing_selected_toggle_rotate_tgl->SetValueChangedFunc(
      [this](bool) { _tool.SetCtrlRotMode(true); });
  _panel->_step_ui_poseing_groupbase_cam_parts_zoom_tgl->SetValueChangedFunc(
      [this](bool is_on) { ZoomToPoint(is_on); });
  // More and more points, then the usual ones again.
  Util::SetButtonAct(_panel->_step_ui_poseing_parting_difficulty_btn, [this] {
    _tool.CancelCtrlPoint();
    // The levels go round: 0, 1, 2, then (2 + 1) % 3 is 0 again.
    SetLevel((_level + 1) % 3);
  });
  // Whoever stores or leaves the camera's view asks here first, because the camera may stand where
  // posing has put it.
  _page._multi_camera_base->_keep_act = [this](CAMERA_DATA& view) { KeepComposedView(view); };
  _page._multi_camera_base->_leave_act = [this] { LeaveView(); };
}

Task EditPoseMode::StartPoseEditCroutine(Ref<ZRObj> figure) {
  // A second start would overwrite the end action of the one that is running.
  if (!figure || _work.IsPoseEditing()) co_return;
  const Answer<> end;
  _work._pose_edit_end_act = end.Gives();
  // Declared before the scope, which holds it by reference and so has to be destroyed first.
  // Should the task end before the real mode is read below, HIDE is what gets put back.
  auto gizmo = EditSelection::ZR_OBJ_CTRL_UI_DISP_MODE::HIDE;
  ModeScope hidden(_page, [this, &gizmo] { PutBackAfterPoseEdit(gizmo); });
  co_await _sky_mode.EndReqSkyMode(true);
  _page._edit_guid_manager->HideAll();  // of the steps, whose bar goes

  // Read after the wait for the sky mode, so that it is the mode in use when the controls are
  // hidden.
  gizmo = _selection._zr_obj_ctrl_ui_disp_mode;
  _selection.SetZRObjCtrlUIDsipMode(EditSelection::ZR_OBJ_CTRL_UI_DISP_MODE::HIDE);
  const EditHeader& header = *_page._header;
  for (const Ref<SceneObject>& obj :
       {Ref(_page._object_menu->Owner()), Ref(_page._figure_view->Owner()), Ref(_page._layers->Owner()),
        Ref(_page._light_controller->Owner()), Ref(header._step_ui_diorama_save_btn->Owner()),
        Ref(header._step_ui_step_menu_opne_btn->Owner()), Ref(header._step_ui_menu_btn->Owner()),
        header._header_menu_obj, _page._cam_look_pos_obj})
    hidden.AddBackupAndSetActive(obj, false);
  // Undo and redo are made visible even if they were hidden, since posing takes snapshots as well;
  // the scope gives them back their earlier state.
  for (const Ref<SceneObject>& obj : {Ref(header._step_ui_header_undo_btn->Owner()),
                                      Ref(header._step_ui_header_redo_btn->Owner()), Ref(_panel->Owner())})
    hidden.AddBackupAndSetActive(obj, true);
  _selection.SetEnableSelectZRObj_Effect(false);
  // Objects can't be picked by touch while points are being handled. PutBackAfterPoseEdit switches
  // this on again.
  for (const Ref<ZRObj>& obj : _work._zr_diorama->_zr_obj_list) obj->SetEnableSelectCol(false);
  ShowPointControls(false);
  _panel->_step_ui_poseing_groupbase_cam_parts_zoom_tgl->SetEnableToggle(true, false);
  SetLevel(0);
  _tool._zr_obj = figure;
  _tool.Start();
  // The back button ends posing just as the OK button does.
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { Run(_work._pose_edit_end_act); },
                                                       _panel->Owner());

  co_await NextFrame{};  // the controls are in their places
  _composed.reset();
  // The end may have been given, or the figure may have gone, during the frame that was waited
  // for; then the camera stays where it is.
  if (figure && !end.IsGiven()) BringIntoReach(*figure);
  co_await end;
  // This comes before the scope puts things back, because IsBroughtIntoReach asks whether a pose
  // is still being edited.
  ReturnToComposedView();
}

// Runs when the posing task ends, by the user's wish or by force. The end action is cleared first,
// the tool is stopped before objects can be picked again, and the work is saved before the
// selection is dealt with.
void EditPoseMode::PutBackAfterPoseEdit(EditSelection::ZR_OBJ_CTRL_UI_DISP_MODE gizmo) {
  _work._pose_edit_end_act = {};
  _tool.CancelCtrlPoint();
  _tool.End();
  ZoomToPoint(false);
  for (const Ref<ZRObj>& obj : _work._zr_diorama->_zr_obj_list)
    if (obj) obj->SetEnableSelectCol(true);
  _work.UpdateCostDisplay();
  WorkingDataService::Instance().SaveTmpData();
  // The exchange also resets the flag, so a forced end doesn't carry over to the next posing. When
  // forced, the selection goes; otherwise its outline and gizmo return.
  if (std::exchange(_is_pose_edit_forced_end, false)) {
    _selection.CancelSelectZRObj();
  } else {
    if (!_page.IsEditMode_Figure2()) _selection.SetEnableSelectZRObj_Effect(true);
    if (_work._select_zr_obj && !_work._select_zr_obj->_is_lock) _selection.SetZRObjCtrlUIDsipMode(gizmo);
  }
  // The member is emptied before the action runs, so the action may itself set a new one.
  Run(std::exchange(_after_pose_edit_act, {}));
  _page.EndTutorialOperation();
}

// When no pose is being edited the action runs at once. Otherwise the flag and the action must be
// stored before the end is given, because PutBackAfterPoseEdit reads both.
void EditPoseMode::EndPoseEdit(Action next_action) {
  if (!_work.IsPoseEditing()) return Run(next_action);
  _is_pose_edit_forced_end = true;
  _after_pose_edit_act = std::move(next_action);
  Run(_work._pose_edit_end_act);
}

// ---- Controls ---------------------------------------------------------------------------------

void EditPoseMode::ShowPointControls(bool is_shown) {
  // The first two groups are for a chosen point and the third for when there is none, so they take
  // turns.
  _panel->_step_ui_poseing_selected_obj->SetActive(is_shown);
  _panel->_step_ui_poseing_groupbase_obj->SetActive(is_shown);
  _panel->_step_ui_poseing_notselected_obj->SetActive(!is_shown);
}

void EditPoseMode::SetLevel(int level) {
  _level = level;
  _panel->_step_ui_poseing_parting_difficulty_btn_mode_1_obj->SetActive(level == 0);
  _panel->_step_ui_poseing_parting_difficulty_btn_mode_2_obj->SetActive(level == 1);
  _panel->_step_ui_poseing_parting_difficulty_btn_mode_3_obj->SetActive(level == 2);
  // Levels 0, 1 and 2 become the view levels 10, 11 and 12. Another level would leave all three
  // marks hidden.
  _tool.SetViewLv(static_cast<PoseCtrlPoints::ViewLv>(10 + level), true);
}

// ---- The camera -------------------------------------------------------------------------------

EditPoseMode::Sight EditPoseMode::GetSight() const {
  return {_page.MainCamera().Owner().Position(), _page._cam_look_pos};
}

void EditPoseMode::MoveTo(const Sight& sight) {
  // The page looks at the new place at once, while the camera takes 0.3 seconds to get there.
  _page._cam_look_pos = sight.look;
  _reach_task =
      _page.StartTask(CamUtil::MoveTo_Pos_Look_Coroutine(_page.MainCamera(), sight.eye, sight.look, 0.3f));
}

// It goes to a figure whose points aren't all within reach.
void EditPoseMode::BringIntoReach(ZRObj& figure) {
  constexpr float PART = 0.4f;  // of the picture's height, which is more than its width
  // Returning here leaves _composed empty, so there is no journey back at the end either.
  if (_tool.IsInReach(*_page._input_canvas) || !figure._bounds_box_col) return;
  const Camera& camera = _page.MainCamera();
  const Bounds box = figure._bounds_box_col->WorldBounds();
  const float size = std::max({box.Size().x, box.Size().y, box.Size().z});
  _composed = GetSight();
  // The direction from which the user looks is kept and only the distance changes. With the box
  // centre at (0, 1, 0), the eye at (0, 1, 5) and a fitting distance of 3, the eye goes to (0, 1,
  // 3).
  _posing_eye = box.center + Normalized(_composed->eye - box.center) *
                                 CamUtil::GetCalcFitCamDistance_Hei(camera, size, PART);
  MoveTo({_posing_eye, box.center});
}

bool EditPoseMode::IsBroughtIntoReach() const {
  // On the way the camera is not yet at _posing_eye, so the comparison waits: having a composed
  // view is enough then.
  if (!_composed || _reach_task.IsRunning()) return _composed.has_value();
  // Near a point the camera is elsewhere by intention, so the place it zoomed from is compared
  // instead.
  const Vec3 eye = _zoom_task.IsRunning() ? _zoomed_from.eye : GetSight().eye;
  return _work.IsPoseEditing() && glm::distance(_posing_eye, eye) < 0.001f;
}

// From near a point, too.
void EditPoseMode::ReturnToComposedView() {
  if (!IsBroughtIntoReach()) return;
  // Both tasks steer the same camera and would pull against the journey back.
  _zoom_task.Stop();
  _reach_task.Stop();
  MoveTo(*_composed);
}

// Where the camera has gone is for posing only.
void EditPoseMode::KeepComposedView(CAMERA_DATA& view) const {
  const bool is_brought = IsBroughtIntoReach();
  // With the camera where the user put it, the view is left as it was given.
  if (!is_brought && !_zoom_task.IsRunning()) return;
  // The composed view comes first: after going to the figure and then to a point, _zoomed_from is
  // only the posing view.
  const Sight sight = is_brought ? *_composed : _zoomed_from;
  view.position = sight.eye;
  view.rotation = LookRotation(sight.look - sight.eye);
  view.look_at_pos = sight.look;
}

void EditPoseMode::LeaveView() {
  // The tasks are stopped before the toggle is turned off; a zoom still running would take that as
  // the sign to carry the camera back.
  _composed.reset();
  _reach_task.Stop();
  _zoom_task.Stop();
  ZoomToPoint(false);
}

// The parameters are taken by value, so they live on in the coroutine after ZoomToPoint has
// returned.
static Task ZoomWhileOn(Ref<EditPage> page, Ref<SceneObject> point, Ref<ToggleText> toggle, Vec3 eye,
                        Vec3 look) {
  constexpr float SECONDS = 0.5f, HEIGHT = 0.5f, PART = 0.5f;
  // Goes round again if the toggle is switched on during the way back, because ZoomToPoint starts
  // no second task while this one runs.
  while (toggle->isOn() && point) {
    page->_cam_look_pos = point->Position();
    co_await CamUtil::MoveTo_FitDistance_Hei(page->MainCamera(), page->_cam_look_pos, HEIGHT, SECONDS, PART);
    co_await Until{[&toggle] { return !toggle->isOn(); }};
    page->_cam_look_pos = look;
    co_await CamUtil::MoveTo_Pos_Look_Coroutine(page->MainCamera(), eye, look, SECONDS);
  }
}

// Near to the chosen point, and back to where it was.
void EditPoseMode::ZoomToPoint(bool is_on) {
  const Ref<ToggleText> toggle = _panel->_step_ui_poseing_groupbase_cam_parts_zoom_tgl;
  toggle->SetEnableToggle(true, is_on);
  // Switching off needs no more than the toggle: the running task notices it and returns the
  // camera.
  if (!is_on || _zoom_task.IsRunning()) return;
  _zoomed_from = GetSight();
  _zoom_task = _page.StartTask(
      ZoomWhileOn(_page, _tool._ctrl_point_tail, toggle, _zoomed_from.eye, _zoomed_from.look));
}

}  // namespace tovrik

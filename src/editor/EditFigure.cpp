// One figure to look at from all sides, and what the lens leaves soft.
#include "engine/graphics/CameraEffect.h"
#include "src/app/VekApp.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/MultiCameraBase.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/RandomLightSettingView.h"
#include "src/editor/tools/SwungPhysics.h"
#include "src/figure/CamUtil.h"
#include "src/missions/MissionService.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

void EditPage_Sub_DioramaEdit::init_FigureMode(Ref<ZRObj> figure) {
  // Set first, because the buttons bound below read this member when they are pressed, not the
  // figure given here.
  _select_zr_obj = figure;
  _page.SetActiveForCamLookPosObj(false);
  _page._light_list->SetActive(true);
  Util::SetActive_OneChildOneActive(_page._light_list, _page._light_list->Find("Light_001"));

  const EditFigureView& view = *_page._figure_view;
  Util::SetButtonAct(view._step_ui_figure_cam_reset_btn, [this] { ResetCam_FigureMode(); });
  Util::SetButtonAct(view._step_ui_figure_edit_btn, [this] {
    CloseToggleMenu();
    _page.StartTask(StartPoseEditCroutine(_select_zr_obj));
  });
  Util::SetButtonAct(view._step_ui_figure_photo_mode_btn, [this] {
    CloseToggleMenu();
    ChangeDioramaStep(STEP_ITEMS::DIORAMA_PHOTOGRAPHING);
  });
  BindArButtons();
  view._random_light_setting_button->SetButtonAct([this] {
    // Asked before the menus are closed: afterwards the view would count as closed, and a second
    // press would open it again instead of closing it.
    const bool was_open = _page._random_light_setting_view->IsOpen();
    CloseToggleMenu();
    if (was_open) return;
    _page._random_light_setting_view->ChangeDisp();
    _page._figure_view->_random_light_setting_button->Select(true);
    // The back key closes the view in the same way as the button, so the button's selected look
    // goes too.
    VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { CloseToggleMenu(); },
                                                         _page._random_light_setting_view->Owner());
  });
  Util::SetButtonAct(view._step_menu_table_btn, [this] { ChangeTurntable(); });
  Util::SetButtonAct(view._axis_btn,
                     [this] { _page.SetRotAxisTarget(EditPage::GetNextAxisTarget(_page._axis_target)); });
  view._step_menu_gyro_tgl->SetValueChangedFunc([this](bool is_on) { _page._is_gyro = is_on; });
  // Without a gyroscope the toggle would have nothing to switch, so it isn't shown.
  view._step_menu_gyro_tgl->Owner().SetActive(Input::HasGyroscope());
  // The turntable's mode is kept on the page; this only brings the pictures in line with it.
  ShowTurntable();

  Camera& camera = _page.MainCamera();
  camera._background = Color(1);
  MissionService::Instance().AddMissionCnt("LOOK_FIGURE_DAILY", 1);
}

ZRPose::MODEL EditPage_Sub_DioramaEdit::CreatePoseSnapshot() const {
  // Takes the first object of the diorama, so the list must not be empty. In figure mode that is
  // the figure itself.
  return _zr_diorama->_zr_obj_list.front()->CreateZRPose("", -1)->CreateModel();
}

void EditPage_Sub_DioramaEdit::SetPoseKept() {
  // In other modes the pose kept earlier stays untouched.
  if (_page.IsEditMode_Figure2()) _kept_pose = CreatePoseSnapshot();
}

// Right, left, off.
void EditPage_Sub_DioramaEdit::ChangeTurntable() {
  using enum EditPage::TURNTABLE_MODE;
  // A reference, so the assignment below changes the page's own mode.
  EditPage::TURNTABLE_MODE& mode = _page._now_turntable_mode;
  mode = mode == STOP ? RIGHT_ROTATION : mode == RIGHT_ROTATION ? LEFT_ROTATION : STOP;
  _page._is_turntable = mode != STOP;
  // The sign gives the direction, 0.5 for right and -0.5 for left. When stopping, the old speed
  // stays, and _is_turntable alone says that nothing turns.
  if (mode != STOP) _page._turntable_base_speed = mode == RIGHT_ROTATION ? 0.5f : -0.5f;
  ShowTurntable();
}

void EditPage_Sub_DioramaEdit::ShowTurntable() {
  using enum EditPage::TURNTABLE_MODE;
  const EditFigureView& view = *_page._figure_view;
  view._step_menu_table_btn_image_obj->SetActive(_page._now_turntable_mode == STOP);
  view._step_menu_table_btn_checkl_obj->SetActive(_page._now_turntable_mode == LEFT_ROTATION);
  view._step_menu_table_btn_checkr_obj->SetActive(_page._now_turntable_mode == RIGHT_ROTATION);
}

// From the front, at the middle of the figure.
void EditPage_Sub_DioramaEdit::ResetCam_FigureMode(float seconds) {
  // A second reset during the flight would otherwise leave two tasks moving the same camera.
  _zoom_to_figure.Stop();
  _page._swung_physics->ResetPos();
  _select_zr_obj->InitBoundsBoxCollider();
  // Has to come before the bounds are read, since they are in world space and would still be those
  // of the turned figure.
  _page._zr_base->SetLocalRotation(NO_ROTATION);
  const Vec3 place = _select_zr_obj->_bounds_box_col->WorldBounds().center;
  _page._cam_look_pos = place;
  // With the middle at (0, 1, 0) the camera flies to (0, 1, 3) and looks back at the middle. The
  // handle is kept for the next reset to stop.
  _zoom_to_figure = _page.StartTask(
      CamUtil::MoveTo_Pos_Look_Coroutine(_page.MainCamera(), place + Vec3(0, 0, 3), place, seconds));
}

// ---- Depth of field ---------------------------------------------------------------------------

DOFParam EditPage_Sub_DioramaEdit::GetDofParam() const {
  // A camera without the effect gives this value unchanged.
  DOFParam param = DOFParam::Non;
  if (const Ref<DepthOfField> effect = _page.MainCamera().Get<DepthOfField>())
    param.SetData_formDepthOfField(*effect);
  return param;
}

void EditPage_Sub_DioramaEdit::SetDOFParam(const DOFParam& param) {
  param.Apply(_page.MainCamera().Get<DepthOfField>());
  // An open panel shows the old values until it is told; a closed one needs nothing.
  if (_page._dof_panel->IsOpen()) _page._dof_panel->UpdateUI();
}

void EditPage_Sub_DioramaEdit::SetEnableDepthOfField(bool is_enable) {
  // Starts from the present values, so switching the effect on or off leaves the rest of the lens
  // as it was.
  DOFParam param = GetDofParam();
  param.is_enable = is_enable;
  SetDOFParam(param);
}

bool EditPage_Sub_DioramaEdit::IsTargetCameraDOFEnabled(int camera_index) const {
  // A negative index stands for no camera, so -1 gives false and never reaches the array. At the
  // upper end the caller must stay below the array's size.
  if (camera_index < 0) return false;
  // ACTIVE and NOT_ACTIVE are answers kept earlier and win. Only NONE falls back on the camera
  // data.
  const CAM_DOF_STATE state = _dof_enable_ary[static_cast<size_t>(camera_index)];
  return state == CAM_DOF_STATE::NONE ? _page._multi_camera_base->GetNowCameraData().dof.is_enable
                                      : state == CAM_DOF_STATE::ACTIVE;
}

// Only while photos are taken the effect is as the user wants it.
void EditPage_Sub_DioramaEdit::KeepCameraDOFEnable() {
  const int view = _page._multi_camera_base->GetSelectCameraNo();
  if (!IsPhotographingStep() || view < 0) return;
  // Overwrites NONE as well, so from now on the kept state decides for this view.
  _dof_enable_ary[static_cast<size_t>(view)] =
      GetEnableDepthOfField() ? CAM_DOF_STATE::ACTIVE : CAM_DOF_STATE::NOT_ACTIVE;
}

void EditPage_Sub_DioramaEdit::SetCameraDOFEnable(const std::vector<CAMERA_DATA>& cameras) {
  // The shorter of the two sets the end: with 3 cameras and 5 entries the first 3 are written and
  // the last 2 keep their state.
  for (size_t i = 0; i < std::min(cameras.size(), _dof_enable_ary.size()); ++i)
    _dof_enable_ary[i] = cameras[i].dof.is_enable ? CAM_DOF_STATE::ACTIVE : CAM_DOF_STATE::NOT_ACTIVE;
}

}  // namespace tovrik

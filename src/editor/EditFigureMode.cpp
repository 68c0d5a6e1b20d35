/*
 * Shows a single figure to be looked at: it binds the panel's buttons once, in the constructor,
 * and init_FigureMode then prepares the page for each figure. The figure is kept in the shared
 * work as the selected object, and it has to be set before the camera is reset, because the reset
 * follows it without a test. The turntable's state lies on the page, and SetTurntable writes it
 * together with the pictures, so the two agree.
 */
#include "src/editor/EditFigureMode.h"

#include "src/app/VekApp.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/tools/RandomLightSettingView.h"
#include "src/editor/tools/SwungPhysics.h"
#include "src/figure/CamUtil.h"
#include "src/missions/MissionService.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

EditFigureMode::EditFigureMode(EditedWork& work) : EditPart(work) {
  Util::SetButtonAct(_panel->_step_ui_figure_cam_reset_btn, [this] { ResetCam_FigureMode(); });
  _panel->_random_light_setting_button->SetButtonAct([this] {
    // Closing the menus would change the answer, so it is taken before; this is what makes a
    // second press close the view.
    const bool was_open = _page._random_light_setting_view->IsOpen();
    _page.CloseToggleMenu();
    if (was_open) return;
    _page._random_light_setting_view->ChangeDisp();
    _panel->_random_light_setting_button->Select(true);
    VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { _page.CloseToggleMenu(); },
                                                         _page._random_light_setting_view->Owner());
  });
  Util::SetButtonAct(_panel->_step_menu_table_btn, [this] {
    using enum EditPage::TURNTABLE_MODE;
    // Read at each press, so a stop set by init_FigureMode counts: the next press then starts with
    // right again.
    const EditPage::TURNTABLE_MODE mode = _page._now_turntable_mode;
    SetTurntable(mode == STOP ? RIGHT_ROTATION : mode == RIGHT_ROTATION ? LEFT_ROTATION : STOP);
  });
  Util::SetButtonAct(_panel->_axis_btn,
                     [this] { _page.SetRotAxisTarget(EditPage::GetNextAxisTarget(_page._axis_target)); });
  _panel->_step_menu_gyro_tgl->SetValueChangedFunc([this](bool is_on) { _page._is_gyro = is_on; });
  _panel->_step_menu_gyro_tgl->Owner().SetActive(Input::HasGyroscope());
}

void EditFigureMode::init_FigureMode(Ref<ZRObj> figure) {
  _work._select_zr_obj = figure;
  _page.SetActiveForCamLookPosObj(false);
  _page._light_list->SetActive(true);
  Util::SetActive_OneChildOneActive(_page._light_list, _page._light_list->Find("Light_001"));
  // Each figure begins at rest, whatever the one before was doing.
  SetTurntable(EditPage::TURNTABLE_MODE::STOP);
  _page.MainCamera()._background = Color(1);
  MissionService::Instance().AddMissionCnt("LOOK_FIGURE_DAILY", 1);
}

void EditFigureMode::SetTurntable(EditPage::TURNTABLE_MODE mode) {
  using enum EditPage::TURNTABLE_MODE;
  _page._now_turntable_mode = mode;
  _page._is_turntable = mode != STOP;
  // Stopping leaves the last speed in place, as _is_turntable already holds the table still.
  if (mode != STOP) _page._turntable_base_speed = mode == RIGHT_ROTATION ? 0.5f : -0.5f;
  _panel->_step_menu_table_btn_image_obj->SetActive(mode == STOP);
  _panel->_step_menu_table_btn_checkl_obj->SetActive(mode == LEFT_ROTATION);
  _panel->_step_menu_table_btn_checkr_obj->SetActive(mode == RIGHT_ROTATION);
}

// From the front, at the middle of the figure.
void EditFigureMode::ResetCam_FigureMode(float seconds) {
  // Ends a flight still under way before a new one takes the camera.
  _zoom_to_figure.Stop();
  _page._swung_physics->ResetPos();
  _work._select_zr_obj->InitBoundsBoxCollider();
  _page._zr_base->SetLocalRotation(NO_ROTATION);
  // Read only after the base has been turned back, so the middle is that of the unturned figure.
  const Vec3 place = _work._select_zr_obj->_bounds_box_col->WorldBounds().center;
  _page._cam_look_pos = place;
  _zoom_to_figure = _page.StartTask(
      CamUtil::MoveTo_Pos_Look_Coroutine(_page.MainCamera(), place + Vec3(0, 0, 3), place, seconds));
}

}  // namespace tovrik

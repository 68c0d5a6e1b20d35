// The device's camera: the figure on the user's own table, and the real background.
#include "engine/core/Answer.h"
#include "platform/ArSession.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigureMode.h"
#include "src/browse/AR_WarningDialog.h"
#include "src/core/RequestPermissionByCameraDevice.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/LightController.h"
#include "src/ui/GotoSettingDialogView.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

bool EditPage_Sub_DioramaEdit::IsArMode() const {
  return _page._ar_figure_mode->IsPrayingAR;
}

void EditPage_Sub_DioramaEdit::BindArButtons() {
  const EditFigureView& view = *_page._figure_view;
  view._step_ui_figure_ar_mode_btn->Owner().SetActive(_page._is_ar_supported_terminal);
  view._step_ui_figure_ar_unsupported_btn->Owner().SetActive(!_page._is_ar_supported_terminal);
  Util::SetButtonAct(view._step_ui_figure_ar_mode_btn, [this] {
    CloseToggleMenu();
    _page.StartTask(StartFigureAR());
  });
  Util::SetButtonAct(view._step_ui_figure_ar_unsupported_btn, [] {
    const VekApp& app = VekApp::Instance();
    app.Footer()->GetSimpleDialog()->OpenDialog(app.GetTextData("ar_unsupported_title"),
                                                app.GetTextData("ar_unsupported_description"), Action());
  });
}

Task EditPage_Sub_DioramaEdit::StartFigureAR() {
  bool is_granted = false;
  co_await RequestPermissionByCameraDevice::RequestPermission([&](bool answer) { is_granted = answer; });
  if (is_granted) {
    _page._ar_warning_dialog->OpenDialog([this] { StartAR(); }, nullptr);
    co_return;
  }
  GotoSettingDialogView::GotoCameraSettingDialogViewClass question;
  const Answer<> closed;
  question.ShowDialog(closed.Gives());
  co_await closed;
}

void EditPage_Sub_DioramaEdit::StartAR() {
  if (IsArMode()) return;
  const Footer& footer = *VekApp::Instance().Footer();
  const auto changed = std::make_shared<ObjActiveBackup>();
  for (const Ref<SceneObject>& obj :
       {_page._zr_base, _page._step_ui_area_obj, _page._input_canvas, Ref(_page.MainCamera().Owner()),
        Ref(_page._override_ui_camera->Owner()), Ref(_page._cam_view_ctrl->Owner()),
        Ref(_page._light_controller->Owner())})
    changed->AddBackupAndSetActive(obj, false);
  for (const Ref<SceneObject>& obj :
       {footer.GetBackBtnObj(), footer.GetMenuOpneBtnObj(), _page._ar_figure_mode->GetViewObj()})
    changed->AddBackupAndSetActive(obj, true);
  _page._now_turntable_mode = EditPage::TURNTABLE_MODE::STOP;
  _page._is_turntable = false;
  ShowTurntable();
  _page._figure_view->_step_menu_gyro_tgl->SetIsOn(false);
  _page._ar_figure_mode->StartAR(
      _select_zr_obj, [changed] { changed->Restore(); },
      [this](Action restore) { _page.StartTask(StartPhotographingCoroutine(std::move(restore))); });
}

// ---- The real background ----------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::ChangeBackCam(bool is_on) {
  if (_is_back_cam_mode) return SetBackCam(is_on);
  _page._backcamera_warning_dialog->OpenDialog(
      [this, is_on] { SetBackCam(is_on); },
      [this] { _page._take_photo->_step_ui_take_photo_view_setting_ar_tgl->SetEnableToggle(true, false); });
}

void EditPage_Sub_DioramaEdit::SetBackCam(bool is_on) {
  const Ref<ToggleText> toggle = _page._take_photo->_step_ui_take_photo_view_setting_ar_tgl;
  toggle->SetToggleInteractable(false);
  _page.StartTask(_page._back_cam.SetBackCam(is_on, [this, toggle](bool is_seen) {
    _is_back_cam_mode = is_seen;
    toggle->SetEnableToggle(true, is_seen);
  }));
}

}  // namespace tovrik

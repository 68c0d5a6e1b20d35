/*
 * Uses the device's camera in two ways: for showing the selected figure in AR, and as the
 * background while taking photos. AR goes from the permission request through a warning to
 * StartAR, which swaps the editor's objects for the AR view and hands over the action that swaps
 * them back. The background toggle goes through a warning of its own to SetBackCam, and the mode
 * flag changes only when the camera reports its result.
 */
#include "src/editor/EditAr.h"

#include "engine/core/Answer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigureMode.h"
#include "src/browse/AR_WarningDialog.h"
#include "src/core/Localization.h"
#include "src/core/RequestPermissionByCameraDevice.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditFigureMode.h"
#include "src/editor/EditPhotographing.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/LightController.h"
#include "src/ui/GotoSettingDialogView.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

EditAr::EditAr(EditedWork& work, EditFigureMode& figure_mode, EditPhotographing& photographing)
    : EditPart(work),
      _figure_mode(figure_mode),
      _photographing(photographing),
      _background_toggle(_page._take_photo->_step_ui_take_photo_view_setting_ar_tgl) {
  _background_toggle->SetValueChangedFunc([this](bool is_on) { ChangeBackCam(is_on); });
}

void EditAr::BindArButtons() {
  const EditFigureView& view = *_page._figure_view;
  // Just one of the two buttons shows: the one that starts AR, or the one that explains why it
  // can't.
  view._step_ui_figure_ar_mode_btn->Owner().SetActive(_page._is_ar_supported_terminal);
  view._step_ui_figure_ar_unsupported_btn->Owner().SetActive(!_page._is_ar_supported_terminal);
  Util::SetButtonAct(view._step_ui_figure_ar_mode_btn, [this] {
    _page.CloseToggleMenu();
    _page.StartTask(StartFigureAR());
  });
  Util::SetButtonAct(view._step_ui_figure_ar_unsupported_btn, [] {
    const VekApp& app = VekApp::Instance();
    app.Footer()->GetSimpleDialog()->OpenDialog(GetTextData("ar_unsupported_title"),
                                                GetTextData("ar_unsupported_description"), Action());
  });
}

Task EditAr::StartFigureAR() {
  bool is_granted = false;
  {
    const LightLoadingPanel panel;  // the answer takes a while: a second tap would open it all twice
    // The callback may write to this local by reference, because the coroutine's frame lives on
    // while it waits.
    co_await RequestPermissionByCameraDevice::RequestPermission([&](bool answer) { is_granted = answer; });
  }
  if (is_granted) {
    // The coroutine ends here without waiting for the dialog; StartAR runs later from its
    // callback.
    _page._ar_warning_dialog->OpenDialog([this] { StartAR(); }, nullptr);
    co_return;
  }
  GotoSettingDialogView::GotoCameraSettingDialogViewClass question;
  const Answer<> closed;
  question.ShowDialog(closed.Gives());
  // The question is a local object, so the coroutine stays until it's closed.
  co_await closed;
}

void EditAr::StartAR() {
  // A second start would back up the states that the first has already changed, and restoring
  // would then keep the editor hidden.
  if (_page.IsArMode()) return;
  const Footer& footer = *VekApp::Instance().Footer();
  // Shared, because the restoring callback needs it long after this method has returned. It holds
  // the former states of what is hidden and of what is shown, so one Restore undoes both loops.
  const auto changed = std::make_shared<ObjActiveBackup>();
  for (const Ref<SceneObject>& obj :
       {_page._zr_base, _page._step_ui_area_obj, _page._input_canvas, Ref(_page.MainCamera().Owner()),
        Ref(_page._override_ui_camera->Owner()), Ref(_page._cam_view_ctrl->Owner()),
        Ref(_page._light_controller->Owner())})
    changed->AddBackupAndSetActive(obj, false);
  for (const Ref<SceneObject>& obj :
       {footer.GetBackBtnObj(), footer.GetMenuOpneBtnObj(), _page._ar_figure_mode->GetViewObj()})
    changed->AddBackupAndSetActive(obj, true);
  // The turntable and the gyro toggle aren't in the backup, so restoring it doesn't turn them on
  // again.
  _figure_mode.SetTurntable(EditPage::TURNTABLE_MODE::STOP);
  _page._figure_view->_step_menu_gyro_tgl->SetIsOn(false);
  _page._ar_figure_mode->StartAR(
      _work._select_zr_obj, [changed] { changed->Restore(); },
      [this](Action restore) {
        _page.StartTask(_photographing.StartPhotographingCoroutine(std::move(restore)));
      });
}

// ---- The real background ----------------------------------------------------------------------

void EditAr::ChangeBackCam(bool is_on) {
  // Once the camera's picture is the background, changes need no warning. Before that, refusing
  // the warning sets the toggle back to off.
  if (_is_back_cam_mode) return SetBackCam(is_on);
  _page._backcamera_warning_dialog->OpenDialog([this, is_on] { SetBackCam(is_on); },
                                               [this] { _background_toggle->SetEnableToggle(true, false); });
}

void EditAr::SetBackCam(bool is_on) {
  // Locked until the camera answers, so that a second tap can't start another change meanwhile.
  _background_toggle->SetToggleInteractable(false);
  _page.StartTask(_page._back_cam.SetBackCam(is_on, [this](bool is_seen) {
    // Takes what the camera reports, not what was asked for. If it was asked to turn on but
    // nothing is seen, both flag and toggle end as off, and the next try brings the warning again.
    _is_back_cam_mode = is_seen;
    _background_toggle->SetEnableToggle(true, is_seen);
  }));
}

}  // namespace tovrik

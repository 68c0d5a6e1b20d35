/*
 * Connects the buttons of the photo step and runs what they start: shooting, the view without
 * controls, the music list and the lens panel. Each longer action is a task that changes the page,
 * waits for a panel or an answer, and leaves it to a ModeScope to put things back. The selection
 * is taken off before shooting, before the view without controls and before the lens panel; the
 * first two give it back afterwards. What was selected and which gizmo was shown must therefore be
 * captured before CancelSelectZRObj, which clears both.
 */
#include "src/editor/EditPhotographing.h"

#include "engine/core/Answer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigureMode.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/VekDbg.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditAutoCamera.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditSelection.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/BgmListDialog.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/Screenshot.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

EditPhotographing::EditPhotographing(EditedWork& work, EditSelection& selection, EditAutoCamera& auto_camera)
    : EditPart(work), _selection(selection) {
  Util::SetButtonAct(_panel->_step_ui_take_photo_view_setting_view_btn, [this] {
    const Ref<SceneObject> setting = _panel->_step_ui_take_photo_view_setting_settingopen_obj;
    setting->SetActive(!setting->IsActiveSelf());
  });
  _panel->_step_ui_take_photo_view_setting_gyro_tgl->SetValueChangedFunc(
      [this](bool is_on) { _page._is_gyro = is_on; });
  // Without a gyroscope in the device the switch isn't offered.
  _panel->_step_ui_take_photo_view_setting_gyro_tgl->Owner().SetActive(Input::HasGyroscope());
  _panel->_step_ui_take_photo_lens_btn->SetButtonAct([this] { OpenDofPanel(); });
  _panel->_step_ui_take_photo_camera_set_view_btn->SetButtonAct([this] {
    // Asked before CloseToggleMenu, which closes this view too. Asked afterwards, the answer would
    // be false each time, and a second tap would open the view again instead of closing it.
    const bool was_open = _page._camera_set_view->IsOpen();
    _page.CloseToggleMenu();
    if (was_open) return;
    _page._camera_set_view->Setup(_page);
    _page._camera_set_view->OpenDialog();
    _panel->_step_ui_take_photo_camera_set_view_btn->Select(true);
  });
  // The auto camera is captured by reference, so it has to live as long as this button can be
  // tapped.
  _panel->_step_ui_take_photo_view_setting_autocamera_btn->SetButtonAct([this, &auto_camera] {
    _page.CloseToggleMenu();
    auto_camera.StartAutoCamera();
  });
  const Action shoot = [this] {
    _page.CloseToggleMenu();
    _page.StartTask(StartDioramaPhotographingCoroutine());
  };
  Util::SetButtonAct(_panel->_step_ui_take_photo_shutter_btn, shoot, DEFAULT_SE::SHUTTER);
  Util::SetButtonAct(_page._step_menu->_step_menu_uioff_btn, [this] {
    // The task hides the controls itself, so this check keeps it from being started again while
    // they are hidden.
    if (_page._is_show_ui) _page.StartTask(Start_UIOFF_Coroutine());
  });
  Util::SetButtonAct(_page._step_menu->_step_menu_bgmlist_btn,
                     [this] { _page.StartTask(Start_BgmList_Coroutine()); });
}

// Works as a switch: the state is read before CloseToggleMenu closes the panel, and a panel that
// was open stays closed.
void EditPhotographing::OpenDofPanel() {
  const bool was_open = _page._dof_panel->IsOpen();
  _page.CloseToggleMenu();
  if (was_open) return;
  _page._dof_panel->Setup(_page);
  // Set before StartDlg, so that the button is deselected however the panel comes to its end.
  _page._dof_panel->_dof_end_action = [this] { _panel->_step_ui_take_photo_lens_btn->Select(false); };
  _selection.CancelSelectZRObj();
  _page._dof_panel->StartDlg();
  _panel->_step_ui_take_photo_lens_btn->Select(true);
}

Task EditPhotographing::StartDioramaPhotographingCoroutine() {
  if (!_page._photo_decoration_panel->IsEnd()) co_return;
  _page._edit_guid_manager->HideStepInfo();
  // Made before CancelSelectZRObj, which sets _select_zr_obj to null. The scope ends after the
  // awaited photo task, so the object is selected again only when the panel has gone.
  const ModeScope photographed(_page, [this, selected = _work._select_zr_obj] {
    _page._zr_autoCamera->PhotographingEnd();
    if (selected) _selection.SetSelectZRObj(selected);
    _page.EndTutorialOperation();
  });
  _selection.CancelSelectZRObj();
  _page._zr_autoCamera->SetShutterEnd();
  co_await StartPhotographingCoroutine(nullptr);
}

Task EditPhotographing::StartPhotographingCoroutine(Action callback) {
  // Just the scene: controls and handles are other cameras' business.
  const glm::ivec2 size = Screenshot::GetPhotographedSize();
  // In AR the picture comes from the camera of the AR view, otherwise from the page's main camera.
  // The same camera is then blanked and restored.
  Camera& camera =
      _page.IsArMode() ? *_page._ar_figure_mode->_ar_figure_view->GetCamera() : _page.MainCamera();
  _page._photo_decoration_panel->StartPanel(Screenshot::GetTextureForTargetCamera(camera, size.x, size.y));
  const LayerMask seen = std::exchange(camera._culling_mask, LayerMask(0));  // the photo covers it all
  {
    const ModeScope covered(_page, [&camera, seen] { camera._culling_mask = seen; });
    // The lambda is asked again and again until the panel has ended; only then do the braces close
    // and the mask come back.
    co_await Until{[this] { return _page._photo_decoration_panel->IsEnd(); }};
  }
  if (_page.IsArMode()) _page._aspect_mask_manager->Hide();  // the AR view has a frame of its own
  Run(callback);
}

Task EditPhotographing::Start_UIOFF_Coroutine() {
  // Both captures are needed because CancelSelectZRObj sets the selection to null and the gizmo
  // mode to HIDE.
  const ModeScope mode(_page,
                       [this, selected = _work._select_zr_obj, gizmo = _selection._zr_obj_ctrl_ui_disp_mode] {
                         _page._ui_on_canvas->SetActive(false);
                         _page.SetShowUI(true);
                         if (!selected) return;
                         _selection.SetSelectZRObj(selected);
                         // Selecting an unlocked object can bring up the move gizmo, so the
                         // remembered mode, ROT for instance, is set after it.
                         if (!selected->_is_lock) _selection.SetZRObjCtrlUIDsipMode(gizmo);
                       });
  _selection.CancelSelectZRObj();
  _page.SetShowUI(false);
  // The task sleeps on this answer until the button on the bare canvas gives it.
  const Answer<> end;
  Util::SetButtonAct(_page._ui_on_canvas->Find("Button")->Get<Button>(), end.Gives());
  _page._ui_on_canvas->SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct({}, _page._ui_on_canvas);  // nobody leaves unseeing
  co_await end;
}

Task EditPhotographing::Start_BgmList_Coroutine() {
  if (_page._bgm_list_dialog->IsOpen()) co_return;
  ModeScope hidden(_page);
  hidden.AddBackupAndSetActive(VekApp::Instance().FooterObj(), false);
  _page._bgm_list_dialog->OpenDialog();
  co_await Until{[this] { return !_page._bgm_list_dialog->IsOpen(); }};
}

// Outside diorama mode the list depends on the selection, so it can be empty, and callers must be
// ready for that.
std::vector<int> EditPhotographing::GetWorldIdListTargetProcessingData() const {
  if (_page.IsEditMode_Diorama()) return {UserData::Instance()._select_world_id};
  std::vector<int> ids;
  if (_work._select_zr_obj && _work._select_zr_obj->_m_zr_package)
    for (const auto& world : MDataMgr::Instance().GetMWorldModelMgr().FindFromTitleId(
             _work._select_zr_obj->_m_zr_package->title_id, false)) {
      VekDbg::LogFormat("ABC item.world_id : {0}", {std::to_string(world->world_id)});
      ids.push_back(world->world_id);
    }
  return ids;
}

}  // namespace tovrik

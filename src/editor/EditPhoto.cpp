// Taking photos, and looking at the scene without any controls.
#include "engine/core/Answer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/AR_FigureMode.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/VekDbg.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/BgmListDialog.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/CameraSetView.h"
#include "src/editor/tools/DOFPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/LightController.h"
#include "src/editor/tools/RandomLightSettingView.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/figure/Screenshot.h"
#include "src/net/UserData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

// The selected object is remembered before CancelSelectZRObj, so that it can be chosen again once
// the photo panel has closed. A call while the decoration panel is still up returns at once, and
// with nothing selected beforehand nothing is selected afterwards.
Task EditPage_Sub_DioramaEdit::StartDioramaPhotographingCoroutine() {
  if (!_page._photo_decoration_panel->IsEnd()) co_return;
  _page._edit_guid_manager->HideStepInfo();
  const Ref<ZRObj> selected = _select_zr_obj;
  CancelSelectZRObj();
  _page._zr_autoCamera->SetShutterEnd();
  co_await StartPhotographingCoroutine(nullptr);
  _page._zr_autoCamera->PhotographingEnd();
  if (selected) SetSelectZRObj(selected);
  _page.EndTutorialOperation();
}

// Opens the photo panel with a picture from the camera in use, waits until the panel has ended,
// then runs the callback.
Task EditPage_Sub_DioramaEdit::StartPhotographingCoroutine(Action callback) {
  // Just the scene: controls and handles are other cameras' business.
  const glm::ivec2 size = Screenshot::GetPhotographedSize();
  Camera& camera = IsArMode() ? *_page._ar_figure_mode->_ar_figure_view->GetCamera() : _page.MainCamera();
  _page._photo_decoration_panel->StartPanel(Screenshot::GetTextureForTargetCamera(camera, size.x, size.y));
  // std::exchange hands back the old mask and leaves 0, so the camera draws no layers behind the
  // panel. The picture has to be asked for before this, while the mask still names the layers.
  const LayerMask seen = std::exchange(camera._culling_mask, LayerMask(0));  // the photo covers it all
  {
    // The inner braces end this scope before the callback runs, so the callback already finds the
    // camera with its old mask.
    const ModeScope covered(_page, [&camera, seen] { camera._culling_mask = seen; });
    co_await Until{[this] { return _page._photo_decoration_panel->IsEnd(); }};
  }
  if (IsArMode()) _page._aspect_mask_manager->Hide();  // the AR view has a frame of its own
  Run(callback);
}

Task EditPage_Sub_DioramaEdit::Start_UIOFF_Coroutine() {
  // Selection and gizmo mode are captured by value here, before CancelSelectZRObj below. When the
  // scope ends, the controls come back first, then the selection, and then the gizmo, which a
  // locked object doesn't get.
  const ModeScope mode(_page, [this, selected = _select_zr_obj, gizmo = _zr_obj_ctrl_ui_disp_mode] {
    _page._ui_on_canvas->SetActive(false);
    _page.SetShowUI(true);
    if (!selected) return;
    SetSelectZRObj(selected);
    if (!selected->_is_lock) SetZRObjCtrlUIDsipMode(gizmo);
  });
  CancelSelectZRObj();
  _page.SetShowUI(false);
  const Answer<> end;
  Util::SetButtonAct(_page._ui_on_canvas->Find("Button")->Get<Button>(), end.Gives());
  _page._ui_on_canvas->SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct({}, _page._ui_on_canvas);  // nobody leaves unseeing
  co_await end;
}

Task EditPage_Sub_DioramaEdit::Start_BgmList_Coroutine() {
  if (_page._bgm_list_dialog->IsOpen()) co_return;
  ModeScope hidden(_page);
  // The scope remembers whether the footer was shown, and puts that back when the list has closed.
  hidden.AddBackupAndSetActive(VekApp::Instance().FooterObj(), false);
  _page._bgm_list_dialog->OpenDialog();
  co_await Until{[this] { return !_page._bgm_list_dialog->IsOpen(); }};
}

void EditPage_Sub_DioramaEdit::CloseToggleMenu() {
  if (_page._camera_set_view->IsOpen()) {
    _page._take_photo->_step_ui_take_photo_camera_set_view_btn->Select(false);
    _page._camera_set_view->Hide();
  }
  // The lens button isn't touched here: EditPhotographing::OpenDofPanel gives the panel a
  // _dof_end_action that deselects it.
  if (_page._dof_panel->IsOpen()) _page._dof_panel->CloseDlg();
  if (_page._random_light_setting_view->IsOpen()) {
    _page._figure_view->_random_light_setting_button->Select(false);
    _page._random_light_setting_view->Hide();
  }
}

// In diorama mode the answer is the one world the user has chosen. Otherwise it is the worlds
// found for the title of the selected object's package, and an empty list when nothing is selected
// or the object has no package.
std::vector<int> EditPage_Sub_DioramaEdit::GetWorldIdListTargetProcessingData() const {
  if (_page.IsEditMode_Diorama()) return {UserData::Instance()._select_world_id};
  std::vector<int> ids;
  if (_select_zr_obj && _select_zr_obj->_m_zr_package)
    for (const auto& world : MDataMgr::Instance().GetMWorldModelMgr().FindFromTitleId(
             _select_zr_obj->_m_zr_package->title_id, false)) {
      VekDbg::LogFormat("ABC item.world_id : {0}", {std::to_string(world->world_id)});
      ids.push_back(world->world_id);
    }
  return ids;
}

}  // namespace tovrik

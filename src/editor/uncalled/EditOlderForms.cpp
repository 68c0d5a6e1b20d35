// What the editor could do before. No screen calls this.
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/EditPhotographing.h"
#include "src/editor/EditSaving.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/SwungPhysics.h"
#include "src/figure/Screenshot.h"
#include "src/ui/AspectMaskManager.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/widgets/TouchEffectManager.h"

namespace tovrik {

void EditPage::ResetAct() {
  _zr_base->SetRotation(NO_ROTATION);
  SetRotAxisTarget(CameraFreeMove::AxisTarget::FREE);
  _cam->ResetCam();
  // Read only after ResetCam, which puts the point back at the origin; read earlier, the page
  // would keep the old point.
  _cam_look_pos = _cam->_to_look_at_pos;
  _swung_physics->ResetPos();
}

TaskOf<std::shared_ptr<Texture>> EditPage::tmp_StartScreenShotCorutin() {
  // The present state is captured here, before the next line hides the UI, so a UI that was hidden
  // already is put back as hidden.
  ModeScope hidden(*this, [this, was_shown = _is_show_ui] { SetShowUI(was_shown); });
  SetShowUI(false);
  for (const Ref<SceneObject>& obj :
       {Ref(_aspect_mask_manager->Owner()), Ref(VekApp::Instance().TouchEffectManager()->Owner())})
    hidden.AddBackupAndSetActive(obj, false);
  // Awaited here rather than handed on as a task, so that `hidden` lives in this coroutine until
  // the picture is taken.
  co_return co_await Screenshot::StartScreenshotCoroutine();
}

Task EditSaving::StartAutoSaveFailureDialog() {
  return DoneDialog::Tell(false, "自動保存できませんでした。");
}

Task EditPhotographing::StartPhotoSaveConfirmCoroutine() {
  return DoneDialog::Tell(true, "保存しました。");
}

void EditPhotographing::DisableAllButton() {
  for (Button* button : _page._photo_decoration_panel->Owner().GetAllBelow<Button>(true))
    button->SetInteractable(false);
}

}  // namespace tovrik

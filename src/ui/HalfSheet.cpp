/*
 * Runs a sheet as tasks that its page awaits. Open sets up touches, the footer, the close button
 * and the grabber before it animates; End only raises the flag the page waits for; Close relies on
 * what Open has set up, and brings the footer back.
 */
#include "src/ui/HalfSheet.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "src/core/AppRoot.h"
#include "src/ui/DialogScalingAnimator.h"
#include "src/ui/SheetClosing.h"

namespace tovrik {

ENGINE_COMPONENT(HalfSheet)

Task HalfSheet::Open() {
  _is_end = false;
  _is_dragged_away = false;
  _group = Owner().GetOrAdd<GroupAlpha>();
  _group->_lets_through = false;
  // End has switched this off if the sheet was open before.
  _group->_catches_touches = true;
  Owner().SetActive(true);
  _obj_active_backup.AddBackupAndSetActive(AppRoot::Get().FooterObj(), false);
  BindSheetClosing(Owner(), Find("Panel/CloseButton")->Get<Button>(), [this] { End(); });
  const Ref<SceneObject> grabber = Find("Panel/Grabber");
  _dialog_scaling_animator = grabber->GetOrAdd<DialogScalingAnimator>();
  _dialog_scaling_animator->Setup(Owner(), Find("Panel"), grabber, [this] {
    // Tells Close to leave out its animation, as the drag has already taken the sheet away.
    _is_dragged_away = true;
    End();
  });
  co_await _dialog_scaling_animator->OpenDialogAnim(DialogScalingAnimator::DIALOG_SCALE_MODE::scale_min);
}

void HalfSheet::End() {
  _is_end = true;
  _group->_catches_touches = false;
}

Task HalfSheet::Close() {
  if (!_is_dragged_away) co_await _dialog_scaling_animator->CloseDialogAnim();
  _dialog_scaling_animator->RemoveEvent();
  Owner().SetActive(false);
  _obj_active_backup.Restore();
}

}  // namespace tovrik

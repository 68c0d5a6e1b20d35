#include "src/ui/AnimEndBehaviour.h"

#include "engine/anim/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/UiDrawing.h"
#include "src/ui/AndroidBackButtonMgr.h"

namespace tovrik {

ENGINE_COMPONENT(AnimEndBehaviour)

void AnimEndBehaviour::OnEnabled() {
  // Something above was switched off during the close: it starts again, so that it comes to its end.
  if (IsClosing()) _hide_animator->Play(_closing_state);
  // Now, not at the start: a panel that a task opens would be seen for a frame before it fades in.
  if (_hide_animator) return;
  _canvas_group = Owner().GetOrAdd<GroupAlpha>();
  _canvas_group->_lets_through = false;
  if (!_hide_animator_controller)
    _hide_animator_controller = Resources::Load<AnimatorController>("UI/Common/HideAnimController");
  _hide_animator = Owner().Add<Animator>();
  _hide_animator->SetController(_hide_animator_controller);
}

bool AnimEndBehaviour::IsActive() const {
  return Owner().IsActiveSelf();
}

void AnimEndBehaviour::Show() {
  if (IsActive()) return;
  if (_canvas_group) _canvas_group->_catches_touches = true;
  Owner().SetActive(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([panel = Ref(*this)] { panel->OnBackKey(); }, Owner());
}

void AnimEndBehaviour::Hide() {
  if (!IsActive()) return;
  if (_canvas_group) _canvas_group->_alpha = 1;
  if (IsClosing()) {
    Owner().SetLocalPosition(_pos);
    Owner().SetLocalScale(_local_scale);
    _closing_state.clear();
  }
  Owner().SetActive(false);
  OnHideCallback();
}

void AnimEndBehaviour::HideAnim() {
  Close("HideAnim");
}

void AnimEndBehaviour::CancelHideAnim() {
  Close("Cancel");
}

void AnimEndBehaviour::OnEndHideAnimation() {
  Hide();
}

void AnimEndBehaviour::Close(const std::string& state) {
  if (!IsActive()) return;
  AndroidBackButtonMgr::Instance().RemoveBackBtnAct(Owner());
  _pos = Owner().LocalPosition();
  _local_scale = Owner().LocalScale();
  if (_canvas_group) _canvas_group->_catches_touches = false;
  if (_was_seen && Owner().IsActive() && _hide_animator->Play(state))
    _closing_state = state;
  else
    Hide();  // nobody has seen it yet
  Run(_hide_anim_func);
}

}  // namespace tovrik

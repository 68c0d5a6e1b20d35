/*
 * Shows short messages from a pool of views. A request takes an inactive view or copies the
 * template, sets its text and activates it; the view switches itself off once its animation has
 * ended.
 */
#include "src/ui/InfoPopupManager.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"

namespace tovrik {

ENGINE_COMPONENT(InfoPopupView)
ENGINE_COMPONENT(InfoPopupManager)

void InfoPopupView::ChangeText(const std::string& key) {
  GetTextData(key)->Apply_ToUI(_text);
}

void InfoPopupView::OnLateFrame() {
  if (!_animation || _animation->NormalisedTime() >= 1) Hide();
}

void InfoPopupManager::ShowInfoPopup(const std::string& key) {
  auto view = std::find_if(_list.begin(), _list.end(), [](const auto& known) { return !known->IsActive(); });
  // Only when every view is in use does the pool grow.
  if (view == _list.end()) view = _list.insert(view, _template->Owner().Copy(Owner()).Get<InfoPopupView>());
  (*view)->ChangeText(key);
  (*view)->Show();
}

}  // namespace tovrik

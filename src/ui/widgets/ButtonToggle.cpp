/*
 * Gives a button an on and off state and lets a group switch the others off. Clicks and Select
 * both end in OnButton, which tells the group, changes the looks, stores the state and plays the
 * animation. The group reaches its toggles through the same method, and they know the group only
 * after SetGroup.
 */
#include "src/ui/widgets/ButtonToggle.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "src/core/CoroutineHandler.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ButtonToggle)
ENGINE_COMPONENT(ButtonToggleGroup)

void ButtonToggle::SetButtonAct(Action func) {
  Util::SetButtonAct(_button, [this, func = std::move(func)] { OnClick(func); });
  OnButton(_is_on);
  SetEnableButton(true);
}

void ButtonToggle::OnClick(const Action& func) {
  if (_is_button_push_lock && !_is_button_enable) return;
  // Without _is_off_enable a click on a toggle that is on leaves it on, but the action still runs.
  OnButton(!(_is_off_enable && _is_on));
  Run(func);
  if (!_is_button_push_lock) return;
  _is_button_enable = false;
  CoroutineHandler::StartStaticCoroutine(EnableLater(*this, _button_wait_sec));
}

// Not hosted by the toggle itself, which would stay deaf if it were hidden meanwhile.
Task ButtonToggle::EnableLater(Ref<ButtonToggle> toggle, float seconds) {
  co_await Seconds{seconds};
  if (toggle) toggle->_is_button_enable = true;
}

void ButtonToggle::OnButton(bool state) {
  // Only switching on is reported. The group answers with OnButton(false), and reporting that as
  // well would never end.
  if (state && _group) _group->OnSelect(*this);
  ShowLooks(state);
  _is_on = state;
  PlaySelectAnimation();
}

void ButtonToggle::OnEnabled() {
  PlaySelectAnimation();
}

void ButtonToggle::PlaySelectAnimation() {
  // An inactive animator is skipped; OnEnabled plays the stored state later.
  if (!_animator || !_animator->IsActiveAndEnabled()) return;
  _animator->SetBool("is_select", _is_on);
  _animator->Play("Start");
}

void ButtonToggle::Select(bool state) {
  OnButton(state);
}

void ButtonToggle::SetEnableButton(bool state) {
  if (_button) _button->SetInteractable(state);
  // Shows one look at a time: disabled hides both check objects, otherwise _is_on picks one.
  SwitchObject(_disable_obj, !state);
  SwitchObject(_check_obj, state && _is_on);
  SwitchObject(_check_off_obj, state && !_is_on);
}

void ButtonToggle::SetButtonPushLock(bool state) {
  _is_button_push_lock = state;
  // Also ends a wait that is still running, so the next click counts at once.
  _is_button_enable = true;
}

// ---- The group --------------------------------------------------------------------------------

void ButtonToggleGroup::SetGroup() {
  for (const Ref<ButtonToggle>& toggle : _list)
    if (toggle) toggle->SetGroup(*this);
}

void ButtonToggleGroup::ResetSelect() {
  // Null matches no toggle, so all of them go off.
  OnSelect(nullptr);
}

void ButtonToggleGroup::OnSelect(Ref<ButtonToggle> selected) {
  for (const Ref<ButtonToggle>& toggle : _list)
    if (toggle && toggle != selected) toggle->OnButton(false);
}

}  // namespace tovrik

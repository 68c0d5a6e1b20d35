// A toggle made of a button, alone or in a group of which one is on.
#pragma once

#include "engine/ui/Button.h"
#include "src/ui/widgets/ToggleLooks.h"

namespace engine {
class Animator;
}

namespace tovrik {

class ButtonToggleGroup;

class ButtonToggle : public ToggleLooks {
 public:
  void SetButtonAct(Action func);
  // With the looks and the group, without the action.
  void Select(bool state);
  void SetEnableButton(bool state);
  void SetGroup(Ref<ButtonToggleGroup> group) { _group = group; }
  bool isOn() const { return _is_on; }
  Ref<RichText> GetText() const override { return _button_text; }

  void OnEnabled() override;

  Ref<Button> _button;
  Ref<RichText> _button_text;
  Ref<Animator> _animator;
  Ref<ButtonToggleGroup> _group;
  bool _is_off_enable = false;  // a click on a toggle that is on turns it off
  bool _is_on = false;
  float _button_wait_sec = 0.5f;
  bool _is_button_push_lock = false;

  // ---- No screen calls these ----
  void SetIsOn(bool is_on) { _is_on = is_on; }  // the state alone, no looks
  // While it is on, a click makes the button deaf for a moment.
  void SetButtonPushLock(bool state);
  Ref<Button> GetButton() const { return _button; }

 private:
  friend class ButtonToggleGroup;
  void OnClick(const Action& func);
  void OnButton(bool state);
  void PlaySelectAnimation();
  static Task EnableLater(Ref<ButtonToggle> toggle, float seconds);

  bool _is_button_enable = true;

  ENGINE_DESCRIBE(ButtonToggle, ToggleLooks, _button, _button_text, _animator, _group, _is_off_enable, _is_on,
                  _button_wait_sec, _is_button_push_lock)
};

class ButtonToggleGroup : public Component {
 public:
  void SetGroup();                            // makes this the group of all members
  void OnSelect(Ref<ButtonToggle> selected);  // turns all others off

  void OnCreated() override { SetGroup(); }

  std::vector<Ref<ButtonToggle>> _list;

  // ---- No screen calls these ----
  void EntryButtonToggle(Ref<ButtonToggle> toggle) { _list.push_back(toggle); }
  void ResetButtonToggle() { _list.clear(); }
  void ResetSelect();  // turns all off

 private:
  ENGINE_DESCRIBE(ButtonToggleGroup, Component, _list)
};

}  // namespace tovrik

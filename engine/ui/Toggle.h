// Switches, alone or in groups of which one is on.
#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

class ToggleGroup;

class Toggle : public Selectable {
 public:
  bool Value() const { return _value; }
  // Tells it when the value is new. In a group, the member that was on goes off first, with its own event.
  void SetValue(bool value) { Change(value, true); }
  // The same without any event.
  void SetValueQuietly(bool value) { Change(value, false); }
  AuthoredEvent<bool>& Changed() { return _changed; }

  void SetGroup(Ref<ToggleGroup> group);

  void OnPointerClick(PointerEvent& event) override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  // Gives the toggle the look of its value.
  virtual void ShowValue();

 private:
  friend class ToggleGroup;
  void Change(bool value, bool tell);
  void JoinGroup();
  void LeaveGroup();

  bool _value = false;
  Ref<SceneObject> _mark;  // to be seen while it is on
  Ref<ToggleGroup> _group;
  AuthoredEvent<bool> _changed;

  ENGINE_DESCRIBE(Toggle, Selectable, _value, _mark, _group, _changed)
};

// At most one of its active members is on. That one can't be tapped off unless the group allows it; code can
// always do so.
class ToggleGroup : public Component {
 public:
  Ref<Toggle> MemberThatIsOn() const;
  bool AllowsOff() const { return _allow_off; }
  void SetAllowOff(bool allow) { _allow_off = allow; }

 private:
  friend class Toggle;
  void TurnOthersOff(const Toggle& chosen, bool tell);

  bool _allow_off = false;
  std::vector<Ref<Toggle>> _members;  // the active ones

  ENGINE_DESCRIBE(ToggleGroup, Component, _allow_off)
};

}  // namespace engine

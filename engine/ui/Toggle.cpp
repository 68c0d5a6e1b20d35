/*
 * Flips a switch on a tap and keeps at most one active member of a group on. SetValue, taps and
 * the group all go through Change, which shows the mark, turns the others off and raises the event
 * last. A toggle is on its group's list only between enabling and disabling.
 */
#include "engine/ui/Toggle.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(Toggle)
ENGINE_COMPONENT(ToggleGroup)

void Toggle::SetGroup(Ref<ToggleGroup> group) {
  // Must come first, while _group is still the old one.
  LeaveGroup();
  _group = group;
  if (IsActiveAndEnabled()) JoinGroup();
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (!IsInteractable()) return;
  const bool must_stay = _value && _group && !_group->AllowsOff();
  if (!must_stay) SetValue(!_value);
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  ShowValue();
  JoinGroup();
}

void Toggle::OnDisabled() {
  LeaveGroup();
  Selectable::OnDisabled();
}

void Toggle::ShowValue() {
  if (_mark) _mark->SetActive(_value);
}

void Toggle::Change(bool value, bool tell) {
  if (_value == value) return;
  _value = value;
  ShowValue();
  if (_value && _group && IsActiveAndEnabled()) _group->TurnOthersOff(*this, tell);
  // A listener of the others may have changed it again, and told so.
  if (tell && _value == value) _changed.Raise(value);
}

void Toggle::JoinGroup() {
  if (!_group) return;
  _group->_members.emplace_back(*this);
  // One that joins while on wins: the member that was on goes off, with its event.
  if (_value) _group->TurnOthersOff(*this, true);
}

void Toggle::LeaveGroup() {
  if (_group) std::erase(_group->_members, this);
}

Ref<Toggle> ToggleGroup::MemberThatIsOn() const {
  const auto found = std::ranges::find_if(_members, [](Ref<Toggle> member) { return member->Value(); });
  return found == _members.end() ? nullptr : *found;
}

void ToggleGroup::TurnOthersOff(const Toggle& chosen, bool tell) {
  // Goes over a copy, since listeners may make members join or leave meanwhile.
  for (const Ref<Toggle>& member : std::vector(_members))
    if (member && member != &chosen) member->Change(false, tell);
}

}  // namespace engine

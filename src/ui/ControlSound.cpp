/*
 * Attaches sounds to controls and decides which pointer event plays them. Set stores the action,
 * and OnPointer runs it if the control was usable before the click.
 */
#include "src/ui/ControlSound.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "src/ui/SoundManager.h"

namespace tovrik {

ENGINE_COMPONENT(ControlSound)

void ControlSound::Set(std::initializer_list<Ref<Selectable>> controls, DEFAULT_SE se_id) {
  for (const Ref<Selectable>& control : controls) {
    if (!control) continue;
    // NONE silences a control that already has a sound, but adds no component to one without.
    if (se_id != DEFAULT_SE::NONE)
      control->Owner().GetOrAdd<ControlSound>().SetAction([se_id] { Play(se_id); });
    else if (const Ref<ControlSound> earlier = control->Get<ControlSound>())
      earlier->SetAction(nullptr);
  }
}

void ControlSound::Play(DEFAULT_SE se_id) {
  if (const Ref<SoundManager> sound = SoundManager::OfApp()) sound->PlayDefaultSE(se_id);
}

bool ControlSound::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Click;
}

void ControlSound::OnPointer(PointerEventKind kind, PointerEvent&) {
  // With the click the control acts first, and may have switched itself off.
  if (kind != PointerEventKind::Click) _is_usable = Get<Selectable>()->IsInteractable();
  // Looked up at each event, so a control that is moved into a list changes its behaviour without
  // another Set.
  const bool is_in_list = static_cast<bool>(Owner().GetAbove<ScrollView>());
  if (_is_usable && kind == (is_in_list ? PointerEventKind::Click : PointerEventKind::Down)) Run(_action);
}

}  // namespace tovrik

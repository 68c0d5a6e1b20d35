/*
 * Edits and raises the entries of an object's event trigger; clearing and adding create a missing
 * trigger, while raising only looks for one.
 */
#include "src/ui/EventUtil.h"

#include <algorithm>

namespace tovrik {

void EventUtil::ClearEventTriggerEntry(SceneObject& object) {
  object.GetOrAdd<EventTrigger>().Entries().clear();
}

AuthoredEvent<PointerEvent&>& EventUtil::CreateEventTriggerEntry(SceneObject& object, PointerEventKind kind) {
  return object.GetOrAdd<EventTrigger>().Entries().emplace_back(TriggerEntry{kind, {}}).calls;
}

bool EventUtil::CallEventTrigger(SceneObject& object, PointerEventKind kind, PointerEvent& event) {
  const Ref<EventTrigger> trigger = object.Get<EventTrigger>();
  if (!trigger) return false;
  // Adding doesn't check for an earlier entry, so several can share a kind; the later ones get
  // nothing here.
  const auto entry = std::ranges::find(trigger->Entries(), kind, &TriggerEntry::kind);
  if (entry == trigger->Entries().end()) return false;
  entry->calls.Raise(event);
  return true;
}

}  // namespace tovrik

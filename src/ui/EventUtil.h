// The entries of an object's pointer-event trigger.
#pragma once

#include "engine/ui/EventTrigger.h"
#include "src/core/Common.h"

namespace tovrik {

class EventUtil {
 public:
  // Adds the trigger where there is none.
  static void ClearEventTriggerEntry(SceneObject& object);
  // A new entry's calls, for the caller to fill at once: further entries may move it.
  static AuthoredEvent<PointerEvent&>& CreateEventTriggerEntry(SceneObject& object, PointerEventKind kind);

  // ---- No screen calls these ----
  // Calls the first entry of that kind; false where there is none.
  static bool CallEventTrigger(SceneObject& object, PointerEventKind kind, PointerEvent& event);
};

}  // namespace tovrik

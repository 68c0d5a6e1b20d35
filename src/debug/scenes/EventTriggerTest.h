// Writes each event that a control gets into the log.
#pragma once

#include "engine/ui/EventTrigger.h"
#include "src/core/Common.h"

namespace tovrik {

class EventTriggerTest : public EventTrigger {
 public:
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  // Whether the first finger, if there is one, touches the world and not a control.
  static bool IsForcus();

 private:
  ENGINE_DESCRIBE(EventTriggerTest, EventTrigger)
};

}  // namespace tovrik

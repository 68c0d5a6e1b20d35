// Pointer events for listeners, without a component class of their own.
#pragma once

#include "engine/ui/AuthoredEvent.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

// In documents an entry names one operation: { "kind": "Drag", "target": "Map", "operation": "Turn" }
struct TriggerEntry {
  PointerEventKind kind = PointerEventKind::Click;
  AuthoredEvent<PointerEvent&> calls;
  BOOST_DESCRIBE_CLASS(TriggerEntry, (), (kind, calls), (), ())
};
template <>
struct JsonFormat<TriggerEntry> {
  static void Read(TriggerEntry& entry, const boost::json::value& value, const JsonContext& context);
};

// Takes events of every kind, also those without an entry: nothing above its object gets drags or the wheel
// from it or what is below it. Switched off, it takes none.
class EventTrigger : public Component, public PointerHandler {
 public:
  // Several of one kind are called in their order.
  std::vector<TriggerEntry>& Entries() { return _entries; }
  void Add(PointerEventKind kind, std::function<void(PointerEvent&)> listener);

  bool Handles(PointerEventKind) const override { return true; }
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;

 private:
  std::vector<TriggerEntry> _entries;

  ENGINE_DESCRIBE(EventTrigger, Component, _entries)
};

}  // namespace engine

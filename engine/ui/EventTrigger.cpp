/*
 * Matches a pointer event's kind against the entries and calls their listeners in order, each one
 * guarded by itself.
 */
#include "engine/ui/EventTrigger.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT(EventTrigger)

void JsonFormat<TriggerEntry>::Read(TriggerEntry& entry, const boost::json::value& value,
                                    const JsonContext& context) {
  // The call's fields and the kind stand side by side in one object, so the same value is read
  // twice.
  AuthoredCall call;
  ReadValue(call, value, context);
  // Without a kind the entry keeps the one it has, which is Click for a new entry.
  if (const auto* kind = detail::ObjectIn(value).if_contains("kind"))
    detail::At("kind", [&] { ReadValue(entry.kind, *kind); });
  entry.calls.Add(std::move(call));
}

void EventTrigger::Add(PointerEventKind kind, std::function<void(PointerEvent&)> listener) {
  _entries.emplace_back().kind = kind;
  _entries.back().calls.Add(std::move(listener));
}

void EventTrigger::OnPointer(PointerEventKind kind, PointerEvent& event) {
  // Listeners may change the entries.
  std::vector<std::function<void(PointerEvent&)>> called;
  for (const TriggerEntry& entry : _entries)
    if (entry.kind == kind) std::ranges::copy(entry.calls.Listeners(), std::back_inserter(called));
  for (const auto& listener : called) Guard("listener", [&] { listener(event); });
}

}  // namespace engine

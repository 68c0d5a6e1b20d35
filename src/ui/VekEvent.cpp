#include "src/ui/VekEvent.h"

#include <ranges>

namespace tovrik::VekEvent {

VekEventMgr::Entry VekEventMgr::CreateVekEvent(VekEventType type, const std::string& key_name,
                                               VekEventFunc func) {
  return Insert(_vek_event_list.begin(), {type, key_name, std::move(func)});
}

VekEventMgr::Entry VekEventMgr::CreateVekEvent_TargetLowPriority(VekEventType type,
                                                                 const std::string& key_name,
                                                                 const std::string& target_key_name,
                                                                 VekEventFunc func) {
  const auto last = std::ranges::find(_vek_event_list.rbegin(), _vek_event_list.rend(), target_key_name,
                                      [](const Entry& entry) { return entry->key_name; });
  return Insert(last.base(), {type, key_name, std::move(func)});
}

VekEventMgr::Entry VekEventMgr::Insert(std::vector<Entry>::iterator place, VekEventData entry) {
  return *_vek_event_list.insert(place, std::make_shared<VekEventData>(std::move(entry)));
}

void VekEventMgr::RemoveEvent_fromKeyName(const std::string& key_name) {
  std::erase_if(_vek_event_list, [&](const Entry& entry) { return entry->key_name == key_name; });
}

bool VekEventMgr::CallEvent(VekEventType type, PointerEvent& event) const {
  for (const Entry& entry : std::vector(_vek_event_list)) {
    if (entry->type != type || std::ranges::find(_vek_event_list, entry) == _vek_event_list.end()) continue;
    if (entry->func && entry->func(event)) return true;
  }
  return false;
}

}  // namespace tovrik::VekEvent

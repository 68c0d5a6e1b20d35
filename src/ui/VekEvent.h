// Who of several tools gets a touch on the edited scene.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "src/core/Common.h"

namespace tovrik::VekEvent {

enum class VekEventType { None, PointerDown, PointerUp, BeginDrag, Drag, EndDrag, PointerClick };

// True when it has consumed the event.
using VekEventFunc = std::function<bool(PointerEvent&)>;

struct VekEventData {
  VekEventType type;
  std::string key_name;  // of the tool that it belongs to
  VekEventFunc func;
};

// The handlers of one edit scene; those at the front are asked first. Each kind of event finds its own taker:
// a tool that consumes a press may leave the drag that follows to the camera.
class VekEventMgr {
 public:
  using Entry = std::shared_ptr<const VekEventData>;

  void Startup() {}
  // At the front: a tool that is just opened comes before all others.
  Entry CreateVekEvent(VekEventType type, const std::string& key_name, VekEventFunc func);
  // Right behind the last handler of the other key; at the front when that has none.
  Entry CreateVekEvent_TargetLowPriority(VekEventType type, const std::string& key_name,
                                         const std::string& target_key_name, VekEventFunc func);
  void RemoveEvent_fromKeyName(const std::string& key_name);
  // Whether anyone has consumed it. Handlers may add and remove others; a removed one isn't asked any more.
  bool CallEvent(VekEventType type, PointerEvent& event) const;

 private:
  Entry Insert(std::vector<Entry>::iterator place, VekEventData entry);

  std::vector<Entry> _vek_event_list;
};

}  // namespace tovrik::VekEvent

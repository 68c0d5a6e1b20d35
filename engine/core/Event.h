// A list of listeners.
#pragma once

#include "engine/base/Log.h"

#include <functional>
#include <utility>
#include <vector>

namespace engine {

// Listeners may add, remove and clear listeners, and destroy the event's owner, while they are called:
// those that were there at the start are called, each guarded on its own.
template <class... Arguments>
class Event {
 public:
  using Listener = std::function<void(Arguments...)>;

  void Add(Listener listener) { _listeners.push_back(std::move(listener)); }
  void RemoveAll() { _listeners.clear(); }
  // The usual form: one listener in place of all before.
  void Set(Listener listener) {
    RemoveAll();
    if (listener) Add(std::move(listener));
  }
  bool IsEmpty() const { return _listeners.empty(); }

  void Raise(Arguments... arguments) const {
    const std::vector<Listener> called = _listeners;
    for (const Listener& listener : called) Guard("listener", [&] { listener(arguments...); });
  }

 private:
  std::vector<Listener> _listeners;
};

}  // namespace engine

// What the app's own parts need that have no place in a scene: data, files, the server.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tovrik {

using namespace engine;

// A callback without arguments; may be none.
using Action = std::function<void()>;

// Runs an action that may be none. Takes a copy: the action may replace or clear the one it came from.
inline void Run(Action action) {
  if (action) action();
}

}  // namespace tovrik

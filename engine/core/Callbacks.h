// The lists of components that the frame loop calls.
#pragma once

#include "engine/core/ComponentType.h"

namespace engine {

// A component stands in the list of each callback that its class has while it is active, in the order of its
// activation. An object that is inactive costs nothing.
class Callbacks {
 public:
  static void Add(Component& component, Callback callback);
  static void Remove(Component& component, Callback callback);
  static void RunStarts();
  static void Run(Callback callback);
  static void WaitForStart(Component& component);
};

}  // namespace engine

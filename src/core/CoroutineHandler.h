// Runs tasks of what is no component.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class CoroutineHandler : public Component {
 public:
  // Made when first asked for, and again should it have been destroyed. Survives scene changes.
  static CoroutineHandler& instance();
  // The first step runs inside the call.
  static TaskHandle StartStaticCoroutine(Task task) { return instance().StartTask(std::move(task)); }
  static void StopStaticCoroutine(const TaskHandle& handle) { handle.Stop(); }

 private:
  inline static Ref<CoroutineHandler> Instance;

  ENGINE_DESCRIBE(CoroutineHandler, Component)
};

}  // namespace tovrik

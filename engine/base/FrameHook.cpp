/*
 * Keeps one list of calls with their frame steps, and runs those of a step in the order they were
 * added.
 */
#include "engine/base/FrameHook.h"

#include "engine/base/Log.h"

#include <utility>
#include <vector>

namespace engine {

namespace {

// Made at first use, since constants in other source files register before main, in no order to
// rely on.
std::vector<std::pair<FrameStep, void (*)()>>& Hooks() {
  static auto& hooks = *new std::vector<std::pair<FrameStep, void (*)()>>;
  return hooks;
}

}  // namespace

FrameHook::FrameHook(FrameStep step, void (*call)()) {
  Hooks().emplace_back(step, call);
}

void FrameHook::RunAll(FrameStep step) {
  for (const auto& [when, call] : Hooks())
    if (when == step) Guard("the engine", call);
}

}  // namespace engine

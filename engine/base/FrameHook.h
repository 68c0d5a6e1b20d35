// Calls by which the parts of the engine join the frame loop.
#pragma once

namespace engine {

// The steps of a frame that belong to other parts of the engine, in their order. Between them the loop runs
// the components' callbacks and the tasks.
enum class FrameStep {
  Input,          // reads devices
  PointerEvents,  // raises UI events
  // completions from other threads, first starts, fixed steps, frame callbacks, tasks, animators,
  // late callbacks, followers
  Layout,
  Draw,
  // end-of-frame waiters, deferred destruction
  FrameEnd,
  Shutdown,  // once, when the engine goes: everything held for the run is dropped
};

// A part of the engine joins the frame with a constant of this type at the top of its source file:
//   const FrameHook LAYOUT(FrameStep::Layout, &Layout::Flush);
class FrameHook {
 public:
  FrameHook(FrameStep step, void (*call)());
  // For the frame loop.
  static void RunAll(FrameStep step);
};

}  // namespace engine

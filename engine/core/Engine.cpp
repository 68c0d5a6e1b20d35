/*
 * Drives the frame loop and keeps the clock, the app's state and the queue of posted calls. Run
 * rests until the next frame is due, serving posted calls meanwhile, and then hands the measured
 * time to Step, which advances the clock before anything else reads it and runs the stages of the
 * frame in a fixed order. Only the queue has a lock; the clock and the flags have none and belong
 * to the main thread.
 */
#include "engine/core/Engine.h"

#include "engine/base/Log.h"
#include "engine/core/Callbacks.h"
#include "engine/core/Scene.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {

namespace {

constexpr float FIXED_DELTA = 0.02f;
// Only Run applies this limit. At scale 1 it allows about 15 fixed steps a frame (0.3 / 0.02); a
// direct call of Step may ask for more.
constexpr float LONGEST_FRAME = 0.3f;  // after a long stop the world goes on where it was
constexpr int USUAL_FRAME_RATE = 60;

struct Clock {
  float delta = 0;
  float unscaled_delta = 0;
  double now = 0;
  double unscaled_now = 0;
  double fixed_now = 0;
  float scale = 1;
  int target_frame_rate = -1;
};
Clock time_state;

bool exists = false;
bool quitting = false;
bool paused = false;
bool focused = true;

std::mutex posted_lock;
std::condition_variable has_posted;
std::vector<std::function<void()>> posted;

void RunPosted() {
  std::vector<std::function<void()>> calls;
  {
    const std::lock_guard lock(posted_lock);
    // Taken out under the lock but called without it, so that a call can itself post. What it
    // posts waits for the next round.
    calls.swap(posted);
  }
  for (const auto& call : calls) Guard("a posted call", call);
}

// Run()'s rest between frames. Answers that come meanwhile aren't kept waiting, so a chain of small requests
// advances faster than one a frame.
void RunPostedUntil(std::chrono::steady_clock::time_point end) {
  while (true) {
    {
      std::unique_lock lock(posted_lock);
      // The condition is tested before waiting, so calls posted earlier are seen at once, even
      // when the end has already passed.
      if (!has_posted.wait_until(lock, end, [] { return !posted.empty(); })) return;
    }
    RunPosted();
    // Without this, calls that keep posting others could hold back the frame for ever.
    if (std::chrono::steady_clock::now() >= end) return;
  }
}

template <class Call>
void TellAll(Call&& call) {
  for (Component* component : Scenes::GetAll<Component>())
    Guard(component->Type().name.c_str(), [&] { call(*component); });
}

}  // namespace

float Time::Delta() {
  return time_state.delta;
}
float Time::UnscaledDelta() {
  return time_state.unscaled_delta;
}
double Time::Now() {
  return time_state.now;
}
double Time::UnscaledNow() {
  return time_state.unscaled_now;
}
double Time::FixedNow() {
  return time_state.fixed_now;
}
float Time::Scale() {
  return time_state.scale;
}
void Time::SetScale(float scale) {
  // A negative scale becomes 0, so scaled time can stand still, which also stops the fixed steps,
  // but can't run backwards.
  time_state.scale = std::max(scale, 0.0f);
}
int Time::TargetFrameRate() {
  return time_state.target_frame_rate;
}
void Time::SetTargetFrameRate(int frames) {
  time_state.target_frame_rate = frames;
}

Engine::Engine() {
  // Thrown before anything is reset, so the engine that exists keeps its clock and flags.
  if (exists) throw std::logic_error("there is an engine already");
  exists = true;
  time_state = {};
  Time::_frame = 0;
  quitting = paused = false;
  focused = true;
}

// Components hear of the quit while they still exist; only then are the scenes removed and the
// shutdown hooks run. Calls still waiting in the queue run after that, so they can't count on any
// scene. exists is cleared last, which keeps a new engine from being made during all this.
Engine::~Engine() {
  TellAll([](Component& component) { component.OnAppQuit(); });
  Scenes::RemoveAll();
  FrameHook::RunAll(FrameStep::Shutdown);
  RunPosted();
  exists = false;
}

int Engine::FrameRate() {
  return time_state.target_frame_rate > 0 ? time_state.target_frame_rate : USUAL_FRAME_RATE;
}

void Engine::Run() {
  using Seconds = std::chrono::duration<float>;
  auto last = std::chrono::steady_clock::now();
  while (!quitting) {
    // At a rate of 50 the next frame is due 20 ms after the last one began. As last is set to the
    // actual time, a late frame shifts those that follow instead of making them hurry.
    const auto next = last + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                 Seconds(1.0f / static_cast<float>(FrameRate())));
    RunPostedUntil(next);
    const auto now = std::chrono::steady_clock::now();
    // Runs even if a posted call has just asked to quit: the loop looks at quitting only between
    // frames.
    Step(std::min(Seconds(now - last).count(), LONGEST_FRAME));
    last = now;
  }
}

void Engine::Step(float seconds) {
  Clock& clock = time_state;
  ++Time::_frame;
  clock.unscaled_delta = seconds;
  clock.unscaled_now += static_cast<double>(seconds);
  clock.delta = seconds * clock.scale;
  clock.now += static_cast<double>(clock.delta);

  FrameHook::RunAll(FrameStep::Input);
  FrameHook::RunAll(FrameStep::PointerEvents);
  RunPosted();
  Callbacks::RunStarts();
  // The rest is carried over: with both clocks at 0, a frame of 0.05 s takes steps at 0.02 and
  // 0.04 and leaves 0.01 for the next. Inside a step, Time::Delta() still gives the whole frame's
  // length.
  while (clock.fixed_now + static_cast<double>(FIXED_DELTA) <= clock.now) {
    clock.fixed_now += static_cast<double>(FIXED_DELTA);
    Callbacks::Run(Callback::FixedStep);
  }
  Callbacks::Run(Callback::Frame);
  TaskRun::StepAll();
  Callbacks::Run(Callback::Animate);
  Callbacks::Run(Callback::LateFrame);
  Callbacks::Run(Callback::Follow);
  FrameHook::RunAll(FrameStep::Layout);
  FrameHook::RunAll(FrameStep::Draw);
  TaskRun::StepEndOfFrame();
  Scenes::RemoveDestroyed();
  FrameHook::RunAll(FrameStep::FrameEnd);
}

void Engine::Quit() {
  quitting = true;
}
bool Engine::IsQuitting() {
  return quitting;
}

void Engine::SetPaused(bool now_paused) {
  // The flag changes before anyone is told, and repeating the current state tells nobody.
  if (std::exchange(paused, now_paused) == now_paused) return;
  TellAll([&](Component& component) { component.OnAppPause(now_paused); });
}

void Engine::SetFocused(bool now_focused) {
  if (std::exchange(focused, now_focused) == now_focused) return;
  TellAll([&](Component& component) { component.OnAppFocus(now_focused); });
}

void Engine::Post(std::function<void()> call) {
  {
    const std::lock_guard lock(posted_lock);
    posted.push_back(std::move(call));
  }
  // Wakes Run from its rest; the lock is already released, so the woken thread needn't wait for
  // it.
  has_posted.notify_one();
}

}  // namespace engine

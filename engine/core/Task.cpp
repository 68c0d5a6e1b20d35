/*
 * Steps coroutines frame by frame. StepAll walks the waiting runs: one that waits for the next
 * frame is resumed directly, the others are first asked whether they are due. While a coroutine
 * runs, its promise notes on the run what comes next and clears `is_plain` on the innermost
 * Stepping. GoOn then moves on to an inner or outer coroutine, ends the run or records its new
 * wait. Runs refer to their entry in the list by `_place`, so entries are removed only after the
 * walk.
 */
#include "engine/core/Task.h"

#include "engine/base/Log.h"
#include "engine/core/Answer.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"

namespace engine {

namespace {

// What a frame needs of a waiting task, side by side: most only wait for the next frame.
struct Waiting {
  std::coroutine_handle<> next;  // none when the run itself must be asked, or has ended
  int64_t since;                 // the frame in which it started
  std::shared_ptr<TaskRun> run;
};
std::vector<Waiting> waiting;
bool some_ended = false;
std::vector<std::shared_ptr<TaskRun>> end_of_frame_runs;

}  // namespace

namespace detail {

void PromiseBase::unhandled_exception() {
  run->_failure = std::current_exception();
}

void PromiseBase::Await(PromiseBase& inner) {
  inner.run = run;
  inner.outer = this;
  TaskRun::Stepping::innermost->is_plain = false;
  run->_next = inner.self;
  run->_goes_on = true;  // its first step runs at once
}

// A failure fails the whole run: the outer coroutines are not resumed, so they can't catch what an
// inner one threw.
void PromiseBase::Ended() noexcept {
  TaskRun::Stepping::innermost->is_plain = false;
  if (run->_failure || outer == nullptr) {
    run->_next = {};
    return;
  }
  run->_next = outer->self;
  // An inner coroutine that waited leaves the outer one to the next frame, because `_goes_on`
  // stays false.
  if (waited)
    outer->waited = true;
  else
    run->_goes_on = true;  // it had nothing to wait for, so this costs no frame
}

TaskRun& PromiseBase::WaitOtherwise() {
  waited = true;
  TaskRun::Stepping::innermost->is_plain = false;
  return *run;
}

FrameWait PromiseBase::await_transform(Seconds wait) {
  TaskRun& task = WaitOtherwise();
  task._wait = TaskRun::Wait::Time;
  task._wake_time = Time::Now() + static_cast<double>(wait.seconds);
  return {};
}

FrameWait PromiseBase::await_transform(EndOfFrame) {
  WaitOtherwise()._wait = TaskRun::Wait::EndOfFrame;
  return {};
}

ConditionWait PromiseBase::await_transform(Until wait) {
  if (wait.condition()) return {true};
  TaskRun& task = WaitOtherwise();
  task._wait = TaskRun::Wait::Condition;
  task._condition = std::move(wait.condition);
  return {false};
}

ConditionWait PromiseBase::await_transform(const TaskHandle& other) {
  if (!other || other.IsCompleted()) return {true};
  TaskRun& task = WaitOtherwise();
  task._wait = TaskRun::Wait::Handle;
  task._awaited = other._run;
  return {false};
}

}  // namespace detail

bool TaskHandle::IsRunning() const {
  return _run && _run->_state == TaskRun::State::Running;
}
bool TaskHandle::IsCompleted() const {
  return _run && _run->_state == TaskRun::State::Completed;
}
void TaskHandle::Stop() const {
  if (_run) _run->End(TaskRun::State::Stopped);
}
const void* TaskHandle::ResultPointer() const {
  return _run ? _run->_result.get() : nullptr;
}

void TaskRun::Add(const std::shared_ptr<TaskRun>& run) {
  if (run->_wait == Wait::EndOfFrame) end_of_frame_runs.push_back(run);
  // With the current frame as `since`, StepAll passes over the run until the next frame.
  waiting.push_back({run->_wait == Wait::Frame ? run->_next : nullptr, Time::Frame(), run});
  run->_place = waiting.size();
}

void TaskRun::StepAll() {
  const int64_t frame = Time::Frame();
  const size_t count = waiting.size();
  Stepping step(nullptr);  // one for all: making one each time would cost more than the steps
  for (size_t i = 0; i < count; ++i) {
    const Waiting& each = waiting[i];  // gone when a step starts another task
    if (each.since >= frame) continue;
    TaskRun& run = *each.run;
    if (each.next) {
      step.run = &run;
      step.is_plain = true;
      each.next.resume();
      // GoOn makes a Stepping of its own. If this one still named the run, End would take it for
      // running and put off its cleanup.
      step.run = nullptr;
      if (!step.is_plain) run.GoOn();
    } else if (run.IsDue()) {
      run.Step();
    }
  }
  if (!std::exchange(some_ended, false)) return;
  // Not earlier: during the loop GoOn and End reach entries through `_place`, also those of other
  // runs.
  std::erase_if(waiting, [](const Waiting& each) { return each.run->_state != State::Running; });
  for (size_t i = 0; i < waiting.size(); ++i) waiting[i].run->_place = i + 1;
}

void TaskRun::StepEndOfFrame() {
  // The list is swapped out first, so a run that waits for the end of a frame again is stepped in
  // the next one.
  for (const auto& run : std::exchange(end_of_frame_runs, {}))
    if (run->_state == State::Running) run->Step();
}

bool TaskRun::IsDue() {
  if (_state != State::Running) return false;
  switch (_wait) {
    case Wait::Frame:
      return true;
    case Wait::Time:
      return Time::Now() >= _wake_time;
    case Wait::Condition: {
      const auto* answer = _condition.target<detail::AnswerWait>();
      if (answer != nullptr && answer->IsLost()) {
        End(State::Stopped);
        return false;
      }
      bool holds = false;
      if (!Guard("the condition of a task", [&] { holds = _condition(); })) End(State::Failed);
      return holds;
    }
    case Wait::Handle:
      if (_awaited->_state == State::Running) return false;
      // What waits for a task that failed or was stopped never goes on.
      if (_awaited->_state != State::Completed) End(State::Stopped);
      // End clears `_awaited`, so the state is tested first. A task that ended in frame 5 lets
      // this one go on in frame 6, whichever of the two stands first in the list.
      return _state == State::Running && _awaited->_ended_in < Time::Frame();
    case Wait::EndOfFrame:
      return false;
  }
  return false;
}

void TaskRun::Step() {
  _condition = nullptr;
  _awaited = nullptr;
  // Waiting for the next frame sets nothing on the run, so this must be the value before the
  // coroutine goes on.
  _wait = Wait::Frame;
  _goes_on = true;
  GoOn();
}

// The rest of a step, and what follows from how it ended.
void TaskRun::GoOn() {
  {
    Stepping step(this);
    while (_goes_on && _state == State::Running) {
      _goes_on = false;
      _next.resume();
    }
  }
  if (_state != State::Running) {  // stopped from inside
    // End ignores a run that isn't Running, and its first call returned before freeing anything.
    _state = State::Running;
    End(State::Stopped);
  } else if (_failure) {
    Log::Exception(_failure,
                   "a task of " + (_host ? _host->Owner().Path() : std::string("a destroyed object")));
    End(State::Failed);
  } else if (_root.done()) {
    // The value lies in the coroutine, which End destroys.
    if (_take_result) _result = _take_result();
    End(State::Completed);
  } else if (_place != 0) {
    // Without a place the run isn't in the list yet, and Add makes both entries itself.
    Waiting& own = waiting[_place - 1];
    own.next = _wait == Wait::Frame ? _next : nullptr;
    if (_wait == Wait::EndOfFrame) end_of_frame_runs.push_back(own.run);
  }
}

void TaskRun::End(State state) {
  if (_state != State::Running) return;
  _state = state;
  _ended_in = Time::Frame();
  for (Stepping* step = Stepping::innermost; step != nullptr; step = step->outer)
    if (step->run == this) {  // the running step finishes first
      step->is_plain = false;
      return;
    }
  if (_place != 0) waiting[_place - 1].next = nullptr;
  some_ended = true;
  const std::coroutine_handle<> root = std::exchange(_root, {});
  _take_result = nullptr;
  _condition = nullptr;
  _awaited = nullptr;
  // This frame holds the awaited inner task, whose destructor destroys the next coroutine inward,
  // and so on.
  if (root) root.destroy();
}

}  // namespace engine

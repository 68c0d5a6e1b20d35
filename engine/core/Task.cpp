#include "engine/core/Task.h"

#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace engine {

namespace {

std::vector<std::shared_ptr<TaskRun>> runs;
std::vector<std::shared_ptr<TaskRun>> end_of_frame_runs;

}  // namespace

namespace detail {

void PromiseBase::unhandled_exception() {
  run->_failure = std::current_exception();
}

void PromiseBase::Await(PromiseBase& inner) {
  inner.run = run;
  inner.outer = this;
  run->_next = inner.self;
  run->_goes_on = true;  // its first step runs at once
}

void PromiseBase::Ended() noexcept {
  if (run->_failure || outer == nullptr) {
    run->_next = {};
    return;
  }
  run->_next = outer->self;
  if (waited) {
    outer->waited = true;
    run->_waits_since = Time::Frame();
  } else {
    run->_goes_on = true;  // it had nothing to wait for, so this costs no frame
  }
}

FrameWait PromiseBase::await_transform(Seconds wait) {
  await_transform(NextFrame{});
  run->_wait = TaskRun::Wait::Time;
  run->_wake_time = Time::Now() + static_cast<double>(wait.seconds);
  return {};
}

FrameWait PromiseBase::await_transform(EndOfFrame) {
  await_transform(NextFrame{});
  run->_wait = TaskRun::Wait::EndOfFrame;
  return {};
}

ConditionWait PromiseBase::await_transform(Until wait) {
  if (wait.condition()) return {true};
  await_transform(NextFrame{});
  run->_wait = TaskRun::Wait::Condition;
  run->_condition = std::move(wait.condition);
  return {false};
}

ConditionWait PromiseBase::await_transform(const TaskHandle& other) {
  if (!other || other.IsCompleted()) return {true};
  await_transform(NextFrame{});
  run->_wait = TaskRun::Wait::Handle;
  run->_awaited = other._run;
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

void TaskRun::Add(std::shared_ptr<TaskRun> run) {
  if (run->_wait == Wait::EndOfFrame) end_of_frame_runs.push_back(run);
  runs.push_back(std::move(run));
}

void TaskRun::StepAll() {
  const size_t count = runs.size();  // those that start now have had their step
  bool any_ended = false;
  for (size_t i = 0; i < count; ++i) {
    TaskRun& run = *runs[i];
    const bool is_due = run._wait == Wait::Frame ? run._waits_since < Time::Frame() : run.IsDue();
    if (is_due && run._state == State::Running) {
      run.Step();
      if (run._state == State::Running && run._wait == Wait::EndOfFrame) end_of_frame_runs.push_back(runs[i]);
    }
    any_ended |= run._state != State::Running;
  }
  if (any_ended) std::erase_if(runs, [](const auto& run) { return run->_state != State::Running; });
}

void TaskRun::StepEndOfFrame() {
  for (const auto& run : std::exchange(end_of_frame_runs, {}))
    if (run->_state == State::Running) {
      run->Step();
      if (run->_state == State::Running && run->_wait == Wait::EndOfFrame) end_of_frame_runs.push_back(run);
    }
}

bool TaskRun::IsDue() const {
  if (_state != State::Running) return false;
  if (_waits_since >= Time::Frame()) return false;
  switch (_wait) {
    case Wait::Frame:
      return true;
    case Wait::Time:
      return Time::Now() >= _wake_time;
    case Wait::Condition: {
      bool holds = false;
      if (!Guard("the condition of a task", [&] { holds = _condition(); }))
        const_cast<TaskRun*>(this)->End(State::Failed);
      return holds;
    }
    case Wait::Handle:
      if (_awaited->_state == State::Running) return false;
      // What waits for a task that failed or was stopped never goes on.
      if (_awaited->_state != State::Completed) const_cast<TaskRun*>(this)->End(State::Stopped);
      return _state == State::Running && _awaited->_waits_since < Time::Frame();
    case Wait::EndOfFrame:
      return false;
  }
  return false;
}

void TaskRun::Step() {
  _stepping = true;
  if (_wait != Wait::Frame) {
    _condition = nullptr;
    _awaited = nullptr;
    _wait = Wait::Frame;
  }
  do {
    _goes_on = false;
    _next.resume();
  } while (_goes_on && _state == State::Running);
  _stepping = false;
  if (_state != State::Running) {  // stopped from inside
    _state = State::Running;
    End(State::Stopped);
  } else if (_failure) {
    Log::Exception(_failure,
                   "a task of " + (_host ? _host->Owner().Path() : std::string("a destroyed object")));
    End(State::Failed);
  } else if (_root.done()) {
    if (_take_result) _result = _take_result();
    End(State::Completed);
  }
}

void TaskRun::End(State state) {
  if (_state != State::Running) return;
  _state = state;
  _waits_since = Time::Frame();
  if (_stepping) return;  // the running step finishes first
  const std::coroutine_handle<> root = std::exchange(_root, {});
  _take_result = nullptr;
  _condition = nullptr;
  _awaited = nullptr;
  if (root) root.destroy();
}

}  // namespace engine

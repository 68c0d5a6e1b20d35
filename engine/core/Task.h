// Frame-stepped tasks: coroutines that a component hosts.
//
//   Task Dialog::Open() {
//     co_await Seconds{0.3f};
//     co_await Until{[this] { return _answered; }};
//     co_await LoadIcon(_item);          // another task, to its end
//   }
//   StartTask(Open());                   // runs up to the first wait, inside the call
//
// A coroutine takes what it needs as parameters, by value. It is a member function or a free function, never
// a lambda with captures: the captures die before the coroutine does.
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Object.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

namespace engine {

class Component;
class TaskRun;
class TaskHandle;
template <class T>
class TaskOf;

// Waits for the task phase of the next frame.
struct NextFrame {};
// Waits for scaled time, and at least one frame.
struct Seconds {
  float seconds;
};
// Waits until the frame has been drawn, for reading the screen.
struct EndOfFrame {};
// Asks once a frame; a condition that already holds costs no frame.
struct Until {
  explicit Until(std::function<bool()> holds) : condition(std::move(holds)) {}
  std::function<bool()> condition;
};

namespace detail {

struct PromiseBase;

struct FrameWait {
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise>) {}
  void await_resume() {}
};
struct ConditionWait {
  bool ready;
  bool await_ready() { return ready; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise>) {}
  void await_resume() {}
};
struct FinalWait {
  bool await_ready() noexcept { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> ended) noexcept {
    ended.promise().Ended();
  }
  void await_resume() noexcept {}
};

struct PromiseBase {
  TaskRun* run = nullptr;
  PromiseBase* outer = nullptr;
  std::coroutine_handle<> self;
  bool waited = false;

  std::suspend_always initial_suspend() noexcept { return {}; }
  FinalWait final_suspend() noexcept { return {}; }
  void unhandled_exception();
  void Await(PromiseBase& inner);
  void Ended() noexcept;
  TaskRun& WaitOtherwise();  // than for the next frame

  FrameWait await_transform(NextFrame);
  FrameWait await_transform(Seconds wait);
  FrameWait await_transform(EndOfFrame);
  ConditionWait await_transform(Until wait);
  ConditionWait await_transform(const TaskHandle& other);
  template <class T>
  auto await_transform(TaskOf<T> inner);
};

template <class T>
struct Promise : PromiseBase {
  std::optional<T> value;
  TaskOf<T> get_return_object();
  void return_value(T result) { value = std::move(result); }
  T TakeValue() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
  TaskOf<void> get_return_object();
  void return_void() {}
  void TakeValue() {}
};

}  // namespace detail

// A task that has not been started yet. It runs when a component starts it or another task awaits it;
// `co_await` gives its result.
template <class T>
class TaskOf {
 public:
  using promise_type = detail::Promise<T>;

  explicit TaskOf(std::coroutine_handle<promise_type> coroutine) : _coroutine(coroutine) {}
  TaskOf(TaskOf&& other) noexcept : _coroutine(std::exchange(other._coroutine, {})) {}
  TaskOf& operator=(TaskOf&& other) noexcept {
    std::swap(_coroutine, other._coroutine);
    return *this;
  }
  ~TaskOf() {
    if (_coroutine) _coroutine.destroy();
  }

 private:
  friend class Component;
  friend struct detail::PromiseBase;
  std::coroutine_handle<promise_type> _coroutine;
};
using Task = TaskOf<void>;

// A started task. Copied freely; stays set after the task has ended, until the holder clears it.
class TaskHandle {
 public:
  TaskHandle() = default;
  explicit operator bool() const { return _run != nullptr; }
  bool IsRunning() const;
  // Ended by itself, not by a failure or a stop.
  bool IsCompleted() const;
  // The rest never runs, nor that of the tasks it awaits. Harmless when ended; legal from inside the task.
  void Stop() const;

 protected:
  friend class Component;
  friend struct detail::PromiseBase;
  explicit TaskHandle(std::shared_ptr<TaskRun> run) : _run(std::move(run)) {}
  const void* ResultPointer() const;
  std::shared_ptr<TaskRun> _run;
};

template <class T>
class TaskHandleOf : public TaskHandle {
 public:
  TaskHandleOf() = default;
  // None while the task runs, and for good when it failed or was stopped.
  const T* Result() const { return static_cast<const T*>(ResultPointer()); }

 private:
  friend class Component;
  explicit TaskHandleOf(const TaskHandle& handle) : TaskHandle(handle) {}
};

// One started task with all that it awaits.
class TaskRun {
 public:
  // Runs every task that is due. Called by the frame loop.
  static void StepAll();
  static void StepEndOfFrame();

 private:
  friend struct detail::PromiseBase;
  friend class TaskHandle;
  friend class Component;
  friend class SceneObject;

  enum class State : uint8_t { Running, Completed, Failed, Stopped };
  enum class Wait : uint8_t { Frame, Time, Condition, Handle, EndOfFrame };

  // A step that is running; they nest when a task starts another.
  struct Stepping {
    explicit Stepping(TaskRun* stepped) : run(stepped), outer(innermost) { innermost = this; }
    ~Stepping() { innermost = outer; }
    TaskRun* run;
    Stepping* outer;
    bool is_plain = true;  // it ends as most do, waiting for the next frame: the run needn't be looked at
    inline static Stepping* innermost = nullptr;
  };

  static void Add(const std::shared_ptr<TaskRun>& run);
  bool IsDue();
  void Step();
  void GoOn();
  void End(State state);

  State _state = State::Running;
  Wait _wait = Wait::Frame;
  bool _goes_on = true;           // `_next` is to run in the same step
  size_t _place = 0;              // one more than that among the waiting
  std::coroutine_handle<> _next;  // the innermost coroutine
  std::coroutine_handle<> _root;
  std::exception_ptr _failure;
  int64_t _ended_in = 0;  // the frame

  double _wake_time = 0;
  std::function<bool()> _condition;
  std::shared_ptr<TaskRun> _awaited;
  std::function<std::shared_ptr<const void>()> _take_result;
  std::shared_ptr<const void> _result;
  Ref<Component> _host;
};

// ---- Details --------------------------------------------------------------------------------

namespace detail {

inline FrameWait PromiseBase::await_transform(NextFrame) {
  waited = true;
  return {};
}

template <class T>
TaskOf<T> Promise<T>::get_return_object() {
  auto coroutine = std::coroutine_handle<Promise>::from_promise(*this);
  self = coroutine;
  return TaskOf<T>(coroutine);
}
inline TaskOf<void> Promise<void>::get_return_object() {
  auto coroutine = std::coroutine_handle<Promise>::from_promise(*this);
  self = coroutine;
  return TaskOf<void>(coroutine);
}

template <class T>
auto PromiseBase::await_transform(TaskOf<T> inner) {
  struct InnerWait {
    TaskOf<T> task;
    PromiseBase* outer;
    bool await_ready() { return false; }
    void await_suspend(std::coroutine_handle<>) { outer->Await(task._coroutine.promise()); }
    T await_resume() { return task._coroutine.promise().TakeValue(); }
  };
  return InnerWait{std::move(inner), this};
}

}  // namespace detail

}  // namespace engine

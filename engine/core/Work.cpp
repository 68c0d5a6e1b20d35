/*
 * Runs calls on a few background threads, started only when needed. Calls leave the queue in the
 * order they came but may overlap. One lock guards the queue and counters, and is released while a
 * call runs.
 */
#include "engine/core/Work.h"

#include "engine/core/Engine.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

class Workers {
 public:
  void Add(std::function<void()> call) {
    const std::lock_guard lock(_lock);
    // The main thread and the transfers have work of their own.
    static const size_t most = std::clamp<size_t>(std::thread::hardware_concurrency() / 2, 1, 4);
    _calls.push_back(std::move(call));
    ++_unfinished;
    // Idle threads count until they wake: with one idle and two calls queued, 2 > 1 starts
    // another.
    if (_calls.size() > _idle && _threads.size() < most) _threads.emplace_back([this] { Run(); });
    _changed.notify_one();
  }

  // Not for use inside a queued call, which counts as unfinished until it returns.
  void Wait() {
    std::unique_lock lock(_lock);
    _finished.wait(lock, [this] { return _unfinished == 0; });
  }

  void Finish() {
    std::vector<std::thread> threads;
    {
      const std::lock_guard lock(_lock);
      _is_ending = true;
      threads.swap(_threads);
      _changed.notify_all();
    }
    // Joined without the lock, which Run needs to empty the queue and leave. The flag falls only
    // after that, or a waiting thread could miss it.
    for (std::thread& thread : threads) thread.join();
    _is_ending = false;
  }

 private:
  void Run() {
    std::unique_lock lock(_lock);
    while (true) {
      ++_idle;
      _changed.wait(lock, [this] { return _is_ending || !_calls.empty(); });
      --_idle;
      if (_calls.empty()) return;
      {
        const std::function<void()> call = std::move(_calls.front());
        _calls.pop_front();
        lock.unlock();
        call();
      }
      lock.lock();
      if (--_unfinished == 0) _finished.notify_all();
    }
  }

  std::mutex _lock;
  std::condition_variable _changed;
  std::condition_variable _finished;
  std::deque<std::function<void()>> _calls;
  std::vector<std::thread> _threads;
  size_t _idle = 0;
  size_t _unfinished = 0;
  bool _is_ending = false;
};

Workers& The() {
  static auto& workers = *new Workers;
  return workers;
}

const FrameHook SHUTDOWN(FrameStep::Shutdown, [] { The().Finish(); });

}  // namespace

void RunElsewhere(std::function<void()> call) {
  The().Add(std::move(call));
}

void FinishWork() {
  The().Wait();
}

}  // namespace engine

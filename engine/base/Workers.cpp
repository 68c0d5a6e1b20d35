/*
 * Runs calls on a few threads that are started on demand and then kept. Calls pass through one
 * queue under one lock; a thread takes the oldest, runs it without the lock and then counts it
 * off, so that Wait covers queued and running calls alike. At shutdown the threads empty the queue
 * before they are joined.
 */
#include "engine/base/Workers.h"

#include "engine/base/FrameHook.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

class Workers {
 public:
  // The main thread and the transfers have work of their own.
  static size_t Most() {
    // Half the processor's threads, within 1..4: 6 give 3, 16 give 4, and an unknown number, told
    // as 0, gives 1.
    static const size_t most = std::clamp<size_t>(std::thread::hardware_concurrency() / 2, 1, 4);
    return most;
  }

  void Add(std::function<void()> call) {
    const std::lock_guard lock(_lock);
    _calls.push_back(std::move(call));
    ++_unfinished;
    // A woken thread counts as idle until it has the lock, but its call is still queued until then
    // too, so the comparison holds.
    if (_calls.size() > _idle && _threads.size() < Most()) _threads.emplace_back([this] { Run(); });
    _changed.notify_one();
  }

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
    // Joined without the lock, which the threads need in order to finish.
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
      // Asks for the queue and not for _is_ending, so that calls still queued at the end are run.
      if (_calls.empty()) return;
      {
        // The inner block destroys the call, and what it holds, before it is counted as finished,
        // and without the lock. An exception from it would end the program.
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

void ShareWork(size_t count, const std::function<void(size_t)>& call) {
  struct Share {
    const std::function<void(size_t)>& call;
    const size_t count;
    std::atomic<size_t> next = 0;
    std::atomic<size_t> done = 0;
    // One that comes when nothing is left touches nothing but this record.
    void Take() {
      for (size_t i = next++; i < count; i = next++) {
        call(i);
        if (++done == count) done.notify_all();
      }
    }
  };
  const auto share = std::make_shared<Share>(call, count);
  // Counts from 1 because this thread takes a share too: 3 numbers ask for at most 2 helpers.
  for (size_t i = 1; i < std::min(count, Workers::Most()); ++i) The().Add([share] { share->Take(); });
  share->Take();
  // Counts finished numbers, not helpers, so a helper still stuck in the queue holds nothing up.
  // `call` is only referred to, and must live until the last number is done.
  for (size_t done = share->done; done < count; done = share->done) share->done.wait(done);
}

void FinishWork() {
  The().Wait();
}

}  // namespace engine

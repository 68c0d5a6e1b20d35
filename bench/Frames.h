// Frames as users see them: drawn without a GPU, thirty a second. What passes on the clock says something
// only while the machine has nothing else to do; beside it stands what the main thread works, and all
// together.
#pragma once

#include "bench/Measure.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/testing/TestDriver.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace engine {

struct FrameTime {
  double clock = 0;
  double work = 0;  // of the main thread
  double all = 0;   // of all, among them those that draw
};

inline FrameTime TakeFrame(TestDriver& app, std::chrono::milliseconds pace = std::chrono::milliseconds(33)) {
  const int usual = SetFramesADrawing(1);
  SetDynamicResolution(true);  // as in a window
  const auto start = std::chrono::steady_clock::now();
  const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID), all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
  app.Step();
  ::glFinish();  // waits until everything is drawn
  const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
  const FrameTime frame{passed.count(), Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work,
                        Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all};
  SetFramesADrawing(usual);
  std::this_thread::sleep_until(start + pace);
  return frame;
}

class FrameTimes {
 public:
  template <class... Pace>
  void Take(TestDriver& app, Pace... pace) {
    _frames.push_back(TakeFrame(app, pace...));
  }
  const std::vector<FrameTime>& All() const { return _frames; }

  // On the clock, with what a frame waits for the next one.
  double Length(double pace = 33) const {
    double length = 0;
    for (const FrameTime& frame : _frames) length += std::max(frame.clock, pace);
    return length;
  }

  void Report(benchmark::State& state, double limit) const {
    std::vector<double> clocks;
    for (const FrameTime& frame : _frames) clocks.push_back(frame.clock);
    std::ranges::sort(clocks);
    state.counters["frames"] = static_cast<double>(clocks.size());
    state.counters["usual_ms"] = clocks[clocks.size() / 2];
    state.counters["longest_ms"] = clocks.back();
    state.counters["longest_work_ms"] = std::ranges::max(_frames, {}, &FrameTime::work).work;
    state.counters["most_of_all_ms"] = std::ranges::max(_frames, {}, &FrameTime::all).all;
    state.counters["limit_ms"] = limit;
  }

 private:
  std::vector<FrameTime> _frames;
};

}  // namespace engine

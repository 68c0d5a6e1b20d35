// The frame loop, time, and calls from other threads.
#pragma once

#include "engine/base/FrameHook.h"

#include <cstdint>
#include <functional>

namespace engine {

class Time {
 public:
  static float Delta();  // seconds of this frame, scaled
  static float UnscaledDelta();
  static double Now();  // scaled seconds since the start
  static double UnscaledNow();
  static double FixedNow();  // advances in fixed steps
  static int64_t Frame() { return _frame; }
  static float Scale();
  static void SetScale(float scale);
  // Frames a second that the loop aims at; 0 or less while nobody has set one (then it runs at 60).
  static int TargetFrameRate();
  static void SetTargetFrameRate(int frames);

 private:
  friend class Engine;
  inline static int64_t _frame = 0;
};

// One at a time. Scenes, tasks and all that the parts of the engine hold live as long as it.
class Engine {
 public:
  Engine();
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;

  // Frames in real time until somebody asks to quit.
  void Run();
  // One frame of the given length, at once and without sleeping.
  void Step(float seconds);
  void Step() { Step(1.0f / static_cast<float>(FrameRate())); }

  static void Quit();
  static bool IsQuitting();
  static void SetPaused(bool paused);  // the app went to the background or came back
  static void SetFocused(bool focused);

  // Runs the call on the main thread, between frames or early in the next one. From any thread.
  static void Post(std::function<void()> call);

 private:
  static int FrameRate();
};

}  // namespace engine

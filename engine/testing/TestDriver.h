// Uses the app as a person would, for tests.
//
//   TEST(Shop, SellsWhatThePlayerCanPay) {
//     TestDriver app;
//     app.LoadScene("Shop");
//     app.Tap("Offers/Hat/Buy");
//     app.WaitFor("the receipt", [&] { return app.IsShown("Receipt"); });
//     EXPECT_EQ(app.TextOf("Receipt/Price"), "300");
//     app.Tap("Receipt/OK");
//   }
//
// Whatever a person couldn't do ends the test with a message that says why: a button that is hidden, or
// behind something else. So does an error in the log, unless the test expects it.
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TestScreen {
  int width = 1080;
  int height = 1920;
  bool draws = false;  // without a window; needed only for pictures
};

// Where to put a finger: on an object, or at a point from the screen's lower left.
class Spot {
 public:
  // An object's path starts at any object: "Window/OK". "(Clone)" may be left out, and "Row[2]" is the third
  // child of that name.
  Spot(const char* path) : _path(path) {}
  Spot(std::string path) : _path(std::move(path)) {}
  Spot(SceneObject& object) : _object(object) {}
  Spot(Component& component) : _object(component.Owner()) {}
  static Spot Units(float x, float y) { return {Vec2(x, y), true}; }  // of the layout: 720 across the screen
  static Spot Pixels(float x, float y) { return {Vec2(x, y), false}; }

 private:
  friend class TestDriver;
  Spot(Vec2 point, bool in_units) : _point(point), _in_units(in_units) {}

  std::string _path;
  Ref<SceneObject> _object;
  Vec2 _point{0};
  bool _in_units = false;
};

class TestDriver {
 public:
  explicit TestDriver(TestScreen screen = {});
  ~TestDriver();

  // ---- what is on the screen ----
  // Each shows its objects after one frame. A UI template that has no layer of its own gets one.
  Scene& LoadScene(const std::string& name);
  SceneObject& LoadTemplate(const std::string& path);
  SceneObject& LoadDocument(std::string_view json);

  // ---- time ----
  // A frame begins when all Work is done.
  void Step(int frames = 1);
  void Wait(float seconds);
  // Steps until it holds; fails when that takes more frames. `what` completes "waited in vain for ...".
  void WaitFor(const std::string& what, const std::function<bool()>& holds, int frames = 300);

  // ---- fingers ----
  void Tap(const Spot& spot);
  // An impatient finger: it waits for nothing, and meets whatever lies there by then.
  void TapAtOnce(const Spot& spot, int times);
  void Press(const Spot& spot, int finger = 0);            // and hold
  void Move(Vec2 units, int frames = 10, int finger = 0);  // of a finger that is down
  void Release(int finger = 0);
  // Rests before it lets go, so that nothing goes on moving.
  void Drag(const Spot& spot, Vec2 units);
  // Lets go in full motion.
  void Flick(const Spot& spot, Vec2 units);
  // Two fingers, side by side around the spot, from one distance to another.
  void Pinch(const Spot& spot, float from_units, float to_units);
  void Wheel(const Spot& spot, float amount);

  // ---- keys ----
  void Type(const std::string& text);
  void Compose(const std::string& text);  // shown by an input method, not typed yet
  void PressKey(Key key, std::initializer_list<Key> held = {});
  void Back() { PressKey(Key::Back); }

  // ---- eyes ----
  // Fails when there is none. Inactive objects are found where no active one has the path.
  SceneObject& Object(std::string_view path) const;
  template <class T>
  T& Get(std::string_view path) const;
  bool IsShown(std::string_view path) const;  // there, and active with all above it
  // What the object and everything active below it says, line by line.
  std::string TextOf(std::string_view path) const;
  Vec2 PixelsAt(const Spot& spot) const;
  float PixelsPerUnit() const;
  // Writes build/pictures/<name>.png. What looks wrong there fails the test: LooksFaults.h.
  void TakePicture(const std::string& name);

  // ---- the log ----
  // An error or exception with these words must appear before the test ends, and is no fault.
  void ExpectError(std::string words) { _expected.push_back(std::move(words)); }

  // Servers take real time, frames don't. While this says that an answer is to come, frames leave time for
  // it, as they'd do on a device.
  static void SetAwaitsAnswer(bool (*awaits_answer)());
  // Tells the test program of a fault that doesn't end the test, or is found too late for that.
  static void SetReporter(void (*report)(const std::string& fault));

 private:
  [[noreturn]] static void Fail(const std::string& reason);
  [[noreturn]] void FailToSee(const std::string& what);
  static Ref<SceneObject> Find(std::string_view path);
  // Where a finger would go, made sure that it reaches the object there.
  Vec2 Reach(const Spot& spot) const;
  SceneObject& Show(const Template& shown);
  void CheckLog();

  struct Finger {
    int number;
    Vec2 position;
  };
  Finger& Held(int number);

  std::vector<std::string> _expected;
  std::mutex _errors_lock;
  std::vector<std::string> _errors;
  std::vector<Finger> _fingers;
  std::unique_ptr<Engine> _engine;
};

template <class T>
T& TestDriver::Get(std::string_view path) const {
  if (const Ref<T> found = Object(path).Get<T>()) return *found;
  Fail("\"" + std::string(path) + "\" has no component of the class asked for");
}

}  // namespace engine

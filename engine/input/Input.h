// What fingers, mouse and keys do. The mouse is touch 0 as well, and a touch drives the primary pointer.
#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };
BOOST_DESCRIBE_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Cancelled)

struct Touch {
  int id = 0;        // the lowest free number from 0
  Vec2 position{0};  // pixels from the lower left
  Vec2 delta{0};     // since the last frame
  TouchPhase phase = TouchPhase::Began;
  int finger = 0;  // the device's own number for it
};

enum class Key {
  Back,
  Enter,
  Backspace,
  Delete,
  Tab,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Space,
  Control,
  Shift,
  A,
  B,
  C,
  D,
  E,
  F,
  G,
  H,
  I,
  J,
  K,
  L,
  M,
  N,
  O,
  P,
  Q,
  R,
  S,
  T,
  U,
  V,
  W,
  X,
  Y,
  Z,
  Digit0,
  Digit1,
  Digit2,
  Digit3,
  Digit4,
  Digit5,
  Digit6,
  Digit7,
  Digit8,
  Digit9,
  COUNT
};

class Input {
 public:
  // A lifted finger stays in the list during the frame of its release.
  static const std::vector<Touch>& Touches();
  static bool PointerWentDown(int button = 0);  // in this frame
  static bool PointerIsDown(int button = 0);
  static bool PointerWentUp(int button = 0);
  static Vec2 PointerPosition();
  static Vec2 Wheel();  // of this frame, y positive away from the user, x to the right

  static bool KeyWentDown(Key key);  // Escape is the back key
  static bool KeyIsDown(Key key);
  static bool KeyWentUp(Key key);
  // Nobody after the caller sees in this frame that it went down.
  static void TakeKey(Key key);
  // Went down, or repeats itself while it is held: for editing texts.
  static bool KeyWasTyped(Key key);

  // The text typed in this frame, and the part that an input method is still composing.
  static const std::string& TypedText();
  static const std::string& ComposedText();
  static void StartTextInput(const Box2& pixels);
  static void StopTextInput();
  // For the window, which shows the keyboard while there is one: where the text is being written.
  static const std::optional<Box2>& TextInputArea();

  static void EnableGyroscope(bool on);
  static bool HasGyroscope();  // whether one has ever told anything
  static Vec3 RotationRate();  // radians a second

  // ---- what devices and tests feed in; it counts from the next frame on ----
  // Nothing is lost between two frames: what would undo a change of the same frame, such as a finger that is
  // lifted at once, waits for the one after, and so does all that was fed later.
  static void TouchDown(int finger, Vec2 position);
  static void TouchMove(int finger, Vec2 position);
  static void TouchUp(int finger, Vec2 position, bool cancelled = false);
  static void MouseButton(int button, bool down);
  static void MouseMove(Vec2 position);
  static void MouseWheel(Vec2 amount);
  static void PressKey(Key key, bool down);  // pressed again while held: it repeats itself
  static void TypeText(const std::string& text);
  static void ComposeText(const std::string& text);
  static void SetRotationRate(Vec3 rate);
};

}  // namespace engine

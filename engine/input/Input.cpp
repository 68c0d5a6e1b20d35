/*
 * Turns events of fingers, mouse, keys and text into a state that is read for a whole frame. What
 * is fed becomes a function in one queue, which ReadFedInput runs at the input step after clearing
 * what counted for the last frame only. A function that returns false stays at the front and holds
 * up all behind it until the next frame, so the order of events survives. The getters read that
 * shared state, in which touch 0 also works button 0.
 */
#include "engine/input/Input.h"

#include "engine/core/Engine.h"

#include <algorithm>
#include <array>
#include <deque>
#include <functional>

namespace engine {

namespace {

constexpr int MOUSE = -1;  // its number among the fingers
constexpr int MOUSE_BUTTONS = 3;

struct Switch {
  bool is_down = false;
  bool went_down = false;
  bool went_up = false;
  bool was_typed = false;

  // Press sets was_typed even for a repeat, so this covers presses of both kinds.
  bool HasChanged() const { return went_up || was_typed; }
  void Press(bool down) {
    // A press while it is down already sets was_typed but not went_down: that is how a held key
    // repeats.
    was_typed = down;
    went_down = down && !is_down;
    went_up = !down && is_down;
    is_down = down;
  }
  void BeginFrame() { went_down = went_up = was_typed = false; }
};

struct State {
  std::vector<Touch> touches;  // by id
  std::array<Switch, MOUSE_BUTTONS> buttons;
  std::array<Switch, static_cast<size_t>(Key::COUNT)> keys;
  Vec2 pointer{0};
  Vec2 mouse{0};
  Vec2 wheel{0};
  std::string typed;
  std::string composed;
  std::optional<Box2> text_area;
  bool has_gyroscope = false;
  bool is_gyroscope_on = false;
  Vec3 rotation_rate{0};
  // What was fed and hasn't counted yet. Each answers whether this frame can take it.
  std::deque<std::function<bool()>> fed;
};
State state;

bool HasEnded(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

Touch* FindTouch(int finger) {
  const auto found = std::ranges::find(state.touches, finger, &Touch::finger);
  return found == state.touches.end() ? nullptr : &*found;
}

void MoveTo(Touch& touch, Vec2 position) {
  touch.delta += position - touch.position;
  touch.position = position;
  if (touch.id == 0) state.pointer = position;
}

// The number of a lifted finger gets free with the next frame only.
bool Lower(int finger, Vec2 position) {
  // A lifted finger is still in the list. If it came down again now, the search below would find
  // its old touch and drop the new one.
  if (std::ranges::any_of(state.touches, HasEnded)) return false;
  if (FindTouch(finger) != nullptr) return true;
  // The list is sorted by id, so the first mismatch is the gap: with 0 and 2 taken, the loop stops
  // at 2 and the new touch gets 1, in front of it.
  int id = 0;
  auto place = state.touches.begin();
  for (; place != state.touches.end() && place->id == id; ++place) ++id;
  state.touches.insert(place, Touch{.id = id, .position = position, .finger = finger});
  if (id == 0) {
    state.pointer = position;
    state.buttons[0].Press(true);
  }
  return true;
}

bool Move(int finger, Vec2 position) {
  Touch* touch = FindTouch(finger);
  if (touch == nullptr || touch->position == position) return true;
  // Began has to last a whole frame, so the move waits. Later moves may share a frame and add up:
  // from 10 to 14 and on to 20 gives a delta of 10.
  if (touch->phase != TouchPhase::Moved && touch->phase != TouchPhase::Stationary) return false;
  MoveTo(*touch, position);
  touch->phase = TouchPhase::Moved;
  return true;
}

bool Lift(int finger, Vec2 position, bool cancelled) {
  Touch* touch = FindTouch(finger);
  if (touch == nullptr || HasEnded(*touch)) return true;
  // Lifting it now would hide that it ever began.
  if (touch->phase == TouchPhase::Began) return false;
  MoveTo(*touch, position);
  touch->phase = cancelled ? TouchPhase::Cancelled : TouchPhase::Ended;
  if (touch->id == 0) state.buttons[0].Press(false);
  return true;
}

bool MoveMouse(Vec2 position) {
  // When the move must wait, the mouse stays unchanged too, as all of this runs again in the next
  // frame.
  if (FindTouch(MOUSE) != nullptr && !Move(MOUSE, position)) return false;
  state.mouse = position;
  // While there are touches the pointer belongs to touch 0, and MoveTo sets it.
  if (state.touches.empty()) state.pointer = position;
  return true;
}

// Text and the keys that change it count in the order in which they were pressed.
bool EditsText(size_t key) {
  // Rests on the order of Key: what stands before Space, from Back to End, edits text.
  return key < static_cast<size_t>(Key::Space);
}

// They wait while a tap decides which field they go to.
bool IsTapping() {
  return std::ranges::any_of(
      state.touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began || HasEnded(touch); });
}

// An entry that returns false is run again, so it must not have changed anything by then. The
// composed text, the pointer and what is held down last beyond the frame.
void ReadFedInput() {
  std::erase_if(state.touches, HasEnded);
  for (Touch& touch : state.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = Vec2(0);
  }
  for (Switch& button : state.buttons) button.BeginFrame();
  for (Switch& key : state.keys) key.BeginFrame();
  state.wheel = Vec2(0);
  state.typed.clear();
  while (!state.fed.empty() && state.fed.front()()) state.fed.pop_front();
}

const FrameHook READ(FrameStep::Input, &ReadFedInput);
const FrameHook FORGET(FrameStep::Shutdown, [] { state = {}; });

const Switch& Button(int button) {
  static const Switch none;
  return button >= 0 && button < MOUSE_BUTTONS ? state.buttons[static_cast<size_t>(button)] : none;
}

const Switch& KeyState(Key key) {
  // This throws for Key::COUNT, which PressKey ignores.
  return state.keys.at(static_cast<size_t>(key));
}

}  // namespace

const std::vector<Touch>& Input::Touches() {
  return state.touches;
}
bool Input::PointerWentDown(int button) {
  return Button(button).went_down;
}
bool Input::PointerIsDown(int button) {
  return Button(button).is_down;
}
bool Input::PointerWentUp(int button) {
  return Button(button).went_up;
}
Vec2 Input::PointerPosition() {
  return state.pointer;
}
Vec2 Input::Wheel() {
  return state.wheel;
}

bool Input::KeyWentDown(Key key) {
  return KeyState(key).went_down;
}
bool Input::KeyIsDown(Key key) {
  return KeyState(key).is_down;
}
bool Input::KeyWentUp(Key key) {
  return KeyState(key).went_up;
}
void Input::TakeKey(Key key) {
  Switch& taken = state.keys.at(static_cast<size_t>(key));
  // The key still counts as held, since is_down stays.
  taken.went_down = taken.was_typed = false;
}
bool Input::KeyWasTyped(Key key) {
  return KeyState(key).was_typed;
}

const std::string& Input::TypedText() {
  return state.typed;
}
const std::string& Input::ComposedText() {
  return state.composed;
}
void Input::StartTextInput(const Box2& pixels) {
  state.text_area = pixels;
}
void Input::StopTextInput() {
  state.text_area.reset();
  state.composed.clear();
}
const std::optional<Box2>& Input::TextInputArea() {
  return state.text_area;
}

void Input::EnableGyroscope(bool on) {
  state.is_gyroscope_on = on;
}
bool Input::HasGyroscope() {
  return state.has_gyroscope;
}
Vec3 Input::RotationRate() {
  return state.is_gyroscope_on ? state.rotation_rate : Vec3(0);
}

void Input::TouchDown(int finger, Vec2 position) {
  state.fed.push_back([=] { return Lower(finger, position); });
}

void Input::TouchMove(int finger, Vec2 position) {
  state.fed.push_back([=] { return Move(finger, position); });
}

void Input::TouchUp(int finger, Vec2 position, bool cancelled) {
  state.fed.push_back([=] { return Lift(finger, position, cancelled); });
}

void Input::MouseButton(int button, bool down) {
  if (button < 0 || button >= MOUSE_BUTTONS) return;
  state.fed.push_back([=] {
    // The mouse's place is read when the queue gets here, so moves fed before the click count
    // first.
    if (button == 0) return down ? Lower(MOUSE, state.mouse) : Lift(MOUSE, state.mouse, false);
    Switch& held = state.buttons[static_cast<size_t>(button)];
    if (held.HasChanged()) return false;
    held.Press(down);
    return true;
  });
}

void Input::MouseMove(Vec2 position) {
  state.fed.push_back([=] { return MoveMouse(position); });
}

void Input::MouseWheel(Vec2 amount) {
  state.fed.push_back([=] {
    state.wheel += amount;
    return true;
  });
}

void Input::PressKey(Key key, bool down) {
  const auto index = static_cast<size_t>(key);
  if (index >= state.keys.size()) return;
  state.fed.push_back([=] {
    Switch& pressed = state.keys[index];
    if (pressed.HasChanged()) return false;
    // A frame holds either typed text or newly pressed editing keys, so its reader needn't know
    // their order. An "a", Backspace and a "b" take three frames: the key waits for the "a" to be
    // read, and the "b" for the key.
    if (down && EditsText(index) && (!state.typed.empty() || IsTapping())) return false;
    pressed.Press(down);
    return true;
  });
}

void Input::TypeText(const std::string& text) {
  state.fed.push_back([=] {
    if (IsTapping()) return false;
    for (size_t key = 0; EditsText(key); ++key)
      if (state.keys[key].was_typed) return false;
    // Texts that follow each other directly may share a frame, so they are joined.
    state.typed += text;
    state.composed.clear();
    return true;
  });
}

void Input::ComposeText(const std::string& text) {
  state.fed.push_back([=] {
    state.composed = text;
    return true;
  });
}

void Input::SetRotationRate(Vec3 rate) {
  state.fed.push_back([=] {
    state.has_gyroscope = true;
    state.rotation_rate = rate;
    return true;
  });
}

}  // namespace engine

/*
 * Feeds touches, mouse, keys and text into Input and checks what the engine's steps make of them,
 * first in Input's own state, then as pointer events on scene objects. Recorder components append
 * words such as "button:Down" to the global events list. The PointerTest fixture lays out a list,
 * a button, a canvas and a label. Its helpers feed one finger, step the engine once and return the
 * words of that frame. Touches fed show up at the next Step or later, so the order of feeds and
 * steps decides what a test sees.
 */
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/PhysicsPointer.h"
#include "engine/ui/UiLayer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Tells "name:kind" of all that it gets.
std::vector<std::string> events;

class Recorder : public Component, public PointerHandler {
 public:
  // An empty list handles nothing, which is how touches on the label go on to the canvas, its
  // parent.
  bool Handles(PointerEventKind kind) const override { return std::ranges::count(_kinds, kind) != 0; }
  void OnPointer(PointerEventKind kind, PointerEvent& event) override {
    events.push_back(Owner().Name() + ":" + boost::describe::enum_to_string(kind, "?"));
    // Pointer 0 stays without a number, so "canvas:Down" comes from the first finger and
    // "canvas:Down1" from the second.
    if (event.pointer != 0) events.back() += std::to_string(event.pointer);
    // The word is stored before the reaction runs, so the event shows even if the reaction
    // destroys or hides this object.
    if (kind == _reacts_to) _reaction();
  }

  bool IsHit(Vec2 pixels, Ref<Camera>) const override { return pixels.y < _height; }

  std::vector<PointerEventKind> _kinds;
  float _height = 1e9f;  // touches above it pass
  // No list of kinds in these tests holds Cancel, and the default reaction does nothing, so a
  // Recorder just records until a test sets both fields.
  PointerEventKind _reacts_to = PointerEventKind::Cancel;
  std::function<void()> _reaction = [] {};

  ENGINE_DESCRIBE(Recorder, Component, _kinds)
};
ENGINE_COMPONENT(Recorder)

std::string Join(const std::vector<std::string>& words) {
  std::string all;
  for (const std::string& word : words) all += (all.empty() ? "" : " ") + word;
  return all;
}

// Gives id and phase of each touch in the current frame, such as "0Began 1Moved". The ids are
// Input's own small numbers, not those that were fed.
std::string TouchList() {
  std::vector<std::string> all;
  for (const Touch& touch : Input::Touches())
    all.push_back(std::to_string(touch.id) + boost::describe::enum_to_string(touch.phase, "?"));
  return Join(all);
}

}  // namespace

TEST(Input, FastFeedsAreSpreadOverFramesAndLoseNothing) {
  Engine engine;
  const auto frame = [&] {
    engine.Step();
    return TouchList();
  };
  // A finger can't begin and end in one frame, so its end waits for the second, and fingers 71 and
  // 72 wait behind it for the third. The move to x = 5 and the end at x = 6 melt into one delta of
  // 6 - 1 = 5.
  Input::TouchDown(70, {1, 1});
  Input::TouchMove(70, {5, 1});
  Input::TouchUp(70, {6, 1});
  Input::TouchDown(71, {9, 9});
  Input::TouchDown(72, {8, 8});
  EXPECT_EQ(TouchList(), "");
  EXPECT_EQ(frame(), "0Began");
  EXPECT_TRUE(Input::PointerWentDown());
  EXPECT_EQ(Input::PointerPosition(), Vec2(1, 1));
  EXPECT_EQ(frame(), "0Ended");
  EXPECT_FALSE(Input::PointerWentDown());
  EXPECT_TRUE(Input::PointerWentUp());
  EXPECT_EQ(Input::Touches()[0].delta, Vec2(5, 0));
  EXPECT_EQ(frame(), "0Began 1Began");
  EXPECT_FALSE(Input::PointerWentUp());
  Input::TouchUp(71, {9, 9}, true);
  EXPECT_EQ(frame(), "0Cancelled 1Stationary");
  // Id 0 is free again after the cancelled touch, so finger 73 gets it while finger 72 keeps id 1.
  Input::TouchDown(73, {7, 7});
  Input::TouchMove(72, {1, 8});
  EXPECT_EQ(frame(), "0Began 1Moved");
}

TEST(Input, TextAndTheKeysThatEditItKeepTheirOrder) {
  Engine engine;
  // Frame by frame: "ab" joins two texts, "<!" is Backspace going down, "!" is the second press of
  // the held key, which counts as typed but not as going down, then "c", then nothing. Control is
  // not released, so it is still down at the end.
  Input::PressKey(Key::Control, true);
  Input::TypeText("a");
  Input::TypeText("b");
  Input::PressKey(Key::Backspace, true);
  Input::PressKey(Key::Backspace, true);
  Input::TypeText("c");
  std::string seen;
  for (int i = 0; i < 5; ++i) {
    engine.Step();
    seen += Input::TypedText() + (Input::KeyWentDown(Key::Backspace) ? "<" : "") +
            (Input::KeyWasTyped(Key::Backspace) ? "!" : "") + "|";
  }
  EXPECT_EQ(seen, "ab|<!|!|c||");
  EXPECT_TRUE(Input::KeyIsDown(Key::Control));
}

TEST(Input, MouseIsATouchAndATouchIsThePointer) {
  Engine engine;
  Input::MouseMove({3, 4});
  engine.Step();
  EXPECT_EQ(Input::PointerPosition(), Vec2(3, 4));
  EXPECT_EQ(TouchList(), "");
  Input::MouseButton(0, true);
  // Button 1 goes down as a pointer button but makes no second touch.
  Input::MouseButton(1, true);
  engine.Step();
  EXPECT_EQ(TouchList(), "0Began");
  EXPECT_EQ(Input::Touches()[0].position, Vec2(3, 4));
  EXPECT_TRUE(Input::PointerWentDown(1));
  // The release comes before the move in the same frame, so the pointer has to stay at (3, 4) for
  // that frame and not jump to (8, 8).
  Input::MouseButton(0, false);
  Input::MouseMove({8, 8});
  engine.Step();
  EXPECT_EQ(Input::PointerPosition(), Vec2(3, 4)) << "where the button was released";
  EXPECT_TRUE(Input::PointerWentUp());
  EXPECT_FALSE(Input::PointerWentUp(1));
  Input::TouchDown(5, {1, 2});
  engine.Step();
  EXPECT_TRUE(Input::PointerWentDown());
  EXPECT_EQ(Input::PointerPosition(), Vec2(1, 2));
}

namespace {

// A list of 100 x 100 pixels that can be dragged, with a button in its left half; at its right a canvas that
// takes taps and drags, half of it below a label that takes nothing.
class PointerTest : public testing::Test {
 protected:
  using enum PointerEventKind;

  PointerTest() {
    // The list is global and outlives the fixture, so words of an earlier test would otherwise
    // count in this one.
    events.clear();
    Renderer::SetScreenSize(720, 1280);  // a pixel is a layout unit
    layer = &SceneObject::Create("layer").Add<UiLayer>();
    list = &AddArea("list", {0, 0, 100, 100},
                    {PotentialDrag, BeginDrag, Drag, EndDrag, PointerEventKind::Scroll});
    button = &AddArea("button", {0, 0, 50, 100}, {Down, Up, Click, PointerEventKind::Select, Deselect}, list);
    canvas = &AddArea("canvas", {100, 0, 100, 100}, {Down, Up, Click, BeginDrag, Drag, EndDrag, Drop});
    AddArea("label", {50, 0, 50, 100}, {}, canvas);
  }

  // Its place is seen from its parent's lower left corner.
  Recorder& AddArea(const std::string& name, Box2 box, std::vector<PointerEventKind> kinds,
                    Component* parent = nullptr) {
    SceneObject& object = (parent ? parent : layer)->Owner().AddChild(name);
    object.Add<Image>();
    UiRect& rect = object.Rect();
    // With anchors and pivot in the lower left corner, the anchored position is the distance
    // between the two lower left corners. The label at x = 50 in the canvas at x = 100 thus covers
    // 150 to 200 on the screen.
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetPivot({0, 0});
    rect.SetAnchoredPosition({box.x, box.y});
    rect.SetSize({box.width, box.height});
    auto& recorder = object.Add<Recorder>();
    recorder._kinds = std::move(kinds);
    return recorder;
  }

  std::string TakeEvents() { return Join(std::exchange(events, {})); }
  // One frame after each.
  std::string Press(Vec2 at, int finger = 0) {
    // The commas run from left to right: feed, step, then take the words. Taking them also empties
    // the list for the next call.
    return Input::TouchDown(finger, at), engine.Step(), TakeEvents();
  }
  std::string MoveTo(Vec2 at, int finger = 0) {
    return Input::TouchMove(finger, at), engine.Step(), TakeEvents();
  }
  std::string Release(Vec2 at, int finger = 0) {
    return Input::TouchUp(finger, at), engine.Step(), TakeEvents();
  }

  // Members are built before the constructor's body, so the engine is there when the body creates
  // objects.
  Engine engine;
  // Plain pointers don't notice when their object goes: a test that destroys one must not use it
  // after the step that removes it.
  UiLayer* layer;
  Recorder* list;
  Recorder* button;
  Recorder* canvas;
};

}  // namespace

TEST_F(PointerTest, OneFinger) {
  // The first point of a path is pressed, the last is released and those between are moves. Going
  // 5 pixels, from 47 to 52, begins no drag but leaves the button, so there is no Click; going 20
  // pixels begins one. A drag taken by another object costs the button its Click, while the
  // canvas, which has both press and drag, still clicks if released over itself. A release adds a
  // Drag only if the finger moved since the last frame.
  const struct {
    const char* name;
    std::vector<Vec2> path;
    std::string events;
  } cases[] = {
      {"tap", {{20, 20}, {22, 20}}, "button:Select button:Down list:PotentialDrag button:Up button:Click"},
      {"lifted beside it", {{47, 20}, {52, 20}}, "button:Select button:Down list:PotentialDrag button:Up"},
      {"the list takes the drag",
       {{20, 20}, {40, 20}, {41, 20}, {20, 20}},
       "button:Select button:Down list:PotentialDrag list:BeginDrag button:Up list:Drag list:Drag list:Drag "
       "list:EndDrag"},
      {"tap and drag on the same object",
       {{110, 20}, {160, 20}, {160, 20}},
       "canvas:Down canvas:BeginDrag canvas:Drag canvas:Up canvas:Click canvas:EndDrag"},
      {"a flick within one frame",
       {{160, 20}, {110, 20}},
       "canvas:Down canvas:BeginDrag canvas:Drag canvas:Up canvas:Click canvas:EndDrag"},
      {"drag events follow the finger anywhere",
       {{110, 20}, {500, 20}, {510, 20}, {510, 20}},
       "canvas:Down canvas:BeginDrag canvas:Drag canvas:Drag canvas:Up canvas:EndDrag"},
      {"dropped on another object",
       {{70, 20}, {110, 20}, {110, 20}},
       "list:PotentialDrag list:BeginDrag list:Drag canvas:Drop list:EndDrag"},
      {"on nothing", {{500, 500}, {20, 20}}, ""},
  };
  for (const auto& each : cases) {
    // Clears the selection left by the case before, so each press on the button selects it anew.
    // The Deselect this may cause is thrown away by the next line.
    PointerEvents::Select(nullptr);
    TakeEvents();
    std::vector<std::string> seen{Press(each.path.front())};
    for (size_t i = 1; i + 1 < each.path.size(); ++i) seen.push_back(MoveTo(each.path[i]));
    seen.push_back(Release(each.path.back()));
    // Frames without events give empty strings, for which Join would add extra blanks.
    std::erase(seen, "");
    EXPECT_EQ(Join(seen), each.events) << each.name;
  }
}

TEST_F(PointerTest, EachFingerIsAPointerOfItsOwn) {
  EXPECT_EQ(Press({20, 20}), "button:Select button:Down list:PotentialDrag");
  // The fingers share one selection: the second takes it from the button though the first still
  // holds that down, and the button's Click comes all the same.
  EXPECT_EQ(Press({110, 20}, 1), "button:Deselect canvas:Down1");
  EXPECT_EQ(MoveTo({140, 20}, 1), "canvas:BeginDrag1 canvas:Drag1");
  EXPECT_EQ(Release({20, 20}), "button:Up button:Click");
  // The finger has left the canvas, so Up1 comes without a Click1.
  EXPECT_EQ(Release({20, 20}, 1), "canvas:Drag1 canvas:Up1 canvas:EndDrag1");
}

TEST_F(PointerTest, OfFingersThatTapTogetherOneClicks) {
  Press({20, 20});
  Press({110, 20}, 1);
  // Fed without a step, so that both fingers lift in the same frame. The first gets the Click, the
  // second just its Up.
  Input::TouchUp(0, {20, 20});
  EXPECT_EQ(Release({110, 20}, 1), "button:Up button:Click canvas:Up1");
  Press({110, 20});
  EXPECT_EQ(Release({110, 20}), "canvas:Up canvas:Click") << "the next frame's";
}

TEST_F(PointerTest, ObjectsThatGoDuringTheEvents) {
  canvas->_reacts_to = Up;
  canvas->_reaction = [this] { canvas->Owner().Destroy(); };
  Press({110, 20});
  // The canvas is destroyed during Up, so the Click that would follow is not delivered.
  EXPECT_EQ(Release({110, 20}), "canvas:Up");
  EXPECT_EQ(Press({110, 20}), "");
  EXPECT_EQ(Release({110, 20}), "");

  // The list is hidden during its drag, the finger goes on, and the next touch finds what lies there then.
  Press({70, 20});
  EXPECT_EQ(MoveTo({20, 20}), "list:BeginDrag list:Drag");
  list->Owner().SetActive(false);
  EXPECT_EQ(MoveTo({40, 20}), "");
  // No EndDrag comes either, for the list was inactive when the finger lifted.
  EXPECT_EQ(Release({40, 20}), "");
  list->Owner().SetActive(true);

  // A disabled component lets the event go on to the next above.
  button->SetEnabled(false);
  list->_kinds.push_back(Click);
  Press({20, 20});
  EXPECT_EQ(Release({20, 20}), "list:Click");
}

TEST_F(PointerTest, ADoubleTapDoesntReachWhatItsFirstTapBrought) {
  // With Click alone the list stays silent about presses and drags, so any word from it means that
  // a tap got through.
  list->_kinds = {Click};
  button->_reacts_to = Click;
  button->_reaction = [this] { button->Owner().SetActive(false); };
  Press({20, 20});
  Release({20, 20});
  // The button has hidden itself and the list lies bare at this place, yet a second tap 10 pixels
  // beside the first, soon after it, is swallowed.
  EXPECT_EQ(Press({30, 20}), "");
  EXPECT_EQ(Release({30, 20}), "");
  EXPECT_EQ(Press({150, 20}), "canvas:Down") << "another finger's place";
  EXPECT_EQ(Release({500, 20}), "canvas:BeginDrag canvas:Drag canvas:Up canvas:EndDrag");
  // Lets the time for a double tap run out, after which the same place reaches the list.
  engine.Step(0.3f);
  Press({30, 20});
  EXPECT_EQ(Release({30, 20}), "list:Click");
}

TEST_F(PointerTest, CancelledTouchesClickNothing) {
  Press({110, 20});
  MoveTo({140, 20});
  // The last argument marks the touch as cancelled. Up and EndDrag still come, so a handler can
  // leave its pressed or dragged state.
  Input::TouchUp(0, {140, 20}, true);
  engine.Step();
  EXPECT_EQ(TakeEvents(), "canvas:Up canvas:EndDrag");
}

TEST_F(PointerTest, WheelGoesToTheNearestThatScrolls) {
  // The point lies on the button, which takes no Scroll, so the event goes up to the list. Two
  // turns of the wheel in one frame make one event.
  Input::MouseMove({20, 20});
  Input::MouseWheel({0, 1});
  Input::MouseWheel({0, 2});
  engine.Step();
  EXPECT_EQ(TakeEvents(), "list:Scroll");
  engine.Step();
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(PointerTest, EventsComeBeforeTheFrameCallbacks) {
  // A call posted by the click runs in the same frame, ahead of every callback.
  bool posted_ran = false;
  button->_reacts_to = Click;
  button->_reaction = [&] { Engine::Post([&] { posted_ran = true; }); };
  Press({20, 20});
  // Release makes a single step, so the posted call must have run in the very frame of the click.
  Release({20, 20});
  EXPECT_TRUE(posted_ran);
}

TEST_F(PointerTest, HandlersNarrowWhatHitsThem) {
  // At y = 70 the button refuses the touch, and the list behind it takes no Click. At y = 30 the
  // button is hit as usual.
  button->_height = 50;
  Press({20, 70});
  EXPECT_EQ(Release({20, 70}), "");
  Press({20, 30});
  EXPECT_EQ(Release({20, 30}), "button:Up button:Click");
}

// A box in the middle of the screen, seen by the second of two cameras.
TEST_F(PointerTest, CollidersStandBetweenTheLayersOfTheCameras) {
  const Vec2 middle(360, 640);
  auto& early = SceneObject::Create("early").Add<Camera>();
  auto& late = SceneObject::Create("late").Add<Camera>();
  // The camera of greater depth draws later and so lies in front.
  late._depth = 1;
  auto& pointer = late.Owner().Add<PhysicsPointer>();
  SceneObject& box = SceneObject::Create("box");
  box.SetPosition({0, 0, 20});
  box.Add<BoxCollider>();
  box.Add<Recorder>()._kinds = {Click};
  AddArea("page", {0, 0, 720, 1280}, {Click});

  const auto tap = [&] {
    engine.Step(0.3f);  // touches go by what was last drawn, and these are no double taps
    Press(middle);
    return Release(middle);
  };
  EXPECT_EQ(tap(), "page:Click") << "an overlay covers all";
  layer->_camera = late;
  EXPECT_EQ(tap(), "page:Click");
  // The page now belongs to the earlier camera, so the box seen by the later one comes first.
  // Without the PhysicsPointer the box can't be hit and the page gets the tap again.
  layer->_camera = early;
  EXPECT_EQ(tap(), "box:Click");
  pointer.SetEnabled(false);
  EXPECT_EQ(tap(), "page:Click");
}

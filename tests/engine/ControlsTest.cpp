/*
 * Drives buttons, toggles, sliders and event triggers with simulated touches and checks what they
 * report and how they look. Show wraps JSON into a page and puts it on the UiLayer, At gives each
 * control a square of 100 pixels, and Tap and Drag feed touches to Input and step the engine.
 * Listeners append to one shared string, which Told returns and empties, so each check sees just
 * what happened since the last. The order of words in it is the order of the calls.
 */
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiLayer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Global because components made from a template can't be handed a test's local variable. The
// fixture clears it before each test.
std::string told;

class Listener : public Component, public PointerHandler {
 public:
  // Authored listeners in the JSON call this by its name and pass their "argument".
  void Tell(std::string what) { told += what + " "; }
  // Takes just the press, so "down" shows that a touch reached this object even where a control
  // ignores it.
  bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Down; }
  void OnPointer(PointerEventKind, PointerEvent&) override { told += "down "; }

  ENGINE_DESCRIBE(Listener, Component, Tell)
};
ENGINE_COMPONENT(Listener)

// A button whose looks the test can tell apart.
class Look : public Button {
 public:
  Look() {
    _transition = Transition::Sprite;
    // Both sprites are empty and are told apart by their addresses.
    _pressed_sprite = std::make_shared<Sprite>();
    _disabled_sprite = std::make_shared<Sprite>();
  }
  using Button::_disabled_sprite;
  using Button::_pressed_sprite;

  ENGINE_DESCRIBE(Look, Button)
};
ENGINE_COMPONENT(Look)

class ControlsTest : public testing::Test {
 protected:
  ControlsTest() {
    told.clear();
    Renderer::SetScreenSize(720, 1280);  // a pixel is a layout unit
    // Show looks this object up by name, so it has to exist before a page is shown.
    SceneObject::Create("layer").Add<UiLayer>();
  }

  // The children of this list stand on the layer.
  SceneObject& Show(const std::string& children) {
    const auto document =
        ParseJson(R"({"name": "page", "rect": {"anchor": "fill"}, "children": )" + children + "}");
    page = Template::FromDocument(document, Resources::Source(), "page");
    return page->Instantiate(Scenes::FindObject("layer"));
  }
  void Tap(Vec2 at) {
    // Lets enough time pass since the last tap for this one to count as a new first one.
    engine.Step(0.3f);  // no double taps
    Drag(at, at);
  }
  void Drag(Vec2 from, Vec2 to) {
    // Press and release arrive before the same step and no move is sent, so the controls have to
    // work out the way from the two places.
    Input::TouchDown(0, from);
    Input::TouchUp(0, to);

    engine.Step();

    engine.Step();
  }
  std::string Told() { return std::exchange(told, ""); }

  Engine engine;
  std::shared_ptr<Template> page;
};

// A place of 100 x 100 pixels, by its column from the lower left corner.
std::string At(int column) {
  // Gives members without the braces around them, so callers can add more. Column 1 covers x from
  // 100 to 200, and a tap at {150, 50} hits its middle.
  return R"("rect": {"anchor_min": [0, 0], "anchor_max": [0, 0], "pivot": [0, 0], "size": [100, 100], "position": [)" +
         std::to_string(column * 100) + R"(, 0]}, "Image": {})";
}

}  // namespace

TEST_F(ControlsTest, ButtonClicksAndItsAuthoredListenersCanGo) {
  SceneObject& shown = Show("[{" + At(0) + R"(, "name": "ok", "Listener": {}, "Button": {"_clicked":
      [{"target": "ok", "operation": "Tell", "argument": "authored"}]}}])");
  const Ref<Button> button = shown.Find("ok")->Get<Button>();
  // Runs after the authored listener, as the order in the string shows.
  button->Clicked().Add([] { told += "added "; });
  Tap({50, 50});
  EXPECT_EQ(Told(), "down authored added ");

  // A copy keeps what the template says, and talks to its own tree.
  SceneObject& copy = shown.Copy(shown.Parent());
  // The copy lies on the same spot, so the original is switched off to let the tap through to it.
  // The listener added in code isn't copied.
  shown.SetActive(false);
  Tap({50, 50});
  EXPECT_EQ(Told(), "down authored ");
  copy.Destroy();
  shown.SetActive(true);

  button->SetInteractable(false);
  Tap({50, 50});
  EXPECT_EQ(Told(), "down ") << "other components hear of it, the listeners don't";
  button->SetInteractable(true);

  // A listener that puts another in its place and destroys the button.
  button->Clicked().Set([button] {
    // This replaces the listener that is just running, which still has to finish with its captures
    // intact. The new one never runs, as the button is gone by the second tap. Set also drops the
    // authored and the added listener.
    button->Clicked().Set([] { told += "never "; });
    button->Owner().Destroy();
    told += "once ";
  });
  Tap({50, 50});
  Tap({50, 50});
  EXPECT_EQ(Told(), "down once ");
}

TEST_F(ControlsTest, ControlsShowTheirStateAndGiveTheSpriteBack) {
  SceneObject& shown = Show("[{" + At(0) + R"(, "name": "look", "Look": {}}])");
  const Ref<Look> look = shown.Find("look")->Get<Look>();
  const Ref<Image> image = look->Get<Image>();
  const auto own = std::make_shared<Sprite>();
  image->SetSprite(own);

  // The finger stays down here, so the pressed look lasts beyond the frame.
  Input::TouchDown(0, {50, 50});
  engine.Step();
  EXPECT_EQ(image->GetSprite(), look->_pressed_sprite);
  Input::TouchMove(0, {150, 50});
  engine.Step();
  EXPECT_EQ(image->GetSprite(), own) << "the finger left it";
  look->SetInteractable(false);
  // The look changes at once, without a step.
  EXPECT_EQ(image->GetSprite(), look->_disabled_sprite);
  // The copy is made while the disabled sprite is shown, and must still know which sprite to give
  // back.
  SceneObject& copy = look->Owner().Copy(shown);
  copy.Get<Look>()->SetInteractable(true);
  EXPECT_EQ(copy.Get<Image>()->GetSprite(), own);
}

TEST_F(ControlsTest, AllThatCantBeUsedHasOneLook) {
  SceneObject& shown =
      Show("[{" + At(0) + R"(, "name": "red", "Button": {}, "DisabledLook": { "_color": "#cccccc" } }])");
  const Ref<Image> image = shown.Find("red")->Get<Image>();
  constexpr Color RED{1, 0, 0, 1};
  constexpr Color BLUE{0, 0, 1, 1};
  image->SetColor(RED);
  image->Get<Button>()->SetInteractable(false);
  EXPECT_NE(image->GetColor(), RED);
  SceneObject& copy = image->Owner().Copy(shown);
  copy.Get<Button>()->SetInteractable(true);
  EXPECT_EQ(copy.Get<Image>()->GetColor(), RED);
  // The faded alpha is set while the disabled colour is shown. On the way back the red returns,
  // but the new alpha stays.
  copy.Get<Button>()->SetInteractable(false);
  copy.Get<Image>()->SetAlpha(0.5f);
  copy.Get<Button>()->SetInteractable(true);
  EXPECT_EQ(copy.Get<Image>()->GetColor(), RED.WithAlpha(0.5f)) << "it got fainter meanwhile";
  image->SetColor(BLUE);
  image->Get<Button>()->SetInteractable(true);
  EXPECT_EQ(image->GetColor(), BLUE) << "it got another colour meanwhile";
}

TEST_F(ControlsTest, ToggleGroups) {
  // a starts on and b off. The hidden one is on as well, which the group tolerates as long as it
  // is inactive.
  SceneObject& shown =
      Show("[{" + At(0) + R"(, "name": "a", "Toggle": {"_value": true, "_group": "", "_mark": "a/on"},
      "children": [{"name": "on"}]}, {)" +
           At(1) + R"(, "name": "b", "Toggle": {"_group": ""}}, {)" + At(2) +
           R"(, "name": "hidden", "active": false, "Toggle": {"_group": "", "_value": true}}],
      "ToggleGroup": {})");
  std::vector<Ref<Toggle>> toggles;
  for (const char* name : {"a", "b", "hidden"}) {
    // Copied out of the vector, because the listener keeps it while the vector grows and may move
    // its elements.
    const Ref<Toggle> toggle = toggles.emplace_back(shown.Find(name)->Get<Toggle>());
    toggle->Changed().Add([toggle, &shown](bool value) {
      // When a listener runs, the toggle already has its new value, and the group already names
      // the right member.
      EXPECT_EQ(toggle->Value(), value);
      told += toggle->Owner().Name() + (value ? "+" : "-");
      if (value) told += "(" + shown.Get<ToggleGroup>()->MemberThatIsOn()->Owner().Name() + ")";
    });
  }
  const auto [a, b, hidden] = std::tie(toggles[0], toggles[1], toggles[2]);
  EXPECT_TRUE(shown.Find("a/on")->IsActive());

  Tap({150, 50});
  // The old one goes off before the new one comes on.
  EXPECT_EQ(Told(), "a-b+(b)");
  EXPECT_FALSE(shown.Find("a/on")->IsActive());
  Tap({150, 50});
  EXPECT_EQ(Told(), "") << "the one that is on stays on";
  b->SetValue(true);
  EXPECT_EQ(Told(), "") << "nothing new";
  a->SetValueQuietly(true);
  // A quiet change still switches the other off, but tells neither's listeners.
  EXPECT_FALSE(b->Value());
  EXPECT_EQ(Told(), "");
  EXPECT_TRUE(hidden->Value()) << "inactive ones don't count";
  hidden->Owner().SetActive(true);
  // Once active, the hidden one takes over and a goes off. Its own value didn't change, so it
  // reports nothing itself.
  EXPECT_EQ(Told(), "a-");
  shown.Get<ToggleGroup>()->SetAllowOff(true);
  Tap({250, 50});
  // With all off allowed, a tap can also switch off the one that is on.
  EXPECT_EQ(Told(), "hidden-");
}

TEST_F(ControlsTest, SliderFollowsTheFingerAndHoldsItsRange) {
  SceneObject& shown =
      Show("[{" + At(0) + R"(, "name": "slider", "Slider": {"_max": 10, "_whole_numbers": true,
      "_fill": "slider/fill", "_handle": "slider/handle"}, "children": [{"name": "fill", "rect": {"size": [0, 0]}},
      {"name": "handle", "rect": {"size": [20, 0]}}]}])");
  const Ref<Slider> slider = shown.Find("slider")->Get<Slider>();
  slider->Changed().Add([](float value) { told += std::to_string(std::lround(value)) + " "; });
  Tap({42, 50});
  // 42 of 100 pixels on a range up to 10 is 4.2, which is rounded to 4. The fill then covers 40
  // pixels.
  EXPECT_EQ(Told(), "4 ");
  EXPECT_FLOAT_EQ(shown.Find("slider/fill")->Rect().Width(), 40);
  // The handle spans 30 to 50 around its middle at 40, and the finger takes it 8 pixels to the
  // right of that. The offset is kept: 68 - 8 = 60 gives 6, where 68 alone would round to 7.
  Drag({48, 50}, {68, 50});
  EXPECT_EQ(Told(), "6 ") << "held by its edge, the handle doesn't jump";
  Drag({60, 50}, {900, 50});
  EXPECT_EQ(Told(), "10 ");

  // The slider already stands at 10, so 99 is held there and changes nothing, and a value that is
  // no number isn't reported either. The new range lifts the quiet 3 to 5, also without telling.
  slider->SetValue(99);
  slider->SetValue(std::nanf(""));
  slider->SetValueQuietly(3);
  slider->SetRange(5, 8);
  EXPECT_EQ(slider->Value(), 5);
  EXPECT_EQ(Told(), "");
  slider->SetInteractable(false);
  Tap({90, 50});
  EXPECT_EQ(slider->Value(), 5);
}

TEST_F(ControlsTest, EventTriggerSwallowsWhatLiesAbove) {
  // The inner trigger covers the outer one completely, so each touch below meets the inner one
  // first.
  SceneObject& shown = Show("[{" + At(0) + R"(, "name": "outer", "Listener": {}, "EventTrigger": {"_entries":
      [{"kind": "Click", "target": "outer", "operation": "Tell", "argument": "outer"}]}, "children": [{)" +
                            At(0) +
                            R"(, "name": "inner", "EventTrigger": {"_entries": [
      {"kind": "Drag", "target": "outer", "operation": "Tell", "argument": "1"},
      {"kind": "Drag", "target": "outer", "operation": "Tell", "argument": "2"}]}}]}])");
  const Ref<EventTrigger> inner = shown.Find("outer/inner")->Get<EventTrigger>();
  inner->Add(PointerEventKind::Drag, [&](PointerEvent& event) {
    told += std::to_string(std::lround(event.delta.x));
    // Empties the list while it is being run through; the call in progress must survive that.
    inner->Entries().clear();
  });
  Drag({10, 10}, {40, 10});
  EXPECT_EQ(Told(), "1 2 30");
  Tap({10, 10});
  // Even without entries, an enabled trigger keeps the press and the click from the outer object.
  // Only disabling it lets them through.
  EXPECT_EQ(Told(), "");
  inner->SetEnabled(false);
  Tap({10, 10});
  EXPECT_EQ(Told(), "down outer ");
}

/*
 * Taps, holds and flicks the button widgets and checks their state, their looks and the calls to
 * their listeners. Each test loads a small JSON page, gets the widgets by path and sets listeners
 * that count or write down what they are told, so both a missing call and one too many show up.
 * Timed behaviour is driven by waits between the touches.
 */
#include "engine/testing/TestDriver.h"
#include "src/ui/uncalled/CheckBox.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "src/ui/widgets/CircleButton.h"
#include "src/ui/widgets/CmnButton.h"
#include "src/ui/widgets/CustomToggle.h"
#include "src/ui/widgets/LongPressButton.h"
#include "src/ui/widgets/TabColorButton.h"
#include "src/ui/widgets/ToggleText.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

class ButtonsTest : public testing::Test {
 protected:
  // Its children stand side by side.
  SceneObject& Show(const std::string& children) {
    // Several children need commas between them, as the text is pasted in unchanged. References
    // within it, such as A/On, leave out the Page/ that Tap and Get need.
    return app.LoadDocument(
        R"({ "name": "Page", "rect": { "size": [600, 200] }, "HorizontalGroup": {}, "children": [)" +
        children + "] }");
  }

  TestDriver app;
};

// Both start off, with Off shown and On hidden. B alone lists an image to recolour, which is its
// own.
constexpr const char* TOGGLES = R"(
  { "name": "A", "rect": { "size": [100, 100] }, "Image": {}, "Button": {},
    "ButtonToggle": { "_button": "A", "_check_obj": "A/On", "_check_off_obj": "A/Off" },
    "children": [{ "name": "On", "active": false, "rect": {} }, { "name": "Off", "rect": {} }] },
  { "name": "B", "rect": { "size": [100, 100] }, "Image": {}, "Button": {},
    "ButtonToggle": { "_button": "B", "_check_obj": "B/On", "_check_off_obj": "B/Off",
      "_color_change_image_ary": ["B"] },
    "children": [{ "name": "On", "active": false, "rect": {} }, { "name": "Off", "rect": {} }] },
  { "name": "Group", "rect": {}, "ButtonToggleGroup": { "_list": ["A", "B"] } })";

TEST_F(ButtonsTest, OneOfAGroupIsOn) {
  Show(TOGGLES);
  auto& a = app.Get<ButtonToggle>("Page/A");
  auto& b = app.Get<ButtonToggle>("Page/B");
  int clicks = 0;
  for (ButtonToggle* toggle : {&a, &b}) toggle->SetButtonAct([&] { ++clicks; });
  app.Tap("Page/A");
  app.Tap("Page/B");
  // B is already on. While _is_off_enable is false this tap doesn't turn it off, but its listener
  // is still called: A, B and B make 3 clicks.
  app.Tap("Page/B");
  EXPECT_EQ(clicks, 3) << "a tap on what is on does its work again";
  EXPECT_FALSE(a.isOn());
  EXPECT_TRUE(app.IsShown("Page/A/Off"));
  EXPECT_TRUE(b.isOn());
  EXPECT_TRUE(app.IsShown("Page/B/On"));
  EXPECT_FALSE(app.IsShown("Page/B/Off"));
  EXPECT_EQ(b.GetButton()->Get<Graphic>()->GetColor(), (Color{1, 0, 0, 1}));

  // Now a tap may turn it off and leave the group with none on. It is also the fourth click.
  b._is_off_enable = true;
  app.Tap("Page/B");
  EXPECT_FALSE(b.isOn());
  b.SetIsOn(true);
  EXPECT_FALSE(app.IsShown("Page/B/On")) << "this sets the state alone";

  b.SetEnableButton(false);
  app.Tap("Page/B");
  // Still the four from before: the tap on the disabled button has added none.
  EXPECT_EQ(clicks, 4);
}

TEST_F(ButtonsTest, ALockedButtonIsDeafForAMoment) {
  Show(TOGGLES);
  auto& toggle = app.Get<ButtonToggle>("Page/A");
  int clicks = 0;
  toggle.SetButtonAct([&] { ++clicks; });
  // The first tap works and starts the lock, so the second, right after it, is ignored.
  toggle.SetButtonPushLock(true);
  app.Tap("Page/A");
  app.Tap("Page/A");
  EXPECT_EQ(clicks, 1);
  // Inactive for the whole wait. The lock has to run out all the same, or the button would stay
  // deaf once it is shown again.
  toggle.Owner().SetActive(false);
  app.Wait(0.6f);
  toggle.Owner().SetActive(true);
  app.Tap("Page/A");
  EXPECT_EQ(clicks, 2);
}

TEST_F(ButtonsTest, ACheckBoxInAGroupStaysTicked) {
  Show(R"({ "name": "Box", "rect": { "size": [100, 100] }, "Image": {}, "Button": {},
    "CheckBox": { "_button": "Box", "_select_object": "Box/Tick" },
    "children": [{ "name": "Tick", "active": false, "rect": {} }] })");
  auto& box = app.Get<CheckBox>("Page/Box");
  int changes = 0;
  box.AddListener([&] { ++changes; });
  app.Tap("Page/Box");
  EXPECT_TRUE(box.IsSelect() && app.IsShown("Page/Box/Tick"));
  app.Tap("Page/Box");
  EXPECT_FALSE(box.IsSelect() || app.IsShown("Page/Box/Tick"));
  // A tap no longer unticks the box. Of the four taps, on, off and on are changes and the last is
  // none, which makes 3.
  box.SetGroupCheckBoxMode(true);
  app.Tap("Page/Box");
  app.Tap("Page/Box");
  EXPECT_TRUE(box.IsSelect());
  EXPECT_EQ(changes, 3);
}

TEST_F(ButtonsTest, TogglesShowTheirValue) {
  // The label lies over the toggle, so it must let touches through for the tap to arrive.
  Show(R"({ "name": "Text", "rect": { "size": [100, 100] }, "Image": {}, "Toggle": {}, "children": [
      { "name": "Label", "RichText": { "_text": "All", "_catches_touches": false } },
      { "name": "Disabled", "active": false, "rect": {} } ],
    "ToggleText": { "_toggle": "Text", "_toggle_text": "Text/Label", "_disable_obj": "Text/Disabled" } },
  { "name": "Swap", "rect": { "size": [100, 100] }, "Image": {}, "Toggle": {},
    "CustomToggle": { "_toggle": "Swap", "_default_obj": "Swap/Off", "_active_obj": "Swap/On" },
    "children": [{ "name": "On", "active": false, "rect": {} }, { "name": "Off", "rect": {} }] })");
  auto& text = app.Get<ToggleText>("Page/Text");
  std::string told;
  text.SetValueChangedFunc([&](bool on) { told += on ? "on " : "off "; });
  app.Tap("Page/Text");
  EXPECT_EQ(told, "on ");
  EXPECT_EQ(text.GetText()->GetColor(), text._select_text_color);
  text.SetEnableToggle(false, false);
  EXPECT_TRUE(app.IsShown("Page/Text/Disabled"));
  EXPECT_TRUE(text.State) << "the looks stay while it is disabled";
  // Enabling it with false brings the default colour back but calls no listener, so told stays as
  // it was.
  text.SetEnableToggle(true, false);
  EXPECT_EQ(text.GetText()->GetColor(), text._default_text_color);
  EXPECT_EQ(told, "on ");

  auto& swap = app.Get<CustomToggle>("Page/Swap");
  // Without a listener a tap must still swap the two objects.
  swap.SetOnValueChangedAct(nullptr);
  app.Tap("Page/Swap");
  EXPECT_TRUE(app.IsShown("Page/Swap/On"));
  EXPECT_FALSE(app.IsShown("Page/Swap/Off"));
  // The tap turns the toggle off and this turns it on again from within the change. Doing so
  // without notice keeps the listener from calling itself, and the objects shown must follow the
  // final value.
  swap.SetOnValueChangedAct([&](bool) { swap.SetIsOnWithoutNotify(true); });
  app.Tap("Page/Swap");
  EXPECT_TRUE(app.IsShown("Page/Swap/On")) << "its owner has refused the change";
}

TEST_F(ButtonsTest, TabsTellWhichOneWasTapped) {
  // Old has neither image nor text, so recolouring has to cope with a tab that lacks them.
  Show(R"({ "name": "New", "rect": { "size": [100, 100] }, "Image": {}, "Button": {},
      "TabColorButton": { "_tab_button": "New", "_tab_image": "New", "_tab_text": "New/Label" },
      "children": [{ "name": "Label", "RichText": { "_text": "New", "_catches_touches": false } }] },
    { "name": "Old", "rect": { "size": [100, 100] }, "Image": {}, "Button": {},
      "TabColorButton": { "_tab_button": "Old" } })");
  std::vector<TabColorButton*> tabs = {&app.Get<TabColorButton>("Page/New"),
                                       &app.Get<TabColorButton>("Page/Old")};
  std::vector<int> told;
  // New gets 7 and Old gets 8. Whichever is tapped, its callback passes its number and recolours
  // both tabs by comparing it with their own.
  for (int i = 0; i < 2; ++i)
    tabs[static_cast<size_t>(i)]->SetSelectFunc(
        [&](int chosen) {
          told.push_back(chosen);
          for (TabColorButton* tab : tabs) tab->SetButtonColor(tab->GetFuncParam() == chosen);
        },
        7 + i);
  const Color red{1, 0, 0, 1}, white{1, 1, 1, 1}, black{0, 0, 0, 1};
  app.Tap("Page/New");
  EXPECT_EQ(tabs[0]->_tab_image->GetColor(), red);
  EXPECT_EQ(tabs[0]->_tab_text->GetColor(), white);
  app.Tap("Page/Old");
  EXPECT_EQ(tabs[0]->_tab_image->GetColor(), white);
  EXPECT_EQ(tabs[0]->_tab_text->GetColor(), black);
  EXPECT_EQ(told, (std::vector<int>{7, 8}));
}

TEST_F(ButtonsTest, AHeldButtonRepeatsFasterAndFaster) {
  Show(R"({ "name": "Plus", "rect": { "size": [100, 100] }, "Image": {}, "LongPressButton": {} })");
  auto& button = app.Get<LongPressButton>("Page/Plus");
  std::string told;
  button.SetPressDownFunc([&](int count) { told += std::to_string(count) + " "; });
  button.SetPressUpFunc([&] { told += "up "; });
  app.Tap("Page/Plus");
  // A short tap gives one step with count 0, then the release. Steps from holding count from 1.
  EXPECT_EQ(told, "0 up ");

  told.clear();
  app.Press("Page/Plus");
  // Traced by time held: nothing at 0.65 s, the first step by 0.75 s and the second by 1.1 s, so
  // the second comes after a shorter pause than the first.
  app.Wait(0.65f);
  EXPECT_EQ(told, "");
  app.Wait(0.1f);
  EXPECT_EQ(told, "1 ");
  app.Wait(0.35f);
  EXPECT_EQ(told, "1 2 ");
  // Ends the press while the finger is still down. The real release after it must not add a second
  // "up".
  button.SetForceEndPress();
  app.Release();
  EXPECT_EQ(told, "1 2 up ");
}

TEST_F(ButtonsTest, ALongPressButtonDoesNothingWhenItsPageIsScrolled) {
  // The rows are 900 high in a window of 300, so there is room to scroll and the flick, though it
  // starts on the button, belongs to the list. Not even the step of a short tap may come.
  app.LoadDocument(R"({ "name": "List", "rect": { "size": [300, 300] }, "ScrollView": { "_content": "Rows" },
    "children": [{ "name": "Rows", "rect": { "size": [300, 900] }, "children": [
      { "name": "Plus", "rect": { "size": [100, 100] }, "Image": {}, "LongPressButton": {} }] }] })");
  int steps = 0;
  app.Get<LongPressButton>("List/Rows/Plus").SetPressDownFunc([&](int) { ++steps; });
  app.Flick("List/Rows/Plus", {0, 100});
  EXPECT_EQ(steps, 0);
}

TEST_F(ButtonsTest, ARoundButtonHasNoCorners) {
  Show(R"({ "name": "Round", "rect": { "size": [200, 200] }, "Image": {}, "CircleButton": {} })");
  int clicks = 0;
  app.Get<CircleButton>("Page/Round").Clicked().Set([&] { ++clicks; });
  // The image is 200 wide, so the circle's radius is 100 units. An offset of 80, 80 is about 113
  // from the center: inside the square but outside the circle. 95, 0 and 68, 68 (about 96) are
  // inside.
  const Vec2 center = app.PixelsAt("Page/Round") / app.PixelsPerUnit();
  app.Tap(Spot::Units(center.x + 80, center.y + 80));
  EXPECT_EQ(clicks, 0);
  app.Tap(Spot::Units(center.x + 95, center.y));
  app.Tap(Spot::Units(center.x + 68, center.y + 68));
  EXPECT_EQ(clicks, 2);
}

}  // namespace
}  // namespace tovrik

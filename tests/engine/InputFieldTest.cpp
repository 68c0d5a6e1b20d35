/*
 * Drives an input field and a dropdown as a user would, with taps, typing, key presses and an
 * input method. Each test builds its own Form, whose handlers write what happened to one list of
 * events, so that the order between field and button can be compared as a whole. TestDriver calls
 * go through the app, while direct Input calls queue several things before a single step. The last
 * test only takes pictures and compares nothing.
 */
#include "engine/testing/TestDriver.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Paths in the fields start below the root "Form", not at the object that holds the component:
// hence "Name/Area/Text" on Name itself. The area masks the text, and the list is inactive until
// the dropdown opens.
constexpr const char* FORM = R"({
  "name": "Form", "Image": { "_color": "#f4f4f8" }, "children": [
    { "name": "Name", "rect": { "size": [400, 60], "position": [0, 200] }, "Image": { "_color": "#ffffff" },
      "InputField": { "_label": "Name/Area/Text", "_placeholder": "Name/Area/Hint" },
      "children": [ { "name": "Area", "rect": { "anchor": "fill", "margin": 10 }, "Mask": {}, "children": [
        { "name": "Hint", "Text": { "_text": "名前", "_size": 28, "_color": "#999999", "_alignment": "Left" } },
        { "name": "Text", "Text": { "_size": 28, "_color": "#222222", "_alignment": "Left" } } ] } ] },
    { "name": "OK", "rect": { "size": [200, 60], "position": [0, 60] }, "Image": { "_color": "#80b0f0" }, "Button": {} },
    { "name": "Size", "rect": { "size": [300, 50], "position": [0, -60] }, "Image": { "_color": "#ffffff" },
      "Dropdown": { "_caption": "Size/Text", "_list": "Size/List",
                    "_options": [ { "text": "Small" }, { "text": "Medium" }, { "text": "Large" } ] },
      "children": [
        { "name": "Text", "Text": { "_size": 26, "_color": "#222222", "_alignment": "Center" } },
        { "name": "List", "active": false,
          "rect": { "anchor": "fill_bottom", "pivot": [0.5, 1], "size": [0, 300], "position": [0, -4] },
          "Image": { "_color": "#e8e8f0" }, "ScrollView": { "_content": "Size/List/Rows", "_horizontal": false },
          "children": [
            { "name": "Rows", "rect": { "anchor": "fill_top", "size": [0, 10] },
              "VerticalGroup": {}, "SizeFitter": { "_height": "Preferred" }, "children": [
              { "name": "Row", "rect": { "size": [300, 50] }, "Image": { "_color": "#ffffff" },
                "LayoutElement": { "_preferred": [300, 50] },
                "DropdownItem": { "_label": "Size/List/Rows/Row/Text" },
                "children": [ { "name": "Text", "Text": { "_size": 26, "_color": "#222222", "_alignment": "Center" } } ] } ] } ] } ] } ] })";

// The handlers keep a pointer to this object, so a Form must stay where it was built.
struct Form {
  explicit Form(TestScreen screen = {}) : app(screen) {
    app.LoadDocument(FORM);
    field = app.Get<InputField>("Name");
    field->Changed().Add([this](std::string text) { events.push_back("changed " + text); });
    field->Ended().Add([this](std::string text) { events.push_back("ended " + text); });
    app.Get<Button>("OK").Clicked().Add([this] { events.push_back("clicked"); });
  }
  TestDriver app;
  Ref<InputField> field;
  std::vector<std::string> events;
};
using Events = std::vector<std::string>;

TEST(InputField, IsTypedInAndEndsBeforeTheClickElsewhere) {
  Form form;
  // While the field is empty, its placeholder is what can be read.
  EXPECT_EQ(form.app.TextOf("Name"), "名前");
  form.app.Tap("Name");
  form.app.Type("ab");
  // The caret goes between a and b, so the c lands there.
  form.app.PressKey(Key::Left);
  form.app.Type("c");
  EXPECT_EQ(form.app.TextOf("Name"), "acb");
  form.app.Tap("OK");
  // Two letters typed at once make one change. The end comes before the click, so a button's
  // handler finds the field finished.
  EXPECT_EQ(form.events, (Events{"changed ab", "changed acb", "ended acb", "clicked"}));
  form.app.Type("x");
  EXPECT_EQ(form.field->GetText(), "acb");
}

TEST(InputField, GetsWhatIsTypedInTheFrameOfTheTap) {
  Form form;
  // No step happens between the tap and the keys, so the field has to take the focus first and
  // then apply the rest in order: a, b, and one letter deleted.
  const Vec2 place = form.app.PixelsAt("Name");
  Input::TouchDown(0, place);
  Input::TouchUp(0, place);
  Input::TypeText("ab");
  Input::PressKey(Key::Backspace, true);
  form.app.Step(5);
  EXPECT_EQ(form.field->GetText(), "a");
}

TEST(InputField, EndsWithEnterAndBackWhichNobodyElseSees) {
  for (const Key key : {Key::Enter, Key::Back}) {
    Form form;
    form.field->Focus();
    form.app.Type("a");
    Input::PressKey(key, true);
    form.app.Step();
    EXPECT_FALSE(form.field->IsEditing());
    // The key that ended the field is used up. Otherwise the same press of Back would also reach,
    // say, a dialog behind it.
    EXPECT_FALSE(Input::KeyWentDown(Key::Back));
    EXPECT_EQ(form.events, (Events{"changed a", "ended a"}));
  }
}

TEST(InputField, ShowsWhatAnInputMethodComposes) {
  Form form;
  form.field->Focus();
  form.app.Type("日");
  // Text being composed is shown at the caret but isn't part of the value until it is committed.
  form.app.Compose("ほん");
  EXPECT_EQ(form.app.TextOf("Name"), "日ほん");
  EXPECT_EQ(form.field->GetText(), "日");
  form.app.PressKey(Key::Backspace);  // the input method's
  EXPECT_EQ(form.field->GetText(), "日");
  // An input method first clears its composition and then sends the final text; the field must not
  // take it twice.
  form.app.Compose("");
  form.app.Type("本");
  EXPECT_EQ(form.field->GetText(), "日本");
  form.app.Compose("ご");
  form.app.Tap("OK");  // keeps what was composed
  EXPECT_EQ(form.events.back(), "clicked");
  EXPECT_EQ(form.field->GetText(), "日本ご");
}

TEST(InputField, FiltersAndLimitsUnitsTypedAndPasted) {
  Form form;
  form.field->_character_limit = 5;
  // A filter answers the unit to insert, and zero drops it.
  form.field->SetFilter([](char16_t unit) { return unit == u'-' ? u'\0' : unit; });
  form.field->Focus();
  // The dash falls to the filter and the line break is dropped as well. What is left has 4 units,
  // as the picture takes two.
  form.app.Type("a-b\n😀");
  EXPECT_EQ(form.field->GetText(), "ab😀");
  form.app.PressKey(Key::A, {Key::Control});
  form.app.PressKey(Key::C, {Key::Control});
  // Leaves the selection, so the paste adds at the end. One unit is free, and only the a of "ab😀"
  // fits.
  form.app.PressKey(Key::End);
  form.app.PressKey(Key::V, {Key::Control});
  EXPECT_EQ(form.field->GetText(), "ab😀a");
  form.app.PressKey(Key::Backspace);
  form.app.PressKey(Key::Backspace);  // one picture, two units
  EXPECT_EQ(form.field->GetText(), "ab");
  // "abcd" leaves one unit of five, so the picture is left out as a whole.
  form.app.Type("cd😀");  // half of the picture would fit
  EXPECT_EQ(form.field->GetText(), "abcd");
}

// A flag of two code points, a family held together by joiners, a heart with a variation selector
// and a kana with a separate voicing mark. Each is one letter to the user, so neither the caret
// nor Backspace may split it.
TEST(InputField, TakesALetterWithAllThatItIsMadeOf) {
  for (const char* letter : {"\U0001F1EF\U0001F1F5", "\U0001F468\u200D\U0001F469\u200D\U0001F467",
                             "\u2764\uFE0F", "\u304B\u3099"}) {
    SCOPED_TRACE(letter);
    Form form;
    form.field->Focus();
    form.app.Type(std::string("a") + letter + "b");
    form.field->SelectRange(2, 2);  // in its middle
    form.app.PressKey(Key::Backspace);
    EXPECT_EQ(form.field->GetText(), "ab");
    form.field->SetText(letter);  // its middle comes to where the caret is
    form.app.Type("x");
    EXPECT_EQ(form.field->GetText(), std::string(letter) + "x");
  }
}

TEST(InputField, TellsOfTextSetByCodeOnlyWhenItIsNew) {
  Form form;
  // Runs after the form's own handler. Cutting "abcde" sets the text again from within the event;
  // the second round sets "abc" to "abc", which is no change, and so the recursion ends.
  form.field->Changed().Add([&](std::string text) { form.field->SetText(text.substr(0, 3)); });
  form.field->SetText("abcde");
  form.field->SetText("abc");
  // Shown on the label, but told to nobody.
  form.field->SetTextQuietly("z");
  EXPECT_EQ(form.events, (Events{"changed abcde", "changed abc"}));
  EXPECT_EQ(form.app.TextOf("Name"), "z");
}

TEST(Dropdown, ChoosesFromItsListAndClosesOnATapOutside) {
  Form form;
  Dropdown& size = form.app.Get<Dropdown>("Size");
  std::vector<int> chosen;
  size.Changed().Add([&](int value) { chosen.push_back(value); });
  form.app.Tap("Size");
  form.app.Step();
  // The open list is found below an object named "Size (open)". Row[2] counts from 0, so it is the
  // third option.
  form.app.Tap("Size (open)/List/Rows/Row[2]");
  EXPECT_EQ(form.app.TextOf("Size/Text"), "Large");
  EXPECT_FALSE(size.IsOpen());

  form.app.Tap("Size");
  form.app.Tap(Spot::Units(20, 20));
  EXPECT_FALSE(size.IsOpen());

  form.app.Tap("Size");
  form.app.Step();
  // A drag that starts on a row scrolls the list: it neither chooses the row nor closes the list.
  form.app.Drag("Size (open)/List/Rows/Row[2]", {0, 40});
  EXPECT_TRUE(size.IsOpen());
  form.app.Back();
  EXPECT_FALSE(size.IsOpen());
  // Not told to the handler, unlike the next call.
  size.SetValueQuietly(-4);
  // Held to the last option, so the handler hears 2 a second time.
  size.SetValue(99);
  // One option is left, so the value falls from 2 to 0, again without a word to the handler.
  size.SetOptions({std::string("Only")});
  EXPECT_EQ(size.Value(), 0);
  EXPECT_EQ(chosen, (std::vector{2, 2}));
}

TEST(Controls, LookLikeAForm) {
  Form form({.draws = true});
  form.field->Focus();
  form.app.Type("東京タワー abc");
  // Each press extends the selection by one letter to the left, so the picture shows "bc"
  // selected.
  form.app.PressKey(Key::Left, {Key::Shift});
  form.app.PressKey(Key::Left, {Key::Shift});
  form.app.TakePicture("input_field");
  form.app.Compose("にほんご");
  form.app.TakePicture("input_field_composing");
  form.app.Tap("Size");
  form.app.TakePicture("dropdown");
}

}  // namespace
}  // namespace engine

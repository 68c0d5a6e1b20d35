/*
 * Drives a ScrollView with simulated drags, flicks and wheel turns and checks where its content
 * comes to lie. The tests build a List, except the one across controls, which loads a page of its
 * own. A List loads the document, collects the heights told by Changed() and runs a first frame.
 * Two scales are compared throughout: Shift() is 0 at the top and grows towards the end, up to the
 * length less the window, while the normalized position runs from 1 at the top down to 0. Layout
 * and callbacks need frames, so changes are followed by steps before such results are read.
 */
#include "engine/core/ComponentType.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// A list of 1000 units in a window of 400, with a bar at its side.
constexpr const char* LIST = R"({
  "name": "List", "rect": { "size": [300, 400] }, "Image": { "_color": "#eeeeee" },
  "ScrollView": { "_content": "Viewport/Content", "_viewport": "Viewport", "_horizontal": false,
                  "_vertical_bar": "Bar", "_vertical_bar_visibility": "HideAndWiden" },
  "children": [
    { "name": "Viewport", "Mask": {}, "children": [
      { "name": "Content", "rect": { "anchor": "fill_top", "size": [0, 1000] }, "children": [
        { "name": "First", "rect": { "anchor": "fill_top", "size": [0, 100] }, "Image": { "_color": "#4080c0" } },
        { "name": "Last", "rect": { "anchor": "fill_bottom", "size": [0, 100] }, "Image": { "_color": "#c08040" } } ] } ] },
    { "name": "Bar", "rect": { "anchor": "fill_right", "size": [20, 0] }, "Image": { "_color": "#cccccc" },
      "ScrollBar": { "_handle": "Bar/Handle" },
      "children": [ { "name": "Handle", "Image": { "_color": "#666666" } } ] } ] })";

// The order of the members matters: view refers into the document that app has loaded, so app has
// to be built first. The callback keeps this, so a List must stay where it was built.
struct List {
  explicit List(TestScreen screen = {}) : app(screen), view(*app.LoadDocument(LIST).Get<ScrollView>()) {
    view.Changed().Add([this](Vec2 position) { heard.push_back(position.y); });
    app.Step();
  }
  // Grows as the content goes up. For 1000 units in a window of 400 it ends at 600, and it is
  // negative while the content is pulled below its top.
  float Shift() { return app.Get<ScrollView>("List")._content->Rect().AnchoredPosition().y; }
  void SetLength(float length) { view._content->Rect().SetSize(Axis::Vertical, length); }

  TestDriver app;
  ScrollView& view;
  std::vector<float> heard;
};

TEST(ScrollView, FollowsTheFingerAndComesBackFromBeyondItsEnds) {
  List list;
  list.app.Drag("List", {50, -200});
  list.app.Step(60);
  EXPECT_NEAR(list.Shift(), 0, 0.5f);  // after swinging back

  list.app.Press("List");
  // The finger goes down by 300, but beyond the end the content follows only in part, so it has to
  // lie between 50 and 200 below its top.
  list.app.Move({0, -300});
  EXPECT_LT(list.Shift(), -50);  // pulled over its top, and held back
  EXPECT_GT(list.Shift(), -200);
  EXPECT_GT(list.view.NormalizedPosition().y, 1);
  list.app.Release();
  list.app.WaitFor(
      "the way back", [&] { return std::abs(list.Shift()) < 0.01f; }, 60);

  list.app.Drag("List", {0, 300});
  EXPECT_NEAR(list.Shift(), 293, 1);  // less the way until the drag began
  // From 293 two more drags of about 383 each would lead to 1059, far past the end. After 60
  // frames the list has to rest at 1000 - 400 = 600.
  list.app.Drag("List", {0, 390});
  list.app.Drag("List", {0, 390});
  list.app.Step(60);
  EXPECT_FLOAT_EQ(list.Shift(), 600);
  EXPECT_FLOAT_EQ(list.view.NormalizedPosition().y, 0);
  // The first drag also went 50 sideways, which must not count while _horizontal is off.
  EXPECT_EQ(list.view._content->Rect().AnchoredPosition().x, 0);
}

TEST(ScrollView, GlidesOnAfterAFlickUntilItIsTouched) {
  List list;
  // Leaves 4600 units to scroll, so that the end doesn't stop the glide before the touch does.
  list.SetLength(5000);
  list.app.Flick("List", {0, 150});
  const float released = list.Shift();
  list.app.Step(10);
  EXPECT_GT(list.Shift(), released + 20);
  // A touch that doesn't move has to end the glide by itself. The place is read after it and must
  // be the same ten frames later.
  list.app.Press("List");
  const float touched = list.Shift();
  list.app.Step(10);
  EXPECT_EQ(list.Shift(), touched);
  list.app.Release();

  list.view.SetVelocity({0, 300});
  list.app.Step(3);
  EXPECT_GT(list.Shift(), touched);
  list.view.StopMovement();
  const float stopped = list.Shift();
  list.app.Step(3);
  EXPECT_EQ(list.Shift(), stopped);
}

// Clamped has to stay at exactly 0, however far the finger pulls down. Unrestricted follows all
// the way: the two moves add up to 220, less the way until the drag begins, which the tolerance of
// 20 allows for.
TEST(ScrollView, KeepsToItsKindOfMovement) {
  for (const auto& [movement, expected] :
       {std::pair{ScrollMovement::Clamped, 0.0f}, {ScrollMovement::Unrestricted, -200.0f}}) {
    List list;
    list.view._movement = movement;
    list.app.Press("List");
    list.app.Move({0, -20});
    list.app.Move({0, -200});
    EXPECT_NEAR(list.Shift(), expected, 20);
    if (movement == ScrollMovement::Clamped) {
      EXPECT_EQ(list.Shift(), 0);
    }
    list.app.Release();
  }
}

TEST(ScrollView, ReadsAndSetsItsPlace) {
  // The normalized place that is set, the shift it has to lead to, and the normalized place that
  // is then read back.
  struct Case {
    float length, set, shift, read;
  };
  // With 600 units to scroll, 0.5 gives (1 - 0.5) * 600 = 300. Content of 200 or 400 fits into the
  // window, so there is nothing to scroll: the shift stays 0 and 1 is read, even after 0 was set.
  for (const Case& each : {Case{1000, 1, 0, 1}, Case{1000, 0, 600, 0}, Case{1000, 0.5f, 300, 0.5f},
                           Case{200, 1, 0, 1}, Case{200, 0, 0, 1}, Case{400, 0, 0, 1}}) {
    List list;
    list.SetLength(each.length);
    list.view.SetNormalizedPosition({0, each.set});
    list.app.Step(2);
    EXPECT_FLOAT_EQ(list.Shift(), each.shift) << each.length << ", " << each.set;
    EXPECT_FLOAT_EQ(list.view.NormalizedPosition().y, each.read) << each.length << ", " << each.set;
  }
}

TEST(ScrollView, TellsOfEveryChangeOfPlaceOrSizeLateInTheFrame) {
  List list;
  list.app.Step(3);
  // The first place is told once. Frames in which nothing changes add nothing.
  EXPECT_EQ(list.heard.size(), 1u);
  list.heard.clear();

  list.view.SetNormalizedPosition(Axis::Vertical, 0.5f);
  // Setting the place doesn't call the listeners at once. They hear of it during the steps that
  // follow.
  EXPECT_TRUE(list.heard.empty());
  list.app.Step(2);
  EXPECT_EQ(list.heard, std::vector{0.5f});
  list.SetLength(1600);
  list.app.Step(2);
  ASSERT_EQ(list.heard.size(), 2u);
  // The shift stays at 300 while the way to scroll grows from 600 to 1600 - 400 = 1200, so the
  // normalized place changes to 0.75 although the content hasn't moved.
  EXPECT_FLOAT_EQ(list.heard.back(), 1 - 300.0f / 1200);
  // A higher window shortens the way to 1100, which changes the normalized place again and is told
  // as well.
  list.view.Owner().Rect().SetSize({300, 500});
  list.app.Step(2);
  EXPECT_EQ(list.heard.size(), 3u);
}

TEST(ScrollView, TurnsWithTheWheel) {
  List list;
  list.view._wheel_sensitivity = 50;
  // The shift changes by the turn times the sensitivity, with the sign reversed: -2 at 50 gives
  // +100. A negative sensitivity turns the direction round, so -1 at -50 then goes back by 50.
  list.app.Wheel("List", -2);
  EXPECT_FLOAT_EQ(list.Shift(), 100);
  list.view._wheel_sensitivity = -50;
  list.app.Wheel("List", -1);
  EXPECT_FLOAT_EQ(list.Shift(), 50);
  // Would lead from 50 to -400. The wheel stops at the end at once, without the pull beyond it
  // that a finger has.
  list.app.Wheel("List", -9);
  EXPECT_FLOAT_EQ(list.Shift(), 0);

  // Also over a view in it that shows all it has.
  SceneObject& first = list.app.Object("List/Viewport/Content/First");
  SceneObject& all = first.AddChild("All");
  all.AddRect().Fill();
  first.Add<ScrollView>()._content = all;
  // The inner view has nothing to scroll, so the turn has to reach the list, whose sensitivity is
  // still -50: 1 gives +50.
  list.app.Wheel("List/Viewport/Content/First", 1);
  EXPECT_FLOAT_EQ(list.Shift(), 50);
}

TEST(ScrollView, HasABarThatShowsAndMovesItAndGoesWhenAllIsInView) {
  List list;
  EXPECT_TRUE(list.app.IsShown("List/Bar"));
  // The bar takes its 20 units from the viewport: 300 - 20. The handle shows the part in view, 400
  // of 1000, which is 160 of the bar's 400.
  EXPECT_FLOAT_EQ(list.app.Object("List/Viewport").Rect().Width(), 280);
  EXPECT_FLOAT_EQ(list.app.Object("List/Bar/Handle").Rect().Height(), 160);
  // The handle can travel 400 - 160 = 240 units, so 120 down is half the way, and half of 600 is
  // 300.
  list.app.Drag("List/Bar/Handle", {0, -120});
  EXPECT_NEAR(list.Shift(), 300, 1);

  // Shorter than the window: the bar goes, the viewport gets its width back, and the content
  // returns from 300 to the top.
  list.SetLength(300);
  list.app.Step(60);
  EXPECT_FALSE(list.app.IsShown("List/Bar"));
  EXPECT_FLOAT_EQ(list.app.Object("List/Viewport").Rect().Width(), 300);
  EXPECT_NEAR(list.Shift(), 0, 0.01f);
}

// Hands drags that go up and down to the list that it lies in.
class Strip : public ScrollView {
 public:
  void OnBeginDrag(PointerEvent& event) override {
    const Vec2 way = event.position - event.press_position;
    // Decided anew when a drag begins and kept until the next one, so a drag can't change sides on
    // its way. The search starts at the parent, so the strip can't find itself. Equal ways, or no
    // list above, leave the drag to the strip.
    _outer = std::abs(way.y) > std::abs(way.x) ? Owner().Parent()->GetAbove<ScrollView>() : nullptr;
    if (!_outer) return ScrollView::OnBeginDrag(event);
    // The touch went to the strip, so the list is first given the potential drag and then the
    // beginning, before OnDrag passes on the rest.
    _outer->OnPotentialDrag(event);
    _outer->OnBeginDrag(event);
  }
  void OnDrag(PointerEvent& event) override { _outer ? _outer->OnDrag(event) : ScrollView::OnDrag(event); }
  void OnEndDrag(PointerEvent& event) override {
    _outer ? _outer->OnEndDrag(event) : ScrollView::OnEndDrag(event);
  }

 private:
  Ref<ScrollView> _outer;
  ENGINE_DESCRIBE(Strip, ScrollView)
};
ENGINE_COMPONENT(Strip)

TEST(ScrollView, NestsAStripInAList) {
  List list;
  SceneObject& first = list.app.Object("First");
  Strip& strip = first.Add<Strip>();
  SceneObject& row = first.AddChild("Row");
  // Fixed to the left edge and as high as its parent, with a width of 900. With the pivot at the
  // left, place() gets smaller as the row is scrolled on.
  row.AddRect().SetAnchors({0, 0}, {0, 1});
  row.Rect().SetPivot({0, 1});
  row.Rect().SetSizeDelta({900, 0});
  strip._content = row;
  strip._vertical = false;
  const auto place = [&] { return row.Rect().AnchoredPosition().x; };

  list.app.Drag("First", {-100, 5});
  EXPECT_NEAR(place(), -95, 10);
  EXPECT_EQ(list.Shift(), 0);
  const float before = place();
  // The 5 units sideways must not move the row, since the drag as a whole belongs to the list.
  list.app.Drag("First", {5, 80});
  EXPECT_EQ(place(), before);
  EXPECT_NEAR(list.Shift(), 75, 10);
}

TEST(ScrollView, ScrollsAcrossItsControlsAndLeavesThemWhatGoesAlong) {
  TestDriver app;
  // Inertia is off, so that no glide from one case runs on into the next.
  auto& view = *app.LoadDocument(R"({ "name": "Page", "rect": { "size": [400, 600] }, "Image": {},
    "ScrollView": { "_content": "Content", "_horizontal": false, "_inertia": false }, "children": [
      { "name": "Content", "rect": { "anchor": "fill_top", "size": [0, 2000] }, "children": [
        { "name": "Slider", "rect": { "anchor": "fill_top", "position": [0, -200], "size": [0, 80] }, "Image": {},
          "Slider": { "_max": 100, "_value": 50 } },
        { "name": "Switch", "rect": { "anchor": "fill_top", "position": [0, -300], "size": [0, 80] }, "Image": {}, "Toggle": {} },
        { "name": "Field", "rect": { "anchor": "fill_top", "position": [0, -400], "size": [0, 80] }, "Image": {},
          "InputField": { "_text": "words", "_label": "Content/Field/Text" },
          "children": [{ "name": "Text", "Text": { "_size": 60 } }] } ] } ] })")
                    .Get<ScrollView>();
  const auto& slider = app.Get<Slider>("Content/Slider");
  const auto& toggle = app.Get<Toggle>("Content/Switch");
  auto& field = app.Get<InputField>("Content/Field");
  const auto shift = [&] { return view._content->Rect().AnchoredPosition().y; };
  struct Case {
    const char* control;
    Vec2 way;
    bool is_value_new;
    bool is_scrolled;
  };
  // Each control is dragged once up across it and once along it. Up has to scroll the page and
  // leave the value alone, along has to change the value and leave the page.
  for (const Case& each : {Case{"Slider", {10, 90}, false, true},
                           {"Slider", {-150, 10}, true, false},
                           {"Switch", {10, 90}, false, true},
                           {"Switch", {-150, 10}, true, false},
                           {"Field", {10, 90}, false, true},
                           {"Field", {-150, 10}, true, false}}) {
    SCOPED_TRACE(std::string(each.control) + (each.is_scrolled ? " across" : " along"));
    // Each case starts at the top with nothing selected in the field. Slider and toggle keep what
    // earlier cases left, since only the values before and after a drag are compared.
    view.SetNormalizedPosition({0, 1});
    field.Focus();
    field.SelectRange(0, 0);
    app.Step();
    // The tuple holds copies, so the values before the drag stay as they were.
    const auto values = [&] { return std::tuple(slider.Value(), toggle.Value(), field.SelectedText()); };
    const auto before = values();
    app.Drag(std::string("Content/") + each.control, each.way);
    EXPECT_EQ(values() != before, each.is_value_new);
    // 90 up is still more than 50 after the way until the drag begins, and the 10 of a drag along
    // stays below it.
    EXPECT_EQ(shift() > 50, each.is_scrolled);
  }
}

TEST(ScrollView, GoesOnFromWhereCodeHasPutItUnderTheFinger) {
  List list;
  list.app.Press("List");
  list.app.Move({0, 200});
  // Code moves the content while the finger is down. The next 30 units have to count from this new
  // place, not from the 200 before it.
  list.view.SetNormalizedPosition(Axis::Vertical, 1);
  list.view.StopMovement();
  list.app.Move({0, 30});
  EXPECT_NEAR(list.Shift(), 30, 1);
  list.app.Release();
  list.app.Step(30);
  // Neither the earlier 200 nor the jump back may send the list gliding off after the release.
  EXPECT_LT(list.Shift(), 100);
}

TEST(ScrollView, LooksLikeAList) {
  List list({.draws = true});
  // A shift of 0.05 * 600 = 30, so that the picture shows the first entry cut off by the mask.
  list.view.SetNormalizedPosition(Axis::Vertical, 0.95f);
  list.app.TakePicture("scroll_view");
}

}  // namespace
}  // namespace engine

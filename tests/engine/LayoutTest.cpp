/*
 * Checks how groups, fitters and elements lay out rectangles, by comparing boxes and heights with
 * sums worked out by hand. Make turns a document into live objects, a test changes something, and
 * the next read of a rectangle has to be right without a frame in between. ExpectBox does that
 * read through BoxIn, relative to the child's own parent. Liquid is an item whose height depends
 * on its width and which counts how often it is asked, so that some tests can bound the work as
 * well as check the result.
 */
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/ui/LayoutGroup.h"

#include <gtest/gtest.h>

namespace engine {

// Wants an area: the narrower it is, the higher, as a text does.
class Liquid : public Component, public LayoutItem {
 public:
  // The three numbers are minimum, preferred and flexible size. The height divides by the current
  // width, so a group has to settle the width before it asks for the height: an area of 5000 at a
  // width of 100 gives 50.
  LayoutSize WantedSize(Axis axis) const override {
    ++asked;
    if (axis == Axis::Horizontal) return {0, _area / 10, 0};
    return {0, _area / Owner().Rect().Width(), 0};
  }
  void SetArea(float area) {
    _area = area;
    // Measured sizes are kept, so without this mark the next read could still give the height of
    // the old area.
    Layout::MarkChanged(*this);
  }
  // Counts both axes and all instances together, so a test sets it to zero before it measures.
  inline static int asked = 0;

 private:
  float _area = 1000;
  ENGINE_DESCRIBE(Liquid, Component, _area)
};
ENGINE_COMPONENT(Liquid)

namespace {

class LayoutTest : public testing::Test {
 protected:
  SceneObject& Make(const std::string& document) {
    const auto made = Template::FromDocument(boost::json::parse(document), Resources::Source(), "test");
    return made->Instantiate();
  }
  Engine _engine;
};

// Left, bottom, width and height within the parent's rectangle.
Box2 BoxIn(const SceneObject& parent, std::string_view path) {
  const SceneObject& child = *parent.Find(path);
  const Box2 box = child.Rect().Box();
  const Box2 around = child.Parent()->Rect().Box();
  const Vec2 place(child.LocalPosition());
  // A box is told from its object's own origin and the local position from the parent's, so the
  // parent's lower left corner is subtracted. For the outsider below, 33 wide in the middle of
  // 400: 0 - 16.5 + 200 = 183.5.
  return {place.x + box.x - around.x, place.y + box.y - around.y, box.width, box.height};
}

void ExpectBox(const SceneObject& parent, std::string_view path, const Box2& expected) {
  const Box2 box = BoxIn(parent, path);
  EXPECT_TRUE(Near(Vec2(box.x, box.y), Vec2(expected.x, expected.y)) &&
              Near(Vec2(box.width, box.height), Vec2(expected.width, expected.height)))
      << path << ": " << box.x << ", " << box.y << ", " << box.width << ", " << box.height;
}

// Two children in a group of 400 x 200: a is 100 x 50 and wants 60 x 40, b is 80 x 30 and wants 120 x 80.
struct GroupCase {
  std::string group;
  Box2 a, b;
};

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
  // Padding counts left, bottom, right, top: with 40 at the top, a starts at 200 - 40 - 50 = 110.
  // Where widths are controlled and expanded, the 220 left over from 400 - 60 - 120 is halved,
  // giving 170 and 230. Expanding without control widens the slots alone: a sits in the middle of
  // 210, at 55. Where padding leaves 90 for the wanted 180, each gets half. In the last grid b
  // takes its cell, the gap and the third cell: 120 + 10 + 120 = 250.
  const GroupCase cases[] = {
      {R"("HorizontalGroup": {})", {0, 150, 100, 50}, {100, 170, 80, 30}},
      {R"("HorizontalGroup": { "_padding": [10, 20, 30, 40], "_spacing": [5, 0] })",
       {10, 110, 100, 50},
       {115, 130, 80, 30}},
      {R"("HorizontalGroup": { "_align": "MiddleCenter", "_spacing": [20, 0] })",
       {100, 75, 100, 50},
       {220, 85, 80, 30}},
      {R"("HorizontalGroup": { "_control_width": true, "_control_height": true })",
       {0, 160, 60, 40},
       {60, 120, 120, 80}},
      {R"("HorizontalGroup": { "_control_width": true, "_expand_width": true, "_align": "LowerLeft" })",
       {0, 0, 170, 50},
       {170, 0, 230, 30}},
      {R"("HorizontalGroup": { "_expand_width": true, "_align": "UpperCenter" })",
       {55, 150, 100, 50},
       {265, 170, 80, 30}},
      // Too little room: both shrink between what they prefer and need.
      {R"("HorizontalGroup": { "_control_width": true, "_padding": [155, 0, 155, 0] })",
       {155, 150, 30, 50},
       {185, 170, 60, 30}},
      {R"("VerticalGroup": {})", {0, 150, 100, 50}, {0, 120, 80, 30}},
      {R"("VerticalGroup": { "_align": "LowerRight", "_spacing": [0, 10] })",
       {300, 40, 100, 50},
       {320, 0, 80, 30}},
      {R"("VerticalGroup": { "_control_width": true, "_expand_width": true })",
       {0, 150, 400, 50},
       {0, 120, 400, 30}},
      {R"("GridGroup": { "_cell_size": [150, 60], "_spacing": [10, 5] })",
       {0, 140, 150, 60},
       {160, 140, 150, 60}},
      {R"("GridGroup": { "_cell_size": [150, 60], "_spacing": [10, 5], "_columns": 1, "_align": "UpperCenter" })",
       {125, 140, 150, 60},
       {125, 75, 150, 60}},
      {R"("GridGroup": { "_cell_size": [120, 60], "_spacing": [10, 5], "_columns": 3, "_last_fills_row": true })",
       {0, 140, 120, 60},
       {130, 140, 250, 60}},
  };
  for (const GroupCase& each : cases) {
    SCOPED_TRACE(each.group);
    // The hidden child stands before a and the ignored one between a and b, so a group that
    // counted either would shift the boxes.
    const SceneObject& group =
        Make(R"({ "name": "group", "rect": { "size": [400, 200] }, )" + each.group + R"(,
      "children": [
        { "name": "hidden", "active": false, "rect": { "size": [33, 33] } },
        { "name": "a", "rect": { "size": [100, 50] }, "LayoutElement": { "_min": [0, 0], "_preferred": [60, 40] } },
        { "name": "outsider", "rect": { "size": [33, 33] }, "LayoutElement": { "_ignored": true } },
        { "name": "b", "rect": { "size": [80, 30] }, "LayoutElement": { "_min": [0, 0], "_preferred": [120, 80] } }
      ] })");
    ExpectBox(group, "a", each.a);
    ExpectBox(group, "b", each.b);
    ExpectBox(group, "outsider", {183.5f, 83.5f, 33, 33});
  }
}

// The text gets the list's width less 20 of padding and 80 of icon. The fitter sets the list's
// height to the sum of its active children and gaps, whatever the 10 in the document says.
constexpr const char* LIST = R"({ "name": "list", "active": false, "rect": { "size": [200, 10] },
  "VerticalGroup": { "_control_width": true, "_control_height": true, "_expand_width": true, "_spacing": [0, 10] },
  "SizeFitter": { "_height": "Preferred" },
  "children": [
    { "name": "row", "rect": {}, "HorizontalGroup": { "_control_width": true, "_control_height": true,
        "_padding": [10, 10, 10, 10] }, "children": [
      { "name": "icon", "rect": {}, "LayoutElement": { "_min": [80, 20], "_preferred": [80, 20] } },
      { "name": "text", "rect": {}, "Liquid": { "_area": 5000 }, "LayoutElement": { "_flexible": [1, -1] } } ] },
    { "name": "last", "rect": {}, "LayoutElement": { "_preferred": [0, 30] } } ] })";

// A text's line breaks decide the height of its row and of the whole list, and code reads it in the next
// line, although nothing has ever been active.
TEST_F(LayoutTest, ReadsAreTrueAtOnceWhileInactive) {
  SceneObject& list = Make(LIST);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 70 + 10 + 30);  // 5000 / (200 - 20 - 80) = 50 high, and the padding
  ExpectBox(list, "last", {0, 0, 200, 30});

  list.Find("row/text")->Get<Liquid>()->SetArea(10000);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 160);
  list.Rect().SetSize(Axis::Horizontal, 300);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 110);
  // An inactive child gives up its gap too, which leaves the row's 70.
  list.Find("last")->SetActive(false);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 70);
  list.Find("row")->Copy(list);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 150);
  list.Find("row")->Destroy();
  EXPECT_FLOAT_EQ(list.Rect().Height(), 70);
  // The copy's text stands 10 + 80 from the left and has 300 - 100 = 200 of width.
  ExpectBox(list, "row(Clone)/text", {90, 10, 200, 50});
}

TEST_F(LayoutTest, OnlyChangedPartsAreLaidOutAgain) {
  SceneObject& list = Make(LIST);
  for (int i = 0; i < 20; ++i) list.Find("row")->Copy(list);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 21 * 80 + 30);
  Liquid::asked = 0;
  for (int i = 0; i < 3; ++i) _engine.Step();
  EXPECT_EQ(Liquid::asked, 0);
  list.Find("row/text")->Get<Liquid>()->SetArea(10000);
  EXPECT_FLOAT_EQ(list.Rect().Height(), 21 * 80 + 30 + 50);
  // A new area in one row may ask its text a few times, while measuring all 21 would exceed the
  // bound.
  EXPECT_LE(Liquid::asked, 8);  // one of 21 texts
}

TEST_F(LayoutTest, ReadsLayOutOnlyWhatTheObjectStandsIn) {
  SceneObject& first = Make(LIST);
  SceneObject& second = Make(LIST);
  const SceneObject& model = SceneObject::Create("model").AddChild("bone");
  _engine.Step();
  first.Find("row/text")->Get<Liquid>()->SetArea(10000);
  // The first list now owes a layout, and the next two reads must leave it owing.
  Liquid::asked = 0;
  model.Position();
  ExpectBox(second, "last", {0, 0, 200, 30});
  EXPECT_EQ(Liquid::asked, 0);
  ExpectBox(first, "row/text", {90, 10, 100, 100});

  // A row that leaves takes along what it owed.
  Ref<SceneObject> row = second.Find("row");
  // Another list is read before this one, so the row is still unsettled when it changes its
  // parent.
  row->Find("text")->Get<Liquid>()->SetArea(10000);
  ExpectBox(first, "last", {0, 0, 200, 30});
  SceneObject& frame = SceneObject::Create("frame");
  frame.AddRect();
  row->SetParent(frame);
  ExpectBox(*row, "text", {90, 10, 100, 100});
  EXPECT_FLOAT_EQ(second.Rect().Height(), 30);

  // An outer list passes its new width on to one inside, through an object that takes no part.
  SceneObject& outer = Make(R"({ "name": "outer", "rect": { "size": [300, 300] },
    "VerticalGroup": { "_control_width": true, "_expand_width": true },
    "children": [ { "name": "page", "rect": {}, "children": [
      { "name": "bar", "HorizontalGroup": { "_control_width": true, "_expand_width": true },
        "children": [ { "name": "a", "rect": {} }, { "name": "b", "rect": {} } ] } ] } ] })");
  // The page has no group; its rectangle alone carries the width from the outer list to the bar,
  // whose two children share 300.
  EXPECT_FLOAT_EQ(outer.Find("page/bar/a")->Rect().Width(), 150);
  outer.Rect().SetSize({500, 300});
  EXPECT_FLOAT_EQ(outer.Find("page/bar/b")->Rect().Width(), 250);
}

// A list that is read after each row: only the new one is measured.
TEST_F(LayoutTest, RowsThatComeOneByOneCostLittle) {
  SceneObject& list = Make(LIST);
  const SceneObject& row = *list.Find("row");
  EXPECT_FLOAT_EQ(list.Rect().Height(), 110);
  Liquid::asked = 0;
  for (int i = 1; i <= 50; ++i) {
    row.Copy(list);
    ASSERT_FLOAT_EQ(list.Rect().Height(), 110 + 80.0f * static_cast<float>(i));
  }
  // Measuring all rows again after each copy would ask more than 1300 times; the bound of 400 has
  // room for the new rows alone.
  EXPECT_LE(Liquid::asked, 50 * 8);
  // What is known of the rows is forgotten with whatever it hung on.
  list.Rect().SetSize(Axis::Horizontal, 300);
  // The texts are 200 wide and 25 high now, so each of the 51 rows has 45, and 52 children have 51
  // gaps.
  EXPECT_FLOAT_EQ(list.Rect().Height(), 51 * 45 + 51 * 10 + 30);
  list.Get<VerticalGroup>()->SetControl(true, false);
  list.Find("last")->Rect().SetSize(Axis::Vertical, 77);
  list.Find("row(Clone)")->Destroy();
  // The back is the first place among the children, which a vertical group puts at the top, hence
  // the height less 77 below.
  list.Find("last")->MoveToBack();
  ExpectBox(list, "last", {0, list.Rect().Height() - 77, 300, 77});
}

TEST_F(LayoutTest, RowsKeepTheSizeThatCodeGivesThem) {
  SceneObject& list = Make(R"({ "name": "list", "rect": { "size": [100, 0] }, "VerticalGroup": {},
    "SizeFitter": { "_height": "Preferred" }, "children": [
      { "name": "a", "rect": { "size": [100, 20] } }, { "name": "b", "rect": { "size": [100, 20] } } ] })");
  // The group doesn't control sizes here, so the 70 stays, and the fitter makes the list 70 + 20
  // high.
  list.Find("a")->Rect().SetSize(Axis::Vertical, 70);
  ExpectBox(list, "b", {0, 0, 100, 20});
  EXPECT_FLOAT_EQ(list.Rect().Height(), 90);
  // Switched off, the group leaves them where they are.
  list.Get<VerticalGroup>()->SetEnabled(false);
  list.Find("a")->Rect().SetAnchoredPosition({0, 5});
  list.Find("b")->MoveToBack();
  EXPECT_EQ(list.Find("a")->Rect().AnchoredPosition(), Vec2(0, 5));
  // Switching it on again places the children anew: b is first now, so a lies at the bottom.
  list.Get<VerticalGroup>()->SetEnabled(true);
  ExpectBox(list, "a", {0, 0, 100, 70});
}

struct AspectCase {
  std::string mode;
  Box2 expected;
};

TEST_F(LayoutTest, AspectFittersFollowLaterChanges) {
  // Of ratio 2 and 50 x 40 in a parent that grows from 100 x 100 to 300 x 100.
  const AspectCase cases[] = {{"WidthControlsHeight", {125, 37.5f, 50, 25}},
                              {"HeightControlsWidth", {110, 30, 80, 40}},
                              {"FitInParent", {50, 0, 200, 100}},
                              {"EnvelopeParent", {0, -25, 300, 150}}};
  for (const AspectCase& each : cases) {
    SCOPED_TRACE(each.mode);
    SceneObject& parent = Make(R"({ "name": "parent", "rect": { "size": [100, 100] }, "children": [
      { "name": "child", "rect": { "size": [50, 40] }, "AspectFitter": { "_ratio": 2, "_mode": ")" +
                               each.mode + R"(" } } ] })");
    // The child's centre moves to (150, 50). A width of 50 gives a height of 25, and a height of
    // 40 a width of 80. To fit inside, 100 of height allow 200 of width; to cover, 300 of width
    // need 150 of height, which is 25 too much on either side.
    parent.Rect().SetSize({300, 100});
    ExpectBox(parent, "child", each.expected);
  }
}

// The height comes from the group, the width from the height, and both from one read.
TEST_F(LayoutTest, AspectFittersInGroups) {
  const SceneObject& row = Make(R"({ "name": "row", "rect": { "size": [500, 60] },
    "HorizontalGroup": { "_control_height": true, "_expand_height": true }, "children": [
      { "name": "a", "rect": { "size": [5, 5] }, "AspectFitter": { "_ratio": 2, "_mode": "HeightControlsWidth" } },
      { "name": "b", "rect": { "size": [5, 5] } } ] })");
  // The row's 60 of height become 120 of width for a, and b starts there; a width read too early
  // would put b at 5.
  ExpectBox(row, "b", {120, 0, 5, 60});
}

}  // namespace
}  // namespace engine

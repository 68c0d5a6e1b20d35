/*
 * Drives the smaller widgets through simulated touches and frames and checks what a user would
 * see: a snapping carousel, nested scrolling, flicks, running and animated texts, item counts, the
 * safe area, rounded corners and touch effects. Each test builds its widget from a short JSON
 * document in a fresh TestDriver, then alternates input or setters with Step() and Wait(), since
 * most effects need frames to pass. Results are read from positions, texts, vertices or pixels.
 * Tests that change global state, such as the safe area's insets, have to mind the tests that
 * follow.
 */
#include "engine/anim/ClipPlayer.h"
#include "engine/core/Project.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/UiDrawing.h"
#include "platform/SafeArea.h"
#include "src/ui/uncalled/FlickObject.h"
#include "src/ui/widgets/ChildScrollRect.h"
#include "src/ui/widgets/PutText.h"
#include "src/ui/widgets/RoundedCorners.h"
#include "src/ui/widgets/ScrollSnap.h"
#include "src/ui/widgets/TextScroll.h"
#include "src/ui/widgets/TouchEffectManager.h"
#include "src/ui/widgets/UseItemInfoView.h"
#include "src/ui/widgets/WaveText.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// ---- Carousel ---------------------------------------------------------------------------------

class ScrollSnapTest : public testing::Test {
 protected:
  ScrollSnapTest() {
    snap.onRelease.Add([this](int actual, int cell) { released = {actual, cell}; });
  }
  // Replaces all cells by count new ones, named by their number so that Shown() can tell them
  // apart. SetupEnd() has to come after the last push, as it closes the filling; settings such as
  // wrapAround and the cell size are made before Fill().
  void Fill(int count) {
    snap.ReleaseAllLayoutElement();
    for (int i = 0; i < count; ++i) {
      SceneObject& cell = SceneObject::Create(std::to_string(i));
      cell.AddRect();
      snap.PushLayoutElement(cell);
    }
    snap.SetupEnd();
  }
  // What stands at the view's left edge.
  std::string Shown() {
    // Compares left edges in world space, so it holds however the content was moved or its cells
    // reordered. While a snap is under way, or with no cells, nothing matches and the answer is
    // "between".
    const SceneObject& content = *snap.Find("Content");
    for (const SceneObject& cell : content.Children())
      if (std::abs(cell.Rect().WorldCorners()[0].x - snap.Owner().Rect().WorldCorners()[0].x) < 0.01f)
        return cell.Name();
    return "between";
  }
  void DragSlowly(float units) {
    // Spread over 90 steps the drag counts as slow, so only its length decides where it snaps, and
    // that happens on release. The wait lets the snap finish.
    app.Press("Snap");
    app.Move({units, 0}, 90);
    app.Release();
    app.Wait(0.3f);
  }

  TestDriver app;
  // Must stay below app, which its initialiser uses. A cell is as wide as the view here, so one
  // fills it.
  ScrollSnap& snap = *app.LoadDocument(R"({ "name": "Snap", "rect": { "size": [600, 200] }, "Image": {},
    "ScrollView": { "_content": "Content", "_vertical": false }, "ScrollSnap": {}, "children": [
      { "name": "Content", "rect": { "anchor": "fill_left", "size": [600, 0] },
        "GridGroup": { "_cell_size": [600, 200], "_rows": 1 } } ] })")
                          .Get<ScrollSnap>();
  std::pair<int, int> released;
};

TEST_F(ScrollSnapTest, StopsAtItsEnds) {
  EXPECT_EQ(snap.CurrentIndex(), 0) << "an empty one";
  Fill(5);
  snap.SnapToPrev();
  app.Wait(0.3f);
  EXPECT_EQ(Shown(), "0");
  // Four rounds reach the last of five cells, and two more push against the end. Touches are shut
  // out in those rounds too, though nothing is left to move to.
  for (int i = 0; i < 6; ++i) {
    snap.SnapToNext();
    snap.SnapToNext();  // ignored: it moves already
    EXPECT_FALSE(snap.Get<GroupAlpha>()->_catches_touches);
    app.Wait(0.3f);
  }
  EXPECT_EQ(Shown(), "4");
  EXPECT_EQ(released, std::pair(4, 4));
  EXPECT_TRUE(snap.is_last_index());
  // Unlike the snaps this needs no wait: the cell stands there at once.
  snap.MoveToIndex(2);
  EXPECT_EQ(Shown(), "2");
}

TEST_F(ScrollSnapTest, GoesRoundWithoutAnEnd) {
  snap.wrapAround = true;
  Fill(5);
  EXPECT_EQ(Shown(), "0");
  // To have something on the left of the first cell, another one is put before it. So cell 0 is
  // second in the content: GetIndex() tells the place, GetActualIndex() the cell.
  EXPECT_EQ(snap.GetIndex(), 1);
  EXPECT_EQ(snap.GetActualIndex(), 0);
  for (int i = 1; i < 12; ++i) {
    snap.SnapToNext();
    app.Wait(0.3f);
    EXPECT_EQ(Shown(), std::to_string(i % 5));
    EXPECT_EQ(snap.CurrentIndex(), i % 5);
  }
  // The way forward ended at cell 11 % 5 = 1, so the first step back gives (10 + 10) % 5 = 0. The
  // added 10 keeps the remainder from going negative: -7 would give -2, while (-7 + 10) % 5 is 3,
  // the cell expected.
  for (int i = 10; i > -8; --i) {
    snap.SnapToPrev();
    app.Wait(0.3f);
    EXPECT_EQ(Shown(), std::to_string((i + 10) % 5));
    EXPECT_EQ(snap.CurrentIndex(), (i + 10) % 5);
  }
  Fill(1);
  EXPECT_EQ(Shown(), "0") << "a single one mustn't be put aside";
}

TEST_F(ScrollSnapTest, FollowsTheFinger) {
  // Three cells of 200 fit into the view now. The size has to be set before Initilize() and
  // Fill(), which build on it.
  snap.Find("Content")->Get<GridGroup>()->SetCellSize({200, 200});
  snap.Initilize(true);
  Fill(9);
  // A slow drag needn't reach half a cell to count: 15 units fall back, but 60 of 200 go on to the
  // next. Likewise 260 is one cell and 60 more, which makes two, from cell 1 to cell 3.
  DragSlowly(-15);
  EXPECT_EQ(Shown(), "0");
  DragSlowly(-60);
  EXPECT_EQ(Shown(), "1");
  DragSlowly(-260);  // more than one cell
  EXPECT_EQ(Shown(), "3");
  DragSlowly(60);
  EXPECT_EQ(Shown(), "2");
  // Fast: it snaps during the drag, and the rest of that does nothing.
  app.Press("Snap");
  app.Move({-120, 0}, 3);
  EXPECT_TRUE(snap.IsLerping());
  app.Wait(0.3f);
  app.Move({-100, 0}, 5);
  app.Release();
  app.Wait(0.3f);
  EXPECT_EQ(Shown(), "3");
  // A timer that runs out meanwhile has to wait.
  app.Press("Snap");
  app.Move({-60, 0}, 90);
  // If this call were kept for later, the release would end at cell 5; the drag alone leads from 3
  // to 4.
  snap.SnapToNext();
  EXPECT_FALSE(snap.IsLerping());
  app.Release();
  app.Wait(0.3f);
  EXPECT_EQ(Shown(), "4");
}

TEST(ChildScrollRect, HandsUprightDragsToItsParent) {
  TestDriver app;
  // Neither list has inertia, so both stand still after a release and their places can be compared
  // exactly.
  app.LoadDocument(R"({ "name": "Outer", "rect": { "size": [600, 600] }, "Image": {},
    "ScrollView": { "_content": "List", "_horizontal": false, "_inertia": false }, "children": [
      { "name": "List", "rect": { "anchor": "fill_top", "size": [0, 2000] }, "children": [
        { "name": "Row", "rect": { "anchor": "fill_top", "size": [0, 400] }, "Image": {},
          "ChildScrollRect": { "_content": "List/Row/Cells", "_vertical": false, "_inertia": false, "parentScrollRect": "" },
          "children": [{ "name": "Cells", "rect": { "anchor": "fill_left", "size": [2000, 0] } }] } ] } ] })");
  const auto place = [&](const char* path) { return app.Object(path).Rect().AnchoredPosition(); };
  // The longer side of the drag decides who gets it, and the other list must not move at all, not
  // even by the 30 units that go its way.
  app.Drag("Outer/List/Row", {-100, 30});
  EXPECT_LT(place("Outer/List/Row/Cells").x, -50);
  EXPECT_EQ(place("Outer/List").y, 0);
  const float across = place("Outer/List/Row/Cells").x;
  app.Drag("Outer/List/Row", {-30, 100});
  EXPECT_GT(place("Outer/List").y, 50);
  EXPECT_EQ(place("Outer/List/Row/Cells").x, across);
  EXPECT_FALSE(app.Get<ChildScrollRect>("Outer/List/Row").IsDragging());
  const float down = place("Outer/List").y;
  // The wheel turns upright, so it too has to pass through the row to the outer list.
  app.Wheel("Outer/List/Row", -1);
  EXPECT_GT(place("Outer/List").y, down + 50);
  EXPECT_EQ(place("Outer/List/Row/Cells").x, across);
}

// ---- Flicks -----------------------------------------------------------------------------------

TEST(FlickObject, TellsTapsFromFlicks) {
  TestDriver app{{.width = 720, .height = 1280}};  // a unit is a pixel
  auto& object = *app.LoadDocument(R"({ "name": "Card", "rect": { "size": [400, 400] }, "Image": {},
    "FlickObject": {} })")
                      .Get<FlickObject>();
  using Direction = FlickObject::FlickCallback::Direction;
  std::string told;
  object.SetClickCallback([&] { told += "tap "; });
  object.AddFlickCallback([&] { told += "right "; }, Direction::Plus);
  object.AddFlickCallback([&] { told += "left "; }, Direction::Minus);
  struct Case {
    Vec2 way;
    float hold;
    const char* told;
  };
  // A touch that moves 15 units is still a tap, and from about 50 sideways it is a flick: 49 does
  // nothing, 52 does. Between the two neither is told. Holding still for 0.6 seconds is no tap,
  // and an upright move counts for neither direction.
  const Case cases[] = {{{0, 0}, 0, "tap "}, {{0, 0}, 0.6f, ""},     {{15, 0}, 0, "tap "},
                        {{49, 0}, 0, ""},    {{52, 0}, 0, "right "}, {{-150, 0}, 0, "left "},
                        {{0, 150}, 0, ""}};
  for (const Case& each : cases) {
    told.clear();
    app.Press("Card");
    app.Wait(each.hold);
    app.Move(each.way, 4);
    app.Release();
    app.Step(2);
    EXPECT_EQ(told, each.told) << each.way.x << " " << each.way.y << " " << each.hold;
  }
}

// ---- Texts ------------------------------------------------------------------------------------

TEST(TextScroll, RunsThroughWhatIsTooNarrow) {
  TestDriver app;
  app.LoadDocument(R"({ "name": "Place", "rect": { "size": [200, 40] }, "Mask": {}, "children": [
    { "name": "Label", "RichText": { "_text": "A rather long name for such a small place", "_wrap": false,
      "_alignment": "Center" }, "TextScroll": { "_text": "Label" } } ] })");
  auto& label = app.Get<RichText>("Place/Label");
  app.Step();
  const float start = label.Vertices()[0].position.x;
  const auto shift = [&] { return label.Vertices()[0].position.x - start; };
  // What sticks out of the place of 200 units, and so how far the text runs until its end is
  // visible.
  const float way = label.PreferredWidth() - 200;
  ASSERT_GT(way, 100);
  app.Wait(0.9f);
  EXPECT_EQ(shift(), 0);
  app.Wait(0.2f);
  EXPECT_LT(shift(), -5);
  // The text moves 150 units a second: a way of 300 would take 300 / 5 / 30 = 2 seconds. It set
  // off after about one second, and 1.1 have passed, so it has arrived and is within its pause at
  // the end.
  app.Wait(way / 5 / 30);  // however many frames are drawn
  EXPECT_NEAR(shift(), -way, 0.01f) << "its end is to be seen for a second";
  float least = 0, most = 0;
  for (int frame = 0; frame < 600; ++frame) {
    app.Step();
    least = std::min(least, shift());
    most = std::max(most, shift());
  }
  // It runs on until its whole width has passed the left edge, then jumps to the right side, which
  // shows as a positive shift.
  EXPECT_NEAR(least, -label.PreferredWidth(), 1);
  EXPECT_GT(most, 100) << "it comes in again from the right";

  label.SetText("Short");
  app.Wait(2);
  const float rest = label.Vertices()[0].position.x;
  EXPECT_GT(rest, start + 50) << "what fits stands in the middle, what doesn't begins at the left";
  app.Wait(2);
  EXPECT_EQ(label.Vertices()[0].position.x, rest);
}

TEST(TextScroll, ShrinksALittleBeforeItRuns) {
  TestDriver app;
  app.LoadDocument(R"({ "name": "Place", "rect": { "size": [200, 40] }, "Mask": {}, "children": [
    { "name": "Label", "RichText": { "_text": "A name that nearly fits", "_wrap": false, "_best_fit": true,
      "_min_size": 18, "_max_size": 22 }, "TextScroll": { "_text": "Label" } } ] })");
  auto& label = app.Get<RichText>("Place/Label");
  const float whole = label.PreferredWidth();
  // Between sizes 22 and 18 a text can shrink to 18 / 22 = 0.82 of its width. A place of 0.85 is
  // met by shrinking, so the text rests; 0.75 would need size 16.5, so it has to run.
  for (const auto& [share, runs] : {std::pair(0.85f, false), std::pair(0.75f, true)}) {
    app.Object("Place").Rect().SetSize({whole * share, 40});
    app.Step(2);
    const float start = label.Vertices()[0].position.x;
    app.Wait(1.5f);
    EXPECT_EQ(label.Vertices()[0].position.x != start, runs) << share;
  }
}

TEST(TextScroll, ComesBackEvenIfItNeverGetsWhollyOut) {
  TestDriver app;
  app.LoadDocument(R"({ "name": "Place", "rect": { "size": [100, 40] }, "children": [
    { "name": "Label", "RichText": { "_text": "A rather long name for such a small place", "_wrap": false },
      "TextScroll": { "_text": "Label", "_scroll_speed": 500, "_fade_out_speed": 0.1, "_fade_in_speed": 0.1,
        "_head_stop_time": 0.1, "_terminal_stop_time": 0.1, "_offset_val": -1 } } ] })");
  auto& label = app.Get<RichText>("Place/Label");
  const float text_width = label.PreferredWidth();
  const float start = label.Vertices()[0].position.x;
  int times_out = 0;
  bool was_out = false;
  for (int frame = 0; frame < 120; ++frame) {
    app.Step();
    // The one unit of slack counts a text that stops just short of being out. Only the step into
    // that state is counted, so a text that got stuck there would give 1, and more than 1 means
    // that it came back.
    const bool is_out = label.Vertices()[0].position.x < start - text_width + 1;
    times_out += is_out && !was_out;
    was_out = is_out;
  }
  EXPECT_GT(times_out, 1);
}

TEST(TextScroll, RestsAtItsBeginningAndLeavesNoCardWithoutName) {
  TestDriver app{{.width = 720, .height = 1280, .draws = true}};
  app.LoadDocument(R"({ "name": "Card", "rect": { "size": [200, 60] }, "Image": {}, "children": [
    { "name": "Name", "use": "Style/RunningName" } ] })");
  auto& label = app.Get<RichText>("Card/Name/Text");
  label.SetText("ポルセリーナ・もみの木");
  app.Step(2);
  const Box2 place = label.Owner().Rect().Box();
  const float right = place.x + place.width;
  // How much of a letter is to be seen at a place.
  const auto opacity = [&](float x) {
    float most = 0;
    const std::span<FlatVertex> corners = label.Vertices();
    for (size_t i = 0; i + 3 < corners.size(); i += 4) {
      const FlatVertex &from = corners[i], &to = corners[i + 2];
      if (from.position.x > x || to.position.x < x) continue;
      const float share = (x - from.position.x) / std::max(to.position.x - from.position.x, 0.01f);
      most = std::max(most, Lerp(from.color.a, to.color.a, share) / 255);
    }
    return most;
  };
  const float start = label.Vertices()[0].position.x;
  ASSERT_GT(label.Vertices().back().position.x, right);
  EXPECT_GT(opacity(start + 1), 0.99f);
  EXPECT_LT(opacity(right - 0.5f), 0.35f) << "a letter is cut";
  SetFramesADrawing(1);
  // The last scale is 1, so the card has its own size again for the counts below, which compare
  // with start exactly.
  for (const float scale : {1.4f, 1.1f, 1.0f}) {  // as in a window that opens
    app.Object("Card").SetLocalScale(Vec3(scale));
    app.Step();
    for (int frame = 0; frame < 12; ++frame) {
      app.Step();
      EXPECT_LT(opacity(right - 0.5f), 0.35f) << "its letters were made anew at another size";
    }
  }
  app.TakePicture("running-name");

  int empty = 0, longest_empty = 0, resting = 0, rests = 0, moving = 0;
  for (int frame = 0; frame < 60 * 20; ++frame) {
    const float before = label.Vertices()[0].position.x;
    app.Step();
    const float now = label.Vertices()[0].position.x;
    bool is_empty = true;
    // The place is sampled every two units and counts as empty if no sample reaches 0.2.
    for (float x = place.x; x < right; x += 2) is_empty &= opacity(x) < 0.2f;
    empty = is_empty ? empty + 1 : 0;
    longest_empty = std::max(longest_empty, empty);
    resting = now == start ? resting + 1 : 0;
    // Counted at the moment a rest reaches 60 steps, so a longer one isn't counted twice.
    rests += resting == 60;
    moving += now != before;
  }
  EXPECT_LE(longest_empty, 12);
  EXPECT_GE(rests, 3);
  EXPECT_LT(moving, 600) << "what moves keeps a processor busy";
}

// As in a list that the user scrolls, or a window that is pulled smaller.
TEST(TextScroll, StaysWhereItIsWhileItsPlaceMovesAndShrinks) {
  TestDriver app{{.width = 642, .height = 1389, .draws = true}};
  app.LoadDocument(R"({ "name": "Page", "children": [
    { "name": "Camera", "Camera": { "_is_main": true, "_orthographic": true } },
    { "name": "Layer", "rect": {}, "UiLayer": { "_camera": "Camera" } } ] })");
  SceneObject& place = app.LoadDocument(R"({ "name": "Place", "rect": { "size": [200, 40] }, "Mask": {},
    "children": [{ "name": "Label",
      "RichText": { "_text": "A rather long name for such a small place", "_wrap": false },
      "TextScroll": { "_text": "Label", "_scroll_speed": 1 } }] })");
  place.SetParent(app.Object("Layer"));
  auto& label = app.Get<RichText>("Place/Label");
  // By now the first pause of about a second is over and the text runs.
  app.Wait(1.3f);
  SetFramesADrawing(1);
  float last = label.Vertices()[0].position.x;
  for (int frame = 0; frame < 60; ++frame) {
    place.Rect().SetAnchoredPosition({0, 7.1f * static_cast<float>(frame)});
    // From frame 31 on the place shrinks too, down to 1 - 0.004 * 29 = 0.884 at the last. The
    // vertices are in the label's own space, so neither change may show in them, only the one unit
    // of each step.
    if (frame > 30) place.SetLocalScale(Vec3(1 - 0.004f * static_cast<float>(frame - 30)));
    app.Step();
    const float now = label.Vertices()[0].position.x;
    // An assertion that ends the test, as each frame is measured against the one before.
    ASSERT_NEAR(now, last - 1, 0.5f) << "frame " << frame;
    last = now;
  }
}

TEST(PutText, WritesLetterByLetter) {
  TestDriver app;
  auto& label =
      *app.LoadDocument(R"({ "name": "Label", "Text": { "_text": "" }, "PutText": { "_ui_text": "" } })")
           .Get<Text>();
  app.Wait(0.2f);
  label.Get<PutText>()->SetText("aあ😀");
  std::vector<std::string> seen;
  for (int frame = 0; frame < 60; ++frame) {
    app.Step();
    // Keeps a text only when it differs from the last one, so the list doesn't depend on how many
    // frames a letter takes. The letters have one, three and four bytes in UTF-8; cutting inside
    // one would show up as an extra entry.
    if (seen.empty() || seen.back() != label.GetText()) seen.push_back(label.GetText());
  }
  EXPECT_EQ(seen, (std::vector<std::string>{"", "a", "aあ", "aあ😀"}));
  // From here the text is set on the label itself, and PutText has to notice it.
  label.SetText("old");
  app.Wait(0.15f);
  label.SetText("new");
  app.Wait(0.5f);
  EXPECT_EQ(label.GetText(), "new") << "a text that comes while another is written";
  label.SetText("hidden meanwhile");
  app.Wait(0.3f);
  // No frame follows in which the rest could be written, so the whole text must be there as soon
  // as the object is switched off.
  label.Owner().SetActive(false);
  EXPECT_EQ(label.GetText(), "hidden meanwhile");
}

TEST(WaveText, MovesLetterAfterLetter) {
  TestDriver app;
  SceneObject& page = app.LoadDocument(R"({ "name": "Page", "rect": { "size": [600, 100] },
    "WaveText": { "_origin_text": "Source", "_parent": "Letters", "_base_text": "Letters/Letter", "_layout_group": "Letters" },
    "children": [
      { "name": "Source", "RichText": { "_text": "Wave" } },
      { "name": "Letters", "HorizontalGroup": { "_control_width": true }, "children": [
        { "name": "Letter", "RichText": { "_wrap": false }, "ClipPlayer": { "_plays_on_activation": false },
          "WaveTextItem": { "_text": "Letters/Letter", "_animation": "Letters/Letter" } } ] } ] })");
  const auto hop = std::make_shared<AnimationClip>();
  hop->length = 0.2f;
  hop->curves = {{"", "rect_position.y", {{0, Vec4(0), Ease::Linear}, {0.2f, Vec4(50), Ease::Linear}}}};
  SceneObject& letters = *page.Find("Letters");
  // The letters were made while the document loaded, so each needs the clip now, before the first
  // frame plays it.
  for (SceneObject& letter : letters.Children()) letter.Get<ClipPlayer>()->AddClip(hop);
  EXPECT_EQ(app.TextOf("Page/Letters"), "W\na\nv\ne");
  app.Wait(0.15f);
  // Child 0 is the pattern the letters are copied from, so 1 is the "W" and 2 the "a". Within the
  // 0.2 seconds of the hop the earlier letter must be ahead, thus higher.
  EXPECT_GT(letters.Child(1)->LocalPosition().y, letters.Child(2)->LocalPosition().y + 1);
  EXPECT_LT(letters.Child(1)->LocalPosition().x, letters.Child(2)->LocalPosition().x);
  page.Get<WaveText>()->SetText("Hi");
  EXPECT_EQ(app.TextOf("Page/Letters"), "H\ni");
  // The pattern and four letters: those that "Hi" doesn't need are kept for a longer text, not
  // destroyed.
  EXPECT_EQ(letters.ChildCount(), 5);
  page.Get<WaveText>()->SetText("a b");
  // The group takes widths from the texts, so the blank, which is child 2, needs a width of its
  // own.
  EXPECT_GT(letters.Child(2)->Rect().Width(), 3) << "words stay apart";
}

// ---- The rest ---------------------------------------------------------------------------------

TEST(UseItemInfoView, ShowsWhatIsLeft) {
  TestDriver app;
  auto& view = *app.LoadDocument(R"({ "name": "Info", "rect": {}, "children": [
      { "name": "Before", "RichText": {} }, { "name": "After", "RichText": {} }, { "name": "Use", "RichText": {} } ],
    "UseItemInfoView": { "_item_value_before_num_text": "Before", "_item_value_after_num_text": "After",
      "_item_use_num_text": "Use" } })")
                    .Get<UseItemInfoView>();
  view.SetItemValue(1200, 1500);
  // 1200 - 1500 leaves -300, shown in the colour for a shortage. The second call has enough again
  // and must also put the usual colour back.
  EXPECT_EQ(app.TextOf("Info"), "1,200\n-300\n(-1,500)");
  EXPECT_EQ(view._item_value_after_num_text->GetColor(), view._shortage_text_color);
  view.SetItemValue(1234567, 234567);
  EXPECT_EQ(app.TextOf("Info"), "1,234,567\n1,000,000\n(-234,567)");
  EXPECT_EQ(view._item_value_after_num_text->GetColor(), view._default_text_color);
}

TEST(SafeAreaAdjuster, KeepsClearOfTheNotch) {
  TestDriver app{{.width = 1080, .height = 2400}};
  platform::SafeArea::SetInsets({0, 50, 0, 100});
  const UiRect& rect =
      app.LoadDocument(
             R"({ "name": "Page", "rect": { "anchor": "fill" }, "SafeAreaAdjuster": { "top": true } })")
          .Rect();
  EXPECT_EQ(rect.AnchorMin(), Vec2(0));
  // Of 2400 pixels the upper 100 are kept free, which leaves 2300. The 50 at the lower end are
  // ignored, as only "top" is set.
  EXPECT_NEAR(rect.AnchorMax().y, 2300 / 2400.0f, 0.0001f);
  // The insets are shared by the whole process and would shift the layouts of later tests.
  platform::SafeArea::SetInsets(Vec4(0));
}

TEST(RoundedCorners, CutTheImage) {
  TestDriver app{{.draws = true}};
  app.LoadDocument(R"({ "name": "Card", "rect": { "size": [400, 240] }, "Image": { "_color": "accent" },
    "RoundedCorners": { "Radius": 60 } })");
  app.TakePicture("widgets_rounded_corners");
  const auto picture = Renderer::CaptureScreen();
  const auto at = [&](float x, float y) {
    const Vec2 pixel = app.PixelsAt("Card") + Vec2(x, y) * app.PixelsPerUnit();
    return picture->At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
  };
  // The card reaches 200 by 120 units from its middle. This point lies 56 units both ways from the
  // centre of the corner's arc at (140, 60), about 79 in all and beyond the radius of 60, so the
  // background has to show.
  EXPECT_EQ(at(196, 116), at(250, 0)) << "a corner isn't cut";
  EXPECT_EQ(at(196, 0), at(0, 0));
  // Without this the checks above could pass on a picture of one colour.
  EXPECT_NE(at(0, 0), at(250, 0));
}

TEST(TouchEffect, FollowsTheFinger) {
  TestDriver app{{.draws = true}};
  app.LoadDocument(R"({ "name": "Page", "children": [
    { "name": "Camera", "Camera": { "_is_main": true, "_orthographic": true, "_background": "background" } },
    { "name": "Layer", "rect": {}, "UiLayer": { "_camera": "Camera" }, "children": [
      { "name": "Card", "rect": { "size": [600, 600] }, "Image": { "_color": "surface" } } ] } ] })");
  auto& manager = *app.LoadTemplate("Prefabs/TouchEffectManager").Get<TouchEffectManager>();
  manager.Restart(Camera::Main());
  // Counts the systems with living particles, not all that exist, so idle ones don't matter.
  const auto playing = [&] {
    int count = 0;
    for (const ParticleSystem* each : Scenes::GetAll<ParticleSystem>()) count += each->IsAlive();
    return count;
  };
  app.Press("Card");
  EXPECT_EQ(playing(), 1);
  app.Wait(0.2f);
  EXPECT_EQ(playing(), 1) << "a finger at rest makes no more";
  app.Move({200, 100}, 15);
  EXPECT_EQ(playing(), 2) << "two on the way; the first is gone";
  app.TakePicture("widgets_touch_effect");
  app.Release();
  app.Wait(1.5f);
  EXPECT_EQ(playing(), 0);
  manager.SetEnableEfect(false);
  app.Tap("Card");
  EXPECT_EQ(playing(), 0);

  int eyes = 0;
  // Exactly one camera may see this layer; with two, whatever is on it would be drawn twice.
  for (const Camera* camera : Camera::All())
    eyes += camera->_culling_mask.Has(Project::LayerNumber("AppSystem"));
  EXPECT_EQ(eyes, 1);
  // A second start has to replace what the first one made: there remain the page's camera and one
  // more.
  manager.Restart(Camera::Main());
  app.Step();
  EXPECT_EQ(Camera::All().size(), 2u);
}

}  // namespace
}  // namespace tovrik

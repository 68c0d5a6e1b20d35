/*
 * Tests the app's scrolling lists on small layouts built from text, without pages or a server. A
 * test loads a layout through ListDocument, gives the list component its rows, then scrolls, drags
 * or swaps rows and looks at what is shown. Much of it is about reuse: lists hold few cells and
 * bind them to other rows, so the tests compare the cell objects as well as texts and places.
 * Layout and reuse happen while the app steps, so most checks need a step after a change.
 */
#include "engine/core/ComponentType.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Text.h"
#include "src/browse/uncalled/EditDataScroller.h"
#include "src/ui/CustomScroll.h"
#include "src/ui/VekVerticalScrollView.h"
#include "src/ui/uncalled/ScrollerCustom.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// A scroll view of 300 x 400 on a layer; the components under test stand on "List".
std::string ListDocument(const std::string& component, const std::string& cell) {
  // The component comes as one JSON member without a comma of its own, and the cell as one object
  // or several parted by commas. The content starts with no height; the list under test has to
  // give it one.
  return R"({ "name": "Layer", "rect": {}, "UiLayer": {}, "children": [
    { "name": "List", "rect": { "anchor": "center", "size": [300, 400] }, "Image": {},
      "ScrollView": { "_content": "List/Viewport/Content", "_viewport": "List/Viewport", "_horizontal": false },)" +
         component + R"(,
      "children": [ { "name": "Viewport", "Mask": {}, "children": [
        { "name": "Content", "rect": { "anchor": "fill_top", "size": [0, 0] }, "children": [)" +
         cell + "] } ] } ] } ] }";
}

// The pivot is the upper left corner, so a cell's position is that of its corner. Tests and lists
// look up the children by name. Its 90 units and a gap of 10 make the 100 per line that the
// numbers below count on.
constexpr const char* CELL =
    R"({ "name": "BaseObj", "rect": { "size": [90, 90], "pivot": [0, 1] }, "Image": { "_color": "accent_soft" },
  "children": [ { "name": "Image", "Image": {} }, { "name": "Selected", "Image": { "_color": "accent" } },
                { "name": "Text", "RichText": { "_size": 20 } } ] })";

Scroller::Rows MakeRows(int count) {
  auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (int i = 0; i < count; ++i) {
    rows->push_back(std::make_shared<ScrollerData>());
    // Key and text are both the row's number, so a test can tell from the text on the screen which
    // row a cell is bound to.
    rows->back()->key = rows->back()->text = std::to_string(i);
    rows->back()->image_path = "Style/Icon/star";
    rows->back()->load_mode = Scroller::LOAD_MODE::resources;
  }
  return rows;
}

// The texts come one to a line; with spaces instead they can be compared as a single string.
std::string ShownTexts(TestDriver& app) {
  std::string text = app.TextOf("List");
  std::ranges::replace(text, '\n', ' ');
  return text;
}

TEST(Scroller, KeepsOnlyTheCellsThatAreSeen) {
  TestDriver app;
  app.LoadDocument(ListDocument(R"("Scroller_SelectingActive": {})", CELL));
  auto& list = app.Get<Scroller_SelectingActive>("List");
  std::string tapped;
  list._item_listener = [&](const Scroller::Row& row) { tapped = row->key; };
  list.Startup(Scroller::SCROLL_MODE::vertical, MakeRows(100));
  app.Step();
  // 4 lines of 100 units can be seen, and one more is there.
  EXPECT_EQ(app.Object("List/Viewport/Content").ChildCount(), 1 + 15);
  EXPECT_EQ(ShownTexts(app), "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14");

  // The template is the first BaseObj, so [5] is the fifth cell and shows row 4. GetItemObj below
  // leaves the template out and takes 4 for the same cell.
  app.Tap("BaseObj[5]");
  EXPECT_EQ(tapped, "4");
  list.AddSelectingKey("4");
  EXPECT_TRUE(list.GetItemObj(4)->Find("Selected")->IsActive());
  EXPECT_FALSE(list.GetItemObj(3)->Find("Selected")->IsActive());

  // 0 is the bottom and 1 the top. Row 99 then has to be shown by cells that began with the first
  // rows.
  app.Get<ScrollView>("List").SetNormalizedPosition(Axis::Vertical, 0);
  app.Step(2);
  EXPECT_TRUE(ShownTexts(app).find("99") != std::string::npos) << ShownTexts(app);
  EXPECT_FALSE(list.GetItemObj(4)->Find("Selected")->IsActive());  // the cell shows another row now

  // The window gets higher.
  app.Object("List").Rect().SetSize(Axis::Vertical, 800);
  app.Step(2);
  // At 800 units, 8 lines of 3 can be seen, which are the rows 0 to 23. The list has to make more
  // cells than it needed at first.
  list.SetScrollBarPos(1);
  EXPECT_NE(ShownTexts(app).find("23"), std::string::npos) << ShownTexts(app);

  list.SetScrollerData(MakeRows(0));
  list.ChangeScrollerData(true, Scroller::SCROLL_MODE::vertical);
  app.Step();
  // Only the template is left; the cells themselves are gone, not just hidden.
  EXPECT_EQ(app.Object("List/Viewport/Content").ChildCount(), 1);
}

// The active cell with that text; none when there is none.
Ref<SceneObject> CellOf(TestDriver& app, const std::string& text) {
  // Cells that wait for reuse are inactive and may still hold an old text, so they don't count.
  for (SceneObject& cell : app.Object("List/Viewport/Content").Children())
    if (cell.IsActive() && cell.Find("Text")->Get<RichText>()->GetText() == text) return cell;
  return nullptr;
}

// While the user types, rows that still fit keep the cells that show them, and with them their pictures.
TEST(Scroller, KeepsTheCellsOfRowsThatStay) {
  TestDriver app;
  app.LoadDocument(ListDocument(R"("Scroller": { "_max_column_count": 1 })", CELL));
  auto& list = app.Get<Scroller>("List");
  const Scroller::Rows all = MakeRows(5);
  // Each row gets a picture of its own; with one for all, a cell that had passed to another row
  // would still seem to have kept its picture.
  for (size_t i = 0; const char* icon : {"star", "heart", "home", "gift", "lock"})
    (*all)[i++]->image_path = std::string("Style/Icon/") + icon;
  list.Startup(Scroller::SCROLL_MODE::vertical, all);
  app.Step();
  const Ref<SceneObject> cell = CellOf(app, "3");
  const auto picture = cell->Find("Image")->Get<Image>()->GetSprite();
  // The digits are the rows that are left, and the number is the line where row 3 should then
  // stand, or -1 if it isn't among them. Row 3 has to get the very same cell back even after the
  // empty list, which comes before \"01234\".
  for (const auto& [numbers, line] : {std::pair{"13", 1}, {"3", 0}, {"", -1}, {"01234", 3}, {"24", -1}}) {
    const auto rows = std::make_shared<std::vector<Scroller::Row>>();
    for (const char number : std::string_view(numbers))
      rows->push_back((*all)[static_cast<size_t>(number - '0')]);
    list.SetScrollerData(rows);
    list.ChangeScrollerData(false, Scroller::SCROLL_MODE::vertical);
    app.Step();
    for (const Scroller::Row& row : *rows)
      EXPECT_TRUE(CellOf(app, row->text)) << numbers << ": " << row->text;
    EXPECT_EQ(CellOf(app, "3"), line >= 0 ? cell : nullptr) << numbers;
    if (line < 0) continue;
    EXPECT_EQ(cell->LocalPosition().y, -100 * static_cast<float>(line)) << numbers;
    EXPECT_EQ(cell->Find("Image")->Get<Image>()->GetSprite(), picture) << numbers;
  }
}

TEST(Scroller, SnapsToWholePages) {
  TestDriver app;
  app.LoadDocument(ListDocument(R"("Scroller": { "_max_column_count": 1, "_space_vertical": 10 })", CELL));
  auto& list = app.Get<Scroller>("List");
  std::string active;
  list._active_item_listener = [&](const std::string& key) { active = key; };
  // The last argument turns the snapping on. With one column and a gap of 10, a page is one row of
  // 100 units.
  list.Startup(Scroller::SCROLL_MODE::vertical, MakeRows(20), true);
  app.Step();
  struct Case {
    float from, to;
    const char* active;
  };
  // Halves go to the even page; the last rows share a screen.
  for (const auto& [from, to, row] :
       {Case{250, 200, "2"}, {350, 400, "4"}, {130, 100, "1"}, {1990, 1590, "19"}}) {
    // Puts the content somewhere by hand and then only lets the pointer go, so that the snapping
    // is tested without the drag before it. 250 is 2.5 pages and goes to 2, 350 is 3.5 and goes to
    // 4. The 20 rows are 20 x 90 + 19 x 10 = 1990 high, so in a view of 400 the content stops at
    // 1590, though row 19 is the active one.
    app.Object("List/Viewport/Content").Rect().SetAnchoredPosition({0, from});
    PointerEvent event;
    list.OnPointerUp(event);
    app.Step(60);
    EXPECT_EQ(app.Object("List/Viewport/Content").Rect().AnchoredPosition().y, to);
    EXPECT_EQ(active, row);
  }

  list.Startup(Scroller::SCROLL_MODE::vertical, MakeRows(20), true);
  app.Step();
  // The drag begins on a cell, which gets the pointer instead of the list; the release has to
  // reach the list all the same. 175 units are nearest to page 2.
  app.Drag("BaseObj[2]", {0, 175});
  app.Step(60);
  EXPECT_EQ(app.Object("List/Viewport/Content").Rect().AnchoredPosition().y, 200) << "from a cell too";
}

TEST(ScrollerCustom, RepeatsItsBlockOfRows) {
  TestDriver app;
  // Two templates of different height that take three rows each, one for every child.
  const std::string rows = R"(
    { "name": "Low", "rect": { "size": [300, 100] }, "children": [ { "name": "a" }, { "name": "b" }, { "name": "c" } ] },
    { "name": "High", "rect": { "size": [300, 200] }, "children": [ { "name": "a" }, { "name": "b" }, { "name": "c" } ] })";
  app.LoadDocument(ListDocument(
      R"("ScrollerCustom": { "_scroll_item_list": ["List/Viewport/Content/Low", "List/Viewport/Content/High"] })",
      rows));
  auto& list = app.Get<ScrollerCustom>("List");
  list.Startup(Scroller::SCROLL_MODE::vertical, MakeRows(7));
  // Seven rows fill Low, High and a third of another Low: 100 + 200 + 100, and two gaps of 10.
  EXPECT_EQ(app.Object("List/Viewport/Content").Rect().Height(), 420);
  list.SetScrollerData(MakeRows(70));
  list.ChangeScrollerData(true, Scroller::SCROLL_MODE::vertical);
  app.Step();
  // 70 rows would fill 24 blocks, but just 20 exist beside the two templates.
  EXPECT_EQ(app.Object("List/Viewport/Content").ChildCount(), 2 + 20);
}

TEST(EditDataScroller, SelectsOnePoseOfEitherKind) {
  TestDriver app;
  app.LoadDocument(
      ListDocument(R"("EditDataScroller": { "_scroll_item_list": ["List/Viewport/Content/Row"] })",
                   R"({ "name": "Row", "rect": { "size": [300, 90] }, "HorizontalGroup": {}, "children": [)" +
                       std::string(CELL) + "," + CELL + "," + CELL + "] }"));
  auto& list = app.Get<EditDataScroller>("List");
  // Captured by reference below, so the test can switch to the other kind while the list is
  // running.
  bool shows_presets = true;
  std::string told;
  list._is_preset_select_mode = [&] { return shows_presets; };
  // This starts the text anew and the name is added to it, so the expected strings also check the
  // order: first whether the user can go on, then the name.
  list._change_next_btn_interactable_action = [&](bool can_go_on) { told = can_go_on ? "next " : "stay "; };
  list._update_pose_name_action = [&](const std::string& name) { told += name; };
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const char* name : {"sit", "run", "fly", "lie"}) {
    rows->push_back(std::make_shared<EditDataScrollerData>());
    rows->back()->key = rows->back()->text = name;
  }
  list.Startup(Scroller::SCROLL_MODE::vertical, rows);
  // Row[0] is the template. Three poses fill Row[1], and the fourth begins Row[2]. Being a map it
  // goes through the names by alphabet, which is the order of the marks in the result.
  const std::map<std::string, std::string> cells = {{"sit", "Row[1]/BaseObj[0]"},
                                                    {"run", "Row[1]/BaseObj[1]"},
                                                    {"fly", "Row[1]/BaseObj[2]"},
                                                    {"lie", "Row[2]/BaseObj[0]"}};
  // What is told, and what is marked then.
  const auto tap = [&](const std::string& name) {
    app.Tap(cells.at(name));
    std::string marked;
    for (const auto& [each, path] : cells)
      if (app.IsShown(path + "/Selected")) marked += " " + each;
    return told + ":" + marked;
  };
  app.Step();
  EXPECT_EQ(tap("run"), "next run: run");
  EXPECT_EQ(tap("lie"), "next lie: lie");
  // A second tap on the selected pose takes the selection back: there is no way on, the name is a
  // dash and nothing is marked.
  EXPECT_EQ(tap("lie"), "stay -:");
  EXPECT_EQ(tap("sit"), "next sit: sit");
  shows_presets = false;
  // \"sit\" was selected as a preset and doesn't count for the other kind. Selecting \"fly\" there
  // then drops it for good.
  EXPECT_FALSE(list.IsSelected());
  tap("fly");
  EXPECT_EQ(list.GetSelectScrollerData()->key, "fly");
  shows_presets = true;
  EXPECT_FALSE(list.IsSelected()) << "the other kind's selection has gone";
}

// ---- Rows of any length -----------------------------------------------------------------------

struct TextRow : CustomScroll::ScrollData {
  // The height is a factor of one column's width, not a length, and it stays so for a row over
  // several columns: 0.5 with two columns of 147 gives 73, not half of 299.
  TextRow(int number, float height, int columns) : _number(number), _height(height), _columns(columns) {}
  float GetHeight() const override { return _height; }
  int GetUseCol() const override { return _columns; }
  int _number;
  float _height;
  int _columns;
};

class ListHost : public CustomScroll::ICustomScroll {
 public:
  struct Element : CustomScroll::ListElementObject {
    void InitListSceneObject(SceneObject&) override {}
    // Called whenever the element gets a row, so the text has to be set anew each time. The cast
    // relies on tests filling the list with TextRow only.
    void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
      _mainObject->Find("Text")->Get<RichText>()->SetText(
          std::to_string(static_cast<TextRow&>(*data)._number));
    }
  };
  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override {
    return std::make_unique<Element>();
  }
  void OnContentsHead() override { signals += "head "; }
  void OnContentsEnd() override { signals += "end "; }
  // Collects the signals in order, so a test can see how often they came as well as which.
  std::string signals;
};

class CustomScrollTest : public testing::Test {
 protected:
  // Static, because it runs while the members are still being made. The list is a reference into
  // the app's scene, so app has to be declared before it.
  static CustomScroll& Load(TestDriver& app) {
    app.LoadDocument(ListDocument(R"("CustomScroll": { "_topMargin": 10 })", CELL));
    return app.Get<CustomScroll>("List");
  }
  CustomScrollTest() {
    list.Init(host);
    list.AddElemObject(app.Object("BaseObj"), 12);
    // The template has to be hidden, or its own text object would be among the active cells.
    app.Object("List/Viewport/Content/BaseObj").SetActive(false);
  }
  // Changes the vector in place. The list shares it, so tests may also edit the rows directly and
  // call Relocate. Numbers follow the position at filling time and stay with their row when others
  // are removed.
  void SetRows(const std::vector<std::pair<float, int>>& heights_and_columns) {
    rows->clear();
    for (const auto& [height, columns] : heights_and_columns)
      rows->push_back(std::make_shared<TextRow>(static_cast<int>(rows->size()), height, columns));
    list.SetData(rows);
  }
  // Left, top, width and height of an element, from the content's corner.
  Vec4 Place(int number) {
    // Elements are named from 1 while the rows' numbers begin at 0, so Place(1) is about row 0.
    // Corner 1 is the upper left; world y goes up, and the sign is turned to count downwards.
    const UiRect& rect = app.Object("obj" + std::to_string(number)).Rect();
    const Vec3 corner = rect.WorldCorners()[1] - app.Object("List/Viewport/Content").Rect().WorldCorners()[1];
    return {std::round(corner.x), std::round(-corner.y), rect.Width(), rect.Height()};
  }
  TestDriver app;
  ListHost host;
  CustomScroll& list = Load(app);
  CustomScroll::Rows rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
};

TEST_F(CustomScrollTest, LaysRowsOutInColumns) {
  SetRows({{1, 1}, {0.5f, 1}, {2, 1}});
  list.SetupEnd();
  EXPECT_EQ(Place(1), Vec4(0, 10, 300, 300));
  EXPECT_EQ(Place(2), Vec4(0, 315, 300, 150));
  // The top margin, the three heights and two gaps of 5: 10 + 300 + 5 + 150 + 5 + 600.
  EXPECT_EQ(app.Object("List/Viewport/Content").Rect().Height(), 1070);

  list.SetColNum(2);
  SetRows({{1, 1}, {0.5f, 1}, {0.5f, 1}, {0.5f, 2}});
  // Two columns with a gap of 5 are 147 wide. Row 3 goes under row 2, where there is more room: 10
  // + 73 + 5 = 88. Row 4 needs both columns and begins below the lower of the two, at 88 + 73 + 5
  // = 166, with a width of 147 + 5 + 147.
  list.Relocate();
  EXPECT_EQ(Place(1), Vec4(0, 10, 147, 147));
  EXPECT_EQ(Place(2), Vec4(152, 10, 147, 73));
  EXPECT_EQ(Place(3), Vec4(152, 88, 147, 73));
  EXPECT_EQ(Place(4), Vec4(0, 166, 299, 73));

  // In a wide window they stay as wide as on a tablet, in the middle.
  list.SetColNum(1);
  app.Object("List").Rect().SetSize(Axis::Horizontal, 1200);
  app.Step();
  // 960 is the widest a row gets; what is left of the 1200 is split, 120 on either side.
  EXPECT_EQ(Place(1), Vec4(120, 10, 960, 960));
}

TEST_F(CustomScrollTest, BindsWhatIsSeenAndTellsOfItsEndsOnceADrag) {
  // Each row is 0.2 x 300 = 60 high and takes 65 with its gap, so the 50 rows are 3255 high and
  // the list ends at a scroll of 2855.
  SetRows(std::vector<std::pair<float, int>>(50, {0.2f, 1}));
  list.SetupEnd();
  EXPECT_TRUE(ShownTexts(app).starts_with("0 1 2 3 4 5 6 7"));
  app.Drag("List", {0, -300});  // the first drag of its life tells nothing
  app.Wait(1);
  app.Drag("List", {0, -300});
  // Pulled down at the top, the list tells of its head once, however long the drag is. The
  // exchange empties the text for the next check.
  EXPECT_EQ(std::exchange(host.signals, ""), "head ");
  app.Wait(1);
  // Just short of the end, so that the drag of 200 below has to run past it.
  list.SetScrollPos({Vec3(0, 2800, 0)});
  app.Step();
  EXPECT_TRUE(ShownTexts(app).find("49") != std::string::npos) << ShownTexts(app);
  app.Drag("List", {0, 200});
  EXPECT_EQ(host.signals, "end ");

  // The host empties its list, and the user scrolls on until the new rows are there.
  rows->clear();
  // The vector is empty, but without Relocate the list goes on with the rows it had laid out. Row
  // 15 begins at 10 + 15 x 65 = 985, inside the 900 to 1300 that are seen now, and has to be bound
  // from them.
  list.SetScrollPos({Vec3(0, 900, 0)});
  EXPECT_TRUE(ShownTexts(app).find("15") != std::string::npos) << ShownTexts(app);

  // Fewer rows than before, then none.
  SetRows({{0.2f, 1}});
  list.Relocate();
  EXPECT_EQ(ShownTexts(app), "0");
  SetRows({});
  list.Relocate();
  EXPECT_EQ(ShownTexts(app), "");
}

TEST_F(CustomScrollTest, KeepsTheElementsOfRowsThatStay) {
  SetRows(std::vector<std::pair<float, int>>(9, {0.2f, 1}));
  list.SetupEnd();
  const Ref<SceneObject> element = CellOf(app, "3");
  // The rows behind it move up by one place. The element of row 3 has to move along with it, and
  // not pass to the row that now has its old place.
  rows->erase(rows->begin() + 1);
  list.Relocate();
  EXPECT_EQ(CellOf(app, "3"), element);
  EXPECT_FALSE(CellOf(app, "1"));
  // Row 0 ends at 70 and has just left at the top; that must not shift the elements of the others.
  list.SetScrollPos({Vec3(0, 70, 0)});
  EXPECT_EQ(CellOf(app, "3"), element);
}

TEST_F(CustomScrollTest, BeginsAtRestWithNewRows) {
  // Makes a new vector instead of refilling the old one, as a host does that loads its rows anew.
  const auto renew = [&] {
    rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
    SetRows(std::vector<std::pair<float, int>>(50, {0.2f, 1}));
  };
  renew();
  list.SetupEnd();
  for (const Action& change : {Action([&] { list.ResetScrollPos(); }), Action([&] {
                                 renew();
                                 list.Relocate();
                               })}) {
    // The flick leaves the list in motion. Both changes have to stop it; otherwise the half second
    // below would carry the place on.
    app.Flick("List", {0, 150});
    change();
    const float place = list.GetScrollPos().GetScrollAmount();
    app.Wait(0.5f);
    EXPECT_EQ(list.GetScrollPos().GetScrollAmount(), place);
  }
}

TEST(CustomScroll, TurnsOnWithTheWheelAlsoWhenItLiesDown) {
  TestDriver app;
  app.LoadDocument(ListDocument(R"("CustomScroll": {})", CELL));
  auto& view = app.Get<ScrollView>("List");
  // The layout scrolls upright; swapping the two flags lays it down. This has to come before Init
  // and the first layout.
  std::swap(view._horizontal, view._vertical);
  ListHost host;
  auto& list = app.Get<CustomScroll>("List");
  list.Init(host);
  auto rows = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  for (int i = 0; i < 20; ++i) rows->push_back(std::make_shared<TextRow>(i, 0.2f, 1));
  list.SetData(rows);
  list.SetupEnd();
  app.Wheel("List", -3);  // towards the user
  // One notch is 60 units, and turning towards the user goes on through the rows: three notches
  // give -180, and one back gives -120.
  EXPECT_FLOAT_EQ(view._content->Rect().AnchoredPosition().x, -180);
  app.Wheel("List", 1);
  EXPECT_FLOAT_EQ(view._content->Rect().AnchoredPosition().x, -120);
  EXPECT_EQ(host.signals, "");
  app.Wheel("List", -30);
  app.Wheel("List", -1);  // at the end it asks for more
  EXPECT_TRUE(host.signals.ends_with("end ")) << host.signals;
}

// ---- Equal cells ------------------------------------------------------------------------------

class NumberCell : public Vek::VekScrollItem {
 public:
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override {
    // Counted for all cells together and never reset by itself, so a test sets it to 0 before the
    // part it measures.
    ++bindings;
    _index = data->_item_index;
    Find("Text")->Get<RichText>()->SetText(std::to_string(data->_item_unique_id));
    VekScrollItem::UpdateItemData(data);
  }
  inline static int bindings = 0;
  int _index = -1;
  ENGINE_DESCRIBE(NumberCell, VekScrollItem)
};
// Registers the type, so that a layout can name it as a component.
ENGINE_COMPONENT(NumberCell)

std::vector<std::shared_ptr<Vek::VekScrollDataBase>> MakeCells(int count) {
  std::vector<std::shared_ptr<Vek::VekScrollDataBase>> cells;
  for (int i = 0; i < count; ++i) {
    cells.push_back(std::make_shared<Vek::VekScrollDataBase>());
    // Ids begin at 100 so that they can't be taken for positions. The position in the data, which
    // NumberCell keeps, is given by the list.
    cells.back()->_item_unique_id = 100 + i;
  }
  return cells;
}

TEST(VekVerticalScrollView, BindsOnlyTheLinesThatCome) {
  TestDriver app;
  std::string cell = CELL;
  // Puts the component right behind the template's opening brace, so that the copies made from it
  // have one as well.
  cell.insert(1, R"("NumberCell": {}, )");
  app.LoadDocument(ListDocument(
      R"("VekVerticalScrollView": { "_scroll_rect": "List", "_base_item": "List/Viewport/Content/BaseObj",
         "_column_num": 3, "_instantiate_item_line": 6, "_spacing": [10, 10] })",
      cell));
  auto& list = app.Get<Vek::VekVerticalScrollView>("List");
  list.CreateScrollItem(MakeCells(60), nullptr);
  app.Step(2);
  EXPECT_TRUE(ShownTexts(app).starts_with("100 101 102")) << ShownTexts(app);
  NumberCell::bindings = 0;
  app.Object("List/Viewport/Content").Rect().SetAnchoredPosition({0, 250});  // two lines have left
  app.Step();
  EXPECT_EQ(NumberCell::bindings, 6);
  EXPECT_EQ(list.GetScrollItemByIndex(0).As<NumberCell>()->_index, 18);
  app.Object("List/Viewport/Content").Rect().SetAnchoredPosition({0, 0});
  app.Step();
  EXPECT_EQ(list.GetScrollItemByIndex(0).As<NumberCell>()->_index, 0);

  // To places by code, from wherever the user had scrolled to.
  app.Drag("List", {0, 350});
  for (const auto& [position, first] : {std::pair{0.0f, "148 "}, {1.0f, "100 "}, {0.5f, "124 "}}) {
    list.SetScrollPosition(position);
    EXPECT_NE(ShownTexts(app).find(first), std::string::npos) << position << ": " << ShownTexts(app);
    app.Step(2);
    EXPECT_NE(ShownTexts(app).find(first), std::string::npos) << position << ": " << ShownTexts(app);
  }

  app.Flick("List", {0, 150});
  // The flick is still running here; new rows have to end it and begin at the top.
  list.CreateScrollItem(MakeCells(60), nullptr);
  app.Wait(0.5f);
  EXPECT_EQ(list.GetScrollPosition(), 1) << "new rows begin at rest";

  // The new row has the id 100 too and goes in front of 101. Deleting 100 then takes the old first
  // row and leaves the new one, so the ids read 100, 101, 102 again and the count is back at 60.
  list.InsertItemById(101, MakeCells(1)[0]);
  list.DeleteItemById(100);  // only the first of two
  EXPECT_EQ(list.GetScrollDataNum(), 60);
  for (int i = 0; i < 3; ++i)
    EXPECT_EQ(list.GetScrollItemByIndex(i)->GetSceneObject(), CellOf(app, std::to_string(100 + i)));

  const Ref<SceneObject> kept = CellOf(app, "105");
  // Row 105 moves from position 5 to 4 and must keep its cell, so the list's own order of cells
  // has to close the gap as well.
  list.DeleteItemByIndex(2);
  EXPECT_EQ(CellOf(app, "105"), kept);
  EXPECT_EQ(list.GetScrollItemByIndex(4)->GetSceneObject(), kept);
  list.ClearAll();
  EXPECT_EQ(ShownTexts(app), "");
}

// The screen may turn.
TEST(VekVerticalScrollView, HasAsManyColumnsAsFit) {
  TestDriver app;
  std::string cell = CELL;
  cell.insert(1, R"("NumberCell": {}, )");
  app.LoadDocument(ListDocument(
      R"("VekVerticalScrollView": { "_scroll_rect": "List", "_base_item": "List/Viewport/Content/BaseObj",
         "_is_auto_column_max_num": true, "_column_num": 3, "_spacing": [10, 10] })",
      cell));
  auto& list = app.Get<Vek::VekVerticalScrollView>("List");
  list.CreateScrollItem(MakeCells(60), nullptr);
  for (const int columns : {6, 4, 5}) {
    // n columns need 100n - 10 units and one more would need 100n + 90, so a width of 100n + 20
    // fits exactly n.
    app.Object("List").Rect().SetSize(Axis::Horizontal, 100.0f * static_cast<float>(columns) + 20);
    // Here the rows are created after the width has changed but before a step, so the list has to
    // work with the new width at once.
    if (columns == 5) list.CreateScrollItem(MakeCells(60), nullptr);  // as behind a tab that was hidden
    app.Step(2);
    EXPECT_EQ(list._column_num, columns);
    // The last cell of the first line stands as high as the first, and the next one is a line
    // lower: with 6 columns these are 105 and 106.
    EXPECT_NEAR(CellOf(app, "100")->LocalPosition().y,
                CellOf(app, std::to_string(99 + columns))->LocalPosition().y, 1);
    EXPECT_LT(CellOf(app, std::to_string(100 + columns))->LocalPosition().y,
              CellOf(app, "100")->LocalPosition().y - 50);
  }
}

TEST(VekVerticalScrollView, FillsAScreenThatIsHigherThanItsTemplateExpects) {
  TestDriver app;
  std::string cell = CELL;
  cell.insert(1, R"("NumberCell": {}, )");
  app.LoadDocument(ListDocument(
      R"("VekVerticalScrollView": { "_scroll_rect": "List", "_base_item": "List/Viewport/Content/BaseObj",
         "_instantiate_item_line": 2, "_spacing": [10, 10] })",
      cell));
  auto& list = app.Get<Vek::VekVerticalScrollView>("List");
  list.CreateScrollItem(MakeCells(60), nullptr);
  // The template asks for two lines only, while 400 and 900 units show four and nine; the list has
  // to add lines to fill the height.
  for (const float height : {400.0f, 900.0f}) {  // the window gets higher
    app.Object("List").Rect().SetSize(Axis::Vertical, height);
    for (const float position : {1.0f, 0.95f, 0.0f}) {
      list.SetScrollPosition(position);
      app.Step();
      const float lowest = list.GetContent()->Rect().AnchoredPosition().y + height;
      EXPECT_TRUE(CellOf(app, std::to_string(100 + static_cast<int>((lowest - 1) / 100)))) << position;
    }
  }
}

}  // namespace
}  // namespace tovrik

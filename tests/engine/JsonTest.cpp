/*
 * Checks two layers that build on each other. The first half turns described C++ records into JSON
 * and back, including odd input and the wording of errors. The second half builds trees of scene
 * objects from JSON documents through Template: a document may use others by name, change objects
 * in them, hand them parameters and have objects fill fields of components above them. Sign
 * supplies fields of several kinds to look at, and TestSource serves the documents from a map, so
 * they have to be put there before a Load that needs them.
 */
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// The gap between the values tells a number from a position: 4 means Glad, though Glad is second
// in the list.
enum class Mood { Calm, Glad = 4 };
BOOST_DESCRIBE_ENUM(Mood, Calm, Glad)

struct Part {
  std::string name;
  // Not zero, so a test can see that a field missing in the JSON keeps its default.
  float weight = 50;
  bool operator==(const Part&) const = default;
  BOOST_DESCRIBE_CLASS(Part, (), (name, weight), (), ())
};

// Has fields of many kinds. The order in the description below is the order in which they are
// written.
struct Record {
  int64_t id = 1;
  float size = 0.1f;
  Mood mood = Mood::Calm;
  std::optional<std::string> note;
  std::vector<Part> parts;
  std::map<int, std::string> names;
  Vec3 place{1, 2, 3};
  std::shared_ptr<Part> shared;
  BOOST_DESCRIBE_CLASS(Record, (), (id, size, mood, note, parts, names, place, shared), (), ())
};

// An enum is written by name, a map as a list of Key and Value, and an empty optional or pointer
// as null. Whole floats keep their ".0", and 0.1f is written as 0.1, without the digits a double
// would show.
TEST(Json, WritesRecordsInTheirForm) {
  Record record;
  record.mood = Mood::Glad;
  record.parts = {{"アーム \"1\"\n", 50}};
  record.names = {{7, "seven"}};
  EXPECT_EQ(
      ToJson(record, JsonStyle::Compact),
      R"({"id":1,"size":0.1,"mood":"Glad","note":null,"parts":[{"name":"アーム \"1\"\n","weight":50.0}],)"
      R"("names":[{"Key":7,"Value":"seven"}],"place":{"x":1.0,"y":2.0,"z":3.0},"shared":null})");
  // Without a style the text is indented by two spaces, but an empty list stays on one line.
  EXPECT_EQ(ToJson(std::vector<Part>{{"a", 1.5f}}),
            "[\n  {\n    \"name\": \"a\",\n    \"weight\": 1.5\n  }\n]");
  EXPECT_EQ(ToJson(std::vector<int>{}), "[]");
}

TEST(Json, ReadsWhatPeopleAndProgramsWrite) {
  // Begins with a byte order mark, which is skipped, as is the unknown key. A vector may be a
  // list, and an enum may be its number.
  const Record record = FromJson<Record>(
      "\xEF\xBB\xBF{ \"unknown\": [1], \"place\": [4, 5, 6], \"mood\": 4, \"id\": 9007199254740993,"
      "\"note\": \"\", \"names\": [{\"Key\": 1, \"Value\": null}], \"shared\": {\"name\": \"s\"} }");
  // This is 2^53 + 1, which a double can't hold: reading it through one would give ...992.
  EXPECT_EQ(record.id, 9007199254740993);
  EXPECT_EQ(record.place, Vec3(4, 5, 6));
  EXPECT_EQ(record.mood, Mood::Glad);
  // An empty text is a value, so the optional is filled, while null would leave it empty.
  EXPECT_EQ(record.note, "");
  EXPECT_EQ(record.size, 0.1f);  // absent: as it was
  // Null for a plain text reads as an empty one.
  EXPECT_EQ(record.names.at(1), "");
  EXPECT_EQ(*record.shared, (Part{"s", 50}));
}

TEST(Json, ListsOfRecordsHaveNoGaps) {
  const std::string text = R"([null, {"name": "a"}, null, {"name": "b"}, null])";
  // The five entries hold two records; the nulls are dropped and not turned into default parts.
  EXPECT_EQ(FromJson<std::vector<Part>>(text), (std::vector<Part>{{"a", 50}, {"b", 50}}));
  const auto shared = FromJson<std::vector<std::shared_ptr<Part>>>(text);
  // An ASSERT, since the next line would otherwise read past the end of the list.
  ASSERT_EQ(shared.size(), 2u);
  EXPECT_EQ(shared[1]->name, "b");
  // Elsewhere null says something.
  EXPECT_EQ(FromJson<std::vector<std::string>>("[null]").size(), 1u);
  EXPECT_EQ(FromJson<std::vector<std::optional<Part>>>("[null]").size(), 1u);
  // Pointers to an asset class such as Texture keep their null entries, unlike pointers to a
  // described record.
  EXPECT_EQ(FromJson<std::vector<std::shared_ptr<Texture>>>("[null]").size(), 1u);
}

TEST(Json, WritesValidTextWhateverItGets) {
  // What goes in and what comes back after writing and reading. A broken byte becomes one U+FFFD
  // each, so a letter cut after two of its three bytes gives two, while whole letters beside it
  // stay.
  const std::pair<const char*, const char*> cases[] = {
      {"news=\xff", "news=\uFFFD"},
      {"\xe3\x83\xa0 \xe3\x83", "ム \uFFFD\uFFFD"},  // cut in the middle of a letter
      {"\x83\xa0é😀", "\uFFFD\uFFFDé😀"},
      {"\xc0\xaf \xed\xa0\x80", "\uFFFD\uFFFD \uFFFD\uFFFD\uFFFD"},  // "/" in two bytes, half an emoji
  };
  for (const auto& [given, written] : cases)
    EXPECT_EQ(FromJson<std::string>(ToJson(std::string(given))), written) << written;
}

TEST(Json, NamesThePlaceOfWhatIsWrong) {
  // The path leads to the value, with an index for a list but none for a map. Objects and lists
  // appear as {...} or [...], so that nothing inside them, such as the token here, gets into a
  // message. Broken syntax is told by its line.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"parts":[{},{"weight":"x"}]})", "parts[1].weight: \"x\" is not a number"},
      {R"({"mood":"Angry"})", "mood: there is no value \"Angry\""},
      {R"({"id":1.5})", "id: 1.5E0 is not a whole number of its range"},
      {R"({"names":[{"Key":"a"}]})", "names.Key: \"a\" is not a whole number of its range"},
      {R"({"id":{"token":"secret"}})", "id: {...} is not a whole number of its range"},
      {"{\n\"id\":", "no JSON in line 2: incomplete JSON"},
  };
  for (const auto& [text, expected] : cases) {
    try {
      FromJson<Record>(text);
      // Reached only if nothing was thrown, which has to count as a failure too.
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), expected);
    }
  }
}

// Documents set its fields by name. The two kinds of Ref differ: _neighbour needs an object that
// carries a Sign, while _all takes objects as such.
class Sign : public Component {
 public:
  std::string _text;
  Ref<Sign> _neighbour;
  Mood _mood = Mood::Calm;
  std::vector<Ref<SceneObject>> _all;
  ENGINE_DESCRIBE(Sign, Component, _text, _neighbour, _mood, _all)
};
ENGINE_COMPONENT(Sign)

// Templates by name, without files.
class TestSource : public AssetSource {
 public:
  using AssetSource::Load;
  // Overriding this one hides the other forms of Load from the base class; the using above brings
  // back Load<Template>, which the tests call. An unknown name gives null. The source passes
  // itself on, so that a "use" inside the document comes back here.
  std::shared_ptr<Asset> Load(std::string_view name, const AssetType&) override {
    const auto found = documents.find(std::string(name));
    return found == documents.end() ? nullptr
                                    : Template::FromDocument(ParseJson(found->second), *this, found->first);
  }
  std::optional<std::string> ReadFile(const std::string&) override { return {}; }
  std::map<std::string, std::string> documents;
};

// A path in a field starts at the root of the document it is written in, "./" at the object itself
// and "../" at its parent. The button's "Label" therefore still means its own label when a window
// uses the button.
TEST(Template, BuildsObjectsAndUsesOthers) {
  Engine engine;
  TestSource source;
  source.documents["Button"] =
      R"({ "name": "Button", "rect": { "size": [100, 40] }, "Sign": { "_neighbour": "Label" },
    "children": [ { "name": "Label", "Sign": { "_text": "?" } } ] })";
  source.documents["Ground"] = R"({ "name": "Ground", "rect": { "anchor": "fill" } })";
  source.documents["Window"] =
      R"({ "name": "Window", "layer": "UI", "rect": { "size": [300, 200] }, "active": false,
    "Sign": [ { "_neighbour": "OK" }, { "_mood": "Glad", "_all": ["", "OK/Label", null], "enabled": false } ],
    "children": [
      { "name": "OK", "use": "Button", "rect": { "anchor": "bottom", "position": [0, 8] }, "Sign": { "_text": "top" },
        "set": { "Label": { "Sign": { "_text": "OK" }, "active": false } } },
      { "name": "Logo", "use": "Ground", "rect": { "size": [60, 20] } },
      { "name": "Back", "rect": { "anchor": "fill_top", "size": [0, 50], "margin": [5, 0, 15, 0] },
        "Sign": { "_neighbour": "../OK/Label", "_all": [".", "./Icon"] }, "children": [ { "name": "Icon" } ] } ] })";
  SceneObject& window = source.Load<Template>("Window")->Instantiate();
  EXPECT_EQ(window.Name(), "Window(Clone)");
  EXPECT_FALSE(window.IsActiveSelf());
  const Ref<SceneObject> ok = window.Find("OK");
  // The user's value is merged into the Sign from the template: _text is new, and _neighbour is
  // still the one the button set.
  EXPECT_EQ(ok->Get<Sign>()->_text, "top");
  EXPECT_EQ(ok->Get<Sign>()->_neighbour, ok->Find("Label")->Get<Sign>());
  EXPECT_EQ(ok->Find("Label")->Get<Sign>()->_text, "OK");
  EXPECT_FALSE(ok->Find("Label")->IsActiveSelf());
  EXPECT_EQ(ok->Rect().Size(), Vec2(100, 40));
  // The window reaches from -100 to 100, so 8 above its lower edge is -92; the two 20s cancel out.
  EXPECT_EQ(ok->LocalPosition().y, -92 + 20 - 20);
  EXPECT_EQ(ok->Find("Label")->Rect().Size(), Vec2(100, 40));  // fills its parent when nothing is said
  // 300 less margins of 5 and 15 is 280; the height comes from the size.
  EXPECT_EQ(window.Find("Back")->Rect().Size(), Vec2(280, 50));
  // Ground fills its parent, but a size given by the user ends that.
  EXPECT_EQ(window.Find("Logo")->Rect().Size(), Vec2(60, 20));  // who says a size means no more than that
  const auto signs = window.GetAll<Sign>();
  ASSERT_EQ(signs.size(), 2u);
  // The entry before it keeps its place in the list, so the label is still at index 1.
  EXPECT_EQ(signs[1]->_all[1], ok->Find("Label"));
  EXPECT_FALSE(signs[1]->IsEnabled());
  const Ref<Sign> from_there = window.Find("Back")->Get<Sign>();
  EXPECT_EQ(from_there->_neighbour, ok->Find("Label")->Get<Sign>());
  EXPECT_EQ(from_there->_all, (std::vector{window.Find("Back"), window.Find("Back/Icon")}));
  // The layer is given on the window alone and passes down to its children.
  EXPECT_EQ(window.Layer(), 1);
  EXPECT_EQ(window.Find("Back")->Layer(), 1);
}

TEST(Template, TakesWhatItsUserGives) {
  Engine engine;
  TestSource source;
  // A parameter maps paths below the template to what is set there, with "$" where the user's
  // value goes. The path "" is the template's own root.
  source.documents["Button"] = R"({ "name": "Button", "Sign": {},
    "parameters": { "text": { "Label": { "Sign": { "_text": "$" } } }, "mood": { "": { "Sign": { "_mood": "$" } } } },
    "children": [ { "name": "Label", "Sign": { "_text": "?" } } ] })";
  // Gives "text" a value and still lets its own users give another. A parameter can also hand over
  // a whole list of children, as "marks" does.
  source.documents["Switch"] = R"({ "name": "Switch", "use": "Button", "text": "Off",
    "parameters": { "marks": { "Label": { "children": "$" } } } })";
  // "question" goes through two documents: it becomes the text of OK, which the button puts on its
  // label.
  source.documents["Window"] = R"({ "name": "Window",
    "parameters": { "question": { "OK": { "text": "$" } } }, "children": [ { "name": "OK", "use": "Switch" } ] })";
  source.documents["Page"] = R"({ "name": "Page", "children": [
    { "name": "Plain", "use": "Switch", "mood": "Glad", "marks": [ { "name": "Dot" }, { "name": "Line" } ] },
    { "name": "Own", "use": "Switch", "text": "On", "set": { "Label": { "Sign": { "_mood": "Glad" } } } },
    { "name": "Delete", "use": "Window", "question": "Delete it?" },
    { "name": "Close", "use": "Window", "set": { "OK": { "text": "Close", "mood": "Glad" } } } ] })";
  const SceneObject& page = source.Load<Template>("Page")->Instantiate();
  const auto sign = [&](const char* path) { return page.Find(path)->Get<Sign>(); };
  // Nothing was given here, so the switch's own "Off" holds against the button's "?".
  EXPECT_EQ(sign("Plain/Label")->_text, "Off");
  EXPECT_EQ(sign("Plain")->_mood, Mood::Glad);
  EXPECT_TRUE(page.Find("Plain/Label/Line"));
  EXPECT_EQ(sign("Own/Label")->_text, "On");
  // The parameter and "set" both reach the Sign of this label, and neither wipes out what the
  // other set.
  EXPECT_EQ(sign("Own/Label")->_mood, Mood::Glad);
  EXPECT_EQ(sign("Delete/OK/Label")->_text, "Delete it?");
  // "set" can give parameters to a used object inside, not just fields.
  EXPECT_EQ(sign("Close/OK/Label")->_text, "Close");
  EXPECT_EQ(sign("Close/OK")->_mood, Mood::Glad);
}

TEST(Template, ObjectsFillFieldsAboveThem) {
  Engine engine;
  TestSource source;
  source.documents["Button"] = R"({ "name": "Button", "children": [ { "name": "Label", "Sign": {} } ] })";
  // "fills" works upwards: the object puts itself into the named field of a component above it.
  // Row has a Sign of its own, but fills that of List; First finds none above it, so Page at the
  // top is taken.
  source.documents["Scene"] = R"({ "name": "Scene", "children": [
    { "name": "Page", "Sign": {} },
    { "name": "Layer", "children": [
      { "name": "First", "fills": "_all" },
      { "name": "List", "Sign": {}, "children": [ { "name": "Row", "Sign": {}, "fills": ["_neighbour", "_all"] } ] },
      { "name": "OK", "use": "Button", "fills": "_neighbour" },
      { "name": "Last", "use": "Button", "set": { "Label": { "fills": "_all" } } } ] } ] })";
  const SceneObject& scene = source.Load<Template>("Scene")->Instantiate();
  const Ref<Sign> page = scene.Find("Page")->Get<Sign>();  // stands beside the layer, at the top
  const Ref<Sign> list = scene.Find("Layer/List")->Get<Sign>();
  // In the order of the document, and as the objects themselves, since _all holds objects and not
  // components.
  EXPECT_EQ(page->_all, (std::vector{scene.Find("Layer/First"), scene.Find("Layer/Last/Label")}));
  EXPECT_EQ(page->_neighbour, scene.Find("Layer/OK/Label")->Get<Sign>());  // the only one in the button
  EXPECT_EQ(list->_all, std::vector{scene.Find("Layer/List/Row")});
  EXPECT_EQ(list->_neighbour, scene.Find("Layer/List/Row")->Get<Sign>());
}

// As deep as anybody builds; what would overflow the stack is refused.
TEST(Template, NestsDeeply) {
  Engine engine;
  TestSource source;
  // Each level opens an object and a list: nest(2) gives an object whose only child is an object
  // without children. The brackets match at any depth, so depth is the one reason to refuse it.
  const auto nest = [](int depth) {
    std::string document;
    for (int i = 0; i < depth; ++i) document += R"({"name":"A","Sign":{},"children":[)";
    for (int i = 0; i < depth; ++i) document += "]}";
    return document;
  };
  const auto deep = Template::FromDocument(ParseJson(nest(120)), source, "doc");
  // The count takes in the root, so it equals the depth.
  EXPECT_EQ(deep->Instantiate().GetAllBelow<Sign>().size(), 120u);
  // Has to end in an exception that can be caught, not in a crash.
  EXPECT_THROW(ParseJson(nest(100'000)), JsonError);
}

TEST(Template, NamesDocumentObjectAndField) {
  Engine engine;
  TestSource source;
  // "mood" sets nothing, but it is declared and so appears in the list of parameters that a
  // message offers.
  source.documents["Tab"] = R"({"name":"Tab","parameters":{"text":{"":{"Sign":{"_text":"$"}}},"mood":{}}})";
  // Has two signs below its root, so a field that wants one component can't tell which is meant.
  source.documents["Row"] = R"({"name":"Row","children":[{"name":"X","Sign":{}},{"name":"Y","Sign":{}}]})";
  // A message begins with the document, then the path of the object, then the component and field.
  // Where a near miss can be told, it helps: "./C" is offered because C exists below B itself,
  // though not below the root.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"name":"A","children":[{"name":"B","Sign":{"_neighbour":"C"}}]})",
       "doc, A/B, Sign._neighbour: there is no object \"C\""},
      {R"({"name":"A","children":[{"name":"B","Sign":{"_neighbour":"C"},"children":[{"name":"C"}]}]})",
       "doc, A/B, Sign._neighbour: there is no object \"C\", but \"./C\""},
      {R"({"name":"A","Sign":{"_txt":""}})", "doc, A, Sign._txt: there is no such field"},
      {R"({"name":"A","Sgn":{}})", "doc, A: there is no component class or key \"Sgn\""},
      {R"({"name":"A","children":[{"rect":{}}]})", "doc: an object has no name"},
      {R"({"name":"A","rect":{"anchor":"middle"}})", "doc, A, rect: there is no anchor \"middle\""},
      {R"({"name":"A","children":[{"name":"B","use":"X"}]})", "doc, B: the template \"X\" can't be used"},
      {R"([])", "doc: an object is expected here"},
      {R"({"name":"A","children":[{"name":"B","use":"Tab","txt":"OK"}]})",
       "doc, A/B: there is no key \"txt\", and its parameters are text, mood"},
      {R"({"name":"A","text":"OK"})", "doc, A: there is no key \"text\""},
      {R"({"name":"A","use":"Tab","text":[]})", "doc, A, Sign._text: [...] is not a text"},
      {R"({"name":"A","parameters":{"name":{}}})",
       "doc, A, parameters.name: a parameter can't have this name"},
      {R"({"name":"A","children":[{"name":"B","fills":"_next"}]})",
       "doc, A/B, fills _next: no component above it or at the top has such a field"},
      {R"({"name":"A","Sign":{"_neighbour":"B"},"children":[{"name":"B","Sign":{}},
           {"name":"C","Sign":{},"fills":"_neighbour"}]})",
       "doc, A/C, fills _neighbour: Sign of A has another object there"},
      {R"({"name":"A","Sign":{},"children":[{"name":"B","Sign":{},"fills":"_neighbour"},
           {"name":"C","Sign":{},"fills":"_neighbour"}]})",
       "doc, A/C, fills _neighbour: Sign of A has another object there"},
      {R"({"name":"A","Sign":[{},{}],"children":[{"name":"B","fills":"_all"}]})",
       "doc, A/B, fills _all: both Sign and Sign have such a field"},
      {R"({"name":"A","Sign":{},"children":[{"name":"B","fills":"_neighbour"}]})",
       "doc, A, Sign._neighbour: \"B\" has no component of that class"},
      {R"({"name":"A","Sign":{},"children":[{"name":"B","use":"Row","fills":"_neighbour"}]})",
       "doc, A, Sign._neighbour: \"B\" has several components of that class, on \"X\" and \"Y\""},
  };
  for (const auto& [document, expected] : cases) {
    try {
      // Not instantiated: wrong paths, fields and fills have to be found while the document is
      // read.
      Template::FromDocument(ParseJson(document), source, "doc");
      ADD_FAILURE() << document;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), expected);
    }
  }
}

}  // namespace
}  // namespace engine

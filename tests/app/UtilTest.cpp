/*
 * Tries the helpers in small worlds built for the purpose: finding, showing and deleting objects,
 * binding controls, reading and writing JSON and files, paying with stones, and changing materials
 * and constraints. The fixtures build a driver first and their objects after it, so a test starts
 * from a fresh tree. Tables of cases carry the expected result in the same row, and some of them
 * print the row's index on failure.
 */
#include "src/core/util/UtilFile.h"
#include "src/core/util/UtilJson.h"
#include "src/core/util/UtilModel.h"
#include "src/core/util/UtilObject.h"
#include "src/net/UtilStone.h"
#include "src/ui/UtilBinding.h"

#include "engine/core/Project.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiLayer.h"
#include "src/core/uncalled/DebugObjectControler.h"
#include "src/core/util/JapanTime.h"
#include "src/core/util/ObjActiveBackup.h"
#include "src/core/util/TextUtil.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/PointDownAction.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace tovrik {
namespace {

// root { A { B { deep }, B2 }, deep, C { B } }
class UtilTest : public testing::Test {
 protected:
  // Must stay the first member: members are built in this order, and the objects below are made in
  // the driver's world, each parent before its children.
  TestDriver app;
  SceneObject& root = SceneObject::Create("root");
  SceneObject& a = root.AddChild("A");
  SceneObject& ab = a.AddChild("B");
  SceneObject& ab_deep = ab.AddChild("deep");
  SceneObject& ab2 = a.AddChild("B2");
  SceneObject& deep = root.AddChild("deep");
  SceneObject& c = root.AddChild("C");
  SceneObject& cb = c.AddChild("B");

  // Looks at the root's direct children and their own switch, in tree order, with a space after
  // every name: "A deep C " when nothing is hidden.
  std::string Shown() const {
    std::string names;
    for (const SceneObject& child : root.Children())
      if (child.IsActiveSelf()) names += child.Name() + " ";
    return names;
  }
};

TEST_F(UtilTest, FindsObjects) {
  EXPECT_EQ(Util::GetFindGameObj(root, ""), &root);
  EXPECT_EQ(Util::GetFindGameObj(root, "/A/B"), &ab);
  EXPECT_EQ(Util::GetFindGameObj(nullptr, "A"), nullptr);
  EXPECT_EQ(Util::GetFindGameObj_ChildAll(root, "deep"), &deep);  // before the deeper one in an earlier child
  // Both A and C have a "B"; the one in the earlier child wins. With a path such as "C/B" the
  // other can be reached.
  EXPECT_EQ(Util::GetFindGameObj_ChildAll(root, "B"), &ab);
  EXPECT_EQ(Util::GetFindGameObj_ChildAll(root, "C/B"), &cb);
  EXPECT_EQ(Util::GetFindOneChildGameObj_ForwardMatch(a, "B2"), &ab2);
  EXPECT_EQ(Util::GetFindGameObjParent_fromName(ab_deep, "A"), &a);
  EXPECT_EQ(Util::GetFindGameObjParent_fromName(ab_deep, "C"), nullptr);

  Ref<SceneObject> slot = c;
  // A slot that is already filled is left alone, so A isn't even taken though it exists. With true
  // the search is made anyway, and a miss empties the slot.
  Util::SetFindEditorObj(slot, root, "A");
  EXPECT_EQ(slot, &c);
  Util::SetFindEditorObj(slot, root, "missing", true);
  EXPECT_EQ(slot, nullptr);
  Ref<DebugObjectControler> component = ab.Add<DebugObjectControler>();
  // For a component the miss leaves the old value in place, unlike for an object.
  Util::SetFindEditorObj(component, root, "missing", true);
  EXPECT_TRUE(component);
  EXPECT_EQ(Util::GetFindGameObjComponent<DebugObjectControler>(root, "A/B"), component);
  EXPECT_EQ(Util::GetFindGameObjComponent<DebugObjectControler>(root, "A/X"), nullptr);
  // Searches upwards: the component sits on B, the parent of the object that is asked.
  EXPECT_EQ(Util::GetRootPageCls<DebugObjectControler>(ab_deep), component);
}

TEST_F(UtilTest, KnowsWhereObjectsStand) {
  EXPECT_EQ(Util::GetObjPath(ab), "root/A/B");
  EXPECT_EQ(Util::GetObjPathRev(ab), "/B/A/root");
  EXPECT_EQ(Util::GetLocalObjPath(root, ab), "/A/B");
  root.SetName("A");
  EXPECT_EQ(Util::GetLocalObjPath(root, ab), "/A/B");  // though "A" comes again

  // An object counts as its own child unless it is excluded. An exclusion cuts off what lies below
  // it on the way up to the base; one above the base, like root over A, has no effect. Null on
  // either side gives false.
  const struct {
    Ref<SceneObject> target, base;
    Util::ObjectList excluded;
    bool is_child;
  } cases[] = {{ab, ab, {}, true},         {ab, ab, {ab}, false}, {ab_deep, root, {ab}, false},
               {ab_deep, a, {root}, true}, {root, ab, {}, false}, {nullptr, root, {}, false},
               {ab, nullptr, {}, false}};
  // By reference, since the address gives the row's index for the failure message.
  for (const auto& relation : cases)
    EXPECT_EQ(Util::IsChild(relation.target, relation.base, relation.excluded), relation.is_child)
        << &relation - cases;
}

TEST_F(UtilTest, ShowsAndDeletesChildren) {
  Util::SetActive_OneChildOneActive(root, deep);
  EXPECT_EQ(Shown(), "deep ");
  // With false the choice is turned round: the named child is hidden and its siblings are shown.
  Util::SetActive_OneChildOneActive(root, deep, false);
  EXPECT_EQ(Shown(), "A C ");
  Util::SetActive_SpecifiedPathChildOnly(root, "C");
  EXPECT_EQ(Shown(), "C ");
  // A path that leads nowhere hides all children instead of leaving them as they were.
  Util::SetActive_SpecifiedPathChildOnly(root, "X");
  EXPECT_EQ(Shown(), "");
  Util::SetActive_OneChild(root, true);
  Util::SetActive_ObjPath(root, "A", false);
  EXPECT_EQ(Shown(), "deep C ");

  // "B2" contains the 2 and goes; "B" stays.
  Util::Remove_AllChildren_HitContainsWord(a, "2");
  EXPECT_EQ(Util::GetOneChildList(a), Util::ObjectList{ab});
  Util::DeleteChildAll(root, {c});
  EXPECT_EQ(Util::GetOneChildList(root), Util::ObjectList{c});
  Util::Remove_AllChildren(root);
  EXPECT_TRUE(Util::GetOneChildList(root).empty());
}

TEST_F(UtilTest, MakesWhatIsMissing) {
  EXPECT_EQ(&Util::CreateOrGetGameObj("B", a), &ab);
  // A new child takes over the parent's layer, 3 here, unless a layer is given with the call.
  a.SetLayer(3);
  EXPECT_EQ(Util::CreateOrGetGameObj("new", a).Layer(), 3);
  EXPECT_EQ(Util::CreateOrGetGameObj("newer", a, 0).Layer(), 0);
  bool is_create = false;
  // The flag reports whether the component had to be added, so the second call, which finds it,
  // must set it back to false.
  Util::AddorGetComponent<DebugObjectControler>(a, is_create);
  EXPECT_TRUE(is_create);
  Util::AddorGetComponent<DebugObjectControler>(a, is_create);
  EXPECT_FALSE(is_create);
}

TEST_F(UtilTest, BackupsGoBackStepByStep) {
  ObjActiveBackup backup;
  backup.AddBackupAndSetActive(a, false);
  // A is hidden already, so this changes nothing and takes up no step. The null below doesn't
  // either. Two steps remain, and they are undone last first: C, then A.
  backup.AddBackupAndSetActive(root, "A", false);
  backup.AddBackupAndSetActive(c, false);
  backup.AddBackupAndSetActive(nullptr, false);
  backup.Restore();
  EXPECT_EQ(Shown(), "deep C ");
  EXPECT_EQ(backup._data_list.size(), 1u);
  backup.Restore();
  EXPECT_EQ(Shown(), "A deep C ");
  EXPECT_TRUE(backup._data_list.empty());
}

TEST_F(UtilTest, GroupsAreHiddenTogether) {
  ObjActiveMgr manager;
  manager.AddObj(a).AddGroup("left");
  // Hidden before its group is, which the manager has to remember when the group comes back.
  deep.SetActive(false);
  manager.AddObj(deep).AddGroup("left");
  manager.AddObj(c);
  manager.SetActiveGroup("left", false, true);
  EXPECT_EQ(Shown(), "C ");
  manager.SetActiveAll(false, false);
  EXPECT_EQ(Shown(), "");
  // Showing returns to the remembered states and doesn't simply switch everything on: deep was
  // hidden before, so A and C come back alone.
  manager.SetActiveAll(true, false);
  EXPECT_EQ(Shown(), "A C ");
  // The first call notes which objects were shown before it hides them. The second notes that they
  // are hidden, which overwrites that, so the call with true has nothing left to show.
  manager.SetActiveAll(false, true);
  manager.SetActiveAll(false, true);  // remembers that all are hidden
  manager.SetActiveAll(true, true);
  EXPECT_EQ(Shown(), "");
}

TEST_F(UtilTest, SwitchesWhatIsForBuildersOnly) {
  DebugObjectControler& control = root.Add<DebugObjectControler>();
  // One list is shown while the other is hidden, and the other way round. The null entry must be
  // passed over, and deep, which is in neither list, keeps its state.
  control._play_active_object_list = {a, nullptr};
  control._play_unactive_object_list = {c};
  control.SetActive(true);
  EXPECT_EQ(Shown(), "A deep ");
  control.SetActive(false);
  EXPECT_EQ(Shown(), "deep C ");
}

TEST(FrontLayer, StaysBehindTheSystemsOwn) {
  // The place is an index into the project's sorting layers; layers compare by place first and by
  // order second.
  struct Layer {
    size_t place;
    int order;
  };
  // The front is one above the highest layer of the scene or the footer, held down to the highest
  // of the system's other layers. First row: 15 gives 16, below 20. Second: 20 would give 21 and
  // stays at 20. Third: 21 is beyond 20 and is passed over, so the footer's 10 gives 11. With the
  // footer alone there is no upper bound.
  const struct {
    std::vector<Layer> system, scene;  // the footer is the first of the system's
    Layer front;
  } cases[] = {{{{2, 10}, {2, 20}}, {{2, 15}}, {2, 16}},
               {{{2, 10}, {2, 20}}, {{2, 20}}, {2, 20}},
               {{{2, 10}, {2, 20}}, {{2, 21}, {1, 99}}, {2, 11}},  // those beyond don't count
               {{{0, 10}, {2, 5}, {1, 7}, {1, 9}}, {{1, 8}}, {1, 9}},
               {{{1, 10}}, {{2, 3}}, {2, 4}},
               {{{1, 10}}, {{0, 99}}, {1, 11}}};
  const auto& sorting_layers = Project::SortingLayers();
  ASSERT_GT(sorting_layers.size(), 2u);
  for (const auto& order : cases) {
    TestDriver app;
    SceneObject& system = SceneObject::Create("system");
    // Being persistent is what sets the system's layers apart from those of the scene.
    Scenes::MakePersistent(system);
    const auto add = [&](SceneObject& object, const Layer& layer) {
      // Switched off before the layer is added, so hidden layers have to be counted as well.
      object.SetActive(false);
      UiLayer& added = object.Add<UiLayer>();
      added._sorting_layer = sorting_layers[layer.place].id;
      added._order = layer.order;
    };
    // By reference, because the first layer is known by its address. It gets the footer's name;
    // the rest become "other".
    for (const Layer& layer : order.system)
      add(system.AddChild(&layer == order.system.data() ? "FooterCanvas2(Clone)" : "other"), layer);
    for (const Layer& layer : order.scene) add(SceneObject::Create("layer"), layer);
    const auto found = Util::GetFrontSortingLayerAndOrder();
    EXPECT_EQ(found.sorting_layer, sorting_layers[order.front.place].id) << &order - cases;
    EXPECT_EQ(found.order, order.front.order) << &order - cases;
  }
}

class BindingTest : public testing::Test {
 protected:
  TestDriver app;
  // Every control is its own small object on a page that fills the screen. Button, toggle and
  // label lie apart, so a tap meets just one of them.
  SceneObject& page = app.LoadDocument(R"({"name": "page", "rect": {"anchor": "fill"}, "children": [
      {"name": "button", "Button": {}, "Image": {}, "rect": {"anchor": "top", "size": [100, 100]}},
      {"name": "toggle", "Toggle": {}, "Image": {}, "rect": {"anchor": "center", "size": [100, 100]}},
      {"name": "label", "Text": {}, "RichText": {}, "rect": {"anchor": "bottom", "size": [100, 100]}},
      {"name": "field", "InputField": {}}]})");
  std::string told;
  Action Tell(const std::string& what) {
    return [this, what] { told += what + " "; };
  }
};

TEST_F(BindingTest, AControlHasOneAction) {
  Util::SetButtonAct(page, "button", Tell("old"));
  // Takes the place of the first action; with both in force one tap would tell "old new".
  Util::SetButtonAct(page, "button", Tell("new"));
  Util::SetToggleAct(page, "toggle", [this](bool value) { told += value ? "on " : "off "; });
  // Waits for a button: the toggle's tap leaves it alone. It runs after the button's own action
  // and is gone by the next tap.
  Util::EntryOneShotCallback(Tell("once"));
  app.Tap("toggle");
  EXPECT_EQ(told, "on ");
  app.Tap("button");
  EXPECT_EQ(told, "on new once ");
  app.Tap("button");
  EXPECT_EQ(told, "on new once new ");

  // False means that nothing was bound, whether the object is missing or has no button on it.
  EXPECT_FALSE(Util::SetButtonAct(page, "missing", nullptr));
  EXPECT_FALSE(Util::SetButtonAct(page, "toggle", nullptr));
}

TEST_F(BindingTest, TheOneShotCallbackMayRegisterTheNext) {
  Util::SetButtonAct(page, "button", nullptr);
  // The callback must leave its slot before it runs. Were the slot cleared afterwards, the one
  // registered inside would be wiped out with it.
  Util::EntryOneShotCallback([this] {
    told += "first ";
    Util::EntryOneShotCallback(Tell("second"));
  });
  app.Tap("button");
  EXPECT_EQ(told, "first ");
  app.Tap("button");
  EXPECT_EQ(told, "first second ");
  Util::EntryOneShotCallback(Tell("never"));
  Util::RemoveOneShotCallback();
  app.Tap("button");
  EXPECT_EQ(told, "first second ");
}

TEST_F(BindingTest, OnlyWhatSoundsListensToTheFinger) {
  // Looks the component up anew each time, as it is added only once a button gets a sound.
  const auto sound = [&] { return app.Object("button").Get<PointDownAction>(); };
  Util::SetButtonAct(page, "button", nullptr, DEFAULT_SE::NONE);
  EXPECT_FALSE(sound());
  Util::SetButtonAct(page, "button", nullptr);
  ASSERT_TRUE(sound());
  EXPECT_TRUE(sound()->_action);
  // Taking the sound away again keeps the component on the object and empties its action.
  Util::SetButtonAct(page, "button", nullptr, DEFAULT_SE::NONE);
  EXPECT_FALSE(sound()->_action);
}

TEST_F(BindingTest, SetsTexts) {
  // The label carries two kinds of text, and both get the words.
  Util::SetUIText(page, "label", "hello");
  EXPECT_EQ(app.Get<Text>("label").GetText(), "hello");
  EXPECT_EQ(app.Get<RichText>("label").GetText(), "hello");
  Util::SetUITextInputField(page, "field", "name", [this](const std::string& text) { told = text; });
  // The handler gets the text that comes with the event. Binding doesn't write it back, so the
  // field still says "name".
  app.Get<InputField>("field").Ended().Raise("other");
  EXPECT_EQ(app.Get<InputField>("field").GetText(), "name");
  EXPECT_EQ(told, "other");
}

TEST(Names, TakeLettersOnly) {
  // The loop runs over the literal's array, so its closing zero is tried as well and has to pass.
  for (const char16_t unit : u"Aあ漢é!") EXPECT_TRUE(Util::VerifyCharForInputField(unit)) << int{unit};
  // The check sees one UTF-16 unit at a time. A sign beyond 16 bits comes as two surrogates, such
  // as 0xD83D and 0xDE00, and each half must be turned down by itself.
  for (const int unit : {0xD83D, 0xDE00, 0x2764, 0x2026, 0xFE0F, 0xFFFF, 0x2B50})
    EXPECT_FALSE(Util::VerifyCharForInputField(static_cast<char16_t>(unit))) << unit;
}

TEST_F(BindingTest, FramesTakeTheShapeOfTheirPicture) {
  SceneObject& frame = page.AddChild("frame");
  frame.AddRect();
  AspectFitter& fitter = frame.Add<AspectFitter>();
  const struct {
    int width, height;
    AspectMode mode;
    float ratio, pivot;
  } cases[] = {{300, 200, AspectMode::HeightControlsWidth, 1.5f, 0.5f},
               {200, 400, AspectMode::WidthControlsHeight, 0.5f, 0.6f},
               {200, 200, AspectMode::WidthControlsHeight, 1, 0.5f}};
  for (const auto& picture : cases) {
    Util::SetAspectRatio(frame, std::make_shared<Texture>(picture.width, picture.height));
    EXPECT_EQ(fitter.Mode(), picture.mode);
    EXPECT_FLOAT_EQ(fitter.Ratio(), picture.ratio);
    EXPECT_EQ(frame.Rect().Pivot(), Vec2(0.5f, picture.pivot));
  }
}

// Reading and writing JSON goes by the description in the macro: a field that isn't named there
// would be left out.
struct Item {
  std::string name;
  int count = 0;
  BOOST_DESCRIBE_CLASS(Item, (), (name, count), (), ())
};
// The macro names the base apart from the class's own field, which lets a helper tell the two
// groups from each other.
struct DatedItem : Item {
  JapanTime date;
  BOOST_DESCRIBE_CLASS(DatedItem, (Item), (date), (), ())
};

TEST(UtilJson, WritesFilesAndRequests) {
  const Item item{"x", 1};
  EXPECT_EQ(Util::JsonSerializeObject(item), "{\n  \"name\": \"x\",\n  \"count\": 1\n}");
  EXPECT_EQ(Util::JsonSerializeObject_WebApi(item), R"({"name":"x","count":1})");
  // Keys that the class doesn't know are skipped, and fields missing from the text keep their
  // defaults. Empty text gives null, broken text throws.
  EXPECT_EQ(Util::JsonDeserialize<Item>(R"({"count": 2, "new": []})")->count, 2);
  EXPECT_EQ(Util::JsonDeserialize<Item>(""), nullptr);
  EXPECT_THROW(Util::JsonDeserialize<Item>("{"), JsonError);
}

TEST(UtilJson, ReadsLooseDictionaries) {
  // The number is 2^53 + 1, the first whole number that a double can't hold, so it proves that
  // integers aren't read as doubles. The keys are out of alphabetical order to show that their
  // order is kept.
  const std::string text = R"({"z":[1,2.5,{"t":null}],"a":"\"{}\"","n":9007199254740993,"b":true})";
  const auto dict = Util::JsonDeserializeToDict(text);
  ASSERT_TRUE(dict);
  EXPECT_EQ(dict->at("n").as_int64(), 9007199254740993);
  EXPECT_EQ(Util::JsonSerialize(*dict), text);
  // A list, plain words, nothing, and an object cut short: none is a dictionary, and the answer is
  // an empty result rather than an exception.
  for (const char* none : {"[1,2]", "oops", "", "{\"a\":1"})
    EXPECT_FALSE(Util::JsonDeserializeToDict(none)) << none;
}

TEST(UtilJson, UnderstandsWhatPeopleWrite) {
  // A note is dropped up to its line break, which stays; the bracket and comma inside it count for
  // nothing. A comma goes, along with the line break, when the bracket closes on the next line. In
  // "[1,]" it stands right before the bracket and is kept.
  EXPECT_EQ(Util::ConvCustomJson("{\n  # note, ]\n\"a\": [1, 2,\n]}"), "{\n\n\"a\": [1, 2]}");
  EXPECT_EQ(Util::ConvCustomJson("[1,]\n#"), "[1,]\n");
  const std::string path = testing::TempDir() + "tovrik_custom.json";
  EXPECT_THROW(Util::LoadCustomJson<Item>(path + "x"), std::runtime_error);
  TextUtil::SaveTextFile(path, "# an item\n{ \"count\": 3,\n}");
  EXPECT_EQ(Util::LoadCustomJson<Item>(path)->count, 3);
}

TEST(UtilJson, CopiesAClasssOwnFields) {
  DatedItem source;
  source.count = 5;
  source.date = JapanTime(2023, 4, 1);
  DatedItem copy;
  // Copies what DatedItem itself declares. The count belongs to the base Item and stays 0 although
  // the source has 5.
  Util::CopyMember(&copy, &source);
  EXPECT_EQ(copy.count, 0);
  EXPECT_EQ(copy.date, source.date);
  // A null source is allowed and changes nothing. The type is spelled out because it can't be
  // deduced from nullptr.
  Util::CopyMember<DatedItem>(&copy, nullptr);
}

TEST(Files, SayWhetherItWorked) {
  const std::string folder = testing::TempDir() + "tovrik_files/";
  // What an earlier run left would make the first copy fail, since an existing target is refused.
  std::filesystem::remove_all(folder);
  TextUtil::SaveTextFile(folder + "a", "text");
  EXPECT_TRUE(Util::CopyFile(folder + "a", folder + "b"));
  // Neither copying nor renaming writes over a file that is there: b exists, so both say false and
  // a stays for the rename below.
  EXPECT_FALSE(Util::CopyFile(folder + "a", folder + "b"));
  EXPECT_FALSE(Util::RenameFile(folder + "a", folder + "b"));
  EXPECT_FALSE(Util::RenameFile(folder + "missing", folder + "c"));
  EXPECT_TRUE(Util::RenameFile(folder + "a", folder + "c"));
  EXPECT_TRUE(Util::DeleteFile(folder + "c"));
  // Deleting asks that the file be gone afterwards, so a missing one counts as success. A folder
  // is refused, with its contents left in place.
  EXPECT_TRUE(Util::DeleteFile(folder + "c"));
  EXPECT_FALSE(Util::DeleteFile(folder));
  EXPECT_TRUE(std::filesystem::exists(folder + "b"));
}

TEST(Stones, AreSpentFreeFirst) {
  // A reference into the app-wide state, not a copy: the helper reads the same purse, and the last
  // row's values remain in it after the test.
  IUserCurrency& owned = UserData::Instance().IDataMgr().IUserCurrency();
  const struct {
    int free, paid;
    Util::StoneNum used;
  } cases[] = {{30, 80, {30, 70}}, {30, 70, {30, 70}}, {30, 60, {-1, -1}}, {150, 0, {100, 0}}};
  for (const auto& purse : cases) {
    owned.free_currency = purse.free;
    owned.paid_currency = purse.paid;
    EXPECT_EQ(Util::GetUseStoneNum(100), purse.used) << purse.free << " " << purse.paid;
  }
}

class ModelTest : public testing::Test {
 protected:
  static Util::MaterialPtr Make(const std::string& name) {
    auto material = std::make_shared<Material>(std::make_shared<Shader>());
    material->SetName(name);
    return material;
  }
  // Strips the endings of copies, so a renderer's own copy of "Skin" and the original read alike.
  static std::string Names(const Util::Materials& materials) {
    std::string names;
    for (const auto& material : materials) names += Util::GetOriginName(material->Name()) + " ";
    return names;
  }
  TestDriver app;
  SceneObject& model = SceneObject::Create("model");
  MeshRenderer& renderer = model.AddChild("part").Add<MeshRenderer>();
  Util::MaterialPtr skin = Make("Skin"), outline = Make("Outline");
};

TEST_F(ModelTest, MaterialsAreKnownByTheirOrigin) {
  EXPECT_EQ(Util::GetOriginName("Skin (Instance)(Clone) (Instance)"), "Skin");
  renderer.SetMaterials({skin, Make("Hair"), skin});
  // From here on the renderer holds copies of its own, so the calls below have to find materials
  // by origin name and not by identity.
  renderer.OwnMaterials();
  Util::AddMaterial_AllChildren(model, outline);
  // An outline is there already, so this adds nothing. The later call with true adds one
  // regardless.
  Util::AddMaterial_AllChildren(model, outline);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Skin Hair Skin Outline ");
  Util::AddMaterial_AllChildren(model, outline, true);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Skin Hair Skin Outline Outline ");
  // Takes away one of the two outlines and, because of the true, empties the variable that was
  // passed in.
  Util::RemoveMaterial_AllChildren(model, outline, true);
  EXPECT_EQ(outline, nullptr);
  // Of the two skins the first goes and the one after "Hair" stays. With false, skin itself keeps
  // its value for the check below.
  Util::RemoveMaterial(renderer, skin, false);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Hair Skin Outline ");
  EXPECT_TRUE(Util::IsMaterialInclude_AllChildren(model, skin));
}

TEST_F(ModelTest, MaterialsAreReplacedByName) {
  renderer.SetMaterials({skin, skin});
  // Without the last argument names must match exactly: the materials are called "Skin", so "Skin
  // (Instance)" finds none. With true both sides are cut back to their origin and match.
  Util::SetSharedMaterial_ChildAll(model, "Skin (Instance)", outline);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Skin Skin ");
  Util::SetSharedMaterial_ChildAll(model, "Skin (Instance)", outline, true);
  EXPECT_EQ(renderer.SharedMaterials(), (Util::Materials{outline, outline}));
  Util::SetMaterialReplace_ChildAll(model, "Outline", skin, true);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Skin Skin ");

  // Changes the first slot and leaves the second as it was.
  Util::SetMaterial(renderer.Owner(), outline);
  EXPECT_EQ(Names(renderer.SharedMaterials()), "Outline Skin ");
  skin->GetShader()->SetName("Toon/Skin");
  // The skin is used twice but must be listed once.
  renderer.SetMaterials({skin, outline, skin});
  EXPECT_EQ(Util::GetFindSharedMaterilList_ContainsShaderName(model, "Toon"), Util::Materials{skin});
}

TEST_F(ModelTest, AConstraintGetsOneParent) {
  SceneObject& bone = SceneObject::Create("bone");
  ParentConstraint& constraint = model.Add<ParentConstraint>();
  // Three old parents, of which none may be left: the call below uses the constraint that is there
  // and replaces its sources with the bone.
  for (int i = 0; i < 3; ++i) constraint.AddSource({SceneObject::Create("old"), 1});
  EXPECT_EQ(Util::CreateOrSetParentConstraint(model, bone, {1, 0, 0}, FromEuler({0, -90, 0})), &constraint);
  EXPECT_EQ(constraint.SourceCount(), 1);
  EXPECT_EQ(Util::GetParentConstraintTarget(model), &bone);
  EXPECT_EQ(Util::GetParentConstraintTarget(model, 1), nullptr);
  // Angles come back between 0 and 360, so -90 is read as 270.
  EXPECT_NEAR(constraint.RotationOffsets().at(0).y, 270, 1e-3f);
  bone.SetPosition({0, 5, 0});
  // The constraint acts when the world steps, not when the bone is moved. The bone at (0, 5, 0)
  // with the offset (1, 0, 0) then gives (1, 5, 0).
  app.Step();
  EXPECT_TRUE(Near(model.Position(), Vec3(1, 5, 0)));
  bone.Destroy();
  // After this step the destroyed bone no longer counts as a parent, though the constraint itself
  // is still on the model.
  app.Step();
  EXPECT_FALSE(Util::IsUseParentConstraint(constraint));
  // Has to be announced before the call that logs it.
  app.ExpectError("SetParentConstraint obj NULL");
  EXPECT_FALSE(Util::CreateOrSetParentConstraint(nullptr, model, {}, NO_ROTATION));
}

}  // namespace
}  // namespace tovrik

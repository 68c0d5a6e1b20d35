/*
 * Checks the life of scene objects and components: the order of callbacks, destruction, search by
 * path, copies, places, sibling order, rectangles, calls by name and scenes. Witness components
 * write each callback into the global story, which a test reads and empties through Story().
 * Changes such as SetActive or SetParent take effect at once, while destroyed objects stay usable
 * until the end of the next Step. Tests therefore look at the story or the Refs both before and
 * after a step.
 */
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string story;

class Witness : public Component {
 public:
  void OnCreated() override { Tell("created"); }
  void OnEnabled() override { Tell("enabled"); }
  void OnStart() override { Tell("start"); }
  void OnFixedStep() override { Tell("fixed"); }
  void OnFrame() override { Tell("frame"); }
  void OnAnimate() override { Tell("animate"); }
  void OnLateFrame() override { Tell("late"); }
  void OnFollow() override { Tell("follow"); }
  void OnDisabled() override { Tell("disabled"); }
  void OnDestroyed() override { Tell("destroyed"); }
  void OnAppQuit() override { Tell("quit"); }
  // _live is not in the description below, so it is carried over by hand. The source is taken to
  // be a Witness too.
  void OnCopied(const Component& source) override { _live = static_cast<const Witness&>(source)._live; }
  void Note(const std::string& text) { story += text; }

  Ref<SceneObject> _object;
  std::vector<Ref<Witness>> _others;
  int _live = 0;

 private:
  void Tell(const char* what) { story += Owner().Name() + "." + what + " "; }
  // Note is listed with the fields, which lets Call find it by its name.
  ENGINE_DESCRIBE(Witness, Component, _object, _others, Note)
};
ENGINE_COMPONENT(Witness)

class Destroyer : public Component {
 public:
  // The target must be set before the first frame, for using an empty Ref throws.
  void OnFrame() override { _target->Destroy(); }
  Ref<SceneObject> _target;
  ENGINE_DESCRIBE(Destroyer, Component, _target)
};
ENGINE_COMPONENT(Destroyer)

class Mover : public Component {
 public:
  void OnEnabled() override { Owner().MoveToFront(); }
  void OnDisabled() override { Owner().SetParent(_refuge); }
  Ref<SceneObject> _refuge;
  ENGINE_DESCRIBE(Mover, Component, _refuge)
};
ENGINE_COMPONENT(Mover)

class SceneObjectTest : public testing::Test {
 protected:
  // The story is global, so text from an earlier test has to go first.
  SceneObjectTest() { story.clear(); }
  static std::string Story() { return std::exchange(story, ""); }
  Engine engine;
};

TEST_F(SceneObjectTest, CallbacksComeInTheirOrder) {
  SceneObject& parent = SceneObject::Create("p");
  parent.SetActive(false);
  Witness& witness = parent.AddChild("c").Add<Witness>();
  engine.Step(0.02f);
  EXPECT_EQ(Story(), "");  // nothing while something above is inactive
  parent.SetActive(true);
  // The second call changes nothing and must not tell "enabled" twice.
  parent.SetActive(true);
  EXPECT_EQ(Story(), "c.created c.enabled ");
  engine.Step(0.02f);
  EXPECT_EQ(Story(), "c.start c.fixed c.frame c.animate c.late c.follow ");
  // 0.001 seconds don't fill a fixed step, so "fixed" is missing, and "start" comes just once in a
  // life.
  engine.Step(0.001f);
  EXPECT_EQ(Story(), "c.frame c.animate c.late c.follow ");
  witness.SetEnabled(false);
  // The step while disabled adds no frame callbacks, and enabling again brings no second "start".
  engine.Step(0.001f);
  witness.SetEnabled(true);
  EXPECT_EQ(Story(), "c.disabled c.enabled ");
  parent.Destroy();
  // Destroying twice tells "disabled" once; "destroyed" waits for the end of the next step.
  parent.Destroy();
  EXPECT_EQ(Story(), "c.disabled ");
  engine.Step(0.001f);
  EXPECT_EQ(Story(), "c.destroyed ");
}

TEST_F(SceneObjectTest, ADestroyedObjectIsUsableButNotFoundUntilTheFrameEnds) {
  SceneObject& parent = SceneObject::Create("Parent");
  const Ref<SceneObject> first = parent.AddChild("X");
  // Layer 1 tells this child from the first of the same name, which Find must skip once that is
  // destroyed.
  parent.AddChild("X").SetLayer(1);
  const Ref<Witness> witness = first->Add<Witness>();
  // A second Witness that goes at once: Get has to keep giving the first one.
  SceneObject::DestroyComponent(first->Add<Witness>());

  first->Destroy();
  EXPECT_TRUE(first);
  EXPECT_EQ(first->Get<Witness>(), witness);
  EXPECT_EQ(parent.Find("X")->Layer(), 1);
  EXPECT_EQ(parent.ChildCount(), 1);
  EXPECT_TRUE(Scenes::GetAll<Witness>(true).empty());
  engine.Step();
  EXPECT_FALSE(first);
  EXPECT_FALSE(witness);
  // A Ref to something gone throws when used, instead of reaching into freed memory.
  EXPECT_THROW(witness->IsEnabled(), std::logic_error);
}

TEST_F(SceneObjectTest, ObjectsMayGoWhileTheFrameRuns) {
  SceneObject& destroyer = SceneObject::Create("Destroyer");
  SceneObject& victim = SceneObject::Create("v");
  destroyer.Add<Destroyer>()._target = victim;
  victim.Add<Witness>();
  engine.Step(0.001f);
  // Every start comes before the first frame callback, so the victim has started, but it is
  // destroyed before its own "frame". It is gone by the end of the same step.
  EXPECT_EQ(Story(), "v.created v.enabled v.start v.disabled v.destroyed ");
}

TEST_F(SceneObjectTest, FindsByPath) {
  SceneObject& root = SceneObject::Create("Root");
  SceneObject& camera = root.AddChild("Camera ");  // names are never trimmed
  camera.SetActive(false);
  SceneObject& text = camera.AddChild("Text (1)");
  EXPECT_EQ(root.Find("Camera /Text (1)"), &text);
  // Up to the camera, up to the root, then down again by name. Inactive objects are found too.
  EXPECT_EQ(text.Find("../../Camera "), &camera);
  EXPECT_EQ(root.Find(""), &root);
  EXPECT_FALSE(root.Find("Camera/Text (1)"));
  // Going above the root gives an empty result and doesn't throw.
  EXPECT_FALSE(root.Find("../../.."));
  EXPECT_FALSE(root.Parent());
  EXPECT_EQ(text.Path(), "Root/Camera /Text (1)");
  EXPECT_EQ(Scenes::FindObject("Root"), &root);
  EXPECT_FALSE(Scenes::FindObject("Text (1)"));
}

TEST_F(SceneObjectTest, CopiesPointIntoThemselves) {
  SceneObject& outside = SceneObject::Create("Outside");
  SceneObject& original = SceneObject::Create("Window");
  SceneObject& inside = original.AddChild("Inside");
  inside.SetActive(false);
  inside.SetLocalEuler({0, 0, 370});
  Witness& witness = original.Add<Witness>();
  witness._object = inside;
  // One reference leads into the copied tree and one out of it: the copy must turn the first to
  // its own child and keep the second.
  witness._others = {&inside.Add<Witness>(), &outside.Add<Witness>()};
  witness._live = 7;

  SceneObject& copy = original.Copy(outside);
  const Ref<Witness> copied = copy.Get<Witness>();
  EXPECT_EQ(copy.Name(), "Window(Clone)");
  EXPECT_EQ(copied->_object, copy.Find("Inside"));
  EXPECT_EQ(copied->_others[0], copy.Find("Inside")->Get<Witness>());
  EXPECT_EQ(copied->_others[1], outside.Get<Witness>());
  EXPECT_EQ(copied->_live, 7);
  EXPECT_FALSE(copy.Find("Inside")->IsActiveSelf());
  // Angles are read back within one turn: 370 - 360 = 10.
  EXPECT_EQ(copy.Find("Inside")->LocalEuler().z, 10);
  EXPECT_EQ(witness._object, inside.Find(""));  // the original is as it was
}

TEST_F(SceneObjectTest, PlacesAreTrueAtOnce) {
  SceneObject& parent = SceneObject::Create("P");
  SceneObject& child = parent.AddChild("C");
  child.SetLocalPosition({0, 0, 1});
  parent.SetLocalEuler({0, 90, 0});
  parent.SetLocalScale(Vec3(2));
  parent.SetLocalPosition({1, 0, 0});
  // The child's (0, 0, 1) is scaled to (0, 0, 2), turned to (2, 0, 0) and moved by 1 to (3, 0, 0).
  // No step is needed in between.
  EXPECT_TRUE(glm::length(child.Position() - Vec3(3, 0, 0)) <
              1e-5f);  // left-handed: forward turns to the right
  child.SetParent(nullptr, Keep::World);
  EXPECT_TRUE(glm::length(child.Position() - Vec3(3, 0, 0)) < 1e-5f);
  EXPECT_TRUE(glm::length(child.Forward() - Vec3(1, 0, 0)) < 1e-5f);
  // An object can't hang below its own child, as that would close a ring.
  EXPECT_THROW(parent.SetParent(parent.AddChild("D")), std::logic_error);
}

TEST_F(SceneObjectTest, SiblingsKeepTheirOrder) {
  SceneObject& parent = SceneObject::Create("P");
  for (const char* name : {"a", "b", "c"}) parent.AddChild(name);
  const auto order = [&] {
    std::string names;
    for (const SceneObject& child : parent.Children()) names += child.Name();
    return names;
  };
  parent.Find("a")->MoveToFront();
  EXPECT_EQ(order(), "bca");
  // The "a" is taken out first, leaving "bc", and then put in at index 1.
  parent.Find("a")->SetSiblingIndex(1);
  EXPECT_EQ(order(), "bac");
  parent.Find("b")->Destroy();
  EXPECT_EQ(order(), "ac");
  EXPECT_EQ(parent.Find("c")->SiblingIndex(), 1);
}

TEST_F(SceneObjectTest, WhoMovesWhenItIsSwitchedKeepsNobodyFromTheSame) {
  SceneObject& parent = SceneObject::Create("P");
  // Inactive while it is being filled, so that the mover's OnEnabled first runs when its siblings
  // are there.
  parent.SetActive(false);
  SceneObject& mover = parent.AddChild("m");
  mover.Add<Mover>()._refuge = SceneObject::Create("Refuge");
  for (const char* name : {"a", "b"}) parent.AddChild(name).Add<Witness>();
  // The mover goes from first to last while the children are being enabled. A plain count over
  // "mab", which becomes "abm", would go on at index 1 with b and miss a.
  parent.SetActive(true);
  EXPECT_EQ(Story(), "a.created a.enabled b.created b.enabled ");
  // Makes it the first child again, so that its leaving shifts the others while the parent is
  // being destroyed.
  mover.MoveToBack();
  parent.Destroy();
  EXPECT_EQ(Story(), "a.disabled b.disabled ");
  engine.Step();
  EXPECT_TRUE(mover.IsActive());  // it left in time
}

TEST_F(SceneObjectTest, RectanglesHangOnTheirAnchors) {
  SceneObject& parent = SceneObject::Create("P");
  parent.AddRect().SetSize({200, 100});
  SceneObject& child = parent.AddChild("C");
  UiRect& rect = child.AddRect();
  rect.Fill();
  // The lower left corner moves in by (10, 20), so 200 x 100 shrinks to 190 x 80 and the middle
  // shifts by half of that, to (5, 10).
  rect.SetOffsetMin({10, 20});
  EXPECT_EQ(rect.Size(), Vec2(190, 80));
  EXPECT_EQ(child.LocalPosition(), Vec3(5, 10, 0));
  parent.Rect().SetSize({400, 100});
  EXPECT_EQ(rect.Size(), Vec2(390, 80));
  rect.SetAnchorsInPlace({0, 1}, {0, 1});
  EXPECT_EQ(rect.Size(), Vec2(390, 80));
  EXPECT_EQ(child.LocalPosition(), Vec3(5, 10, 0));
  // The right edge lies 8 inside the parent's, at 200 - 8 = 192, with a width of 50. The height
  // stays 80 around y = 10, so the top is at 50.
  rect.SetInset(Axis::Horizontal, false, 8, 50);
  EXPECT_EQ(rect.WorldCorners()[2], Vec3(192, 50, 0));
  child.SetLocalPosition({0, 0, 0});
  EXPECT_EQ(rect.WorldCorners()[0], Vec3(-25, -40, 0));
  // The parent now reaches from 0 to 400 and from 0 to 100, its middle at (200, 50). Half the
  // child's 50 x 80 less gives (175, 10).
  parent.Rect().SetPivot({0, 0});
  EXPECT_EQ(rect.WorldCorners()[0], Vec3(175, 10, 0));
}

TEST_F(SceneObjectTest, CallsOperationsByName) {
  SceneObject& object = SceneObject::Create("o");
  // This component has no Note, so the call must go past it. No step follows, so its missing
  // target is not used.
  object.Add<Destroyer>();
  object.Add<Witness>();
  Story();
  EXPECT_TRUE(object.Call("Note", "hello"));
  EXPECT_FALSE(object.Call("Missing"));
  EXPECT_EQ(Story(), "hello");
}

TEST_F(SceneObjectTest, ScenesComeAndGoAroundPersistentObjects) {
  Scene& old_scene = Scenes::CreateEmpty("Title");
  // New objects go into the active scene, so Page and System both start in Title.
  Scenes::SetActive(old_scene);
  const Ref<SceneObject> page = SceneObject::Create("Page");
  const Ref<SceneObject> system = SceneObject::Create("System");
  system->AddChild("Fade");
  Scenes::MakePersistent(*system);
  EXPECT_EQ(Scenes::Find("tITLE"), &old_scene);

  Scene& next = Scenes::CreateEmpty("Home");
  Scenes::SetActive(next);
  Scenes::Unload(old_scene);
  EXPECT_FALSE(Scenes::Find("Title"));
  // The scene can't be found right after Unload, but its objects go with the next step.
  engine.Step();
  EXPECT_FALSE(page);
  EXPECT_TRUE(system->IsActive());
  EXPECT_EQ(Scenes::FindObject("System/Fade"), system->Find("Fade"));
  EXPECT_EQ(Scenes::All().size(), 1u);
  EXPECT_THROW(Scenes::LoadNow("nowhere"), std::runtime_error);
}

TEST(Euler, ReadsBackWhatWasSet) {
  for (const Vec3 angles :
       {Vec3(0, 0, 0), Vec3(10, 20, 30), Vec3(350, 181, 270), Vec3(90, 40, 0), Vec3(270, 300, 0)}) {
    const Vec3 back = ToEuler(FromEuler(angles));
    EXPECT_TRUE(glm::length(back - angles) < 0.05f) << angles.x << " " << angles.y << " " << angles.z
                                                    << " gives " << back.x << " " << back.y << " " << back.z;
  }
}

}  // namespace
}  // namespace engine

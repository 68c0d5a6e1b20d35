/*
 * Tests how clips, animators and constraints move objects as the engine steps through time.
 * Documents are written as text in the tests and handed out by a source that holds them in memory.
 * Most tests work on one object, whose position shows how far a clip has come and whose EventLog
 * receives the values and calls of the clips. A step takes seconds, so each expected value can be
 * worked out from the keys and the steps before it. Steps within a test build on each other, and
 * leaving one out shifts all that follow.
 */
#include "engine/anim/Animator.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Constraints.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Documents by their whole paths.
class TestSource : public AssetSource {
 public:
  using AssetSource::Load;
  // The ending comes from the type, so "test" as a controller is found under "test.animator.json".
  // Nothing is kept here: a document replaced under the same name is read anew. A name that isn't
  // in the map throws instead of giving none.
  std::shared_ptr<Asset> Load(std::string_view name, const AssetType& type) override {
    const std::string path = std::string(name) + type.endings[0];
    return ReadAsset({path, files.at(path), *this}, type);
  }
  std::optional<std::string> ReadFile(const std::string&) override { return std::nullopt; }
  std::map<std::string, std::string> files;
};

// Clips reach this component by the names of its fields and methods. It writes down what was
// called and in which order, and two of its methods switch off or destroy the object in the middle
// of playback.
class EventLog : public Component {
 public:
  void Note(const std::string& text) { _text += text + " "; }
  void Count(int number) { _sum += number; }
  void Hide() { Owner().SetActive(false); }
  void Leave() { Owner().Destroy(); }
  // Counts the notices that come after a curve has set fields.
  void OnFieldsChanged() override { ++_changes; }

  std::string _text;
  int _sum = 0;
  int _changes = 0;
  float _alpha = 1;
  Color _color;
  // Only what is listed here can be named in a document. The counters and the text are left out,
  // as the tests read them directly.
  ENGINE_DESCRIBE(EventLog, Component, _alpha, _color, Note, Count, Hide, Leave)
};
ENGINE_COMPONENT(EventLog)

class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() : _object(SceneObject::Create("box")), _log(_object.Add<EventLog>()) {}

  void AddClip(const std::string& name, const std::string& document) {
    _source.files[name + ".anim.json"] = document;
  }
  // Moves x from 0 to 10 in a second.
  void AddMove(const std::string& name, const std::string& more = "") {
    // The addition goes in before the closing brace, so it has to begin with a comma.
    AddClip(name, R"({"curves": [{"property": "position.x", "keys": [{"time": 0, "value": 0},
                     {"time": 1, "value": 10}]}])" +
                      more + "}");
  }
  // The controller is read from the one name "test", so a second call replaces the document of the
  // first. The check on the controller tells a mistake in a test's document from a failure of what
  // is tested.
  Animator& AddAnimator(const std::string& document) {
    _source.files["test.animator.json"] = document;
    auto& animator = _object.Add<Animator>();
    animator.SetController(_source.Load<AnimatorController>("test"));
    EXPECT_TRUE(animator.Controller());
    return animator;
  }
  float X() const { return _object.LocalPosition().x; }

  // Comes first because the object is created in it, and so goes last. The object and its log are
  // references: the scene owns them.
  Engine _engine;
  TestSource _source;
  SceneObject& _object;
  EventLog& _log;
};

TEST_F(AnimatorTest, CurvesSetEveryKindOfProperty) {
  SceneObject& child = _object.AddChild("child");
  child.AddRect();
  // The last three curves name an object, a component and a field that don't exist. They must be
  // passed over without disturbing the others.
  AddClip("all", R"({"curves": [
    {"property": "position", "keys": [{"time": 0, "value": [0, 0, 0]}, {"time": 2, "value": [4, 8, 0]}]},
    {"property": "rotation.y", "keys": [{"time": 0, "value": 0}, {"time": 2, "value": -90}]},
    {"property": "scale", "keys": [{"time": 0, "value": [1, 1, 1], "ease": "Hold"}, {"time": 1.5, "value": [2, 2, 2]}]},
    {"property": "EventLog._color", "keys": [{"time": 0, "value": "#000000"}, {"time": 2, "value": "#ff000000"}]},
    {"property": "EventLog._alpha", "keys": [{"time": 0, "value": 0, "ease": "In"}, {"time": 2, "value": 1}]},
    {"object": "child", "property": "rect_size", "keys": [{"time": 0, "value": [10, 20]}]},
    {"object": "child", "property": "active", "keys": [{"time": 0, "value": true}, {"time": 1, "value": false}]},
    {"object": "gone", "property": "scale", "keys": [{"time": 0, "value": 1}]},
    {"object": "child", "property": "Camera._far", "keys": [{"time": 0, "value": 1}]},
    {"property": "EventLog._missing", "keys": [{"time": 0, "value": 1}]}]})");
  auto& player = _object.Add<ClipPlayer>();
  player.AddClip(_source.Load<AnimationClip>("all"));
  player.Play();
  // Half of two seconds: the position is halfway, -45 degrees read as 315, the held scale hasn't
  // changed, and easing in gives 0.5 * 0.5 = 0.25.
  _engine.Step(1);
  EXPECT_EQ(_object.LocalPosition(), Vec3(2, 4, 0));
  EXPECT_NEAR(_object.LocalEuler().y, 315, 0.001f);
  EXPECT_EQ(_object.LocalScale(), Vec3(1));
  EXPECT_EQ(_log._color, (Color{0.5f, 0, 0, 0.5f}));
  EXPECT_EQ(_log._alpha, 0.25f);
  EXPECT_GT(_log._changes, 0);
  EXPECT_EQ(child.Rect().Size(), Vec2(10, 20));
  EXPECT_FALSE(child.IsActiveSelf());
  // The clip still has curves for the child. Playback must go on without it.
  child.Destroy();
  // At 1.6 seconds the key at 1.5 is passed, so the held scale jumps to 2.
  _engine.Step(0.6f);
  EXPECT_EQ(_object.LocalScale(), Vec3(2));
  EXPECT_TRUE(player.IsPlaying());
  // The step goes beyond the end. The last values stay, and playing ends by itself.
  _engine.Step(1);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(_object.LocalPosition(), Vec3(4, 8, 0));
  // Sets the first values at once, without a step, and doesn't start playing.
  player.Rewind();
  EXPECT_EQ(_object.LocalPosition(), Vec3(0));
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AnimatorTest, EventsAreNeverSkippedAndMayEndTheirObject) {
  // Each case gives the steps in seconds and the calls expected of a clip one second long. A step
  // of 30 seconds must still make every call, and in a loop 0.6 + 0.6 passes the end and the start
  // of the next turn.
  const struct {
    const char* loop;
    std::vector<float> steps;
    const char* called;
  } cases[] = {
      {"false", {0.1f}, "start "},
      {"false", {0.5f, 0.5f, 0.5f}, "start middle end "},
      {"false", {30}, "start middle end "},
      {"true", {0.6f, 0.6f}, "start middle end start "},
      {"true", {2.2f}, "start middle end start middle end start "},
  };
  for (const auto& each : cases) {
    SceneObject& object = SceneObject::Create("each");
    auto& log = object.Add<EventLog>();
    // The events are listed out of order and have to be called by time. An unknown method and an
    // argument that is no number mustn't stop the rest.
    AddClip("events", std::string(R"({"length": 1, "loop": )") + each.loop + R"(, "events": [
      {"time": 1, "call": "Note", "argument": "end"}, {"time": 0, "call": "Note", "argument": "start"},
      {"time": 0.5, "call": "Note", "argument": "middle"}, {"time": 0.5, "call": "Count", "argument": "3"},
      {"time": 0.5, "call": "Unknown"}, {"time": 0.5, "call": "Count", "argument": "no number"}]})");
    object.Add<ClipPlayer>().AddClip(_source.Load<AnimationClip>("events"));
    object.Get<ClipPlayer>()->Play();
    for (const float step : each.steps) _engine.Step(step);
    EXPECT_EQ(log._text, each.called);
    object.Destroy();
  }

  AddMove(
      "leave",
      R"(, "events": [{"time": 0.5, "call": "Leave"}, {"time": 0.6, "call": "Note", "argument": "late"}])");
  AddAnimator(R"({"layers": [{"states": [{"name": "A", "clip": "leave"}]}]})");
  // A Ref notices that its object is gone. The fixture's own reference doesn't, so nothing may use
  // the object after the step.
  const Ref<SceneObject> object = _object;
  // Events reach a component that is switched off as well: the object must be gone all the same.
  _log.SetEnabled(false);
  _engine.Step(0.55f);
  EXPECT_FALSE(object);
}

TEST_F(AnimatorTest, PlaysStatesAsAsked) {
  AddMove("move");
  AddMove("turn", R"(, "loop": true)");
  Animator& animator = AddAnimator(R"({"layers": [{"entry": "Wait", "states": [
    {"name": "Move", "clip": "move"}, {"name": "Wait"}, {"name": "Turn", "clip": "turn", "speed": 2}]}]})");
  // The entry is named, so the order of the states doesn't matter. A state without a clip is
  // allowed and has an empty clip name.
  EXPECT_EQ(animator.StateName(), "Wait");
  EXPECT_EQ(animator.ClipName(), "");
  EXPECT_EQ(animator.Clips().size(), 2u);
  _engine.Step(3);

  // Starts in the middle of the clip. The state and its time change with the call, but the
  // position only with the next step: 0.5 + 0.25 gives 7.5.
  EXPECT_TRUE(animator.Play("Move", 0, 0.5f));
  EXPECT_EQ(animator.NormalisedTime(), 0.5f);  // at once; the values follow
  EXPECT_EQ(animator.ClipName(), "move");
  EXPECT_EQ(X(), 0);
  _engine.Step(0.25f);
  EXPECT_NEAR(X(), 7.5f, 0.001f);
  // True, as the state is playing already, and it isn't started over: another quarter leads to 10.
  // Play below does start over, hence 2.5.
  EXPECT_TRUE(animator.PlayUnlessPlaying("Move"));
  _engine.Step(0.25f);
  EXPECT_NEAR(X(), 10, 0.001f);
  EXPECT_GE(animator.NormalisedTime(), 1);
  animator.Play("Move");
  _engine.Step(0.25f);
  EXPECT_NEAR(X(), 2.5f, 0.001f);
  animator.SetSpeed(0);
  _engine.Step(0.25f);
  EXPECT_NEAR(X(), 2.5f, 0.001f);
  animator.SetSpeed(1);
  // Unknown names and layers are refused, and the state that was playing stays.
  for (const char* wrong : {"", "Fly"}) EXPECT_FALSE(animator.Play(wrong));
  EXPECT_FALSE(animator.Play("Move", 1));
  EXPECT_FALSE(animator.Play("Move", -1));
  EXPECT_EQ(animator.StateName(), "Move");

  animator.Play("Turn");
  // At double speed 0.6 seconds are 1.2 turns. The time goes on counting whole turns, while the
  // position takes only the 0.2.
  _engine.Step(0.6f);
  EXPECT_NEAR(X(), 2, 0.001f);
  EXPECT_NEAR(animator.NormalisedTime(), 1.2f, 0.001f);
  // Switching off the component keeps its time, unlike switching off the object, which the next
  // test covers.
  animator.SetEnabled(false);
  _engine.Step(0.1f);
  animator.SetEnabled(true);
  EXPECT_NEAR(animator.NormalisedTime(), 1.2f, 0.001f);
}

TEST_F(AnimatorTest, StartsAnewWithItsFirstPoseAtEachActivation) {
  AddMove("move", R"(, "events": [{"time": 1, "call": "Hide"}])");
  AddMove("other");
  Animator& animator = AddAnimator(R"({"parameters": [{"name": "go"}], "layers": [{"states": [
    {"name": "Open", "clip": "move", "transitions": [{"to": "Other", "conditions": [{"parameter": "go"}]}]},
    {"name": "Other", "clip": "other"}]}]})");
  // The event at the end hides the object during the step. Its last pose and the time stay as they
  // were.
  _engine.Step(2);
  EXPECT_FALSE(_object.IsActive());  // by its event
  EXPECT_EQ(X(), 10);
  EXPECT_GE(animator.NormalisedTime(), 1);
  // Activation returns to the entry state and sets its first pose at once. Without that, the old
  // pose at 10 would be seen until the next step.
  _object.SetActive(true);
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(animator.StateName(), "Open");

  // Activation also resets the parameters: were "go" still set, the next step would lead to
  // "Other".
  animator.SetBool("go", true);
  _object.SetActive(false);
  _object.SetActive(true);
  _engine.Step(0.1f);
  EXPECT_EQ(animator.StateName(), "Open");
  _object.SetActive(false);
  // A state asked for while the object is off wins over the entry when it is switched on, here
  // from the middle of its clip.
  animator.Play("Other", 0, 0.5f);
  _object.SetActive(true);
  EXPECT_EQ(X(), 5);

  // A copy plays on its own.
  SceneObject& copy = _object.Copy();
  EXPECT_EQ(copy.LocalPosition().x, 0);
  EXPECT_EQ(copy.Get<Animator>()->StateName(), "Open");
  // The copy began at 0 and the original at 5, so 0.3 seconds bring them to 3 and 8.
  _engine.Step(0.3f);
  EXPECT_NEAR(copy.LocalPosition().x, 3, 0.001f);
  EXPECT_NEAR(X(), 8, 0.001f);
}

TEST_F(AnimatorTest, TransitionsFollowTheirConditions) {
  AddClip("loop", R"({"length": 1, "loop": true})");
  Animator& animator = AddAnimator(R"({
    "parameters": [{"name": "Tap", "type": "Trigger"}, {"name": "Skip", "type": "Trigger"},
                   {"name": "rarity", "type": "Int", "value": 1}, {"name": "wait"}],
    "layers": [{
      "from_any": [{"to": "End", "conditions": [{"parameter": "Skip"}]}],
      "states": [
        {"name": "Start", "clip": "loop", "transitions": [
          {"to": "Rare", "exit_time": 1, "conditions": [{"parameter": "rarity", "compare": "Greater", "value": 2}]},
          {"to": "Tapped", "conditions": [{"parameter": "Tap"}, {"parameter": "wait", "compare": "False"}]}]},
        {"name": "Rare"},
        {"name": "Tapped", "transitions": [{"to": "Start", "conditions": [{"parameter": "Tap"}]}]},
        {"name": "End", "transitions": [{"to": "Start", "exit_time": 0.5}]}]}]})");
  // The steps run on one animator, so each starts from the state the last one left. "End" has no
  // clip and still counts time: 0.4 is short of its exit at 0.5, and 0.8 is past it. In a loop, an
  // exit time of 1 means the end of each turn: when "rarity" is set after 1.2 turns, 1.6 still
  // waits and 2.0 leaves.
  const struct {
    std::function<void()> set;
    const char* state;  // after a step of 0.4 seconds
  } steps[] = {
      {[&] { animator.SetBool("wait", true), animator.SetTrigger("Tap"); }, "Start"},
      {[&] { animator.SetBool("wait", false); }, "Tapped"},  // the trigger was still set
      {[] {}, "Tapped"},                                     // and is used up
      {[&] { animator.SetTrigger("Tap"), animator.ResetTrigger("Tap"); }, "Tapped"},
      {[&] { animator.SetTrigger("Skip"); }, "End"},
      {[] {}, "End"},
      {[] {}, "Start"},
      {[] {}, "Start"},
      {[] {}, "Start"},
      {[] {}, "Start"},                                  // 1.2 turns
      {[&] { animator.SetInt("rarity", 3); }, "Start"},  // the loop is played to its end
      {[] {}, "Rare"},
      {[&] { animator.SetFloat("unknown", 3); }, "Rare"},
  };
  for (size_t i = 0; i < std::size(steps); ++i) {
    steps[i].set();
    _engine.Step(0.4f);
    // Naming the step helps, as one wrong state usually upsets those after it.
    EXPECT_EQ(animator.StateName(), steps[i].state) << "step " << i;
  }
}

TEST_F(AnimatorTest, FadesStartFromThePoseThatThereIs) {
  AddClip("a", R"({"curves": [{"property": "rotation", "keys": [{"time": 0, "value": [0, 350, 0]}]}]})");
  AddClip("b", R"({"curves": [{"property": "rotation", "keys": [{"time": 0, "value": [0, 30, 0]}]}]})");
  AddAnimator(R"({"layers": [{"states": [
    {"name": "A", "clip": "a", "transitions": [{"to": "B", "exit_time": 0, "fade": 1}]}, {"name": "B", "clip": "b"}]}]})");
  // The fade takes the short way round: from 350 to 30 is 40 degrees, so a quarter of the second
  // adds 10. The first step only begins it.
  const float angles[] = {350, 0, 10, 20, 30, 30};
  for (const float angle : angles) {
    _engine.Step(0.25f);
    // Compares angles as places on a circle, so 359.999 is as good as 0.
    EXPECT_NEAR(std::remainder(_object.LocalEuler().y - angle, 360.0f), 0, 0.01f);
  }
}

TEST_F(AnimatorTest, DamagedDocumentsGiveNone) {
  // Empty text, a list instead of an object, no states, an unknown entry, a key that doesn't exist
  // and a transition to nowhere. Each must give no controller at all, not one that works in part.
  for (const char* document :
       {"", "[]", R"({"layers": [{"states": []}]})",
        R"({"layers": [{"entry": "X", "states": [{"name": "A"}]}]})",
        R"({"layers": [{"states": [{"name": "A", "spede": 1}]}]})",
        R"({"layers": [{"states": [{"name": "A", "transitions": [{"to": "B"}]}]}]})"}) {
    _source.files["bad.animator.json"] = document;
    EXPECT_FALSE(_source.Load<AnimatorController>("bad")) << document;
  }
  // For clips: no object, a curve without keys, and a key without a usable value.
  for (const char* document :
       {"7", R"({"curves": [{"property": "scale"}]})", R"({"curves": [{"keys": [{"value": null}]}]})"}) {
    AddClip("bad", document);
    EXPECT_FALSE(_source.Load<AnimationClip>("bad")) << document;
  }
}

TEST_F(AnimatorTest, ConstraintsFollowTheirSources) {
  SceneObject& rig = SceneObject::Create("rig");
  SceneObject& a = rig.AddChild("a");
  SceneObject& b = rig.AddChild("b");
  SceneObject& follower = rig.AddChild("follower");
  a.SetPosition({10, 0, 0});
  a.SetEuler({0, 90, 0});
  auto& constraint = follower.Add<ParentConstraint>();
  follower.SetPosition({7, 7, 7});
  _engine.Step();
  // Without sources a constraint leaves the object alone, rather than drawing it to the origin.
  EXPECT_EQ(follower.Position(), Vec3(7));  // nothing to follow

  // Offsets are measured in the space of the source: 2 forwards from an object turned by 90
  // degrees is 2 along x, so 10 becomes 12. The angles add up to 100.
  constraint.SetTranslationOffsets({{0, 0, 2}});
  constraint.SetRotationOffsets({{0, 10, 0}});
  constraint.AddSource({a, 1});
  _engine.Step();
  EXPECT_TRUE(Near(follower.Position(), {12, 0, 0}));
  EXPECT_NEAR(follower.Euler().y, 100, 0.01f);
  // Weights are shares of their sum: (12 * 1 + 0 * 3) / 4 = 3. The second source has no offset.
  constraint.AddSource({b, 3});
  _engine.Step();
  EXPECT_TRUE(Near(follower.Position(), {3, 0, 0}));
  // An axis that isn't followed takes its value at rest, so y becomes 5 while x stays 3.
  constraint.SetTranslationAtRest({0, 5, 0});
  constraint.SetTranslationAxes({true, false, true});
  _engine.Step();
  EXPECT_TRUE(Near(follower.Position(), {3, 5, 0}));

  // Sources inside the copied tree must point to the copies, or the copy would follow the
  // original. An index past the end gives an empty source.
  SceneObject& copy = rig.Copy();
  const auto copied = copy.Find("follower")->Get<ParentConstraint>();
  EXPECT_EQ(copied->Source(0).object, copy.Find("a"));
  EXPECT_FALSE(copied->Source(2).object);

  // The offset of a source goes with it, and those after it move up, so indices kept from before
  // no longer fit.
  constraint.RemoveSource(0);
  EXPECT_EQ(constraint.Source(0).object, &b);
  EXPECT_EQ(constraint.TranslationOffsets().size(), 1u);
  // The only source left is destroyed, which must count like having none: the object stays where
  // it is put.
  b.Destroy();
  _engine.Step();
  follower.SetPosition({1, 1, 1});
  _engine.Step();
  EXPECT_EQ(follower.Position(), Vec3(1));

  // A single source of weight 0.5 still counts in full, as weights are divided by their sum: the
  // angle is 45 and not 22.5.
  follower.Add<RotationConstraint>().AddSource({a, 0.5f});
  a.SetEuler({0, 45, 0});
  _engine.Step();
  EXPECT_NEAR(follower.Euler().y, 45, 0.01f);
  EXPECT_EQ(follower.Position(), Vec3(1));
}

}  // namespace
}  // namespace engine

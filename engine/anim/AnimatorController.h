// A state machine: what an animated object can do, as data.
#pragma once

#include "engine/anim/AnimationClip.h"

namespace engine {

enum class ParameterType { Int, Float, Bool, Trigger };
BOOST_DESCRIBE_ENUM(ParameterType, Int, Float, Bool, Trigger)

struct AnimatorParameter {
  std::string name;
  ParameterType type = ParameterType::Bool;
  float value = 0;  // at the start
  BOOST_DESCRIBE_CLASS(AnimatorParameter, (), (name, type, value), (), ())
};

// `True` is also how a trigger is asked.
enum class Compare { True, False, Equal, NotEqual, Greater, Less };
BOOST_DESCRIBE_ENUM(Compare, True, False, Equal, NotEqual, Greater, Less)

struct AnimatorCondition {
  std::string parameter;
  Compare compare = Compare::True;
  float value = 0;
  BOOST_DESCRIBE_CLASS(AnimatorCondition, (), (parameter, compare, value), (), ())
};

// Taken when all conditions hold and the state has been played as far as the exit time, which counts in
// lengths of its clip. A looping clip can leave each time that it passes there.
struct AnimatorTransition {
  std::string to;
  std::vector<AnimatorCondition> conditions;
  std::optional<float> exit_time;
  float fade = 0;  // seconds from the pose at that moment into the new state
  BOOST_DESCRIBE_CLASS(AnimatorTransition, (), (to, conditions, exit_time, fade), (), ())
};

struct AnimatorState {
  std::string name;
  std::shared_ptr<AnimationClip> clip;
  float speed = 1;
  std::vector<AnimatorTransition> transitions;
  BOOST_DESCRIBE_CLASS(AnimatorState, (), (name, clip, speed, transitions), (), ())
};

struct AnimatorLayer {
  std::string name;
  std::string entry;  // the first state unless named
  std::vector<AnimatorState> states;
  std::vector<AnimatorTransition> from_any;  // come before those of the state; never lead to the state itself

  int IndexOf(std::string_view state) const;  // -1 for a state that it hasn't
  BOOST_DESCRIBE_CLASS(AnimatorLayer, (), (name, entry, states, from_any), (), ())
};

// A document "*.animator.json" with these fields; clips are named by their resource paths:
//
//   { "parameters": [{ "name": "Tap", "type": "Trigger" }],
//     "layers": [{ "states": [
//       { "name": "Wait", "transitions": [{ "to": "Open", "conditions": [{ "parameter": "Tap" }], "fade": 0.1
//       }] }, { "name": "Open", "clip": "UI/Box/open" } ] }] }
//
// Later layers win where two move the same. Playing changes nothing in it: any number of animators may share
// one.
class AnimatorController : public Asset {
 public:
  static std::shared_ptr<AnimatorController> Read(const AssetFile& file);
  // Throws JsonError when a state or parameter that it names isn't there.
  void Check() const;
  int IndexOfParameter(std::string_view parameter) const;  // -1 for one that it hasn't

  std::vector<AnimatorParameter> parameters;
  std::vector<AnimatorLayer> layers;
  BOOST_DESCRIBE_CLASS(AnimatorController, (), (parameters, layers), (), ())
};

}  // namespace engine

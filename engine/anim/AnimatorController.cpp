/*
 * Turns the JSON of a controller into its parameters and layers, and refuses it when a name inside
 * leads nowhere. Read parses, fills the fields and then runs Check, so a controller that comes out
 * of Read has passed it. The index lookups share FindNamed.
 */
#include "engine/anim/AnimatorController.h"

#include <algorithm>

namespace engine {

ENGINE_ASSET(AnimatorController, ".animator.json")

template <>
struct JsonFormat<AnimatorParameter> : StrictFormat<AnimatorParameter> {};
// C++ wants an explicit specialisation declared before anything instantiates the template for that
// type, so these stay above Read.
template <>
struct JsonFormat<AnimatorCondition> : StrictFormat<AnimatorCondition> {};
template <>
struct JsonFormat<AnimatorTransition> : StrictFormat<AnimatorTransition> {};
template <>
struct JsonFormat<AnimatorState> : StrictFormat<AnimatorState> {};
template <>
struct JsonFormat<AnimatorLayer> : StrictFormat<AnimatorLayer> {};

namespace {

// Goes through the items in order and compares whole names. Where two have the same name, the
// first one wins.
template <class Items>
int FindNamed(const Items& items, std::string_view name) {
  const auto found = std::ranges::find(items, name, &Items::value_type::name);
  return found != items.end() ? static_cast<int>(found - items.begin()) : -1;
}

}  // namespace

int AnimatorLayer::IndexOf(std::string_view state) const {
  return FindNamed(states, state);
}

int AnimatorController::IndexOfParameter(std::string_view parameter) const {
  return FindNamed(parameters, parameter);
}

// Stops at the first name that isn't found. It covers only what is there when it is called; the
// fields can be changed afterwards.
void AnimatorController::Check() const {
  for (const AnimatorLayer& layer : layers) {
    // An empty entry stands for the first state, so there has to be one.
    if (layer.states.empty()) throw JsonError("a layer has no states", layer.name);
    const auto check_state = [&](const std::string& name) {
      if (layer.IndexOf(name) < 0) throw JsonError("there is no state \"" + name + "\"", layer.name);
    };
    const auto check = [&](const std::vector<AnimatorTransition>& transitions) {
      for (const AnimatorTransition& transition : transitions) {
        check_state(transition.to);
        for (const AnimatorCondition& condition : transition.conditions)
          if (std::ranges::find(parameters, condition.parameter, &AnimatorParameter::name) ==
              parameters.end())
            throw JsonError("there is no parameter \"" + condition.parameter + "\"", layer.name);
      }
    };
    if (!layer.entry.empty()) check_state(layer.entry);
    check(layer.from_any);
    for (const AnimatorState& state : layer.states) check(state.transitions);
  }
}

std::shared_ptr<AnimatorController> AnimatorController::Read(const AssetFile& file) {
  auto controller = std::make_shared<AnimatorController>();
  const boost::json::value document = ParseJson(file.bytes);
  ReadFields(*controller, detail::ObjectIn(document), {nullptr, &file.source});
  // Waits until all fields are filled, because conditions in the layers are looked up in the
  // parameters, whichever the document lists first.
  controller->Check();
  return controller;
}

}  // namespace engine

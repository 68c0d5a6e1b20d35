/*
 * Plays a controller's graph of states, one running clip per layer. Each frame advances the clips,
 * lets each layer change its state, writes the animated values and finally raises the events that
 * came due. The lists of layers and parameters run parallel to the controller's own and are filled
 * on demand; empty means not started.
 */
#include "engine/anim/Animator.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"

#include <algorithm>

namespace engine {

ENGINE_COMPONENT(Animator)

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  _controller = std::move(controller);
  // Both lists are indexed by the controller's layers and parameters, so they can't outlive a
  // change of it.
  _layers.clear();
  _parameters.clear();
  if (IsActiveAndEnabled()) OnEnabled();
}

void Animator::OnEnabled() {
  StartLayers();
  Apply();
}

void Animator::OnDisabled() {
  // If only the component is switched off, states and parameters are kept and go on later. If the
  // object is inactive, everything starts afresh the next time.
  if (Owner().IsActive()) return;
  _layers.clear();
  _parameters.clear();
}

void Animator::OnAnimate() {
  // Gathered over all layers and raised last: what they call may play another state or change the
  // controller, which would alter the layers in the middle of the loop.
  std::vector<AnimationEvent> events;
  for (size_t layer = 0; layer < _layers.size(); ++layer) {
    ClipRun& run = _layers[layer].run;
    run.Advance(Time::Delta() * _speed, _controller->layers[layer].states[_layers[layer].state].speed);
    // Must come before the transition, which replaces the run together with its due events.
    std::ranges::move(run.DueEvents(), std::back_inserter(events));
    TakeTransition(layer);
  }
  Apply();
  RaiseEvents(*this, events);
}

void Animator::Apply() {
  for (size_t layer = 0; layer < _layers.size(); ++layer) {
    // A copy, because a curve can set "active": if that switches the owner off, OnDisabled clears
    // the layers while this run is still being applied.
    const ClipRun run = _layers[layer].run;
    run.Apply();
  }
}

// ---- States -----------------------------------------------------------------------------------

void Animator::StartLayers() {
  if (!_controller || !_layers.empty()) return;
  _layers.resize(_controller->layers.size());
  for (size_t i = 0; i < _layers.size(); ++i) {
    const AnimatorLayer& layer = _controller->layers[i];
    // An entry name that isn't found gives a negative index, and then the first state is used.
    Start(i, static_cast<size_t>(std::max(layer.IndexOf(layer.entry), 0)), 0);
  }
}

void Animator::Start(size_t layer, size_t state, float from_time, float fade) {
  const auto& clip = _controller->layers[layer].states[state].clip;
  _layers[layer] = {state, ClipRun(Owner(), clip, from_time, fade)};
}

bool Animator::Play(const std::string& state, int layer, float from_time) {
  if (state.empty()) return false;
  // Lets a state be played before the component is enabled. OnEnabled then finds the layers filled
  // and doesn't put the entry state in its place.
  StartLayers();
  const auto index = static_cast<size_t>(layer);
  const int found = layer >= 0 && index < _layers.size() ? _controller->layers[index].IndexOf(state) : -1;
  if (found < 0) {
    Log::Warning("the animator of " + Owner().Path() + " has no state " + state + " on layer " +
                 std::to_string(layer));
    return false;
  }
  Start(index, static_cast<size_t>(found), from_time);
  return true;
}

bool Animator::PlayUnlessPlaying(const std::string& state, int layer) {
  // The name of a missing layer is empty too, so without the first test an empty state would count
  // as playing there.
  return (!state.empty() && StateName(layer) == state) || Play(state, layer);
}

const AnimatorState* Animator::Current(int layer) const {
  const auto index = static_cast<size_t>(layer);
  if (layer < 0 || index >= _layers.size()) return nullptr;
  return &_controller->layers[index].states[_layers[index].state];
}

std::string Animator::StateName(int layer) const {
  const AnimatorState* state = Current(layer);
  return state ? state->name : "";
}

std::string Animator::ClipName(int layer) const {
  const AnimatorState* state = Current(layer);
  return state && state->clip ? state->clip->Name() : "";
}

float Animator::NormalisedTime(int layer) const {
  // A layer that isn't there counts as finished.
  return Current(layer) ? _layers[static_cast<size_t>(layer)].run.NormalisedTime() : 1;
}

std::vector<std::shared_ptr<const AnimationClip>> Animator::Clips() const {
  std::vector<std::shared_ptr<const AnimationClip>> clips;
  if (!_controller) return clips;
  for (const AnimatorLayer& layer : _controller->layers)
    for (const AnimatorState& state : layer.states)
      if (state.clip && std::ranges::find(clips, state.clip) == clips.end()) clips.push_back(state.clip);
  return clips;
}

// ---- Parameters and transitions ---------------------------------------------------------------

float* Animator::FindParameter(const std::string& parameter) {
  if (!_controller) return nullptr;
  // Copied from the controller's defaults at first use, so parameters can be set before the layers
  // start. The pointer returned holds until the list is cleared.
  if (_parameters.empty())
    for (const AnimatorParameter& each : _controller->parameters) _parameters.push_back(each.value);
  const int index = _controller->IndexOfParameter(parameter);
  return index >= 0 ? &_parameters[static_cast<size_t>(index)] : nullptr;
}

void Animator::SetParameter(const std::string& parameter, float value) {
  if (float* found = FindParameter(parameter))
    *found = value;
  else
    Log::Warning("the animator of " + Owner().Path() + " has no parameter " + parameter);
}

// The exit time, if there is one, and all conditions must be met; with neither, the transition is
// due at once. An unknown parameter counts as 0, so a False condition on it holds.
bool Animator::IsDue(const AnimatorTransition& transition, const ClipRun& run) {
  if (transition.exit_time && !run.HasReached(*transition.exit_time)) return false;
  return std::ranges::all_of(transition.conditions, [&](const AnimatorCondition& condition) {
    const float* found = FindParameter(condition.parameter);
    const float value = found ? *found : 0;
    switch (condition.compare) {
      case Compare::True:
        return value != 0;
      case Compare::False:
        return value == 0;
      case Compare::Equal:
        return value == condition.value;
      case Compare::NotEqual:
        return value != condition.value;
      case Compare::Greater:
        return value > condition.value;
      case Compare::Less:
        return value < condition.value;
    }
    return false;
  });
}

void Animator::TakeTransition(size_t layer) {
  const AnimatorLayer& graph = _controller->layers[layer];
  const Playing& playing = _layers[layer];
  const auto take = [&](const AnimatorTransition& transition, bool may_stay) {
    const int to = graph.IndexOf(transition.to);
    // Transitions from any state may not lead to the current one: a condition that stays true
    // would restart it every frame. A state's own transitions may.
    if (to < 0 || (!may_stay && static_cast<size_t>(to) == playing.state) || !IsDue(transition, playing.run))
      return false;
    // Triggers are used up only here, once the transition is certain, so one that fails on another
    // condition leaves them set.
    for (const AnimatorCondition& condition : transition.conditions) {
      const int index = _controller->IndexOfParameter(condition.parameter);
      if (index >= 0 && _controller->parameters[static_cast<size_t>(index)].type == ParameterType::Trigger)
        ResetTrigger(condition.parameter);
    }
    Start(layer, static_cast<size_t>(to), 0, transition.fade);
    return true;
  };
  const auto from_any = [&](const AnimatorTransition& transition) { return take(transition, false); };
  const auto from_state = [&](const AnimatorTransition& transition) { return take(transition, true); };
  // Used for their early stop: the first transition taken ends the search, so a layer changes
  // state at most once per frame, and those from any state go first.
  if (std::ranges::none_of(graph.from_any, from_any))
    std::ranges::any_of(graph.states[playing.state].transitions, from_state);
}

}  // namespace engine

// Plays the states of a controller on its object.
#pragma once

#include "engine/anim/AnimatorController.h"
#include "engine/anim/ClipRun.h"

namespace engine {

// Moves what the clips of its states name; all else is left alone. Starts when its object is activated, at
// once with the first pose. When the object is deactivated, states and parameters go back to where they
// start; what is set and played from then on counts for the next activation. Switching off only the component
// pauses it.
class Animator : public Component {
 public:
  const std::shared_ptr<AnimatorController>& Controller() const { return _controller; }
  void SetController(std::shared_ptr<AnimatorController> controller);

  // A name that the controller hasn't gives a log line.
  void SetInt(const std::string& parameter, int value) { SetParameter(parameter, static_cast<float>(value)); }
  void SetFloat(const std::string& parameter, float value) { SetParameter(parameter, value); }
  void SetBool(const std::string& parameter, bool value) { SetParameter(parameter, value ? 1 : 0); }
  // Stays set until a transition takes it.
  void SetTrigger(const std::string& parameter) { SetParameter(parameter, 1); }
  void ResetTrigger(const std::string& parameter) { SetParameter(parameter, 0); }

  // The state is the current one from now on; it is seen from the next step of the animators. The time counts
  // in lengths of its clip. A state that is playing starts again. False where there is none of that name; an
  // empty name plays nothing.
  bool Play(const std::string& state, int layer = 0, float from_time = 0);
  bool PlayUnlessPlaying(const std::string& state, int layer = 0);

  void SetSpeed(float speed) { _speed = speed; }  // 0 pauses

  // Of the current state; empty while there is none, as on an inactive object.
  std::string StateName(int layer = 0) const;
  std::string ClipName(int layer = 0) const;
  // From 0 to 1 and on; looping states pass 1 as well. Without a state 1: it has ended.
  float NormalisedTime(int layer = 0) const;
  // Of all states, each once.
  std::vector<std::shared_ptr<const AnimationClip>> Clips() const;

  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override;

 private:
  struct Playing {
    size_t state = 0;
    ClipRun run;
  };

  void StartLayers();
  void Start(size_t layer, size_t state, float from_time, float fade = 0);
  void Apply();
  // None where the controller hasn't such a one.
  float* FindParameter(const std::string& parameter);
  void SetParameter(const std::string& parameter, float value);
  bool IsDue(const AnimatorTransition& transition, const ClipRun& run);
  void TakeTransition(size_t layer);
  const AnimatorState* Current(int layer) const;

  std::shared_ptr<AnimatorController> _controller;
  float _speed = 1;
  // In the controller's order; empty until they are needed.
  std::vector<Playing> _layers;
  std::vector<float> _parameters;

  ENGINE_DESCRIBE(Animator, Component, _controller, _speed, SetTrigger, ResetTrigger)
};

}  // namespace engine

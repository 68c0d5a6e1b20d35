// Starts an animation in one of several variants, anew each time that its object is switched on.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Animator;
}

namespace tovrik {

class RandomAnimator : public Component {
 public:
  void OnEnabled() override;

  Ref<Animator> _animator;
  int _random_min = 0;  // both ends included
  int _random_max = 0;
  std::string _param_name;
  std::string _play_state_name;
  int _play_layer = 0;
  float _anim_start_delay = 0;  // seconds

 private:
  Task Play();

  ENGINE_DESCRIBE(RandomAnimator, Component, _animator, _random_min, _random_max, _param_name,
                  _play_state_name, _play_layer, _anim_start_delay)
};

}  // namespace tovrik

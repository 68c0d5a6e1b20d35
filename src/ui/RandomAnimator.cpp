/*
 * Sets a random integer on an animator after an optional delay, then plays a state.
 */
#include "src/ui/RandomAnimator.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"

#include <algorithm>
#include <random>

namespace tovrik {

ENGINE_COMPONENT(RandomAnimator)

void RandomAnimator::OnEnabled() {
  StartTask(Play());
}

Task RandomAnimator::Play() {
  if (_anim_start_delay > 0) co_await Seconds{_anim_start_delay};
  if (!_animator) co_return;
  static std::minstd_rand random{std::random_device{}()};
  // The bounds may be given in either order; the distribution needs the smaller one first.
  const auto [least, most] = std::minmax(_random_min, _random_max);
  _animator->SetInt(_param_name, std::uniform_int_distribution(least, most)(random));
  _animator->Play(_play_state_name, _play_layer);
}

}  // namespace tovrik

// How far a bone turns, measured from how it stood in its template.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class RotationLimit : public Component {
 public:
  Vec3 _axis{0, 0, 1};  // as the bone sees it

  ENGINE_DESCRIBE(RotationLimit, Component, _axis)
};

// A ball joint: the axis stays inside a cone, and the bone twists about it up to a limit.
class AngleLimit : public RotationLimit {
 public:
  float _limit = 45;  // degrees, as all below
  float _twist_limit = 180;

  ENGINE_DESCRIBE(AngleLimit, RotationLimit, _limit, _twist_limit)
};

// Turns about its axis only.
class HingeLimit : public RotationLimit {
 public:
  bool _use_limits = true;
  float _min = -45;
  float _max = 90;

  ENGINE_DESCRIBE(HingeLimit, RotationLimit, _use_limits, _min, _max)
};

}  // namespace engine

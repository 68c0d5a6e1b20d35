// How far a bone turns, measured from how it stood in its template.
#pragma once

#include "engine/core/Component.h"

#include <boost/container/static_vector.hpp>

namespace engine {

// A way for a joint to turn on from where it is: about an axis as its parent sees it, between two angles in
// radians.
struct JointWay {
  static constexpr float ANY_ANGLE = 1e6f;

  Vec3 axis{0};
  float min = -ANY_ANGLE;
  float max = ANY_ANGLE;
};
using JointWays = boost::container::static_vector<JointWay, 3>;

class RotationLimit : public Component {
 public:
  // The nearest local rotation that the bone may take.
  Quat Apply(Quat rotation) const { return _rest * Limited(glm::inverse(_rest) * rotation); }
  JointWays WaysFrom(Quat rotation) const;

  void OnAdded() override { _rest = Owner().LocalRotation(); }

  Vec3 _axis{0, 0, 1};  // as the bone sees it

 protected:
  // Both seen from the rest.
  virtual Quat Limited(Quat turn) const = 0;
  virtual JointWays Ways(Quat turn) const = 0;

 private:
  Quat _rest = NO_ROTATION;

  ENGINE_DESCRIBE(RotationLimit, Component, _axis, _rest)
};

// A ball joint: the axis stays inside a cone, and the bone twists about it up to a limit.
class AngleLimit : public RotationLimit {
 public:
  float _limit = 45;  // degrees, as all below
  float _twist_limit = 180;

 protected:
  Quat Limited(Quat turn) const override;
  JointWays Ways(Quat turn) const override;

  ENGINE_DESCRIBE(AngleLimit, RotationLimit, _limit, _twist_limit)
};

// Turns about its axis only.
class HingeLimit : public RotationLimit {
 public:
  bool _use_limits = true;
  float _min = -45;
  float _max = 90;

 protected:
  Quat Limited(Quat turn) const override;
  JointWays Ways(Quat turn) const override;

  ENGINE_DESCRIBE(HingeLimit, RotationLimit, _use_limits, _min, _max)
};

}  // namespace engine

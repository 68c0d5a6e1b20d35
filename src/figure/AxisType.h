// Axes that tools offer and hinges turn about.
#pragma once

#include "engine/data/Json.h"

namespace tovrik {

enum class AXIS_TYPE { NONE, X, Y, Z, RevX, RevY, RevZ };
BOOST_DESCRIBE_ENUM(AXIS_TYPE, NONE, X, Y, Z, RevX, RevY, RevZ)

struct BoolVec3 {
  bool x = true;
  bool y = true;
  bool z = true;
  bool operator==(const BoolVec3&) const = default;
  BOOST_DESCRIBE_CLASS(BoolVec3, (), (x, y, z), (), ())
};

}  // namespace tovrik

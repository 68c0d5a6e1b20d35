// How far bones turn, as files of before had it. Today a figure's template has the limits themselves:
// engine/anim/RotationLimits.h. No screen calls this.
#pragma once

#include "src/core/Common.h"

#include <any>

namespace tovrik {

struct HingeLimitModel {
  Vec3 axis{0};
  bool use_limits = false;
  float min = 0;
  float max = 0;
  BOOST_DESCRIBE_CLASS(HingeLimitModel, (), (axis, use_limits, min, max), (), ())
};

struct AngleLimitModel {
  Vec3 axis{0};
  float limit = 0;
  float twist_limit = 0;
  BOOST_DESCRIBE_CLASS(AngleLimitModel, (), (axis, limit, twist_limit), (), ())
};

// The axis stays inside a polygon on the sphere, or inside a curve.
struct PolygonalLimitModel : AngleLimitModel {
  BOOST_DESCRIBE_CLASS(PolygonalLimitModel, (AngleLimitModel), (), (), ())
};
struct SplineLimitModel : AngleLimitModel {
  BOOST_DESCRIBE_CLASS(SplineLimitModel, (AngleLimitModel), (), (), ())
};

// The limits of an object.
struct RotationLimitListModel {
  // With three that allow nothing yet.
  static RotationLimitListModel Create() {
    constexpr size_t COUNT = 3;
    return {._list = std::vector<std::any>(COUNT, AngleLimitModel()),
            ._list2 = std::vector<AngleLimitModel>(COUNT)};
  }

  std::string _path;
  std::vector<std::any> _list;  // of any kind; not saved
  std::vector<AngleLimitModel> _list2;
  BOOST_DESCRIBE_CLASS(RotationLimitListModel, (), (_path, _list2), (), ())
};

}  // namespace tovrik

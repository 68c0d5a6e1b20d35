// How a part hung in documents of before: the settings of the engine's constraint. Today it is a
// ParentVek. No screen calls this.
#pragma once

#include "engine/anim/Constraints.h"
#include "src/core/Common.h"

namespace tovrik {

class ZRObj;

struct ParentConstraintModel {
  static ParentConstraintModel Create(const ParentConstraint& constraint, const ZRObj& figure);

  bool enable = false;
  AxisFlags rotation_axis;
  AxisFlags translation_axis;
  std::vector<Vec3> rotation_offsets;  // degrees
  std::vector<Vec3> translation_offsets;
  Vec3 rotation_at_rest{0};
  Vec3 translation_at_rest{0};
  bool constraint_active = false;
  bool locked = false;
  float weight = 1;
  int source_count = 1;
  std::string parent_obj_path;  // from the figure
  BOOST_DESCRIBE_CLASS(ParentConstraintModel, (),
                       (enable, rotation_axis, translation_axis, rotation_offsets, translation_offsets,
                        rotation_at_rest, translation_at_rest, constraint_active, locked, weight,
                        source_count, parent_obj_path),
                       (), ())
};

}  // namespace tovrik

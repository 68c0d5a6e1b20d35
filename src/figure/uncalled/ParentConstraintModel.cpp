/*
 * Copies the settings of an engine constraint into a plain record, and turns such a record into a
 * ParentVek's model. The second step keeps the parent's path and the first offsets; axes, weight,
 * rest values and flags are not carried over.
 */
#include "src/figure/uncalled/ParentConstraintModel.h"

#include "src/figure/ParentVek.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

ParentConstraintModel ParentConstraintModel::Create(const ParentConstraint& constraint, const ZRObj& figure) {
  // Source 0 is read when this holds; otherwise weight 1 and an empty path stand in. With two
  // sources the count says 2, but weight and path are those of the first.
  const bool is_used = ZRPartsJoint::IsUseParentConstraint_s(constraint);
  return {.enable = constraint.IsEnabled(),
          .rotation_axis = constraint.RotationAxes(),
          .translation_axis = constraint.TranslationAxes(),
          .rotation_offsets = constraint.RotationOffsets(),
          .translation_offsets = constraint.TranslationOffsets(),
          .rotation_at_rest = constraint.RotationAtRest(),
          .translation_at_rest = constraint.TranslationAtRest(),
          .constraint_active = constraint.IsFollowing(),
          .locked = constraint.IsLocked(),
          .weight = is_used ? constraint.Source(0).weight : 1,
          .source_count = constraint.SourceCount(),
          .parent_obj_path = is_used ? figure.GetObjLocalPath(constraint.Source(0).object) : ""};
}

// An empty offset list leaves the model's default in place. Rotation offsets are angles in
// degrees, hence the conversion.
ParentVek::MODEL ParentVek::MODEL::ConvFromParentConstraintModel(const ParentConstraintModel& older) {
  MODEL model{.parent_obj_path = older.parent_obj_path};
  if (!older.rotation_offsets.empty()) model.offset_rot = FromEuler(older.rotation_offsets.front());
  if (!older.translation_offsets.empty()) model.offset_pos = older.translation_offsets.front();
  return model;
}

}  // namespace tovrik

// Objects that follow others without being their children.
#pragma once

#include "engine/core/Component.h"

namespace engine {

struct ConstraintSource {
  Ref<SceneObject> object;
  float weight = 1;
  BOOST_DESCRIBE_CLASS(ConstraintSource, (), (object, weight), (), ())
};

struct AxisFlags {
  bool x = true, y = true, z = true;
  bool operator==(const AxisFlags&) const = default;
  BOOST_DESCRIBE_CLASS(AxisFlags, (), (x, y, z), (), ())
};

// What constraints have in common: sources in an order, each pulling by its share of all weights. Where all
// weigh nothing the object goes to its place at rest; without a source it stays where it is. Sources that are
// gone pull no more, but keep their index.
class Constraint : public Component {
 public:
  int SourceCount() const { return static_cast<int>(_sources.size()); }
  // An index that isn't there gives a source without object.
  ConstraintSource Source(int index) const;
  void AddSource(ConstraintSource source) { _sources.push_back(source); }
  void RemoveSource(int index);

  // Follows only while active.
  bool IsFollowing() const { return _active; }
  void SetFollowing(bool active) { _active = active; }
  // Kept for whoever edits the offsets; following doesn't ask for it.
  bool IsLocked() const { return _locked; }
  void SetLocked(bool locked) { _locked = locked; }

  // Local angles, for axes that don't follow and sources that weigh nothing.
  Vec3 RotationAtRest() const { return _rotation_at_rest; }
  void SetRotationAtRest(Vec3 degrees) { _rotation_at_rest = degrees; }
  AxisFlags RotationAxes() const { return _rotation_axes; }
  void SetRotationAxes(AxisFlags axes) { _rotation_axes = axes; }

 protected:
  // Of each source in the whole; all are 0 when none weighs anything. Empty without a source that is there.
  std::vector<float> Shares() const;
  void FollowRotation(const std::vector<float>& shares, const std::vector<Vec3>& offsets);

  std::vector<ConstraintSource> _sources;
  Vec3 _rotation_at_rest{0};
  AxisFlags _rotation_axes;
  bool _active = true;
  bool _locked = false;

  ENGINE_DESCRIBE(Constraint, Component, _sources, _rotation_at_rest, _rotation_axes, _active, _locked)
};

// Moves and turns as a child of its sources would; their scale counts for nothing. Offsets are seen from the
// source of the same index. They have a list of their own: they may be there before the source is, and stay
// when it goes.
class ParentConstraint : public Constraint {
 public:
  const std::vector<Vec3>& TranslationOffsets() const { return _translation_offsets; }
  void SetTranslationOffsets(std::vector<Vec3> offsets) { _translation_offsets = std::move(offsets); }
  const std::vector<Vec3>& RotationOffsets() const { return _rotation_offsets; }  // degrees
  void SetRotationOffsets(std::vector<Vec3> offsets) { _rotation_offsets = std::move(offsets); }

  // A local place, for axes that don't follow and sources that weigh nothing.
  Vec3 TranslationAtRest() const { return _translation_at_rest; }
  void SetTranslationAtRest(Vec3 position) { _translation_at_rest = position; }
  AxisFlags TranslationAxes() const { return _translation_axes; }
  void SetTranslationAxes(AxisFlags axes) { _translation_axes = axes; }

  void OnFollow() override;

 private:
  std::vector<Vec3> _translation_offsets;
  std::vector<Vec3> _rotation_offsets;
  Vec3 _translation_at_rest{0};
  AxisFlags _translation_axes;

  ENGINE_DESCRIBE(ParentConstraint, Constraint, _translation_offsets, _rotation_offsets, _translation_at_rest,
                  _translation_axes)
};

// Turns as its sources do.
class RotationConstraint : public Constraint {
 public:
  void OnFollow() override;

 private:
  ENGINE_DESCRIBE(RotationConstraint, Constraint)
};

}  // namespace engine

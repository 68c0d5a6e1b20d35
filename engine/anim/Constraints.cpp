/*
 * Places an object by the weighted mean of its sources each time OnFollow runs. Shares turns the
 * weights into parts of a whole, and its result picks one of three ways: empty leaves the object
 * alone, all zero sends it to rest, anything else blends the sources. ParentConstraint blends
 * positions itself and leaves the turning to FollowRotation, as RotationConstraint does.
 */
#include "engine/anim/Constraints.h"

#include "engine/core/ComponentType.h"

namespace engine {

ENGINE_COMPONENT_BASE(Constraint)
ENGINE_COMPONENT(ParentConstraint)
ENGINE_COMPONENT(RotationConstraint)

namespace {

Vec3 Choose(AxisFlags axes, Vec3 chosen, Vec3 other) {
  return {axes.x ? chosen.x : other.x, axes.y ? chosen.y : other.y, axes.z ? chosen.z : other.z};
}

Vec3 OffsetAt(const std::vector<Vec3>& offsets, size_t index) {
  return index < offsets.size() ? offsets[index] : Vec3(0);
}

// Also true for an empty list, so both OnFollow methods turn that away first; otherwise an object
// without sources would go to rest.
bool IsZero(const std::vector<float>& shares) {
  return std::ranges::all_of(shares, [](float share) { return share == 0; });
}

}  // namespace

ConstraintSource Constraint::Source(int index) const {
  return index >= 0 && index < SourceCount() ? _sources[static_cast<size_t>(index)]
                                             : ConstraintSource{nullptr, 0};
}

void Constraint::RemoveSource(int index) {
  if (index >= 0 && index < SourceCount()) _sources.erase(_sources.begin() + index);
}

std::vector<float> Constraint::Shares() const {
  std::vector<float> shares;
  float sum = 0;
  bool any = false;
  for (const ConstraintSource& source : _sources) {
    // A source that is gone keeps an entry of 0, so that shares, sources and offsets match by
    // index. Negative weights count as 0.
    shares.push_back(source.object ? std::max(source.weight, 0.0f) : 0.0f);
    sum += shares.back();
    any = any || source.object;
  }
  if (!any) return {};
  // Weights 1 and 3 become 0.25 and 0.75.
  for (float& share : shares) share = sum > 0 ? share / sum : 0;
  return shares;
}

void Constraint::FollowRotation(const std::vector<float>& shares, const std::vector<Vec3>& offsets) {
  if (IsZero(shares)) return Owner().SetLocalEuler(_rotation_at_rest);
  Quat sum(0, 0, 0, 0);
  for (size_t i = 0; i < shares.size(); ++i) {
    // Also keeps sources without an object from being used below.
    if (shares[i] == 0) continue;
    const Quat rotation = _sources[i].object->Rotation() * FromEuler(OffsetAt(offsets, i));
    // The two quaternions of a rotation would cancel each other out.
    sum += rotation * (glm::dot(sum, rotation) < 0 ? -shares[i] : shares[i]);
  }
  Owner().SetRotation(sum);
  // The blend is in world space but rest is local, so the result is set first and read back as
  // local angles before the resting axes replace theirs.
  if (_rotation_axes != AxisFlags{})
    Owner().SetLocalEuler(Choose(_rotation_axes, Owner().LocalEuler(), _rotation_at_rest));
}

void ParentConstraint::OnFollow() {
  const std::vector<float> shares = Shares();
  if (!_active || shares.empty()) return;
  if (IsZero(shares)) {
    Owner().SetLocalPosition(_translation_at_rest);
  } else {
    Vec3 position{0};
    for (size_t i = 0; i < shares.size(); ++i)
      if (shares[i] > 0) {
        const SceneObject& source = *_sources[i].object;
        position +=
            shares[i] * (source.Position() + source.DirectionToWorld(OffsetAt(_translation_offsets, i)));
      }
    Owner().SetPosition(position);
    if (_translation_axes != AxisFlags{})
      Owner().SetLocalPosition(Choose(_translation_axes, Owner().LocalPosition(), _translation_at_rest));
  }
  FollowRotation(shares, _rotation_offsets);
}

void RotationConstraint::OnFollow() {
  const std::vector<float> shares = Shares();
  if (_active && !shares.empty()) FollowRotation(shares, {});
}

}  // namespace engine

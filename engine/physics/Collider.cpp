/*
 * Finds where a ray or a moving solid first meets a box or a mesh, and keeps the list of enabled
 * colliders. Rays are taken into the collider's own space, while solids are compared in the
 * world's. Boxes and single triangles both become a Solid, so that DistanceTo decides every sweep;
 * a mesh first asks its tree for the triangles near the path. Distances are multiples of the given
 * direction, and none beyond the limit counts.
 */
#include "engine/physics/Collider.h"

#include "engine/base/Triangle.h"
#include "engine/core/ComponentType.h"
#include "engine/physics/TriangleTree.h"

namespace engine {

ENGINE_COMPONENT_BASE(Collider)
ENGINE_COMPONENT(BoxCollider)
ENGINE_COMPONENT(MeshCollider)

namespace {

std::vector<Collider*> active_colliders;

struct Span {
  float min = std::numeric_limits<float>::infinity();
  float max = -std::numeric_limits<float>::infinity();
};

Span AlongAxis(const Solid& solid, Vec3 axis) {
  Span span;
  for (size_t i = 0; i < solid.corner_count; ++i) {
    const float place = glm::dot(solid.corners[i], axis);
    span.min = std::min(span.min, place);
    span.max = std::max(span.max, place);
  }
  return span;
}

}  // namespace

// ---- Solids -----------------------------------------------------------------------------------

Solid Solid::FromBox(const Mat4& to_world, Vec3 center, Vec3 extents) {
  Solid solid;
  for (int i = 0; i < 8; ++i) {
    // The bits of i choose the signs: 5 is binary 101 and gives +x, -y, +z.
    const Vec3 side((i & 1) != 0 ? 1 : -1, (i & 2) != 0 ? 1 : -1, (i & 4) != 0 ? 1 : -1);
    solid.corners[solid.corner_count++] = Vec3(to_world * Vec4(center + side * extents, 1));
  }
  for (int i = 0; i < 3; ++i) solid.edges[static_cast<size_t>(i)] = Normalized(Vec3(to_world[i]));
  // Each normal comes from the two edges that span the face, which holds for sheared boxes too.
  // Its length doesn't matter, as DistanceTo normalizes it.
  for (size_t i = 0; i < 3; ++i)
    solid.normals[i] = glm::cross(solid.edges[(i + 1) % 3], solid.edges[(i + 2) % 3]);
  return solid;
}

Solid Solid::FromTriangle(const std::array<Vec3, 3>& corners) {
  Solid solid;
  solid.corner_count = 3;
  for (size_t i = 0; i < 3; ++i) {
    solid.corners[i] = corners[i];
    solid.edges[i] = Normalized(corners[(i + 1) % 3] - corners[i]);
  }
  // A triangle has one face only; DistanceTo skips the axes of no length.
  solid.normals = {glm::cross(solid.edges[0], solid.edges[1]), Vec3(0), Vec3(0)};
  return solid;
}

Bounds Solid::GetBounds() const {
  Bounds bounds{corners[0]};
  for (size_t i = 1; i < corner_count; ++i) bounds.Grow(corners[i]);
  return bounds;
}

// By separating axes: two solids are apart when they are so along a face's normal or across two edges. Each
// such axis tells when the moving one enters the other's shadow and when it leaves it; they touch while it is
// in all shadows.
std::optional<float> Solid::DistanceTo(const Solid& other, Vec3 direction, float limit) const {
  // Starting at 0 lets solids that overlap already meet at distance 0.
  float enter = 0;
  float leave = limit;
  const auto meet_along = [&](Vec3 axis) {
    const float length = glm::length(axis);
    if (length < 0.0001f) return true;  // parallel edges: the faces' normals tell enough
    axis /= length;
    const Span own = AlongAxis(*this, axis);
    const Span theirs = AlongAxis(other, axis);
    const float speed = glm::dot(direction, axis);
    // Without movement along the axis, the shadows overlap now or never.
    if (std::abs(speed) < 0.0000001f) return own.min <= theirs.max && own.max >= theirs.min;
    // With the own shadow from 0 to 1, the other's from 3 to 5 and speed 1, they meet at 2 and
    // part at 5. Speed -1 gives -2 and -5, hence the min and max below; parting at -2 lies before
    // the start, so they never touch.
    const float first = (theirs.min - own.max) / speed;
    const float last = (theirs.max - own.min) / speed;
    enter = std::max(enter, std::min(first, last));
    leave = std::min(leave, std::max(first, last));
    return enter <= leave;
  };
  for (size_t i = 0; i < 3; ++i)
    if (!meet_along(normals[i]) || !meet_along(other.normals[i])) return std::nullopt;
  // Solids can be apart edge to edge while their shadows overlap along all normals.
  for (const Vec3& edge : edges)
    for (const Vec3& other_edge : other.edges)
      if (!meet_along(glm::cross(edge, other_edge))) return std::nullopt;
  return enter;
}

// ---- Colliders --------------------------------------------------------------------------------

const std::vector<Collider*>& Collider::Active() {
  return active_colliders;
}

void Collider::OnEnabled() {
  _place = active_colliders.size();
  active_colliders.push_back(this);
}

void Collider::OnDisabled() {
  // The last one fills the gap and learns its new index: of four, disabling the one at 1 moves the
  // one at 3 there. This changes the order, so colliders must not be disabled while Active() is
  // being walked through.
  active_colliders[_place] = active_colliders.back();
  active_colliders[_place]->_place = _place;
  active_colliders.pop_back();
}

Bounds Collider::WorldBounds() const {
  return Moved(LocalBounds(), Owner().LocalToWorld());
}

// ---- Boxes ------------------------------------------------------------------------------------

std::array<Vec3, 8> BoxCollider::WorldCorners() const {
  return Solid::FromBox(Owner().LocalToWorld(), _center, LocalBounds().extents).corners;
}

Vec3 BoxCollider::ClosestPoint(Vec3 point) const {
  const Vec3 extents = LocalBounds().extents;
  const Vec3 center = WorldCenter();
  Vec3 closest = center;
  bool inside = true;
  for (int i = 0; i < 3; ++i) {
    const Vec3 axis(Owner().LocalToWorld()[i]);
    const float half = glm::length(axis) * extents[i];
    const Vec3 unit = Normalized(axis);
    const float place = glm::dot(point - center, unit);
    // A zero axis never counts as inside, so the result then lies on the flattened box.
    inside = inside && unit != Vec3(0) && std::abs(place) <= half;
    closest += unit * std::clamp(place, -half, half);
  }
  return inside ? point : closest;
}

std::optional<Collider::Surface> BoxCollider::Hit(const Ray& ray, float limit) const {
  // In the box's own space, where the ray's direction has another length but its distances are the same.
  const Mat4 to_local = Owner().WorldToLocal();
  const Vec3 origin = Vec3(to_local * Vec4(ray.origin, 1)) - _center;
  const Vec3 direction(to_local * Vec4(ray.direction, 0));
  if (direction == Vec3(0)) return std::nullopt;  // scaled to nothing
  const Vec3 extents = LocalBounds().extents;
  // The ray is in the box between its last entry and its first exit over three pairs of faces. On
  // an axis with extent 1, origin -3 and direction 1 it enters at 2 and leaves at 4, and side
  // becomes -1.
  float enter = -std::numeric_limits<float>::infinity();
  float leave = limit;
  Vec3 side{0};
  for (int i = 0; i < 3; ++i) {
    // A ray parallel to two faces is between them all along or not at all, and there is nothing to
    // divide by.
    if (direction[i] == 0) {
      if (std::abs(origin[i]) > extents[i]) return std::nullopt;
      continue;
    }
    const float towards = direction[i] > 0 ? 1.0f : -1.0f;
    const float first = (-towards * extents[i] - origin[i]) / direction[i];
    if (first > enter) {
      enter = first;
      side = Vec3(0);
      side[i] = -towards;
    }
    leave = std::min(leave, (towards * extents[i] - origin[i]) / direction[i]);
  }
  // A negative entry means that the ray starts inside the box or past it: no hit.
  if (enter < 0 || enter > leave) return std::nullopt;
  // The transposed inverse keeps the normal perpendicular to its face under uneven scale.
  return Surface{enter, Normalized(glm::transpose(glm::mat3(to_local)) * side)};
}

std::optional<float> BoxCollider::Hit(const Solid& solid, Vec3 direction, float limit) const {
  const Solid box = Solid::FromBox(Owner().LocalToWorld(), _center, LocalBounds().extents);
  return solid.DistanceTo(box, direction, limit);
}

// ---- Meshes -----------------------------------------------------------------------------------

void MeshCollider::SetMesh(std::shared_ptr<Mesh> mesh) {
  _mesh = std::move(mesh);
  // The tree belongs to the old mesh; Triangles() makes another when it is next asked for.
  _triangles = nullptr;
}

const TriangleTree* MeshCollider::Triangles() const {
  if (!_triangles && _mesh) _triangles = TriangleTree::Make(*_mesh);
  return _triangles.get();
}

void MeshCollider::OnCopied(const Component& source) {
  // Takes over a tree that is already made; if there is none yet, the copy makes its own on
  // demand.
  _triangles = static_cast<const MeshCollider&>(source)._triangles;
}

Bounds MeshCollider::LocalBounds() const {
  return _mesh ? _mesh->Box() : Bounds{};
}

std::optional<Collider::Surface> MeshCollider::Hit(const Ray& ray, float limit) const {
  const TriangleTree* triangles = Triangles();
  if (triangles == nullptr) return std::nullopt;
  const Mat4 to_local = Owner().WorldToLocal();
  const Vec3 origin(to_local * Vec4(ray.origin, 1));
  const Vec3 direction(to_local * Vec4(ray.direction, 0));
  // The search needs an end: the far side of the mesh.
  const Bounds bounds = WorldBounds();
  // With a direction of length 1, no point of the mesh lies beyond this, and the search stays
  // finite even with an infinite limit.
  const float far_side = glm::length(bounds.center - ray.origin) + glm::length(bounds.extents);
  std::optional<Surface> nearest;
  float reach = std::min(limit, far_side);
  triangles->VisitNear(origin, origin + direction * reach, [&](const std::array<Vec3, 3>& corners) {
    const auto hit = HitTriangle({origin, direction}, corners);
    // The reach shrinks with each hit, so the triangles may come in any order. Those seen from
    // behind let the ray through.
    if (!hit || hit->is_from_behind || hit->distance > reach) return;
    reach = hit->distance;
    const Vec3 normal = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    nearest = {reach, Normalized(glm::transpose(glm::mat3(to_local)) * normal)};
  });
  return nearest;
}

std::optional<float> MeshCollider::Hit(const Solid& solid, Vec3 direction, float limit) const {
  const TriangleTree* triangles = Triangles();
  if (triangles == nullptr) return std::nullopt;
  const Bounds own = WorldBounds();
  Bounds swept = solid.GetBounds();
  const float far_side =
      glm::length(own.center - swept.center) + glm::length(own.extents) + glm::length(swept.extents);
  // The box around the start and the end of the movement also holds everything between them.
  swept.Grow({swept.center + direction * std::min(limit, far_side), swept.extents});
  const Mat4 to_world = Owner().LocalToWorld();
  std::optional<float> nearest;
  triangles->VisitNear(Moved(swept, Owner().WorldToLocal()), [&](std::array<Vec3, 3> corners) {
    // The tree keeps the mesh's own space, but the solid and its distances are in the world's.
    for (Vec3& corner : corners) corner = Vec3(to_world * Vec4(corner, 1));
    // The nearest distance so far is the limit for the next triangle, so a farther one can't
    // replace it.
    if (const auto distance =
            solid.DistanceTo(Solid::FromTriangle(corners), direction, nearest.value_or(limit)))
      nearest = distance;
  });
  return nearest;
}

}  // namespace engine

/*
 * Answers ray and box queries by going through the active colliders one by one. VisitColliders
 * picks them by layer, Reaches drops those whose world bounds are out of the way, and the
 * collider's own Hit then gives the exact distance. The ray queries share VisitRayHits and differ
 * in what they do with a hit, while OverlapBox is a BoxCast that goes nowhere.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

namespace engine {

namespace {

// Whether a line of that length, or a box moved along it, comes near the bounds.
bool Reaches(const Bounds& bounds, const Ray& ray, float distance, Vec3 half_extents = Vec3(0)) {
  // Growing the bounds by the box's half size lets the moving box count as a point: half 1 against
  // half 2 is a point against half 3.
  const Vec3 reach = bounds.extents + half_extents;
  const Vec3 origin = ray.origin - bounds.center;
  float enter = 0;
  float leave = distance;
  for (int i = 0; i < 3; ++i) {
    // A little room, so that rounding loses nothing that the exact test would find.
    const float half = reach[i] + 0.0001f * (1 + std::abs(origin[i]));
    // Along this axis the line hardly moves, so it is between the two planes all the way or not at
    // all, and dividing would give useless numbers.
    if (std::abs(ray.direction[i]) < 0.0000001f) {
      if (std::abs(origin[i]) > half) return false;
      continue;
    }
    const float a = (-half - origin[i]) / ray.direction[i];
    const float b = (half - origin[i]) / ray.direction[i];
    // From -5 towards bounds of half 1, the planes are passed at 4 and 6. With a distance of 3,
    // leave stays 3, below enter, so it's a miss.
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
    if (enter > leave) return false;
  }
  return true;
}

// All active colliders are looked at each time: a few thousand cost less than keeping a tree of them true to
// their transforms. By index, since working out a place may run layout, and that may switch objects.
template <class Visit>
void VisitColliders(uint32_t layers, Visit&& visit) {
  const std::vector<Collider*>& colliders = Collider::Active();
  for (size_t i = 0; i < colliders.size(); ++i)
    if ((layers >> colliders[i]->Owner().Layer() & 1u) != 0) visit(*colliders[i]);
}

template <class Visit>
void VisitRayHits(const Ray& ray, float distance, uint32_t layers, Visit&& visit) {
  const Ray unit{ray.origin, Normalized(ray.direction)};
  if (unit.direction == Vec3(0)) return;
  VisitColliders(layers, [&](Collider& collider) {
    if (!Reaches(collider.WorldBounds(), unit, distance)) return;
    if (const auto surface = collider.Hit(unit, distance))
      visit(RayHit{
          {collider.Owner(), collider, surface->distance}, unit.At(surface->distance), surface->normal});
  });
}

bool IsNearer(const ColliderHit& a, const ColliderHit& b) {
  return a.distance < b.distance;
}

}  // namespace

std::vector<RayHit> Physics::RayCastAll(const Ray& ray, float distance, uint32_t layers) {
  std::vector<RayHit> hits;
  RayCast(ray, hits, std::numeric_limits<size_t>::max(), distance, layers);
  return hits;
}

std::optional<RayHit> Physics::RayCast(const Ray& ray, float distance, uint32_t layers) {
  std::optional<RayHit> nearest;
  VisitRayHits(ray, distance, layers, [&](const RayHit& hit) {
    // Only a strictly nearer hit replaces the former, so of equal ones the first visited wins, as
    // in the stable sort below.
    if (!nearest || IsNearer(hit, *nearest)) nearest = hit;
  });
  return nearest;
}

void Physics::RayCast(const Ray& ray, std::vector<RayHit>& hits, size_t limit, float distance,
                      uint32_t layers) {
  hits.clear();
  VisitRayHits(ray, distance, layers, [&](const RayHit& hit) { hits.push_back(hit); });
  std::stable_sort(hits.begin(), hits.end(), IsNearer);
  // Cut after sorting, or the hits kept would be the first visited and not the nearest.
  if (hits.size() > limit) hits.resize(limit);
}

std::vector<ColliderHit> Physics::BoxCast(Vec3 center, Vec3 half_extents, Quat rotation, Vec3 direction,
                                          float distance, uint32_t layers) {
  const Mat4 turned = glm::mat4_cast(glm::normalize(rotation));
  const Solid box = Solid::FromBox(glm::translate(Mat4(1), center) * turned, Vec3(0), glm::abs(half_extents));
  const Bounds bounds = box.GetBounds();
  const Ray path{bounds.center, Normalized(direction)};
  // Without a direction the box stays where it is and finds what it touches there. OverlapBox
  // relies on this.
  if (path.direction == Vec3(0)) distance = 0;
  std::vector<ColliderHit> hits;
  VisitColliders(layers, [&](Collider& collider) {
    if (!Reaches(collider.WorldBounds(), path, distance, bounds.extents)) return;
    if (const auto reached = collider.Hit(box, path.direction, distance))
      hits.push_back({collider.Owner(), collider, *reached});
  });
  std::stable_sort(hits.begin(), hits.end(), IsNearer);
  return hits;
}

std::vector<Ref<Collider>> Physics::OverlapBox(Vec3 center, Vec3 half_extents, Quat rotation,
                                               uint32_t layers) {
  std::vector<Ref<Collider>> found;
  for (const ColliderHit& hit : BoxCast(center, half_extents, rotation, Vec3(0), 0, layers))
    found.push_back(hit.collider);
  return found;
}

}  // namespace engine

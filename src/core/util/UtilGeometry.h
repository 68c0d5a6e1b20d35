// Boxes around objects, and the right one among the hits of a ray.
#pragma once

#include "engine/physics/Physics.h"
#include "src/core/Common.h"

namespace tovrik::Util {

// The bounds may come in either order.
void Clamp(float& value, float min, float max);
// Only the first decimal counts: 2.45 gives 2.
int RoundHalfUp(float value);
// How far a pinch moves the camera, at the speed that the user has set.
float GetCalcCamPinchVal(float pinch_delta, bool is_diorama);

// Without that position, and seen from it; all zero when nothing is drawn.
Bounds CreateBoundsObj_old(Ref<SceneObject> obj, bool is_visible_only = true);
// The box around a box of the world, along the object's own axes and in its units.
Bounds GetLocalBounds(const SceneObject& obj, const Bounds& world_box);
// In the order +++, ++-, -++, -+-, +-+, +--, --+, --- of the collider's own axes.
std::array<Vec3, 8> GetColliderWorldVertices(const BoxCollider& collider);
// The area counts as its axis-aligned box in the world, whatever its rotation.
bool IsBoxInsideBox(const BoxCollider& area, const BoxCollider& inner);

// On the first of the objects that was hit at all.
std::optional<RayHit> GetTargetRaycastHit(std::span<const RayHit> hits,
                                          const std::vector<Ref<SceneObject>>& objects_by_priority);
// The first on any of the objects.
std::optional<RayHit> GetTargetObj_fromRaycastHitAry(std::span<const RayHit> hits,
                                                     const std::vector<Ref<SceneObject>>& wanted);
using RaycastFilter = std::function<bool(const RayHit&)>;
std::optional<RayHit> GetRaycastHit_DistanceMin(std::span<const RayHit> hits,
                                                const RaycastFilter& filter = {});

using ObjectFilter = std::function<bool(const SceneObject&)>;

// ---- No screen calls these ----
template <class... Components>
bool HasAny(const SceneObject& obj) {
  return (static_cast<bool>(obj.Get<Components>()) || ...);
}

void Clamp(int& value, int min, int max);
// Around everything that is drawn below the object, and its own position.
Bounds CreateBoundsObj(Ref<SceneObject> obj, bool is_visible_only = true);
Bounds UnionBounds(Bounds a, const Bounds& b);
inline Bounds CombineBounds(const Bounds& a, const Bounds& b) {
  return UnionBounds(a, b);
}
Ref<SceneObject> FindHit_DistanceSort(const Ray& ray, Vec3 position, const ObjectFilter& filter);
Ref<SceneObject> FindHit_DistanceSort2D(const Ray& ray, Vec2 screen_point, const ObjectFilter& filter);
// Of the objects on the ray that have one of the components, the one that stands nearest to the position.
template <class... Components>
Ref<SceneObject> Raycast_DistanceSort(const Ray& ray, Vec3 position) {
  return FindHit_DistanceSort(ray, position, &HasAny<Components...>);
}
// The same as the main camera shows them, in pixels.
template <class... Components>
Ref<SceneObject> Raycast_DistanceSort2D(const Ray& ray, Vec2 screen_point) {
  return FindHit_DistanceSort2D(ray, screen_point, &HasAny<Components...>);
}
void DebugPrint_RaycastHitAry(std::span<const RayHit> hits);
void DebugPrint_ColliderAry(std::span<const Ref<Collider>> colliders);

}  // namespace tovrik::Util

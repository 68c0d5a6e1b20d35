/*
 * Measures boxes around objects, moves them between the world's axes and an object's, and picks
 * one object or hit out of what a ray meets. The searches that start from a ray share FindNearest,
 * which casts it and keeps the object with the smallest key. Those that start from a list of hits
 * cast nothing and return a copy of the chosen hit. Having no result is a null reference or an
 * empty optional.
 */
#include "src/core/util/UtilGeometry.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/WorldRenderer.h"
#include "src/core/AppSettingData.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"

namespace tovrik::Util {

namespace {

template <class T>
void ClampEitherWay(T& value, T a, T b) {
  // std::clamp is undefined when its lower bound is above the upper one, so the bounds are sorted
  // first: 12 between 10 and 0 gives 10.
  value = std::clamp(value, std::min(a, b), std::max(a, b));
}

// Of the hit objects that pass, the one with the smallest key; the nearest to the ray's origin on ties.
template <class Key>
Ref<SceneObject> FindNearest(const Ray& ray, const ObjectFilter& filter, Key&& key) {
  Ref<SceneObject> nearest;
  float smallest = 0;
  for (const RayHit& hit : Physics::RayCastAll(ray)) {
    if (!filter(*hit.object)) continue;
    const float value = key(hit.object->Position());
    // Only a strictly smaller key replaces the choice, so on a tie the earlier hit stays. That
    // makes it the nearest one as long as RayCastAll lists hits outwards from the origin.
    if (nearest && value >= smallest) continue;
    nearest = hit.object;
    smallest = value;
  }
  return nearest;
}

float SquareDistance(auto a, auto b) {
  // Squares sort in the same order as the distances, so no root is needed.
  return glm::dot(a - b, a - b);
}

// Whatever hides the whole.
bool IsShownIn(const SceneObject& whole, const SceneObject& part) {
  // Climbs from the part towards the whole and stops before it, so the whole's own switch doesn't
  // count.
  for (Ref<const SceneObject> object = part; object && object != &whole; object = object->Parent())
    if (!object->IsActiveSelf()) return false;
  return true;
}

}  // namespace

void Clamp(int& value, int min, int max) {
  ClampEitherWay(value, min, max);
}
void Clamp(float& value, float min, float max) {
  ClampEitherWay(value, min, max);
}

int RoundHalfUp(float value) {
  const float whole = std::floor(value);
  // 2.45 leaves 0.45, whose first decimal is 4, and gives 2; 2.5 gives 3. Below zero halves go up
  // as well: -2.5 has the floor -3 and the rest 0.5, and gives -2.
  return static_cast<int>(std::floor((value - whole) * 10) >= 5 ? std::ceil(value) : whole);
}

float GetCalcCamPinchVal(float pinch_delta, bool is_diorama) {
  const AppSettingData& settings = AppSettingData::Instance();
  const float speed =
      pinch_delta < 0 ? ProjectDefine::cam_pinch_in_speed_val : ProjectDefine::cam_pinch_out_speed_val;
  return pinch_delta * speed *
         (is_diorama ? settings.GetDioramaCameraSpeedRate() : settings.GetFigureCameraSpeedRate());
}

Bounds CreateBoundsObj(Ref<SceneObject> obj, bool is_visible_only) {
  if (!obj) return {};
  // Starts as a box without size at the object's position, which therefore stays inside however
  // the box grows.
  Bounds box{obj->Position(), Vec3(0)};
  if (const auto drawn = WorldRenderer::BoundsBelow(*obj, !is_visible_only)) box.Grow(*drawn);
  return box;
}

Bounds CreateBoundsObj_old(Ref<SceneObject> obj, bool is_visible_only) {
  if (!obj) return {};
  Bounds box;
  // Fetches the inactive ones too; IsShownIn then judges them relative to obj, so an obj that is
  // itself switched off still gets its box.
  auto renderers = obj->GetAllBelow<WorldRenderer>(true);
  if (is_visible_only)
    std::erase_if(renderers,
                  [&](const WorldRenderer* renderer) { return !IsShownIn(*obj, renderer->Owner()); });
  for (const WorldRenderer* renderer : renderers) {
    const Bounds drawn = renderer->WorldBounds();
    // While the box has no size yet, it is moved to the renderer's centre. Otherwise it would grow
    // from the world's origin and reach from there to the object.
    if (glm::dot(box.Size(), box.Size()) < 1e-10f) box.center = drawn.center;
    box.Grow(drawn);
  }
  // Only the position is taken off; the axes and units remain the world's. Without renderers the
  // box must stay zero and not become minus the position.
  if (!renderers.empty()) box.center -= obj->Position();
  return box;
}

Bounds GetLocalBounds(const SceneObject& obj, const Bounds& world_box) {
  const glm::mat3 axes(obj.WorldToLocal());
  // With absolute values no two axes cancel each other, so the result encloses the turned box.
  // Half lengths of (1, 2, 3) under a quarter turn around z become (2, 1, 3).
  const glm::mat3 lengths(glm::abs(axes[0]), glm::abs(axes[1]), glm::abs(axes[2]));
  return {obj.ToLocal(world_box.center), lengths * world_box.extents};
}

Bounds UnionBounds(Bounds a, const Bounds& b) {
  a.Grow(b);
  return a;
}

std::array<Vec3, 8> GetColliderWorldVertices(const BoxCollider& collider) {
  std::array<Vec3, 8> corners{Vec3(1, 1, 1),  Vec3(1, 1, -1),  Vec3(-1, 1, 1),  Vec3(-1, 1, -1),
                              Vec3(1, -1, 1), Vec3(1, -1, -1), Vec3(-1, -1, 1), Vec3(-1, -1, -1)};
  // Each sign picks one side of the centre: with centre 1 and size 4 on an axis, the corners lie
  // at 3 and -1 before ToWorld.
  for (Vec3& corner : corners)
    corner = collider.Owner().ToWorld(collider.Center() + collider.Size() / 2.0f * corner);
  return corners;
}

bool IsBoxInsideBox(const BoxCollider& area, const BoxCollider& inner) {
  const Bounds box = area.WorldBounds();
  const auto corners = GetColliderWorldVertices(inner);
  // A box is convex, so when all eight corners are inside, the rest is too.
  return std::all_of(corners.begin(), corners.end(), [&](Vec3 corner) { return box.Contains(corner); });
}

std::optional<RayHit> GetTargetRaycastHit(std::span<const RayHit> hits,
                                          const std::vector<Ref<SceneObject>>& objects_by_priority) {
  // The order of the objects decides, not that of the hits: for hits on B, A and the priorities A,
  // B the result is the hit on A.
  for (const Ref<SceneObject>& obj : objects_by_priority)
    if (const auto hit = GetTargetObj_fromRaycastHitAry(hits, {obj})) return hit;
  return std::nullopt;
}

std::optional<RayHit> GetTargetObj_fromRaycastHitAry(std::span<const RayHit> hits,
                                                     const std::vector<Ref<SceneObject>>& wanted) {
  // Hits without an object are passed over, so a null entry among the wanted ones matches nothing.
  for (const RayHit& hit : hits)
    if (hit.object && std::find(wanted.begin(), wanted.end(), hit.object) != wanted.end()) return hit;
  return std::nullopt;
}

std::optional<RayHit> GetRaycastHit_DistanceMin(std::span<const RayHit> hits, const RaycastFilter& filter) {
  std::optional<RayHit> nearest;
  // An empty filter lets every hit pass; of equal distances the first one stays.
  for (const RayHit& hit : hits)
    if ((!filter || filter(hit)) && (!nearest || hit.distance < nearest->distance)) nearest = hit;
  return nearest;
}

Ref<SceneObject> FindHit_DistanceSort(const Ray& ray, Vec3 position, const ObjectFilter& filter) {
  return FindNearest(ray, filter, [&](Vec3 place) { return SquareDistance(place, position); });
}

Ref<SceneObject> FindHit_DistanceSort2D(const Ray& ray, Vec2 screen_point, const ObjectFilter& filter) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return nullptr;
  return FindNearest(ray, filter, [&](Vec3 place) {
    // Compares the object's position on the screen, not the point that was hit; Vec2 drops the
    // depth.
    return SquareDistance(Vec2(camera->WorldToScreen(place)), screen_point);
  });
}

void DebugPrint_RaycastHitAry(std::span<const RayHit> hits) {
  for (size_t i = 0; i < hits.size(); ++i)
    VekDbg::Log(Format("DebugPrint_RaycastHitAry[{0}]={1}", i, GetObjPath(hits[i].object)));
}

void DebugPrint_ColliderAry(std::span<const Ref<Collider>> colliders) {
  for (size_t i = 0; i < colliders.size(); ++i)
    VekDbg::Log(
        Format("DebugPrint_ColliderAry[{0}]={1}", i, colliders[i] ? GetObjPath(colliders[i]->Owner()) : ""));
}

}  // namespace tovrik::Util

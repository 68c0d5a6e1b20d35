// Questions about what stands where. All see the world as it is in this moment, also what has just moved.
#pragma once

#include "engine/physics/Collider.h"

#include <limits>

namespace engine {

struct ColliderHit {
  Ref<SceneObject> object;
  Ref<Collider> collider;
  float distance = 0;
};
struct RayHit : ColliderHit {
  Vec3 point{0};
  Vec3 normal{0};
};

// Layers are a mask, as Project::LayerMask gives it. Distances are world units, whatever the length of a
// direction. Hits come nearest first, one a collider. Rays pass the back faces of meshes and boxes that they
// start in.
class Physics {
 public:
  static constexpr uint32_t ALL_LAYERS = 0xFFFFFFFF;
  static constexpr float ANY_DISTANCE = std::numeric_limits<float>::infinity();

  static std::vector<RayHit> RayCastAll(const Ray& ray, float distance = ANY_DISTANCE,
                                        uint32_t layers = ALL_LAYERS);
  static std::optional<RayHit> RayCast(const Ray& ray, float distance = ANY_DISTANCE,
                                       uint32_t layers = ALL_LAYERS);
  // Into a buffer that the caller keeps: the nearest `limit` hits take the place of what was in it.
  static void RayCast(const Ray& ray, std::vector<RayHit>& hits, size_t limit, float distance = ANY_DISTANCE,
                      uint32_t layers = ALL_LAYERS);

  // What a moving box runs into. What it touches from the start is hit at distance 0.
  static std::vector<ColliderHit> BoxCast(Vec3 center, Vec3 half_extents, Quat rotation, Vec3 direction,
                                          float distance = ANY_DISTANCE, uint32_t layers = ALL_LAYERS);
  static std::vector<Ref<Collider>> OverlapBox(Vec3 center, Vec3 half_extents, Quat rotation = NO_ROTATION,
                                               uint32_t layers = ALL_LAYERS);
};

}  // namespace engine

// Shapes in the world that rays and boxes can hit. Nothing moves by itself: there is no simulation.
#pragma once

#include "engine/core/Component.h"
#include "engine/graphics/Mesh.h"

#include <array>
#include <optional>

namespace engine {

// A convex solid by its corners, for tests against other solids.
struct Solid {
  std::array<Vec3, 8> corners;
  size_t corner_count = 0;
  std::array<Vec3, 3> edges;    // directions, without length where the solid has fewer
  std::array<Vec3, 3> normals;  // of the faces, the same

  static Solid FromBox(const Mat4& to_world, Vec3 center, Vec3 extents);
  static Solid FromTriangle(const std::array<Vec3, 3>& corners);
  Bounds GetBounds() const;
  // How far this solid gets along a direction of length 1 until it touches the other: 0 when it does already.
  std::optional<float> DistanceTo(const Solid& other, Vec3 direction, float limit) const;
};

// Queries find it while it is active and enabled. All it tells is true for its transform as it is now.
class Collider : public Component {
 public:
  Bounds WorldBounds() const;

  struct Surface {
    float distance;
    Vec3 normal;
  };
  // The nearest surface that faces the ray, whose direction has the length 1.
  virtual std::optional<Surface> Hit(const Ray& ray, float limit) const = 0;
  // How far the solid gets until it touches this collider.
  virtual std::optional<float> Hit(const Solid& solid, Vec3 direction, float limit) const = 0;

  static const std::vector<Collider*>& Active();

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  virtual Bounds LocalBounds() const = 0;

 private:
  size_t _place = 0;  // in the list of active ones

  ENGINE_DESCRIBE(Collider, Component)
};

// An object may have several. A size below zero is kept as it was set and counts as the one above zero.
class BoxCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  void SetCenter(Vec3 center) { _center = center; }
  Vec3 Size() const { return _size; }
  void SetSize(Vec3 size) { _size = size; }

  Vec3 WorldCenter() const { return Owner().ToWorld(_center); }
  std::array<Vec3, 8> WorldCorners() const;
  // The point of the box that is nearest to a point in the world: that point itself when it lies inside.
  Vec3 ClosestPoint(Vec3 point) const;

  std::optional<Surface> Hit(const Ray& ray, float limit) const override;  // none when the ray starts inside
  std::optional<float> Hit(const Solid& solid, Vec3 direction, float limit) const override;

 protected:
  Bounds LocalBounds() const override { return {_center, glm::abs(_size) / 2.0f}; }

 private:
  Vec3 _center{0};
  Vec3 _size{1};

  ENGINE_DESCRIBE(BoxCollider, Collider, _center, _size)
};

class TriangleTree;

// The surface of a mesh, seen from its front; its inside is empty.
class MeshCollider : public Collider {
 public:
  void SetMesh(std::shared_ptr<Mesh> mesh);

  std::optional<Surface> Hit(const Ray& ray, float limit) const override;
  std::optional<float> Hit(const Solid& solid, Vec3 direction, float limit) const override;

  void OnCopied(const Component& source) override;

 protected:
  Bounds LocalBounds() const override;

 private:
  // Sorted when they are first needed; none for a mesh without any.
  const TriangleTree* Triangles() const;

  std::shared_ptr<Mesh> _mesh;
  mutable std::shared_ptr<const TriangleTree> _triangles;  // shared with copies

  ENGINE_DESCRIBE(MeshCollider, Collider, _mesh)
};

}  // namespace engine

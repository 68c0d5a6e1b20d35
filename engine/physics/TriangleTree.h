// A bounding volume hierarchy: the triangles of a mesh, sorted by where they are.
#pragma once

#include "engine/graphics/Mesh.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>

#include <array>
#include <concepts>
#include <memory>
#include <vector>

namespace engine {

class TriangleTree {
 public:
  // None for a mesh without triangles.
  static std::shared_ptr<const TriangleTree> Make(const Mesh& mesh);

  // visit(corners) or visit(corners, number) for each triangle near the box, or near the line.
  template <class Visit>
  void VisitNear(const Bounds& box, Visit&& visit) const {
    Visitor<Visit> visitor(visit);
    _shape->processAllTriangles(&visitor, ToBullet(box.Min()), ToBullet(box.Max()));
  }
  template <class Visit>
  void VisitNear(Vec3 from, Vec3 to, Visit&& visit) const {
    Visitor<Visit> visitor(visit);
    _shape->performRaycast(&visitor, ToBullet(from), ToBullet(to));
  }

 private:
  static btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }

  template <class Visit>
  struct Visitor : btTriangleCallback {
    explicit Visitor(Visit& call) : visit(call) {}
    void processTriangle(btVector3* corners, int, int number) override {
      std::array<Vec3, 3> triangle;
      for (size_t i = 0; i < 3; ++i) triangle[i] = {corners[i].x(), corners[i].y(), corners[i].z()};
      if constexpr (std::invocable<Visit&, decltype(triangle), int>)
        visit(triangle, number);
      else
        visit(triangle);
    }
    Visit& visit;
  };

  std::vector<Vec3> _positions;
  std::vector<int> _indices;
  std::unique_ptr<btTriangleIndexVertexArray> _arrays;
  // Searching changes nothing, though the shape's methods aren't const.
  std::unique_ptr<btBvhTriangleMeshShape> _shape;
};

}  // namespace engine

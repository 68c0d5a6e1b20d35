// What surfaces have of what stands around them.
#pragma once

#include "content/sculptor/Shape.h"
#include "engine/physics/TriangleTree.h"

#include <optional>

namespace sculptor {

// Around +z, as many to each side as count for how bright a surface is.
const std::vector<Vec3>& Ways();

// The nearest thing on the way, and whether it is left there: then the way began inside.
struct Met {
  float part;  // of the way
  bool is_left;
  size_t triangle;
};
std::optional<Met> FirstMet(const engine::TriangleTree& tree, Vec3 from, Vec3 way);

// Takes away what lies inside other parts of the same shape: nobody will ever see it.
void RemoveEnclosed(Shape& shape);

// Darkens what is close to the triangles of the tree. Places lead from the shape to the tree. Where more than
// the part `darkest` of the view is hidden, it gets no darker.
void Shade(Shape& shape, const Mat4& place, const engine::TriangleTree& tree, float reach, float strength,
           float darkest = 1);

}  // namespace sculptor

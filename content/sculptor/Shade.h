// What surfaces have of what stands around them.
#pragma once

#include "content/sculptor/Shape.h"
#include "engine/physics/TriangleTree.h"

namespace sculptor {

// Takes away what lies inside other parts of the same shape: nobody will ever see it.
void RemoveEnclosed(Shape& shape);

// Darkens what is close to the triangles of the tree. Places lead from the shape to the tree. Where more than
// the part `darkest` of the view is hidden, it gets no darker.
void Shade(Shape& shape, const Mat4& place, const engine::TriangleTree& tree, float reach, float strength,
           float darkest = 1);

}  // namespace sculptor

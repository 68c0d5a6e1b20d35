// Soft forms: distances that flow into each other, and the surface around them. They also say where to paint.
//
//   Shape body = Skin(Flow(0.05f, {BallAt({0, 1, 0}, 0.2f), Limb({0, 1, 0}, 0.1f, {0, 0.5f, 0}, 0.15f)}),
//   0.02f);
#pragma once

#include "content/sculptor/Shape.h"

#include <vector>

namespace sculptor {

Where BallAt(Vec3 center, float radius);
Where EggAt(Vec3 center, Vec3 radii);  // a ball of three radii
Where Limb(Vec3 from, float from_radius, Vec3 to, float to_radius);
Where BoxAt(Vec3 center, Vec3 size, float rounding);
Where Before(Vec3 point, Vec3 normal);  // on the plane's side that the normal points to

// All of them; within the given distance they flow together.
Where Flow(float distance, std::vector<Where> fields);
Where Without(Where field, Where taken, float rounding = 0);
Where Inside(Where field, Where limit, float rounding = 0);  // what both have in common
Where Turned(Where field, Vec3 center, Vec3 degrees);
Where MirroredToo(Where field);  // the right side stands for both

// Its surface in triangles of about the given size. The field must end within three metres of the origin.
Shape Skin(const Where& field, float size);

}  // namespace sculptor

// Ready-made shapes. All stand around the origin unless said otherwise; bevels are inside the given size.
#pragma once

#include "content/sculptor/Shape.h"

#include <utility>

namespace sculptor {

// A convex block by its corners. Cutting one in two and bevelling both gives a panel line: where it was cut,
// the surface is dark, which Shape::Tinted keeps.
class Block {
 public:
  explicit Block(std::vector<Vec3> points);  // those inside do no harm
  static Block Box(Vec3 size);
  // A convex outline, seen from the front, with any depth; the front can be smaller than the back.
  static Block Plate(const std::vector<Vec2>& outline, float depth, float front_scale = 1);
  // Two boxes' faces, one above the other: the usual armour. Sizes are x and z, `shift` moves the top.
  static Block Taper(Vec2 bottom, Vec2 top, float height, Vec2 shift = Vec2(0));

  Block Moved(Vec3 way) const;
  Block Turned(Vec3 degrees) const;
  // What lies behind the plane, and before it.
  std::pair<Block, Block> Cut(Vec3 point, Vec3 normal) const;
  Block Behind(Vec3 point, Vec3 normal) const { return Cut(point, normal).first; }

  // `rounds`: rows of triangles across a bevel. One is enough for what is small.
  Shape Beveled(float bevel, int rounds = 1) const;
  // Cut by planes (point and normal), with a panel line at each.
  Shape Panels(const std::vector<std::pair<Vec3, Vec3>>& cuts, float bevel) const;

 private:
  bool IsSeam(Vec3 normal, Vec3 point) const;

  std::vector<Vec3> _points;
  std::vector<std::pair<Vec3, Vec3>> _cuts;  // point and normal
};

Shape Box(Vec3 size, float bevel = 0.005f, int rounds = 1);

// A flat plate with round edges and corners in a grid, to be bent: cloth, leaves, curved armour.
Shape Panel(Vec3 size, int columns, int rows);

// Turned about the y axis: points are (radius, height) from the bottom up. Angles sharper than 35 degrees
// stay edges.
Shape Lathe(const std::vector<Vec2>& profile, int sides = 24);
Shape Cylinder(float radius, float height, float bevel = 0.004f, int sides = 24);
Shape Cone(float bottom_radius, float top_radius, float height, float bevel = 0.004f, int sides = 24);
Shape Ball(Vec3 radii, int sides = 24);
Shape Ring(float radius, float thickness, int sides = 24);  // lies flat

// A round or flat tube along a smooth line through the points, with round ends.
struct Station {
  Vec3 point;
  Vec2 radii;  // across and along `up`
};
Shape Tube(const std::vector<Station>& stations, int sides = 12, int steps = 4, Vec3 up = {0, 0, 1});
Shape Tube(const std::vector<Vec3>& points, float radius, int sides = 8, int steps = 4);

// A flat shape of any outline that lies on a surface as a mark; it faces forward.
Shape Sign(const std::vector<Vec2>& outline);

}  // namespace sculptor

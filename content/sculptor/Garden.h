// Plants and stones.
#pragma once

#include "content/sculptor/Shape.h"

#include <utility>
#include <vector>

namespace sculptor {

// Leaves as soft clouds: balls by their middles and radii, dark below and bright above.
using Balls = std::vector<std::pair<Vec3, float>>;
Shape Foliage(const Balls& balls, Color dark, Color bright, float cell = 0.05f);
Vec3 OnLeaves(const Balls& balls,
              Vec3 way);             // the place on top of them, that way from the first ball's middle
Shape Tuft(int seed, float height);  // of grass
Shape Flower(Color petals, float height);
Shape Mushroom(Color cap, float height);
Shape Stone(int seed, Vec3 size, Color color);

// With its roots on the ground.
Shape Tree(int seed, float height, Color dark, Color bright);

}  // namespace sculptor

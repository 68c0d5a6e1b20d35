// Makes light models of detailed ones.
#pragma once

#include "content/sculptor/Shape.h"

#include <vector>

namespace sculptor {

// Takes corners away where they are missed least, until the given part of them is left. Where shapes meet
// they go on meeting, and each of them keeps something.
void Reduce(const std::vector<Shape*>& shapes, float part);

}  // namespace sculptor

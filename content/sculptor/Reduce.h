// Makes light models of detailed ones.
#pragma once

#include "content/sculptor/Shape.h"

#include <vector>

namespace sculptor {

// Takes corners away where they are missed least, until the given part of them is left. Where shapes meet
// they go on meeting, also those in `whole`, which stay as they are. Each of them keeps enough to be known.
void Reduce(const std::vector<Shape*>& shapes, float part, const std::vector<Shape*>& whole = {});

}  // namespace sculptor

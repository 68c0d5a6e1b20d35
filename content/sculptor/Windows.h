// Windows with a view of hills, for walls: around the origin, with their backs on the wall.
#pragma once

#include "content/sculptor/Shape.h"

namespace sculptor {

Shape RoundWindow();  // 0.8 metres wide
Shape SquareWindow(Vec2 size);

}  // namespace sculptor

// Windows with a view of hills, for walls: around the origin, with their backs on the wall.
#pragma once

#include "content/sculptor/Shape.h"

namespace sculptor {

Shape RoundWindow();  // 0.8 metres wide
// The same in two parts, for rooms that have nights: what is seen outside is a finish of its own.
Shape RoundFrame();
Shape RoundPane(const Finish& view);
enum class Hour { Day, Evening, Night };
Finish ViewAt(Hour hour);

Shape SquareWindow(Vec2 size);

}  // namespace sculptor

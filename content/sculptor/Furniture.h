// Furniture for rooms: in metres as people see them, on the ground around the origin.
#pragma once

#include "content/sculptor/Shape.h"

namespace sculptor {

Shape RoundTable();  // its top is 0.606 high and 1 wide
Shape HousePlant();
Shape FloorLamp();

}  // namespace sculptor

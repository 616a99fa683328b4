// A block of a grandstand: ten rows of twenty seats, 12 m wide, in three levels of detail.
#pragma once
#include "art/kit/base.h"

namespace art {
constexpr int standRows = 10;
constexpr float seatRise = 0.52f, seatDepth = 0.95f, blockWidth = 12;

Mesh Seats(int variant, int level); // variants 0 to 3
} // namespace art

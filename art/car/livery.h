// Paint for the cars. The livery is thought up in the car's own space (planes, stripes, lettering thrown on
// from a side) and then baked into its picture, so it runs on over every seam and fits every body.
#pragma once
#include "art/car/paint_map.h"
#include "art/car/teams.h"

namespace art {
// The first half of the work is done at once; what it answers does the rest, on any thread. Era and map must
// outlive it.
std::function<Image()> PaintCar(const Era& era, const PaintMap& map, const Team& team);
} // namespace art

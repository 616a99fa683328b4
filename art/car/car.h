// Builds a car of an era at a level of detail: 0 for the garage and the nearest cars, 2 from afar.
#pragma once
#include "art/car/parts.h"

namespace art {
struct CarShape {
    Mesh piece[PIECES];
    Vec3 place[PIECES];      // where the turning pieces sit; left side for wheels
    std::vector<vec4> rects; // room on the livery
    std::vector<int> zones;  // livery zone of each rect
};

// `full` is the same car at level 0; the other levels use its room in the paint.
CarShape BuildCar(const Era& era, int level, const CarShape* full = nullptr);
// Without the light on it, which takes most of the time.
CarShape FormCar(const Era& era, int level, const CarShape* full = nullptr);
} // namespace art

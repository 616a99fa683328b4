// Ties the picture of a livery to the car: for every texel, where on the car it lies.
#pragma once
#include "art/car/car.h"

namespace art {
struct PaintMap {
    struct Texel {
        Vec3 p;
        i8vec3 normal{0}; // -127 to 127
        int8_t zone = -1;
    };
    int size;
    Vec3 head; // middle of the helmet
    std::vector<Texel> t;

    void Add(const MeshPoint* const (&v)[3], int zone); // a triangle, with a border of a texel and a half
};
PaintMap MapPaint(const Era& era, const CarShape& car, int size);
} // namespace art

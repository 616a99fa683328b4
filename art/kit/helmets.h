// How the colours lie on helmets, of people and of drivers in their cars.
#pragma once
#include "art/kit/base.h"

namespace art {
constexpr int HelmetShapes = 6;
// 0 to 1: which of its four colours a helmet has there; p from its middle, about 1.3 to the shell.
float HelmetPattern(Vec3 p, int kind);
} // namespace art

// Noise, and the two small pictures made of it.
#pragma once
#include "art/kit/base.h"

namespace art {
constexpr int Endless = 1 << 20;

float Hash(int x, int y, int seed); // 0 to 1
// Smooth values from 0 to 1; they repeat after `period` cells.
float Noise(float x, float y, int seed, int period = Endless);
// Noise of several sizes on top of each other.
float Layered(float x, float y, int seed, int layers, int period = Endless);

Image DetailPicture(); // for all ground: red is fine, green grass, blue clouds, alpha patches
Image PuffPicture();   // a puff of smoke
} // namespace art

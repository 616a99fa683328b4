// The pictures that a circuit is painted with.
#pragma once
#include "art/kit/base.h"

namespace art {
Image Paint(int layer);     // of the layers in layers.h, 512 x 512
Image CloudImage(int kind); // 0 to 3: heaps of round puffs, lit from above; red is light
} // namespace art

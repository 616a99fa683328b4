// How the drivers of each league use the road in bends.
#pragma once
#include "engine/base/values.h"
#include <algorithm>

// x: share of the road that they use at most; y: bend from which they use less; z: where it is all of x.
inline Vec3 TierCornering(int tier) {
    static const Vec3 leagues[] = {
        {1, 0.2f, 0.6f}, {0.95f, 0.2f, 0.6f}, {0.9f, 0.2f, 0.6f}, {0.85f, 0.2f, 0.5f}, {0.8f, 0.15f, 0.5f}};
    return leagues[std::clamp(tier, 1, 5) - 1];
}

// How strong a car is driven: shares of what it can do. Cornering is a factor of the bends, so less is
// faster.
#pragma once
#include "engine/scene/type.h"
#include <algorithm>

struct DrivingProfile {
    float acceleration = 1, topSpeed = 1, braking = 1, cornering = 1;

    static DrivingProfile Lerp(const DrivingProfile& a, const DrivingProfile& b, float t, float scale = 1) {
        const auto mix = [&](float from, float to) {
            return Mix(from, to, std::clamp(t, 0.0f, 1.0f)) * scale;
        };
        return {mix(a.acceleration, b.acceleration), mix(a.topSpeed, b.topSpeed), mix(a.braking, b.braking),
                mix(a.cornering, b.cornering)};
    }
    static void Describe(Type<DrivingProfile>& type);
};

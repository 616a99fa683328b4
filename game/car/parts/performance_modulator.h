// How much of a car's power counts, by its speed. A car may go without.
#pragma once
#include "engine/scene/component.h"
#include "engine/scene/type.h"
#include <algorithm>

class PerformanceModulator : public Component {
public:
    float lowSpeedModifier = 1, highSpeedModifier = 1; // factors of the power
    float lowSpeedPoint = 0, highSpeedPoint = 0;       // miles an hour between which one becomes the other

    float GetPowerFraction(float speed) const { // units a second
        constexpr float MilesPerHour = 0.6923077f * 2.23694f;
        const float between = highSpeedPoint - lowSpeedPoint;
        const float share = between == 0 ? 0 : (speed * MilesPerHour - lowSpeedPoint) / between;
        return Mix(lowSpeedModifier, highSpeedModifier, std::clamp(share, 0.0f, 1.0f));
    }
    static void Describe(Type<PerformanceModulator>& type) {
        type.field("lowSpeedModifier", &PerformanceModulator::lowSpeedModifier);
        type.field("highSpeedModifier", &PerformanceModulator::highSpeedModifier);
        type.field("lowSpeedPoint", &PerformanceModulator::lowSpeedPoint);
        type.field("highSpeedPoint", &PerformanceModulator::highSpeedPoint);
    }
};

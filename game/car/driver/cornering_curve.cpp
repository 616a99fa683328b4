#include "game/car/driver/cornering_curve.h"
#include <algorithm>
#include <cmath>

void HandlingProfile::Describe(Type<HandlingProfile>& type) {
    type.field("gripCurve", &HandlingProfile::gripCurve);
}

void CorneringCurve::Describe(Type<CorneringCurve>& type) {
    type.field("corneringData", &CorneringCurve::corneringData)
        .field("brakeCurve", &CorneringCurve::brakeCurve);
}

float CorneringCurve::GetSpeedForCurve(float curve, float fuel) const {
    constexpr float NoLimit = 1000;
    const auto at = [&](int band) { // small numbers: a processor is slow with large ones
        const List<float>& speeds = corneringData[static_cast<std::size_t>(band)].gripCurve;
        if (speeds.empty())
            return NoLimit;
        const float last = static_cast<float>(static_cast<int>(speeds.size()) - 1);
        return speeds[static_cast<std::size_t>(static_cast<int>(std::clamp(curve * 100, 0.0f, last)))];
    };
    if (corneringData.empty() || !std::isfinite(curve) || !std::isfinite(fuel))
        return NoLimit;
    const int heaviest = static_cast<int>(corneringData.size()) - 1;
    const float bands = std::max(fuel, 0.0f) / FuelBand;
    if (bands >= static_cast<float>(heaviest))
        return at(heaviest);
    const int band = static_cast<int>(bands);
    return Mix(at(band), at(band + 1), bands - static_cast<float>(band));
}

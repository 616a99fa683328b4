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
    const auto at = [&](std::size_t band) {
        const List<float>& speeds = corneringData[band].gripCurve;
        if (speeds.empty())
            return NoLimit;
        const float last = static_cast<float>(speeds.size() - 1);
        return speeds[static_cast<std::size_t>(std::clamp(curve * 100, 0.0f, last))];
    };
    if (corneringData.empty() || !std::isfinite(curve) || !std::isfinite(fuel))
        return NoLimit;
    const auto band = static_cast<std::size_t>(std::max(fuel, 0.0f) / FuelBand);
    if (band + 1 >= corneringData.size())
        return at(corneringData.size() - 1);
    const float share = std::clamp(fuel / FuelBand - static_cast<float>(band), 0.0f, 1.0f);
    return Mix(at(band), at(band + 1), share);
}

#include "game/car/parts/part.h"
#include "engine/base/log.h"
#include <cmath>

float CarPart::ShownDamage(float damage, bool broken, float puffUntil) const {
    constexpr float First = 70, Whole = 200;
    if (puffUntil > Now() || (broken && damage > First))
        return 1;
    return Clamp01((damage - First) / (Whole - First));
}

float CarPart::Number(float value, const char* what) {
    if (std::isfinite(value))
        return value;
    if (!std::exchange(complained, true))
        Log(Level::Warning, std::string("NAN: ") + what + ", " + Owner().Path());
    return 0;
}

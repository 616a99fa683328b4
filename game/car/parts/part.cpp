#include "game/car/parts/part.h"
#include "engine/base/log.h"
#include <cmath>

float CarPart::Number(float value, const char* what) {
    if (std::isfinite(value))
        return value;
    if (!std::exchange(complained, true))
        Log(Level::Warning, std::string("NAN: ") + what + ", " + Owner().Path());
    return 0;
}

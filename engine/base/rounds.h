#pragma once
#include <cmath>

// A way round a circle without whole rounds: at most half of one, to either side. `std::remainder` alone takes
// long even where no round has to go.
inline float WithoutRounds(float way, float round) {
    return std::abs(way) * 2 <= round ? way : std::remainder(way, round);
}

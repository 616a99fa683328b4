/*
 * Turns a share of the time into a share of the way, by a curve that is chosen by word.
 */
#include "engine/animation/ease.h"

std::vector<Word> Words(Ease) {
    return {{"out", 0}, {"back", 1}, {"in", 2}, {"even", 3}, {"jump", 4}};
}

// A curve between 0 0 and 1 1 that aims at two points: x is the time, y the way.
float Eased(Ease ease, float share) {
    if (share <= 0 || share >= 1 || ease == Ease::Even)
        return share <= 0 ? 0.f : share >= 1 ? 1.f : share;
    if (ease == Ease::Jump)
        return 0;
    static constexpr float aims[][4] = {{0.16f, 1, 0.3f, 1}, {0.34f, 1.56f, 0.64f, 1}, {0.7f, 0, 0.84f, 0}};
    // Even and Jump have returned above; the rows follow the order of Out, Back and In.
    const float* aim = aims[static_cast<int>(ease)];
    const auto at = [](float t, float a, float b) {
        return 3 * (1 - t) * (1 - t) * t * a + 3 * (1 - t) * t * t * b + t * t * t;
    };
    float low = 0, high = 1;
    // x grows with t, so halving closes in on the t where x is `share`.
    for (int i = 0; i < 16; ++i)
        (at((low + high) / 2, aim[0], aim[2]) < share ? low : high) = (low + high) / 2;
    return at(low, aim[1], aim[3]);
}

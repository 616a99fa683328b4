// A level that eases towards its target, by a share of the way each frame, also while the game is paused.
#pragma once
#include <algorithm>

struct Damper {
    float current = 1, target = 1, rate = 1;
    void Aim(float level, float speed) {
        target = level;
        rate = speed;
    }
    void Ease() { current += (target - current) * std::clamp(rate, 0.f, 1.f); }
};

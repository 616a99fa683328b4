// Whichever player it is.
#pragma once
#include "game/input/players.h"
#include "game/tweaks/settings.h"
#include <algorithm>

namespace MyExtensions {

inline float GetAnyPlayerAxis(const Action& action) { // -1 to 1
    float sum = 0;
    for (const auto& player : PlayerInputWrapper::Players())
        sum += player->GetAxis(action);
    return std::clamp(sum, -1.0f, 1.0f);
}

inline bool GetAnyPlayerButtonDown(const Action& action) {
    return std::ranges::any_of(PlayerInputWrapper::Players(),
                               [&](const auto& player) { return player->GetButtonDown(action); });
}

// A phone or a tablet, or a machine that plays one.
inline bool RunningOnMobile() {
#ifdef __ANDROID__
    return true;
#else
    return TWK::ForceRunningOnMobile == 1;
#endif
}

} // namespace MyExtensions

// Whether a player can play at all. Pads come and go; the keyboard and the screen stay.
#pragma once
#include "engine/input/input.h"
#include <algorithm>

inline bool HasDevice(Input& input, int player) {
    const InputPlayer& who = input.Player(player);
    return !who.Pads().empty() || std::ranges::any_of(who.Maps(), [&](const PlayerMap& map) {
        return map.on && !map.parts.empty() && map.kind != DeviceKind::Pad &&
               (map.kind != DeviceKind::Keyboard || input.Devices().hasKeyboard);
    });
}

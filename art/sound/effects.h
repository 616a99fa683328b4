// All sounds that are no engine and no music, by the things that make them. A new one is a function and a
// row.
#pragma once
#include "art/sound/kit.h"
#include <span>

namespace synth {
struct Effect {
    std::string_view name;
    bool loops;
    float seconds;
    float loudness;                          // LUFS; short sounds: of their loudest part
    Wave (*make)(Dice& dice, float seconds); // other dice, another take of the same sound
};

std::span<const Effect> RoadEffects();    // tyres, ground, wind
std::span<const Effect> ImpactEffects();  // what hits, breaks, grinds
std::span<const Effect> MachineEffects(); // pits, exhausts, aeroplanes
std::span<const Effect> NatureEffects();  // people, weather, fire
std::span<const Effect> ScreenEffects();  // menus and read-outs

Wave MakeEffect(const Effect& effect, int take = 1); // at its loudness, never above 1
}

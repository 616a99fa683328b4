// Moods of a circuit: light, colours of the ground, what grows there. Any of them can have rain.
#pragma once
#include "art/kit/base.h"
#include "engine/stage/air.h"
#include <string>

namespace art {
enum class Mood { forest, harbour, desert };

struct Theme {
    Mood mood;
    Daylight light; // in the axes and lengths of this room
    int road, runoff, gravel, grass[3], rock, accent, kerb[2];
    float hills, trees; // metres; share of free places that get a tree
};

Theme ThemeOf(const std::string& name, bool rain = false); // throws a Fault for a name that nobody knows
Daylight InGame(Daylight light);                           // in the game's axes and units
} // namespace art

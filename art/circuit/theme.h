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
    bool water = false; // beyond the circuit's near side
    bool town = false;  // houses along the road
    float towers = 0;   // share of high ones among them
    bool snow = false;  // on the ground
    Vec3 leaves{0};     // a colour that the leaves have besides their own, and how much of it
    float turned = 0;
};

// forest, harbour, desert, mountains, lake, city, winter, autumn
const std::vector<std::string>& ThemeNames();
Theme ThemeOf(const std::string& name, bool rain = false); // throws a Fault for a name that nobody knows
// The same place and hour with 0 to 1 of a storm's clouds. The sun stays where it is, so that shadows that
// are drawn once stay right while the weather changes.
Daylight Clouded(const Theme& theme, float clouds);
Daylight InGame(Daylight light); // in the game's axes and units
} // namespace art

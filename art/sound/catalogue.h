// Every sound of the game by name:
//     "rattle", "bump/3"           an effect, and its third take
//     "engine/tens/on/2800"        the engine of an era under throttle at that speed; off: without it;
//                                  far/on: from afar
//     "music/menu", "music/race"   pieces without an end
#pragma once
#include "engine/audio/sounds.h"

Recipe FindSound(std::string_view name);
std::vector<std::string> AllSounds(); // one take of each

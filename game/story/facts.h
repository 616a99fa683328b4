// What stories want to know of the career again and again.
#pragma once
#include "game/career/race_data.h"

namespace Story {
constexpr int Rivals = 9; // teams 0 to 8 of a grid; the player's is the last

std::string RaceType(); // of the chosen event; empty without one
inline bool GrandPrix() {
    return RaceType() == "NormalRace";
}
TeamData& Team(int place); // of the league that is played
bool Retired();            // the player, from the last race
Ref<TeamData> Opponent();  // who fought with the player for a place again and again; mostly nobody

// What is drawn from now on is decided by the frame in which it is.
void Reseed(World& world);
} // namespace Story

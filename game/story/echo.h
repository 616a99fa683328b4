// What people write to the player after a grand prix, by how it went. Answers keys; no comment comes again after
// the next race.
#pragma once
#include <string>

class TeamData;

namespace Story {
std::string PressComment(const TeamData& player);
bool InCharacter(); // rivals speak as their temper makes them, after every second race
std::string RivalComment(const TeamData& rival, bool wasAhead); // of the one who came in next to the player
} // namespace Story

// The cards of an event for a list: what it is, what it pays, how far the player has come in it, and why it
// cannot be raced yet.
#pragma once
#include <string>
#include <string_view>

class RaceEventsList;
class WorldEvent;

std::string HowFar(const WorldEvent& event); // "3 laps", and against whom

// Answers whether the event can be chosen.
bool MakeCards(WorldEvent& event, RaceEventsList& list, std::string_view locationTitle);

// What the player has done best in an event: a time, a lead, or time to spare.
std::string PersonalBestText(const WorldEvent& event);

// How a grand prix ended for the player; 0: he retired.
std::string FinishText(int place);

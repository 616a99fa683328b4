// A sponsor's contract: three goals, and so many races to reach them in. It belongs to the league that is
// played.
#pragma once
#include "game/events/goal_selection.h"

namespace GoalContract {
bool Running();                              // there is still something to reach
bool CanBeReached(GoalSelection::Type kind); // the league has such a race, and it is open
bool CountsIn(GoalSelection::Type kind, std::string_view raceType);
void Draw(GoalSelection& offer, int number); // three goals that can be reached; `number` tells offers apart
void DrawTwo(GoalSelection& bold, GoalSelection& modest); // one asks for more than the other, and pays more
void Sign(GoalSelection& offer, int races);
int CountRace(); // answers what the goals pay that have been reached
void Close();    // goals that were paid are gone; so are the others when the time is up
} // namespace GoalContract

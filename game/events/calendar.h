// The season of the league that is played: its grands prix in their order, and which of them is next.
#pragma once
#include "game/events/events.h"

std::vector<Ref<WorldEvent_GP>> SeasonRounds();
Ref<WorldEvent_GP> NextGrandPrix(); // the first round that is still to be raced; none without a calendar
int NextRound();                    // its place among them, from 0

// Who comes back to a league that he has left behind, or has won all of them, races in any order.
bool OrderIsFree();

// Laps as rows of a table: who drove them, in which car, and each third against the player's own.
//
// A row has, where it wants them: Place, Who, Time, Third 1 to Third 3, and Helmet, which wears the team's
// paint.
#pragma once
#include "game/ghosts/hot_lap_event.h"

void ShowLap(Object& row, const LB_Entry& lap, const LB_Entry& own);
// Into "Lap 1", "Lap 2" and so on below it. Rows without a lap are not there. Answers how many have one.
int ShowLaps(Object& table, const WorldEvent_HotLap& event, LBType view);

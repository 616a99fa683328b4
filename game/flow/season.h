// How far the season is: what steps before and after races ask.
#pragma once

bool SeasonIsOver();     // the race that was just run was a season's last
bool SeasonIsWon();      // and it leads to a league that the player has not reached before
bool SeasonIsRepeated(); // of a league that the player has left behind, or after all are won
void BeginSeasonAnew();  // in the same league
void EndSeason();        // behind the flag of its last race; a promotion waits for the player

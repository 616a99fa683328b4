// How a challenge can end: what it is worth, and what the papers make of it. Each kind of race has a table of
// these.
#pragma once
#include <string>

class GoalSelection;
class Vehicle;

struct Ending {
    const char* goal = "";    // that is reached
    int eventWon = 0;         // 3 the best result, 2 with rewinds, 1 a podium
    const char* news = "";    // when it is new: "WIN" for "[NEWS_ELIMINATION_WIN_TITLE]" and its body
    bool repeatNews = true;   // else nobody writes about it again
    const char* body = "";    // of the banner
    int mark = -1;            // its tick, or 0
    const char* newGoal = ""; // it is news while this one has not been reached; empty: the goal itself
};

// Sets goal, result and news. `paper` is the kind's word in the keys of its news.
void Apply(const Ending& ending, const std::string& paper);

// ---- for the sponsors ----
void CountGoal(void (GoalSelection::*goal)(), void (GoalSelection::*withoutBoost)());
void CountCleanWin(); // in the rain, and without a crash
void CountStops();
void CheckBeatRival(int place); // the rival of the sponsor goal to beat one came home behind it

// Moves a car in the order of the race, before that is recorded.
void PutInPlace(Vehicle& car, int place);
// Between the first two of the race.
float WinningMargin();

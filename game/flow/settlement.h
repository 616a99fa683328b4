// What a race of the career brings is settled once, right behind the flag, and saved: points, money,
// trophies, and after the last round the season. The screens that follow show it from what is kept here, so
// that nothing depends on how far a player looks at them.
#pragma once
#include "engine/scene/service.h"
#include "game/career/goals.h"
#include "game/tweaks/career.h"

struct EventGoal;
class World;

class Settlement : public Service {
public:
    static constexpr int TrophiesForAPerk = 5;

    explicit Settlement(World&) {}

    int placement = 0;                                          // from 1
    const EventGoal* goal = nullptr;                            // of the event; none: nothing new was reached
    int prize = 0;                                              // what deductions leave of TWK::RaceReward
    int personalBest = 0;                                       // its award
    int startTrophies = 0, targetTrophies = 0, maxTrophies = 0; // of the event: before, after, all there are
    int leagueTrophies = 0;                                     // before
    int trophiesToPerk = 0;                                     // before
    std::array<Goals::Outcome, 3> sponsorGoals;

    void Settle();             // the race that has just been decided
    static bool PerkOffered(); // one is due, from this race or one before, and there is one to choose

private:
    void CountRace();
    void FindGoal();
    void PaySponsors();
    void Pay();
    void CloseShadyDeal() const;
    static void WearCar();
};

// Ten cars race, and nobody plays: for the title, for tests and for measurements. It begins by itself.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_Demonstration : public RaceType_Base {
public:
    float countdown = 3;                 // seconds
    std::string difficulty = "[MEDIUM]"; // of all of them
    int watched = -1;                    // the place on the grid whose car the first player's camera follows
    int cars = 10;
    bool alone = false; // instead of them the first player's car, on pole position

    List<Ref<Vehicle>> Cars() const; // as they were on the grid
    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    static void Describe(Type<RaceType_Demonstration>& type);

protected:
    Routine AutoRace() override;
};

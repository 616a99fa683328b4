// Six cars on the circuit the other way round; the first three places count.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_Mirror : public RaceType_Base {
public:
    int playerFinishPos = 0;
    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    static void Describe(Type<RaceType_Mirror>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
    void CheckRules() override;
};

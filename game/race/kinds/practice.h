// Alone, out of the pits, for as many laps as the player likes; rewinds never run out. It ends when he
// leaves.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_PracticeRace : public RaceType_Base {
public:
    static void Describe(Type<RaceType_PracticeRace>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
};

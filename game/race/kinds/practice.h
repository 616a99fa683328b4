// Alone, out of the pits, for as many laps as the player likes; rewinds never run out. It ends when he
// leaves. A test drive is the same in the car of his career.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_PracticeRace : public RaceType_Base {
public:
    bool ownCar = false; // else one of the league
    void OnDestroyed() override;
    bool CanBeginAnew() const override { return true; }
    static void Describe(Type<RaceType_PracticeRace>& type);

protected:
    Routine AutoRace() override;
};

// The grand prix: ten cars, the player last on the grid. The first five places count.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_NormalRace : public RaceType_Base {
public:
    int playerFinishPos = 0;

    void ForceEventEnd(const std::string& goal, int place); // for developers
    void QuitRace() override;
    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    static void Describe(Type<RaceType_NormalRace>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    void EventWon();
    void EventLost();
    void WriteResult();
    void CountVictory();
    void CheckTyreUse() const;
    void CheckBrokenParts() const;
};

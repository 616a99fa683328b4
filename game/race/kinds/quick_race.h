// One race in any car of any league, against the nine others of its grid. It changes nothing in the career.
#pragma once
#include "game/race/race_type_base.h"

class RaceType_QuickRace : public RaceType_Base {
public:
    void ConfigTraits(TeamTraits& traits, int gridPos) override;
    static void Describe(Type<RaceType_QuickRace>& type) { type.base<RaceType_Base>(); }

protected:
    Routine AutoRace() override;
    void CheckRules() override;

private:
    Routine Finish();
};

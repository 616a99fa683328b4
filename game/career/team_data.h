// A team of a league: its car, its driver, its place in the pits.
#pragma once
#include "game/career/racing_driver.h"
#include "game/career/team_traits.h"
#include "game/race/race_record.h"

class TeamData : public Component {
public:
    std::string teamName, shortName;
    int teamIndex = 0, tierIndex = 5;
    int driverId = 0; // 49 is the career's player
    Colour teamCol1, teamCol2;
    Ref<Object> carTemplate;
    int livery = 0; // which of those that art has for each kind of car
    Ref<RacingDriver> driver;
    TeamTraits traits;
    float pitTime = 8;      // seconds of a full stop
    int pitGarageIndex = 0; // also spreads the costly work of the cars over the steps
    int tyresFitted = 0, lastResult = 0;
    RecordRef raceRecord;

    static void Describe(Type<TeamData>& type);
};

#include "game/career/team_data.h"
#include "game/career/race_data.h"

void TeamData::Describe(Type<TeamData>& type) {
    type.field("teamName", &TeamData::teamName).field("shortName", &TeamData::shortName);
    type.field("teamIndex", &TeamData::teamIndex).field("tierIndex", &TeamData::tierIndex);
    type.field("driverId", &TeamData::driverId).field("teamCol1", &TeamData::teamCol1);
    type.field("teamCol2", &TeamData::teamCol2).field("carTemplate", &TeamData::carTemplate);
    type.link("driver", &TeamData::driver, Link::Here).field("traits", &TeamData::traits);
    type.field("livery", &TeamData::livery)
        .field("pitTime", &TeamData::pitTime)
        .field("pitGarageIndex", &TeamData::pitGarageIndex);
}

void RaceData::Describe(Type<RaceData>& type) {
    type.field("teamsInRace", &RaceData::teamsInRace).field("teamsUsedInRace", &RaceData::teamsUsedInRace);
    type.field("dryAITyres", &RaceData::dryAITyres)
        .field("dryHighFuelAITyres", &RaceData::dryHighFuelAITyres);
    type.field("wetAITyres", &RaceData::wetAITyres).field("fuelPerLap", &RaceData::fuelPerLap);
    type.field("seasonStartBestCar", &RaceData::seasonStartBestCar);
    type.field("seasonStartWorstCar", &RaceData::seasonStartWorstCar);
    type.field("seasonEndBestCar", &RaceData::seasonEndBestCar);
    type.field("seasonEndWorstCar", &RaceData::seasonEndWorstCar);
}

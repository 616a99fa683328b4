// The grid of a league: its ten teams, the player's last, and what their cars are like through a season.
#pragma once
#include "game/career/team_data.h"

class RaceData : public Component {
public:
    List<Ref<TeamData>> teamsInRace;
    int teamsUsedInRace = 10;
    Ref<Object> dryAITyres, dryHighFuelAITyres, wetAITyres; // sets of four wheels
    float fuelPerLap = 14;
    DrivingProfile seasonStartBestCar{90, 90, 90, 90}, seasonStartWorstCar{70, 75, 70, 70}; // percent
    DrivingProfile seasonEndBestCar{100, 100, 100, 100}, seasonEndWorstCar{85, 88, 85, 85};

    static void Describe(Type<RaceData>& type);
};

// The grid of a league: its ten teams, the player's last, and what their cars are like through a season.
// A career has five of them, "RaceDataF5" to "RaceDataF1"; TWK::RaceData is the one that is played.
#pragma once
#include "game/career/standing.h"
#include "game/career/team_data.h"
#include "game/tweaks/career.h"

class RaceData : public Component {
public:
    static inline List<Ref<RaceData>> all; // that belong to a career

    List<Ref<TeamData>> teamsInRace;
    int teamsUsedInRace = 10;
    List<int> buxForPlacement, pointsForPlacement;          // by place from 1; the first entry is for nobody
    Vec2 barReadoutRange{0, 10};                            // of the bars that compare teams
    Ref<Object> dryAITyres, dryHighFuelAITyres, wetAITyres; // sets of four wheels
    bool addToAll = true;
    float fuelPerLap = 14;
    Vec2 accelerationRange{0}, topSpeedRange{0}, corneringRange{0}, brakingRange{0};
    DrivingProfile seasonStartBestCar{90, 90, 90, 90}, seasonStartWorstCar{70, 75, 70, 70}; // percent
    DrivingProfile seasonEndBestCar{100, 100, 100, 100}, seasonEndWorstCar{85, 88, 85, 85};

    void ResetSeason(bool andPrevPoints);
    void AwardPoints(const std::vector<RecordRef>& finished); // the winner first
    void CalculateChampOrder();
    List<Standing> Standings() const; // the leader first
    Ref<TeamData> PlayerTeam() const { return teamsInRace.size() > 9 ? teamsInRace[9] : Ref<TeamData>(); }

    void OnCreated() override;
    void OnDestroyed() override;
    static void Describe(Type<RaceData>& type);

private:
    void SaveTeams();
    void LoadTeams();
};

// The five leagues, the top one first.
class RaceDataLibrary : public Component {
public:
    static inline Ref<RaceDataLibrary> inst;
    List<Ref<RaceData>> tiers;

    void OnCreated() override;
    static void Describe(Type<RaceDataLibrary>& type);

private:
    static void RepairProgress();
    static void RefreshChampionship();
    static void RefreshTier();
};

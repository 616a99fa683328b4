// One of the five leagues as the player's career knows it: how far its season is, how strong the rivals have
// become, the car he races there. The boxes "TierF5" to "TierF1" hold them, "Tier" the one that is played.
#pragma once
#include "game/core/data/context.h"
#include <array>

class TeamData;
namespace Perks {
class Perk;
}

class TierContext : public BaseMonoContext {
public:
    // ---- what authors decide ----
    int index = 0;        // the league: 1 is the top
    int seasonLength = 1; // grands prix in a season
    std::string eraString;
    int trophiesToPromote = 0;
    float minAccelerationModifier = 0, minTopSpeedModifier = 0, minCorneringModifier = 0,
          minBrakingModifier = 0;
    float startSeasonProgressMod = 0, endSeasonProgressMod = 0;
    float minReliability = 0, reliabilityDecay = 0; // percent; the floor, and what a race takes
    float tyrePingForce = 0;                        // how high a player's car is thrown when wheels touch
    // How much stronger the rivals become after a race: by the seconds that the player was ahead of the best
    // of them, times a factor by the races of this league so far.
    Curve rivalProgressionCurve, seasonProgressionModifier, hardModeRivalProgressionCurve,
        hardModeSeasonProgressionModifier;
    float welcome = 0;             // rivalProgress, at least, when the player comes up into this league
    List<int> champLeadThresholds; // points that a strong player leads by after each race; the last repeats

    // ---- the season ----
    int seasonProgress = 0;    // grands prix over all seasons of this league
    float rivalProgress = 0;   // 0 to 1
    std::string mechFailSeq;   // a letter a race: 'Y' something breaks, 'R' a rival saw to that, 'N' nothing
    int extraFailureCount = 0; // by a careless engineer
    int racesSinceCash = 0;    // without money from race or sponsors
    int displayedProgress = 0, displayedSeason = 0; // what screens have shown already
    int gPWins = 0, gPWinsInRow = 0;
    int trophiesTotal = 0, trophiesComplete = 0, gpTrophiesTotal = 0, gpTrophiesComplete = 0;

    // ---- for the next race only ----
    int bonusSpeed = 0, bonusAcceleration = 0, bonusBraking = 0, bonusTyreGrip = 0, bonusTyreWear = 0,
        bonusGearChange = 0, bonusAerodynamics = 0, bonusEfficiency = 0, bonusInstantPit = 0, bonusRefuel = 0,
        bonusWingRepair = 0, bonusReward = 0;

    // ---- the car ----
    float reliability = 0; // 100 after a full repair
    float engineReliabilityMod = 0, suspensionReliabilityMod = 0, gearboxReliabilityMod = 0,
          brakesReliabilityMod = 0;
    int installedBodyShell = 0, installedBodyShellPattern = 0;
    int carColA = 1, carColB = 0, suitColA = 1, suitColB = 0;                      // liveries' colours
    int sponsorA = -1, sponsorB = -1, sponsorC = -1, sponsorD = -1, sponsorE = -1; // -1: an empty place
    float sponsorATime = -1, sponsorBTime = -1, sponsorCTime = -1, sponsorDTime = -1, sponsorETime = -1;
    int sponsorTally = 0; // counts up whenever the decals change
    // The one that last won the title here.
    int winningBodyShell = -1, winningBodyShellPattern = -1, winningCarColA = 1, winningCarColB = 0,
        winningSponsorA = -1, winningSponsorB = -1, winningSponsorC = -1, winningSponsorD = -1,
        winningSponsorE = -1;

    std::array<Ref<Perks::Perk>, 5> activePerks;

    // ---- season ----
    int CurrentSeason() const;          // from 1
    int SeasonProgressWrap() const;     // races done in this season: the place of the next one, from 0
    int SeasonProgressPostRace() const; // the number of the race that was just driven, from 1
    bool IsPromotionAvailable() const;
    int CanPromoteToNextLeague() const { return IsPromotionAvailable(); }
    int AllComplete() const { return trophiesComplete == trophiesTotal; }
    static int AllTiersTrophiesComplete();
    std::string TrophiesDisplay() const;
    static int PositionInChampionship(); // those with as many points as the player share his place
    void GenerateMechFailSeq();
    void CompleteGrandPrix();           // points, progress and all that counts in races
    void AdvanceRivalProgress();        // after a grand prix
    void FixBrokenProgress(int league); // after a load
    void MemorialiseWinningCar();

    // ---- car ----
    std::array<int*, 5> SponsorSlots() { return {&sponsorA, &sponsorB, &sponsorC, &sponsorD, &sponsorE}; }
    std::array<float*, 5> SponsorTimes() {
        return {&sponsorATime, &sponsorBTime, &sponsorCTime, &sponsorDTime, &sponsorETime};
    }
    std::string CarColNameA() const;
    std::string CarColNameB() const;
    Colour CarColAColor() const;
    Colour CarColBColor() const;
    int ShellPatternBaseOne() const; // from 1, for texts
    void RepairAll();
    void ResetBonuses();

    std::string UID() const override;
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    void SaveCareerData() override;
    void LoadCareerData() override;

    void OnCreated() override { GenerateMechFailSeq(); }
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<TierContext>& type);
};

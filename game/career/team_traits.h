// How fast the computer drives a team's car: the strength it brings to the race, and what is left of it from
// moment to moment. Rivals hold their pace near the players, and fade when they are far ahead of them.
#pragma once
#include "game/career/driving_profile.h"

class CorneringCurve;
class Vehicle;

struct TeamTraits {
    float dropOffAfter = 100;                    // laps after which the car fades
    DrivingProfile dropOffTo;                    // to this
    DrivingProfile initialProfile, finalProfile; // shown in menus
    DrivingProfile progressionStartQuirks{0, 0, 0, 0}, progressionEndQuirks{0, 0, 0, 0}; // percent
    DrivingProfile tempBoosts{0, 0, 0, 0}, dropBackModifier, launchBoosts{0, 0, 0, 0};
    float launchBoostDuration = 0; // laps
    DrivingProfile profileThisRace;

    // of the present step
    float currentAggression = 1, currentAcceleration = 1, currentTopSpeed = 1, currentCorneringAggression = 1,
          currentBraking = 1;
    float topSpeedMps = 0, laggedTargSpeed = 0, cachedEngineMPH = 0, launchBoostFrac = 0;

    // ---- before the race; grid positions count from 1 ----
    void Config_ByProgression(int gridPos);
    void Config_ByDifficulty(std::string_view name, int gridPos); // "[EASY]" to "[INSANE]", "PLAYER"
    void Config_ByMPDifficulty(int raceSpeed, int difficulty, int gridPos, int laps);
    void CalcLaunchBoosts(float fraction, float duration);
    void ZeroLaunchBoosts();
    static float Taper(float boost, int gridPos);

    // ---- in each step ----
    void AdaptToVehicle(const Vehicle& vehicle);
    void ModulateTraitsByLapPosition(float lapPos, const Vehicle& vehicle);
    void ModulateTraitsCheckpoint(const Vehicle& vehicle);
    float GetSpeedForCurve(const CorneringCurve& handling, float bend, float fuel, int tyreWeather,
                           float boost);
    float ComputeAcceleration(float speed, float targetSpeed, int tyreWeather, float boost) const;

    static void Describe(Type<TeamTraits>& type);

private:
    void Pace(float lapPos, const Vehicle& vehicle);
    void Launch(float lapPos);           // the boosts of the first laps
    void Suffer(const Vehicle& vehicle); // what is broken
    void Blend(float topSpeedFactor);
    float EngineSpeed() const { return cachedEngineMPH / 0.6923077f / 2.23694f; } // units a second
};

// For those who tune races: what a stop costs, what an upgrade does, who hits whom, what a pad says.
#pragma once
#include "engine/canvas/text.h"
#include "engine/physics/contact.h"
#include "engine/routine/routine.h"

class CarUpgradeSettings;
class TierContext;
class Vehicle;
class WorldEvent;

// Fills the boxes that a car looks into, so that one can be made without a career.
class AllCarSpawner : public Component {
public:
    Ref<WorldEvent> worldEvent;
    Ref<CarUpgradeSettings> settings;
    Ref<TierContext> tier;
    void OnStarted() override;
    static void Describe(Type<AllCarSpawner>& type);
};

// On or below a rival's car: how many grains he gains on the player by driving, and how many by stopping.
class PitAdvantageChecker : public Component {
public:
    Ref<Vehicle> vehicle;
    float gridDeficit = 0, racingAdvantageGained = 0, pitAdvantageGained = 0;
    void OnStarted() override;
    static void Describe(Type<PitAdvantageChecker>& type);

private:
    Routine Measure();
    float Lead() const; // over the player
};

// Makes the player's car better and worse, for buttons: each takes the number of levels.
class DebugUpgrades : public Component {
public:
    void ModSpeed(int step) { Mod("Speed", step); }
    void ModAcceleration(int step) { Mod("Acceleration", step); }
    void ModBraking(int step) { Mod("Braking", step); }
    void ModTyreWear(int step) { Mod("TyreWear", step); }
    void ModTyreGrip(int step) { Mod("TyreGrip", step); }
    void ModEfficiency(int step) { Mod("Efficiency", step); }
    void ModAerodynamics(int step) { Mod("Aerodynamics", step); }
    void ModGearChange(int step) { Mod("GearChange", step); }
    void ModEngineReliability(int step);
    void ModBrakesReliability(int step);
    void ModSuspensionReliability(int step);
    void ModGearboxReliability(int step);
    static void Describe(Type<DebugUpgrades>& type);

private:
    static void Mod(const char* property, int step);
};

class DebugCollision : public Component, public Touched { // tells whom its object hits
public:
    void OnContactEnter(const Contact& contact) override;
    static void Describe(Type<DebugCollision>&) {}
};

// Control and W show what each pad says.
class DebugAxesReadout : public Component {
public:
    Ref<Object> debugPanel;
    Ref<Text> readout;
    void OnFrame() override;
    static void Describe(Type<DebugAxesReadout>& type);
};

// Turns revs into torque, burns fuel, and is heard.
#pragma once
#include "game/car/parts/part.h"
#include "game/presentation/sound/handle.h"

class Engine : public CarPart, public ISnapshot {
public:
    Curve torqueCurve; // torque by revs a minute; where it falls below 0 is the limiter
    float torqueCurveScale = 1;
    float changeUpRPM = 6400, changeDownRPM = 3600; // of the automatic gears
    float mass = 300, spindownrate = 0.93f;         // of the revs, in each step of a gear change
    float throttle = 0;
    float consumption = 0.001f;
    float estimatedTopSpeed = 130; // miles an hour
    std::string audioProfile;      // which of the engines that can be heard; "Eighties"
    float availableTorque = 0;
    float RPM = 0, idleRPM = 1000, maxRPM = 7000;
    float throttleLagged = 0, rpmLagged = 0;
    bool broken = false, worn = false;
    float damage = 0, damageReport = 0; // above 70 it smokes
    float puffSmoke = -1000;            // game time until which it smokes anyway
    float misfireTimer = 0;             // seconds
    bool raceBegun = false;             // before that no fuel is used
    float smoking = 0;                  // 0 to 1
    Ref<NoiseHandle> engineOnSFX, engineOffSFX;
    float popChance = 0, popFlame = 0, currentVolume = 0, flames = 0, fidgetRPM = 0;

    void ReadyForTrack();
    void ForceFixedUpdate();
    void BeginRace();
    void Upgrade(const Engine& to, int speedLevel, int accelerationLevel);
    Routine ShowBoost(float amount); // flames of a good launch

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<Engine>& type);

private:
    void Rev();
    void Sound();
    void Pop();
};

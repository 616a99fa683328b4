// How a player's way of driving wears engine, gearbox, brakes and suspension. Worn parts are complained
// about, and some time later they fail. On the car.
#pragma once
#include "game/car/parts/part.h"
#include <array>

class RacingContext;
class Tyre;
struct SurfaceData;

class WearMonitor : public Component {
public:
    Ref<Vehicle> vehicle;
    std::array<float, 4> suspensionDistances{}; // of the wheels along the car's up, a step ago
    float suspensionFailureTime = 0, engineFailureTime = 0, gearboxFailureTime = 0,
          brakesFailureTime = 0; // game time; 0: nothing is about to fail
    // So that the first part is worn out after some ten laps flat out.
    float engineWearScale = 2.1f, suspensionWearScale = 1.75f, brakesWearScale = 48, gearboxWearScale = 1.75f;
    float perGearChangeWear = 0.05f;
    float tyreAbuseScale = 0.000004f; // what rough ground does to the suspension
    bool doMonitoring = false;
    int countedGearChanges = 0;
    float originalSuspensionSpring = 0, originalDamping = 0;

    // `silent`: it does not count as a repair.
    void PatchUpEngine(bool silent);
    void PatchUpGearbox(bool silent);
    void PatchUpBrakes(bool silent);
    void PatchUpSuspension(bool silent);
    void ValetCar();
    static void BuckleWheel(Vehicle& car, int wheel, float amount); // degrees

    void OnStarted() override;
    void OnStep() override;
    void OnFrame() override { FollowFlags(); }
    static void Describe(Type<WearMonitor>& type);

private:
    struct Part;
    static const Part parts[4];
    Random& Chance() const { return Owner().InWorld().random; }
    Routine Settle();
    void Fail(const Part& part);
    void Buckle(float amount); // any wheel
    void SnapSuspension();
    void DestroyBrakes();
    void FollowFlags();
    void PatchUp(const Part& part, bool silent);
    void WearDown();
    void Shake(float k);
    Tyre& OneFrontTyre() const;

    // What the last failures did to the car. It shows while their parts are broken: a repair ends it, and so
    // does going back in time.
    Ref<Tyre> snapped, seized; // the front wheels that they struck
    Ref<Object> brakeSmoke;
    float snappedToe = 0, seizedDamping = 0, brakesLeft = 1;
    std::array<Vec3, 4> bends{};
};

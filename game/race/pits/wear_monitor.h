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
    float engineWearScale = 0.7f, suspensionWearScale = 0.35f, brakesWearScale = 1.2f, gearboxWearScale = 0.35f;
    float perGearChangeWear = 0.05f;
    float tyreAbuseScale = 0.0004f; // what rough ground does to the suspension
    bool doMonitoring = false;
    int countedGearChanges = 0;
    float originalSuspensionSpring = 0;

    // `silent`: it does not count as a repair.
    void PatchUpEngine(bool silent);
    void PatchUpGearbox(bool silent);
    void PatchUpBrakes(bool silent);
    void PatchUpSuspension(bool silent);
    void ValetCar();
    static void BuckleWheel(Vehicle& car, int wheel, float amount); // degrees

    void OnStarted() override;
    void OnStep() override;
    static void Describe(Type<WearMonitor>& type);

private:
    struct Part;
    static const Part parts[4];
    Random& Chance() const { return Owner().InWorld().random; }
    Routine Settle();
    void Fail(const Part& part);
    void SnapSuspension();
    void DestroyBrakes();
    void PatchUp(const Part& part, bool silent);
    void WearDown();
    void Shake(float k);
    Tyre& OneFrontTyre() const;
};

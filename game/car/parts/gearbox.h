// Couples the driven wheels to the engine. Gears decide about revs and sound; the torque is the engine's.
#pragma once
#include "engine/physics/wheel.h"
#include "game/car/parts/part.h"

class Gearbox : public CarPart, public ISnapshot {
public:
    List<float> ratios, liveRatios; // 0 is neutral; the live ones are those in use
    float autoChangeTime = 0.1f;    // seconds that the clutch stays open
    int inGear = 1, targetGear = 1;
    List<Ref<Wheel>> wheels;                         // that drive
    float inputRpm = 0, clutch = 1, changeTimer = 0; // clutch: 1 closed, 0 open
    int gearChanges = 0;
    float damage = 0, damageReport = 0, puffOil = -1000;
    float disallowChangeDownTimer = 0, disallowChangeUpTimer = 0;
    bool broken = false, worn = false, raceBegun = false;
    float smoking = 0; // 0 to 1

    bool ChangeUp();
    bool ChangeDown();
    float ChangeDownRPM() const; // revs that the next lower gear would give now
    void NudgeGearUp();
    void NudgeGearDown();
    void Upgrade(const Gearbox& to, int speedLevel, int gearLevel);
    void ForceFixedUpdate();

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    static void Describe(Type<Gearbox>& type);

private:
    bool Change(int way);
    float Ratio(int gear) const { return liveRatios[static_cast<std::size_t>(gear)]; }
};

#include "game/car/parts/gearbox.h"
#include "engine/base/log.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"

void Gearbox::Describe(Type<Gearbox>& type) {
    type.field("ratios", &Gearbox::ratios).field("autoChangeTime", &Gearbox::autoChangeTime);
    type.field("wheels", &Gearbox::wheels);
}

void Gearbox::OnCreated() {
    liveRatios = ratios;
}

void Gearbox::OnStarted() {
    ReadySteady::WaitForIt("R_CanDrive", *this, [this] {
        inGear = targetGear = 1;
        raceBegun = true;
        puffOil = -1000;
    });
}

void Gearbox::OnDestroyed() {
    ReadySteady::Forget(*this);
}

void Gearbox::Upgrade(const Gearbox& to, int speedLevel, int gearLevel) {
    for (std::size_t i = 0; i < liveRatios.size() && i < to.ratios.size(); ++i)
        liveRatios[i] = Mix(ratios[i], to.ratios[i], UpgradeShare(speedLevel));
    autoChangeTime = Mix(autoChangeTime, to.autoChangeTime, UpgradeShare(gearLevel));
}

bool Gearbox::Change(int way) {
    targetGear += way;
    changeTimer = autoChangeTime;
    if (worn && Chance().Whole(0, 10) == 0) {
        changeTimer += Chance().Between(0.5f, 1);
        Log(Level::Information, "Slow Gearchange");
    }
    clutch = 0;
    ++gearChanges;
    return true;
}

bool Gearbox::ChangeUp() {
    const bool can = clutch != 0 && inGear == targetGear && !broken && inGear > 0 &&
                     targetGear + 1 < static_cast<int>(liveRatios.size());
    return can && Change(1);
}

bool Gearbox::ChangeDown() {
    return clutch != 0 && inGear == targetGear && !broken && inGear >= 2 && Change(-1);
}

float Gearbox::ChangeDownRPM() const {
    if (clutch == 0 || inGear != targetGear || inGear == 0)
        return 1'000'000;
    return inGear == 1 ? inputRpm : inputRpm * Ratio(inGear - 1) / Ratio(inGear);
}

void Gearbox::NudgeGearUp() {
    if (clutch == 0 || inGear != targetGear || inGear == 0 ||
        inGear + 1 >= static_cast<int>(liveRatios.size()))
        return;
    ChangeUp();
    disallowChangeDownTimer = 1;
    disallowChangeUpTimer = 0;
}

void Gearbox::NudgeGearDown() {
    if (clutch == 0 || inGear != targetGear || inGear < 2)
        return;
    ChangeDown();
    disallowChangeDownTimer = 0;
    disallowChangeUpTimer = 1;
}

void Gearbox::ForceFixedUpdate() {
    if (inGear != targetGear && (changeTimer -= FixedStep) < 0) {
        clutch = 1;
        inGear = targetGear;
    }
    if (inGear == 0)
        return;
    float turns = 0;
    for (const Ref<Wheel>& wheel : wheels)
        turns += wheel->Rpm();
    inputRpm = Number(turns * Ratio(inGear) / static_cast<float>(wheels.size()), "gearbox inputRPM");
    if (clutch > 0)
        vehicle->engine->RPM = inputRpm;
    smoking = ShownDamage(damage, broken, puffOil);
}

void Gearbox::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = static_cast<float>(inGear);
}

void Gearbox::Retrieve(const Floats& buffer, std::size_t& offset) {
    inGear = targetGear = static_cast<int>(buffer[offset++]);
    clutch = 1;
}

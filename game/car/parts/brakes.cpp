#include "game/car/parts/brakes.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include <cmath>

namespace {
constexpr float BrakeTorqueScale = 0.5f;
constexpr float Dark = 400, Bright = 900; // degrees
}

void Brakes::Describe(Type<Brakes>& type) {
    type.field("mass", &Brakes::mass).field("specificHeatCapacity", &Brakes::specificHeatCapacity);
    type.field("brakeTorque", &Brakes::brakeTorque).field("cooling", &Brakes::cooling);
    type.field("fade", &Brakes::fade).field("wear", &Brakes::wear).field("brakeLight", &Brakes::brakeLight);
}

void Brakes::OnStarted() {
    heatAbsorption = specificHeatCapacity * mass;
    brakeLightBlinkRate = Dice().Between(5.5f, 6.5f);
}

void Brakes::ReadyForTrack() {
    sfx = &NoiseHandle::Obtain(Owner(), "Braking", false);
    sfx->Track(Owner()).Volume(0).Play();
    puffSparks = -1000;
    discs.clear();
    for (const Ref<Tyre>& tyre : vehicle->wheels)
        if (const auto disc = tyre->Owner().Find("Wheel_Brake"))
            discs.push_back(disc->Get<Shape>());
    Glow();
}

// From dark red to orange.
void Brakes::Glow() {
    const float t = Clamp01((temperature - Dark) / (Bright - Dark));
    glows = t > 0;
    for (const Ref<Shape>& disc : discs) {
        disc->colour = {t, 0.4f * t * t, 0, 1};
        disc->Switch(glows);
    }
}

void Brakes::Upgrade(const Brakes& to, int accelerationLevel, int brakingLevel) {
    brakeTorque = Mix(brakeTorque, to.brakeTorque, UpgradeShare(brakingLevel));
    mass = Mix(mass, to.mass, UpgradeShare(accelerationLevel));
}

void Brakes::Apply(float amount, float actualSpeed, float sensibleSpeed) {
    applied = amount > 0;
    heatAbsorption = specificHeatCapacity * mass * (worn ? 0.1f : 1);
    const float pressed = stuckOn + amount;
    for (const Ref<Tyre>& tyre : vehicle->wheels) {
        tyre->wheel->brakeTorque = handicap * pressed * brakeTorque * BrakeTorqueScale;
        tyre->excessBraking = pressed > 0 ? std::max(actualSpeed - sensibleSpeed, 0.0f) : 0;
    }
    if (applied)
        brakeLightOnUntil = Now() + 1;
    if (!sfx)
        return;
    const float loud = Clamp01((vehicle->speed - 5) * 0.3f), volume = sfx->GetVolume();
    sfx->Volume(applied ? volume + (loud - volume) * 0.2f : 0).Pitch(vehicle->speed / 100 + 0.5f);
}

void Brakes::ForceFixedUpdate() {
    const Vec3 velocity = vehicle->rigid->Velocity();
    const float now = glm::dot(velocity, velocity) * vehicle->totalMass * 0.5f;
    if (!applied) {
        energyChange = 0;
    } else if (now < energy) {
        energyChange = energy - now;
        temperature += energyChange / heatAbsorption;
    }
    energy = now;
    temperature *= cooling;
    if (glows || temperature > Dark)
        Glow();
    if (!brakeLight)
        return;
    const float rain = MRC::Environment::inst ? MRC::Environment::inst->rainRate : 0;
    const bool blinks = Now() < brakeLightOnUntil && static_cast<int>(Now() * brakeLightBlinkRate) % 2 == 0;
    brakeLight->scale = Vec3((rain + 0.6f) * 0.05f * (blinks ? 2 : 1));
}

void Brakes::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = damage;
    MyExtensions::Push(buffer, offset, worn);
    MyExtensions::Push(buffer, offset, broken);
}

void Brakes::Retrieve(const Floats& buffer, std::size_t& offset) {
    damage = buffer[offset++];
    worn = MyExtensions::PullBool(buffer, offset);
    broken = MyExtensions::PullBool(buffer, offset);
}

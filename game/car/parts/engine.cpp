#include "game/car/parts/engine.h"
#include "engine/routine/waits.h"
#include "game/car/vehicle.h"
#include "game/events/world_event.h"
#include "game/tweaks/race.h"
#include <cmath>

namespace {
constexpr float EnginePowerScale = 0.6f, FuelConsumptionScale = 1.1f;
}

void Engine::Describe(Type<Engine>& type) {
    type.field("torqueCurve", &Engine::torqueCurve).field("torqueCurveScale", &Engine::torqueCurveScale);
    type.field("changeUpRPM", &Engine::changeUpRPM).field("changeDownRPM", &Engine::changeDownRPM);
    type.field("mass", &Engine::mass).field("spindownrate", &Engine::spindownrate);
    type.field("consumption", &Engine::consumption).field("estimatedTopSpeed", &Engine::estimatedTopSpeed);
    type.field("idleRPM", &Engine::idleRPM).field("audioProfile", &Engine::audioProfile);
}

void Engine::OnStarted() {
    for (const CurveKey& key : torqueCurve.keys)
        if (key.y >= 0)
            maxRPM = key.x;
}

void Engine::ReadyForTrack() {
    const bool player = vehicle->control->player;
    const auto obtain = [&](const char* sound) {
        NoiseHandle& handle = NoiseHandle::Obtain(Owner(), sound + audioProfile, false);
        handle.Track(Owner(), {0, 0, -2}, true).SetParameter(idleRPM).Volume(1).Play();
        return Ref<NoiseHandle>(handle);
    };
    engineOnSFX = obtain(player ? "EngineOnNew" : "EngineOnNewLowPass");
    engineOffSFX = obtain(player ? "EngineOffNew" : "EngineOffNewLowPass");
    currentVolume = engineOnSFX->GetVolume();
}

void Engine::BeginRace() {
    puffSmoke = -1000;
    raceBegun = true;
}

void Engine::Upgrade(const Engine& to, int speedLevel, int accelerationLevel) {
    const float a = UpgradeShare(accelerationLevel), s = UpgradeShare(speedLevel);
    torqueCurveScale = Mix(torqueCurveScale, to.torqueCurveScale, a);
    estimatedTopSpeed = Mix(estimatedTopSpeed, to.estimatedTopSpeed, s);
    mass = Mix(mass, to.mass, a);
}

// ---- in each step ----

void Engine::ForceFixedUpdate() {
    flames = vehicle->slipstream && vehicle->slipstream->boosting ? 1 : 0;
    if (worn && throttle > 0 && Chance().Whole(0, 500) == 0)
        misfireTimer = Chance().Between(2, 3);
    misfireTimer -= FixedStep;
    throttleLagged += (throttle - throttleLagged) * 0.3f;
    Rev();
    Sound();
    availableTorque = Number(torqueCurve.At(vehicle->gearbox->inputRpm) * torqueCurveScale * EnginePowerScale,
                             "availableTorque");
    if (broken)
        availableTorque *= 0.5f;
    else if (misfireTimer > 0)
        availableTorque *= 0.7f;
    if (TWK::FuelConsumptionEnabled == 1 && raceBegun) {
        const auto event = WorldEvent::Current();
        vehicle->fuelTank->Consume(std::max(throttle, 0.05f) * std::abs(availableTorque) / 100 * consumption *
                                   (event ? event->consumableScale : 1) * FuelConsumptionScale);
    }
    Pop();
}

void Engine::Rev() {
    const Gearbox& gearbox = *vehicle->gearbox;
    if (gearbox.inGear != 0) {
        if (gearbox.clutch == 0)
            RPM *= spindownrate;
    } else if (throttle > 0.2f) {
        RPM *= 1.05f;
        if (RPM > maxRPM)
            RPM *= 0.9f;
        else
            flames = RPM / maxRPM;
    } else {
        RPM = std::max(RPM * 0.9f, idleRPM);
    }
}

void Engine::Sound() {
    float revs = std::max(RPM, idleRPM);
    if (revs < rpmLagged) // they fall slowly
        revs = rpmLagged + (revs - rpmLagged) * 0.1f;
    rpmLagged = revs;
    const float parameter = fidgetRPM + std::min(std::pow(revs * 0.23f, 1.205f), 7000.0f);
    fidgetRPM *= 0.95f;
    if (Dice().Whole(0, 100) == 0)
        fidgetRPM = static_cast<float>(Dice().Whole(-100, 100));
    if (vehicle->hidden || vehicle->ghost)
        currentVolume = 0;
    if (!engineOnSFX || !engineOffSFX)
        return;
    engineOnSFX->SetParameter(parameter).Volume(currentVolume * (0.5f + 0.5f * throttleLagged));
    engineOffSFX->SetParameter(parameter).Volume(currentVolume * (0.5f - 0.5f * throttleLagged));
}

void Engine::Pop() {
    popFlame = std::max(popFlame - 0.1f, 0.0f);
    if (throttle > 0) {
        popChance += (1 - popChance) * 0.003f;
        return;
    }
    if (Dice().Between(0, 5) < popChance) {
        NoiseHandle::OneShot("ExhaustPops")
            .Track(Owner())
            .Volume(vehicle->racingContext ? 1.0f : 0.6f)
            .Play();
        popFlame = 2;
        popChance *= 0.6f;
    }
    popChance *= 0.99f;
}

Routine Engine::ShowBoost(float amount) {
    const double until = Owner().InWorld().clock.Time() + amount * 3 + 1;
    while (Owner().InWorld().clock.Time() < until) {
        co_await PhysicsStep();
        flames = amount;
    }
}

// ---- in each frame ----

void Engine::OnFrame() {
    if (!raceBegun && TWK::RaceState == "Racing")
        BeginRace();
    smoking = ShownDamage(damage, broken, puffSmoke);
    if (vehicle && vehicle->slipstream)
        currentVolume +=
            vehicle->slipstream->boosting ? (0.6f - currentVolume) * 0.1f : (1 - currentVolume) * 0.05f;
}

void Engine::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = damage;
    MyExtensions::Push(buffer, offset, worn);
    MyExtensions::Push(buffer, offset, broken);
}

void Engine::Retrieve(const Floats& buffer, std::size_t& offset) {
    damage = buffer[offset++];
    worn = MyExtensions::PullBool(buffer, offset);
    broken = MyExtensions::PullBool(buffer, offset);
}

// A player at the wheel.
#include "game/car/driver/car_control.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/events/world_event.h"
#include "game/input/rumble.h"
#include "game/presentation/track_speeds.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include <cmath>

namespace {
const Action accelerate = "Accelerate", steering = "Steer", gearUp = "CameraForward", gearDown = "CameraBack";
}

float CarControl::GetAcceleration() const {
    return std::clamp(player->GetAxis(accelerate) * 1.2f, -1.0f, 1.0f);
}

void CarControl::DrivePlayer(bool& showsThrottle) {
    const float forward = glm::dot(vehicle->rigid->Velocity(), vehicle->pose.Forward());
    motor = GetAcceleration();
    if (PressingBoost())
        motor = 1;
    if (vehicle->gearbox->inGear >= 2 && motor >= 0) { // a coasting car pulls, more in each gear
        const float tier = Clamp01(static_cast<float>(5 - WorldEvent::CurrentTier()) * 0.25f);
        const float least = Mix(0.1f, 0.08f, tier) * static_cast<float>(vehicle->gearbox->inGear) - 0.02f;
        if (std::max(motor, least) > 0) {
            showsThrottle = motor != 0;
            motor = std::max(motor, least);
        }
    }
    const float input = player->GetAxis(steering);
    if (TWK::ManualGearsActive == 1)
        ChangeGearsByHand();
    SmoothSteer(input);
    CheckPitWarning();
    if (vehicle->slipstream && vehicle->slipstream->boosting && motor > 0)
        motor *= Perks::PerkRegistry::turboEffectMod;
    bestRacePosition = std::min(bestRacePosition, vehicle->racePosition);
    LimitSpeedInPits(forward);
    AutoBrake();
    if (motor < -0.1f && vehicle->racingContext)
        Rumble::Vibrate(*vehicle, 0.2f, Rumble::Side::All);
    if (std::abs(motor) < 0.02f)
        motor = 0;
    if (player->id == 0 && TWK::EnableMouseSteer == 1 && TWK::RunningOnMobile < 1) {
        if (input != 0)
            mouseSteerValue = 0;
        steer = std::clamp(steer + mouseSteerValue, -1.0f, 1.0f);
    }
    leftRight = vehicle->steering->Apply(steer);
}

void CarControl::ChangeGearsByHand() {
    if (player->GetButtonDown(gearUp)) {
        if (vehicle->gearbox->ChangeUp())
            nudgedUpTimer = 1;
    } else if (player->GetButtonDown(gearDown) && vehicle->gearbox->ChangeDown()) {
        nudgedDownTimer = 1;
    }
}

// Letting go and reversing act at once; turning further takes its time.
void CarControl::SmoothSteer(float input) {
    const Steering& hands = *vehicle->steering;
    if (std::abs(input) < 0.02f) {
        steer = 0;
    } else if (input * steer < 0 || std::abs(input) < std::abs(steer) || hands.directSteer) {
        steer = input;
    } else {
        float rate = hands.steeringRate;
        if (rate < 1) {
            const float k = 0.1f + 0.9f * std::clamp(hands.sensitivity, 0.0f, 1.0f);
            rate *= k + (1 - k) * std::min(std::abs(input), 1.0f);
        }
        if (steer == 0)
            rate = hands.ZeroBoost(rate);
        steer += Clamp01(rate) * (input - steer);
    }
}

void CarControl::LimitSpeedInPits(float forward) {
    if (Waypoint::track) {
        showItPos = Waypoint::track->Grain(vehicle->trackCounter->racePosition.y);
        if (showItPos >= Waypoint::slowEndGrain && showItPos <= Waypoint::slowStartGrain)
            vehicle->limitSpeed = false;
    }
    if (!vehicle->limitSpeed)
        return;
    const float limit = GetAcceleration() < -0.1f ? 30 : 50;
    vehicle->limitSpeedTarget += (limit - vehicle->limitSpeedTarget) * Clamp01(FixedStep);
    motor = std::min(vehicle->limitSpeedTarget - forward, 1.0f);
}

void CarControl::AutoBrake() {
    if (TWK::MobileControlMethod != 0 || TWK::AutoBrake <= 0)
        return;
    float advised = TrackSpeeds::GetTrackSpeed(vehicle->trackCounter->racePosition.y + vehicle->speed / 10,
                                               vehicle->fuelTank->contents);
    const float* const factors[5][3] = {
        {&TWK::T1AutoBrakeSlow, &TWK::T1AutoBrake, &TWK::T1AutoBrakeTyreMod},
        {&TWK::T2AutoBrakeSlow, &TWK::T2AutoBrake, &TWK::T2AutoBrakeTyreMod},
        {&TWK::T3AutoBrakeSlow, &TWK::T3AutoBrake, &TWK::T3AutoBrakeTyreMod},
        {&TWK::T4AutoBrakeSlow, &TWK::T4AutoBrake, &TWK::T4AutoBrakeTyreMod},
        {&TWK::T5AutoBrakeSlow, &TWK::T5AutoBrake, &TWK::T5AutoBrakeTyreMod},
    };
    if (const int tier = WorldEvent::CurrentTier(); tier >= 1 && tier <= 5) {
        const auto& [slow, fast, tyreMod] = factors[tier - 1];
        const auto grips = [](const Tyre& tyre) { return tyre.stiffnessCache * tyre.performanceCache; };
        const float tyres = (grips(*vehicle->wheels[1]) + grips(*vehicle->wheels[3])) / 2;
        const float grip =
            (vehicle->frontWing ? vehicle->frontWing->damageRelatedEfficacy : 1) * tyres / 2 + 0.5f;
        const auto holds = [](const Tyre& tyre) { // of what the soft ones hold on a dry road
            return tyre.moistureMod.At(tyre.touchingSurface ? tyre.touchingSurface->moistureLevel : 0);
        };
        advised *= std::sqrt((holds(*vehicle->wheels[1]) + holds(*vehicle->wheels[3])) / 2);
        const float top = std::max(vehicle->engine->estimatedTopSpeed, 1.0f);
        advised *= Mix(*slow, *fast, Clamp01(advised / top)) * Mix(*tyreMod, 1, Clamp01(grip));
    }
    const float allowed = std::clamp((advised - vehicle->speed) / 10, -1.0f, 1.0f);
    motor += Clamp01(TWK::AutoBrake / 15) * (std::min(motor, allowed) - motor);
}

void CarControl::OnFrame() {
    if (!player || player->id != 0 || TWK::EnableMouseSteer != 1 || Owner().InWorld().clock.Scale() == 0)
        return;
    const float mouse = player->GetAxis("MouseAxis1") * (TWK::MouseSensitivity + 1.5f);
    mouseSteerValue = std::clamp(mouseSteerValue + TWK::MouseSteerScale * mouse, -2.0f, 2.0f) * 0.99f;
}

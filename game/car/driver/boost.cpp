// The player's boost, and what a good start is worth.
#include "engine/base/log.h"
#include "engine/scene/audience.h"
#include "game/car/driver/car_control.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/input/rumble.h"
#include "game/presentation/in_race_feedback.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"

using Perks::PerkRegistry;

// With a device that is turned, both thumbs boost; everywhere else there is a button.
bool CarControl::PressingBoost() {
    bool pressed = player->GetButton("Boost");
    if (TWK::RunningOnMobile == 1 && TWK::MobileRaceInputMode == 0 && TWK::MouseControllerHide == 0) {
        const bool both = player->GetButton("LeftThumbPress") && player->GetButton("RightThumbPress");
        boostCounter = both ? boostCounter + static_cast<float>(Owner().InWorld().clock.Delta()) : 0;
        pressed = both && boostCounter > TWK::TiltBoostDelay;
    }
    if (!pressed)
        blockBoostUntilRelease = false;
    return (pressed && !blockBoostUntilRelease) || debugForceBoost;
}

void CarControl::OnLate() {
    World& world = Owner().InWorld();
    if (rolls && world.Use<Audience>().there)
        ShowWheels();
    if (world.clock.Scale() == 0)
        return;
    boostDownForce = boostForwardForce = Vec3(0);
    if (TWK::RaceState != "Racing" || !vehicle->racingContext || !vehicle->slipstream || !player)
        return;
    Slipstream& tank = *vehicle->slipstream;
    if (vehicle->raceRecord->finishedRace || pitStage != PitStage::None ||
        vehicle->racingContext->playingMinigame || !PressingBoost() || tank.contents <= 0 ||
        tank.boostHasBeenEmpty) {
        tank.boosting = false;
        if (boostNoise && boostNoise->Valid()) // also when the tank has ended the boost by itself
            boostNoise->Decay(0.4f);
        return;
    }
    boostDownForce = Vec3(0, -600 * PerkRegistry::turboDownforceMod, 0);
    boostForwardForce = vehicle->rigid->GetPose().Forward() * ((PerkRegistry::turboEffectMod - 1) * 1200);
    if (!std::exchange(tank.boosting, true) && boostNoise)
        boostNoise->Track(Owner()).Volume(1).Play();
    Rumble::Vibrate(*vehicle, 0.3f, Rumble::Side::All);
}

void CarControl::ApplyRPMBoost() {
    Engine& engine = *vehicle->engine;
    InRaceFeedback* radio = vehicle->racingContext ? vehicle->racingContext->feedback.Get() : nullptr;
    const auto say = [&](const std::string& text, const Colour& colour) {
        if (radio)
            radio->QueuePitMessage(text, colour);
    };
    float rating = PerkRegistry::autoQuickStart;
    if (rating <= 0) {
        if (engine.RPM > engine.changeUpRPM) { // the wheels spin
            Log(Level::Information, "Boost Fail");
            say("[POOR_START]", InRaceFeedback::PitMessageDestroyed);
            for (std::size_t wheel : {Vehicle::W_REAR_RIGHT, Vehicle::W_REAR_LEFT}) {
                vehicle->wheels[wheel]->impairment = 80;
                vehicle->wheels[wheel]->impairedColor = vehicle->wheels[wheel]->defaultColor;
            }
            return;
        }
        if (engine.throttle < 0.5f)
            return;
        rating = Clamp01(engine.RPM / engine.changeUpRPM);
        rating *= rating;
    }
    if (rating > 0.9f)
        rating = 1;
    const std::string percent = std::to_string(static_cast<int>(rating * 100));
    Log(Level::Information, "Boost: " + percent + "%");
    const char* key = rating < 0.5f    ? "[AVERAGE_START]{"
                      : rating < 0.75f ? "[GOOD_START]{"
                                       : "[GREAT_START]{";
    say(rating < 1 ? key + percent + "}" : "[PERFECT_START]", InRaceFeedback::PitMessageBoost);
    vehicle->rigid->AddImpulse(vehicle->rigid->GetPose().Forward() * ((0.5f * rating + 0.25f) * 1000));
    engine.StartRoutine(engine.ShowBoost(rating));
}

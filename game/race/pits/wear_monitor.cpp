#include "game/race/pits/wear_monitor.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/career/perk_registry.h"
#include "game/events/world_event.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/racing_context.h"
#include "game/tweaks/garage.h"

namespace {
constexpr float Critical = 100, Failing = 105;
constexpr float NeverAgain = 100'000; // seconds, that a failure lies ahead once it has come
constexpr float SnappedSpring = 10;

// A value that a failure spoils, and what it is without it.
void Spoil(bool broken, float& value, float spoilt, float& usual) {
    if (broken && value != spoilt)
        usual = std::exchange(value, spoilt);
    else if (!broken && value == spoilt)
        value = usual;
}
} // namespace

// In the order in which warnings are given.
struct WearMonitor::Part {
    const char* name; // in the keys of its messages
    float RacingContext::*wear;
    float WearMonitor::*failureTime;
    bool* (*broken)(Vehicle&);
    bool* (*worn)(Vehicle&);
    bool (*strained)(const Vehicle&); // it only fails then
    int Vehicle::*failures;
    const char *sound, *others;
    Vec3 shake, push; // amount, strength, damping
};

#define FLAGS(part)                                                                                          \
    [](Vehicle& car) { return &car.part->broken; }, [](Vehicle& car) { return &car.part->worn; }
const WearMonitor::Part WearMonitor::parts[4] = {
    {"SUSPENSION",
     &RacingContext::suspensionWear,
     &WearMonitor::suspensionFailureTime,
     FLAGS(chassis),
     [](const Vehicle&) { return true; },
     &Vehicle::suspensionFailures,
     "DamageSuspension",
     "[MP_PLAYER_SUSPENSION_FAIL]",
     {0.05f, 1.9f, 0.9f},
     {0.1f, 0.2f, 0.9f}},
    {"ENGINE",
     &RacingContext::engineWear,
     &WearMonitor::engineFailureTime,
     FLAGS(engine),
     [](const Vehicle& car) { return car.engine->throttle > 0.5f; },
     &Vehicle::engineFailures,
     "DamageEngine",
     "[MP_PLAYER_ENGINE_FAIL]",
     {0.1f, 1.9f, 0.9f},
     {0.2f, 1.9f, 0.9f}},
    {"BRAKES",
     &RacingContext::brakesWear,
     &WearMonitor::brakesFailureTime,
     FLAGS(brakes),
     [](const Vehicle& car) { return car.brakes->applied; },
     &Vehicle::brakeFailures,
     "DamageBrakes",
     "[MP_PLAYER_BRAKES_FAIL]",
     {0.05f, 1.9f, 0.9f},
     {0.1f, 1.9f, 0.9f}},
    {"GEARBOX",
     &RacingContext::gearboxWear,
     &WearMonitor::gearboxFailureTime,
     FLAGS(gearbox),
     [](const Vehicle&) { return true; },
     &Vehicle::gearboxFailures,
     "DamageGearbox",
     "[MP_PLAYER_GEARBOX_FAIL]",
     {0.05f, 1.9f, 0.9f},
     {0.1f, 1.9f, 0.9f}}};
#undef FLAGS

void WearMonitor::Describe(Type<WearMonitor>& type) {
    type.order(10); // after the car
    type.link("vehicle", &WearMonitor::vehicle, Link::Here);
    type.field("engineWearScale", &WearMonitor::engineWearScale);
    type.field("suspensionWearScale", &WearMonitor::suspensionWearScale);
    type.field("brakesWearScale", &WearMonitor::brakesWearScale);
    type.field("gearboxWearScale", &WearMonitor::gearboxWearScale);
    type.field("perGearChangeWear", &WearMonitor::perGearChangeWear);
    type.field("tyreAbuseScale", &WearMonitor::tyreAbuseScale);
}

void WearMonitor::OnStarted() {
    vehicle = Owner().Get<Vehicle>();
    if (vehicle->racingContext)
        StartRoutine(Settle());
}

Routine WearMonitor::Settle() {
    co_await Seconds(2);
    TWK::RepairedWear = 0;
    const auto event = WorldEvent::Current();
    doMonitoring = event && event->enableDamage;
}

// ---- failures ----

void WearMonitor::OnStep() {
    if (!doMonitoring || !vehicle->racingContext || vehicle->raceRecord->finishedRace)
        return;
    const float now = static_cast<float>(Owner().InWorld().clock.Time());
    RacingContext& context = *vehicle->racingContext;
    for (const Part& part : parts) {
        float& failure = this->*part.failureTime;
        const float wear = context.*part.wear;
        if (failure > 0 && now > failure && part.strained(*vehicle))
            Fail(part);
        if (bool& worn = *part.worn(*vehicle); wear > Critical && !worn && failure == 0) {
            worn = true;
            if (part.wear == &RacingContext::suspensionWear) {
                bends = {};
                Buckle(3);
                Buckle(3);
            }
            if (context.feedback)
                context.feedback->QueuePitMessage("[" + std::string(part.name) + "_CRITICAL]",
                                                  InRaceFeedback::PitMessageCritical);
        }
        if (failure == 0 && wear > Failing)
            failure = now + Chance().Between(1, 30);
    }
    WearDown();
}

void WearMonitor::Fail(const Part& part) {
    RacingContext& context = *vehicle->racingContext;
    this->*part.failureTime = static_cast<float>(Owner().InWorld().clock.Time()) + NeverAgain;
    *part.broken(*vehicle) = true;
    ++(vehicle.Get()->*part.failures);
    if (part.wear == &RacingContext::suspensionWear)
        SnapSuspension();
    if (part.wear == &RacingContext::brakesWear)
        DestroyBrakes();
    FollowFlags();
    Hullabaloo::AutoPlay(part.sound);
    if (context.feedback)
        context.feedback->QueuePitMessage("[" + std::string(part.name) + "_DESTROYED]",
                                          InRaceFeedback::PitMessageDestroyed);
    Context::Box("MPlayer", &context);
    InRaceFeedback::QueuePitMessageMultiplayer(part.others, InRaceFeedback::PitMessageRivalProblem, vehicle);
    if (context.raceCamera) {
        context.raceCamera->Jiggle(part.shake.x, part.shake.y, part.shake.z);
        context.raceCamera->PosJiggle(part.push.x, part.push.y, part.push.z);
    }
}

Tyre& WearMonitor::OneFrontTyre() const {
    return *vehicle->wheels[Chance().Between(0, 1) > 0.5f ? Vehicle::W_FRONT_RIGHT : Vehicle::W_FRONT_LEFT];
}

void WearMonitor::BuckleWheel(Vehicle& car, int wheel, float amount) {
    Tyre& tyre = *car.wheels[static_cast<std::size_t>(wheel)];
    Random& dice = car.Owner().InWorld().dice;
    const auto any = [&] { return dice.Between(-amount, amount); };
    const float x = any(), y = any(), z = any();
    tyre.Bend(tyre.bend + Vec3(x, y, z));
}

void WearMonitor::Buckle(float amount) {
    const int wheel = Chance().Whole(0, 4);
    const auto i = static_cast<std::size_t>(wheel);
    vehicle->wheels[i]->Bend(bends[i]);
    BuckleWheel(*vehicle, wheel, amount);
    bends[i] = vehicle->wheels[i]->bend;
}

void WearMonitor::SnapSuspension() {
    Buckle(4);
    snapped = OneFrontTyre();
    snappedToe = Chance().Between(-5, 5);
}

void WearMonitor::DestroyBrakes() {
    brakesLeft = Chance().Between(0.1f, 0.2f);
    seized = OneFrontTyre();
    seizedDamping = Chance().Between(7, 15);
    brakeSmoke = seized->Owner().Find("VFX_DAMAGE_Brakes");
}

void WearMonitor::FollowFlags() {
    const Chassis& chassis = *vehicle->chassis;
    for (std::size_t i = 0; i < bends.size(); ++i)
        vehicle->wheels[i]->Bend(chassis.worn || chassis.broken ? bends[i] : Vec3(0));
    if (snapped) {
        Spoil(chassis.broken, snapped->wheel->suspensionSpring.spring, SnappedSpring,
              originalSuspensionSpring);
        snapped->toe = chassis.broken ? snappedToe : 0;
    }
    if (seized) {
        Brakes& brakes = *vehicle->brakes;
        Spoil(brakes.broken, seized->wheel->dampingRate, seizedDamping, originalDamping);
        brakes.handicap = brakes.broken ? brakesLeft : 1;
        if (brakeSmoke)
            brakeSmoke->Switch(brakes.broken);
    }
    const float now = static_cast<float>(Owner().InWorld().clock.Time());
    for (const Part& part : parts)
        if (float& failure = this->*part.failureTime;
            failure > now + NeverAgain / 2 && !*part.broken(*vehicle))
            failure = 0; // it is whole again, and can fail once more
}

// ---- repairs ----

void WearMonitor::PatchUp(const Part& part, bool silent) {
    *part.broken(*vehicle) = *part.worn(*vehicle) = false;
    this->*part.failureTime = 0;
    FollowFlags();
    if (!vehicle->racingContext)
        return;
    float& wear = vehicle->racingContext.Get()->*part.wear;
    if (!silent)
        TWK::RepairedWear += std::max(0.0f, wear - 50);
    wear = 0;
}

void WearMonitor::PatchUpSuspension(bool silent) {
    PatchUp(parts[0], silent);
}

void WearMonitor::PatchUpEngine(bool silent) {
    PatchUp(parts[1], silent);
}

void WearMonitor::PatchUpBrakes(bool silent) {
    PatchUp(parts[2], silent);
}

void WearMonitor::PatchUpGearbox(bool silent) {
    PatchUp(parts[3], silent);
}

void WearMonitor::ValetCar() {
    PatchUpBrakes(true);
    PatchUpEngine(true);
    PatchUpGearbox(true);
    PatchUpSuspension(true);
}

// ---- wear ----

void WearMonitor::WearDown() {
    const auto event = WorldEvent::Current();
    RacingContext& context = *vehicle->racingContext;
    const Engine& engine = *vehicle->engine;
    const CarControl& control = *vehicle->control;
    const float k = event->consumableScale * static_cast<float>(event->componentWear) *
                    (1 + std::max(0.0f, (engine.RPM - engine.maxRPM) / 2000));
    const float way = vehicle->speed * FixedStep * 0.001f * Perks::PerkRegistry::componentWearMod * k;
    const float intent = control.accelerationIntent;
    const float push = Clamp01(intent), brake = Clamp01(-intent),
                work = std::abs(intent) + std::abs(control.leftRight);
    const bool boosts = vehicle->slipstream && vehicle->slipstream->boosting;
    context.engineWear += way * push * engineWearScale * (boosts ? 2.0f : 1.0f);
    context.brakesWear += way * brake * brakesWearScale;
    context.gearboxWear += way * push * gearboxWearScale;
    float rough = 0;
    for (const Ref<Tyre>& tyre : vehicle->wheels)
        rough += tyre->touchingSurface ? tyre->touchingSurface->suspensionWear / 4 : 0;
    context.suspensionWear += rough * suspensionWearScale * way * work;
    vehicle->chassis->damageReport += k * std::clamp(rough - 1, 0.0f, 0.5f);
    if (const int changes = vehicle->gearbox->gearChanges; changes > countedGearChanges) {
        countedGearChanges = changes;
        context.gearboxWear += k * perGearChangeWear;
    }
    Shake(k);
}

// Rough ground beside the track punishes wheels that jump.
void WearMonitor::Shake(float k) {
    const Vec3 up = vehicle->pose.Up();
    for (std::size_t i = 0; i < 4; ++i) {
        Tyre& tyre = *vehicle->wheels[i];
        const float distance = glm::dot(up, tyre.wheel->ModelPose().position - vehicle->pose.position);
        const float moved = distance - std::exchange(suspensionDistances[i], distance);
        if (const Ref<Wing>& wing = i % 2 ? vehicle->frontWing : vehicle->rearWing)
            wing->ApplyJiggle(moved * 200);
        const bool rough = tyre.touchingSurface && !tyre.touchingSurface->onTrack;
        const float harm =
            rough ? vehicle->speed * vehicle->speed * k * moved * moved * vehicle->totalMass : 0;
        vehicle->racingContext->suspensionWear += harm * tyreAbuseScale;
        const float abrasion = std::max(0.0f, harm * 0.001f - 0.2f);
        tyre.wear += abrasion * tyre.wearFactor;
        tyre.totalWearThisRace += abrasion * tyre.wearFactor;
        tyre.damageReport += 0.5f * abrasion;
    }
}

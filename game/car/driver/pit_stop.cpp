// A rival's pit stop, from the decision to the way back.
#include "engine/base/rounds.h"
#include "game/car/driver/car_control.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include "game/career/race_data.h"
#include "game/events/track_data.h"
#include "game/events/world_event.h"
#include "game/race/pits/pitting_trigger.h"
#include "game/race/position_tracker.h"
#include "game/race/race_type_base.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/rivals.h"
#include <cmath>

namespace {
using PitStage = CarControl::PitStage;

void PickGarage(CarControl& car) {
    car.lapPittedOn = RaceType_Base::CurrentLap(*car.vehicle->trackCounter) + 1;
    car.pitGarage =
        PittingTrigger::inst ? PittingTrigger::inst->GetGarage(car.team->pitGarageIndex) : Ref<PitGarage>();
    if (!car.pitGarage)
        return car.ForceLeavePit(); // nobody waits for it: it drives through
    car.pitGarage->busy = true;
    car.pitStage = PitStage::Approach;
}

void ComeNear(CarControl& car, float away, bool there) {
    if (away < 400)
        car.targspeed *= Mix(1, 0.8f, Clamp01(1 - away / 400));
    if (there) {
        car.pitStage = PitStage::DriveIn;
        car.vehicle->handBrake = true;
    }
}

void DriveIn(CarControl& car, float away, bool there) {
    car.targspeed = Mix(40, 20, Clamp01(1 - away / 50));
    if (there) { // is drawn into it from where it is
        car.pitStage = PitStage::Park;
        car.pitTimer = 0.5f;
    }
}

// Whether a rival's stop is over and his way out free. The player decides himself when his car is ready.
bool IsReady(CarControl& car) {
    car.scriptedMove = true;
    if (car.vehicle->racingContext) {
        car.vehicle->rigid->SetVelocity(Vec3(0));
        return false;
    }
    car.pitTimer -= FixedStep;
    return car.pitTimer <= 0 && !(car.pitGarage && car.pitGarage->CarsBlockingExit(*car.vehicle));
}

void LeaveBox(CarControl& car, int itpos) {
    car.scriptedMove = false;
    car.vehicle->handBrake = false;
    if (car.pitGarage)
        car.pitGarage->busy = false;
    car.pitGarage = {};
    if (itpos > Waypoint::pitStartGrain ||
        itpos < Waypoint::slowEndGrain - (car.vehicle->racingContext ? 35 : 0))
        return;
    car.pitStage = PitStage::ReturnToTrack;
    car.exitCountdown = 3;
    if (car.vehicle->carCollider)
        car.vehicle->carCollider->Switch(true);
}

void ReturnToTrack(CarControl& car, int itpos) {
    if (car.vehicle->racingContext && (car.exitCountdown -= FixedStep) <= 0)
        car.pitStage = PitStage::None;
    if (itpos > Waypoint::pitEndGrain) {
        car.pitStage = PitStage::None;
        car.mouseSteerValue = car.steer;
    }
}
} // namespace

bool CarControl::TyresAreWrong() const {
    const auto coming = TrackWeather::feed_nextZenith;
    const auto event = WorldEvent::Current();
    const float laps = event ? static_cast<float>(event->laps) : 0;
    if (tyreWeather == TrackWeather::HeavyCloud && coming == TrackWeather::Sunny)
        return vehicle->trackCounter->racePosition.y <
               static_cast<float>(Waypoint::track->Count()) * (laps - 2);
    return tyreWeather == TrackWeather::Sunny && coming == TrackWeather::HeavyCloud;
}

bool CarControl::SelfDrive2_ShouldPit(int itpos) const {
    if (pitStage != PitStage::None)
        return true;
    const auto event = WorldEvent::Current();
    if (vehicle->raceRecord->finishedRace || !event || !TWK::PittingEnabled ||
        itpos < Waypoint::pitEndGrain || itpos > Waypoint::pitStartGrain + 20 ||
        vehicle->trackCounter->racePosition.y >=
            static_cast<float>(Waypoint::track->Count()) * static_cast<float>(event->laps - 1))
        return false;
    return vehicle->fuelTank->WantToPit() || TyresAreWrong() || vehicle->engine->broken ||
           vehicle->chassis->broken || vehicle->brakes->broken || vehicle->gearbox->broken ||
           std::ranges::any_of(vehicle->wheels, [](const auto& tyre) { return tyre->wear > 105; });
}

void CarControl::ForceLeavePit() {
    pitStage = PitStage::Leave;
    exitPitForceToLine = 1;
    if (vehicle->carCollider)
        vehicle->carCollider->Switch(true);
}

// It has come past the place where it should have stopped.
bool CarControl::MissedItsBox() const {
    if (!pitGarage)
        return false;
    const Pose box = WorldPose(pitGarage->Owner());
    const float passed = glm::dot(box.Forward(), vehicle->pose.position - box.position);
    return passed > 0 && passed < 60;
}

// Answers whether the car drives itself in this step, or is carried.
bool CarControl::SelfDrive2_DoPitting(int itpos) {
    const float away =
        pitGarage ? glm::distance(WorldPose(pitGarage->Owner()).position, vehicle->pose.position) : 0;
    switch (pitStage) {
    case PitStage::PickGarage:
        PickGarage(*this);
        return true;
    case PitStage::Approach:
        targspeed = 50;
        AvoidOtherCarsInPit();
        ComeNear(*this, away, away < 50 || MissedItsBox());
        return true;
    case PitStage::DriveIn:
        DriveIn(*this, away, away < 5 || MissedItsBox());
        return true;
    case PitStage::Park:
        Park();
        return false;
    case PitStage::Wait:
        if (IsReady(*this))
            ServeCar();
        return false;
    case PitStage::Leave:
        targspeed = 50;
        AvoidOtherCarsInPit();
        LeaveBox(*this, itpos);
        return true;
    case PitStage::ReturnToTrack:
        ReturnToTrack(*this, itpos);
        return true;
    default:
        return true;
    }
}

// Others can drive through a car that is being served.
void CarControl::Park() {
    scriptedMove = true;
    if (vehicle->carCollider)
        vehicle->carCollider->Switch(false);
    Body& body = *vehicle->rigid;
    body.SetVelocity(Vec3(0));
    body.SetSpin(Vec3(0));
    pitTimer -= FixedStep;
    motor = leftRight = 0;
    if (!pitGarage) {
        ForceLeavePit();
        return;
    }
    const Pose box = WorldPose(pitGarage->Owner());
    Pose pose = body.GetPose();
    const float passed = 1 - 2 * pitTimer, t = std::min(passed * passed, 1.0f);
    pose.position = glm::mix(pose.position, Vec3(box.position.x, pose.position.y, box.position.z), t);
    pose.rotation = glm::slerp(pose.rotation, box.rotation, t);
    if (pitTimer <= 0) {
        pose.position = {box.position.x, pose.position.y, box.position.z};
        pose.rotation = box.rotation;
        pitStage = PitStage::Wait;
        const auto event = WorldEvent::Current();
        const int stint = std::min(vehicle->fuelTank->refuelInterval, event->laps - lapPittedOn);
        pitTimer = team->pitTime * 0.5f * event->consumableScale * static_cast<float>(stint) / 3;
    }
    body.Teleport(pose);
}

void CarControl::ServeCar() {
    const auto event = WorldEvent::Current();
    FuelTank& tank = *vehicle->fuelTank;
    if (const auto coming = TrackWeather::feed_nextZenith; coming != TrackWeather::Overcast)
        tyreWeather = coming;
    int stint = std::min(tank.refuelInterval, event->laps - lapPittedOn);
    if (event->laps > 6 && stint + 1 == event->laps - lapPittedOn)
        ++stint; // a single lap would be left
    const float consumable = event->consumableScale, laps = static_cast<float>(stint);
    if (const auto grid = TWK::RaceData) {
        const bool wet = tyreWeather == TrackWeather::HeavyCloud;
        vehicle->raceRecord->lastTyreStrat += std::to_string(lapPittedOn) + (wet ? "W" : "M");
        const auto set = wet                                  ? grid->wetAITyres
                         : laps > 2 * event->lapDurationScale ? grid->dryHighFuelAITyres
                                                              : grid->dryAITyres;
        if (set)
            FitTyres(*set);
        const Ref<TrackData> track = CONT::ActiveTrackData;
        const auto league = static_cast<std::size_t>(event->tier);
        const bool known = track && league < track->fuelPerLapByTier.size();
        tank.contents = (known ? track->fuelPerLapByTier[league] : grid->fuelPerLap) * laps * consumable;
    }
    if (TWK::Difficulty_Pro == 1)
        tank.contents -= TWK::ProAIFuelTrim * laps * consumable;
    const auto mend = [](auto&... parts) { ((parts->broken = false, parts->damage = 0), ...); };
    mend(vehicle->engine, vehicle->brakes, vehicle->chassis, vehicle->gearbox);
    for (const Ref<Tyre>& tyre : vehicle->wheels) {
        tyre->Straighten();
        tyre->toe = 0;
    }
    tank.refuelOnLap = stint + lapPittedOn;
    tank.aiLerpStart = {static_cast<float>(lapPittedOn), tank.contents};
    tank.aiLerpEnd = {static_cast<float>(stint + lapPittedOn), 10};
    ForceLeavePit();
}

void CarControl::FitTyres(Object& set, float wearMod) {
    static constexpr std::pair<int, const char*> places[] = {{Vehicle::W_FRONT_LEFT, "frontleft"},
                                                             {Vehicle::W_REAR_LEFT, "rearleft"},
                                                             {Vehicle::W_FRONT_RIGHT, "frontright"},
                                                             {Vehicle::W_REAR_RIGHT, "rearright"}};
    for (const auto& [wheel, name] : places)
        if (const auto child = set.Child(name))
            vehicle->ReplaceWheel(wheel, *child->Get<Tyre>(), wearMod);
    if (const auto curve = set.Get<CorneringCurve>())
        handling = curve;
}

// Keeps behind others who come in or go out.
void CarControl::AvoidOtherCarsInPit() {
    const auto tracker = PositionTracker::inst;
    const float length = static_cast<float>(Waypoint::track->Count());
    for (const Ref<Vehicle>& other : tracker ? tracker->carsInTrackOrder : List<Ref<Vehicle>>()) {
        if (!other || other == vehicle ||
            (other->control->pitStage != PitStage::Approach && other->control->pitStage != PitStage::Leave))
            continue;
        const float ahead =
            WithoutRounds(vehicle->trackCounter->racePosition.y - other->trackCounter->racePosition.y,
                          length) *
            MRC::Environment::inst->trackDistanceToWorldDistance;
        if (ahead <= TWK::OverlapAheadLimitMax && ahead >= TWK::OverlapBehindLimit && ahead < 0)
            targspeed = std::max(other->control->targspeed - 10, 10.0f);
    }
}

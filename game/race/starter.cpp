#include "game/race/starter.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "engine/stage/shape.h"
#include "game/car/environment.h"
#include "game/car/failures.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"
#include "game/events/world_event.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/track_speeds.h"
#include "game/race/race_type_base.h"
#include "game/race/racing_context.h"
#include "game/tweaks/twk.h"

namespace {
// "livery/twenties/0" becomes that of another team.
void Paint(Object& car, int livery) {
    for (const Ref<Shape>& shape : car.GetAll<Shape>(Among::All))
        for (std::string& name : shape->materials)
            if (name.starts_with("livery/"))
                name = name.substr(0, name.rfind('/') + 1) + std::to_string(livery);
}
} // namespace

void RaceStarter::Describe(Type<RaceStarter>& type) {
    type.field("grid", &RaceStarter::grid).field("players", &RaceStarter::players);
    type.field("playerCar", &RaceStarter::playerCar).field("playerSlot", &RaceStarter::playerSlot);
    type.field("demonstration", &RaceStarter::demonstration);
    type.field("countdown", &RaceStarter::countdown).field("difficulty", &RaceStarter::difficulty);
}

void RaceStarter::OnCreated() {
    Waypoint::Forget();
    ReadySteady::Reset("R_");
    TWK::RaceState = "None";
    for (const Ref<WorldEvent>& event : Owner().GetAll<WorldEvent>())
        event->MakeCurrent(); // a scene that was started on its own brings one
    if (!TWK::RaceData)
        TWK::RaceData = grid;
    if (!plan)
        for (const Ref<Landscape>& place : FindAll<Landscape>(Owner().InWorld()))
            plan = place->Track();
    if (!plan) {
        Log(Level::Warning, "There is no circuit to race on");
        Switch(false);
        return;
    }
    LayTrack(Owner(), *plan);
}

void RaceStarter::OnStarted() {
    StartRoutine(Begin());
}

Vehicle& RaceStarter::Spawn(Object& car, const TrackPlan::Place& place, int slot, TeamData& team) {
    Object& object = Owner().InWorld().Copy(car, Owner());
    Paint(object, team.livery);
    Vehicle& vehicle = *object.Get<Vehicle>();
    CarControl& control = *vehicle.control;
    control.team = team;
    vehicle.raceRecord->gridIndex = slot;
    vehicle.raceRecord->teamIndexInRaceData = team.teamIndex;
    vehicle.raceRecord->team = team.teamName;
    team.raceRecord = vehicle.raceRecord;
    vehicle.rigid->Teleport({place.at + Vec3(0, 0.6f, 0), LookAlong(place.ahead)});
    if (grid->dryAITyres)
        control.FitTyres(*grid->dryAITyres);
    for (const Ref<Tyre>& tyre : vehicle.wheels)
        tyre->ApplyUpgrades(WorldEvent::CurrentTier(), 0, 0, 0, 1, false);
    RaceType_Base::inst->vehiclesInGridOrder[static_cast<std::size_t>(slot)] = vehicle;
    vehicle.trackCounter->racePosition.y = vehicle.trackCounter->pitPosition.y =
        Waypoint::track->GetTrackDist(place.at, {0, -0.5f, 0}).y;
    return vehicle;
}

// One stop at the latest when the tank would be dry.
void RaceStarter::PlanStint(Vehicle& car) {
    const auto event = WorldEvent::Current();
    const int laps = event && event->laps > 0 ? event->laps : 3;
    FuelTank& tank = *car.fuelTank;
    const float perLap = std::max(grid->fuelPerLap, 1.0f);
    const int reach = std::max(static_cast<int>((tank.capacity - 10) / perLap), 1);
    tank.refuelInterval = std::min(laps, reach);
    tank.refuelOnLap = laps > reach ? reach : 1000;
    tank.contents = perLap * static_cast<float>(tank.refuelInterval) + 10;
    tank.aiLerpStart = {0, tank.contents};
    tank.aiLerpEnd = {static_cast<float>(tank.refuelInterval), 10};
}

void RaceStarter::FillGrid() {
    const auto track = plan;
    int rival = 0;
    for (int slot = 0; slot < std::min(grid->teamsUsedInRace, static_cast<int>(track->grid.size())); ++slot) {
        const TrackPlan::Place& place = track->grid[static_cast<std::size_t>(slot)];
        const bool own = slot == playerSlot;
        TeamData& team = *grid->teamsInRace[static_cast<std::size_t>(own ? 9 : rival++)];
        Vehicle& car = Spawn(own && playerCar ? *playerCar : *team.carTemplate, place, slot, team);
        if (own) {
            RacingContext& context = *players->SinglePlayer();
            context.vehicle = car;
            context.teamData = team;
            car.racingContext = context;
            car.control->player = context.player;
            players->activeRacingContexts = {context};
        }
        if (!own || demonstration) {
            car.control->selfDrive = true;
            car.control->aiVersion = CarControl::Racer;
            PlanStint(car);
        }
        team.traits.Config_ByDifficulty(difficulty, slot + 1);
        car.ReadyForTrack();
    }
}

// For the automatic brake and the map.
void RaceStarter::AdviseSpeeds() {
    const auto& curves = MRC::Environment::inst->handlingByTier;
    const auto tier = static_cast<std::size_t>(WorldEvent::CurrentTier());
    if (tier >= curves.size() || !curves[tier])
        return;
    const auto better = tier > 0 ? curves[tier - 1] : Ref<CorneringCurve>();
    const int grip = players ? players->SinglePlayer()->tyreGrip : 0;
    TrackSpeeds::Compute(*Waypoint::track, *curves[tier], better.Get(), WorldEvent::CurrentTier(), grip);
}

Routine RaceStarter::Begin() {
    auto built = [] { return Waypoint::track != nullptr; };
    co_await Until(built);
    AdviseSpeeds();
    MechanicalFailure::ChoosePotentialFailures(Owner().InWorld());
    FillGrid();
    ReadySteady::Go("R_CanRev");
    ReadySteady::Go("R_ActivateFollowCam");
    co_await Seconds(countdown);
    ReadySteady::Go("R_CanDrive");
    TWK::RaceState = "Racing";
    const auto contexts = RacingContextManager::inst;
    for (const Ref<RacingContext>& context :
         contexts ? contexts->activeRacingContexts : List<Ref<RacingContext>>())
        context->vehicle->control->ApplyRPMBoost();
    if (!demonstration && contexts && !contexts->activeRacingContexts.empty())
        co_await ComeHome(contexts->activeRacingContexts);
}

// After the flag the computer drives the players' cars, and when all are home the race is left. Who rewinds
// to before the flag drives again.
Routine RaceStarter::ComeHome(List<Ref<RacingContext>> racing) {
    constexpr double Coasting = 12; // seconds
    for (double home = 0; home < Coasting;) {
        co_await NextFrame();
        bool all = true;
        for (const Ref<RacingContext>& context : racing) {
            if (!context || !context->vehicle)
                continue;
            const bool finished = context->vehicle->raceRecord->finishedRace;
            all = all && finished;
            CarControl& control = *context->vehicle->control;
            if (control.selfDrive == finished)
                continue;
            control.selfDrive = finished;
            control.aiVersion = CarControl::Racer;
            if (finished && context->feedback)
                context->feedback->QueuePitMessage("[PM_FINISHED]");
        }
        home = all ? home + Owner().InWorld().clock.Delta() : 0;
    }
    TWK::QuitRace = 1;
}

#include "game/race/spawn.h"
#include "engine/stage/shape.h"
#include "game/car/vehicle.h"
#include "game/career/race_data.h"
#include "game/events/world_event.h"
#include "game/race/race_scene.h"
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

Vehicle& Build(TeamData& team, Object& parent, const Pose& slot, RacingContext* context = nullptr) {
    const auto sitDown = [&](Object& copy) {
        if (!context)
            return;
        copy.Get<Vehicle>()->racingContext = *context;
        copy.Get<CarControl>()->playerId = context->playerIndex;
    };
    Object& object = parent.InWorld().Copy(*team.carTemplate, parent, sitDown);
    Paint(object, team.livery);
    Vehicle& car = *object.Get<Vehicle>();
    car.control->team = team;
    PlaceCar(car, slot);
    return car;
}

// One stop at the latest when the tank would be dry.
void PlanStint(Vehicle& car, const RaceData& grid) {
    const auto event = WorldEvent::Current();
    const int laps = event && event->laps > 0 ? event->laps : 3;
    FuelTank& tank = *car.fuelTank;
    const float perLap = std::max(grid.fuelPerLap, 1.0f);
    const int reach = std::max(static_cast<int>((tank.capacity - 10) / perLap), 1);
    tank.refuelInterval = std::min(laps, reach);
    tank.refuelOnLap = laps > reach ? reach : 1000;
    tank.contents = perLap * static_cast<float>(tank.refuelInterval) + 10;
    tank.aiLerpStart = {0, tank.contents};
    tank.aiLerpEnd = {static_cast<float>(tank.refuelInterval), 10};
}
} // namespace

Vehicle& SpawnAI(TeamData& team, Object& parent, const Pose& slot, int /*gridPos*/) {
    Vehicle& car = Build(team, parent, slot);
    car.control->selfDrive = true;
    car.control->aiVersion = CarControl::Racer;
    const RaceData& grid = *TWK::RaceData;
    const bool wet = TWK::StartingRainRate >= 0.2f && grid.wetAITyres;
    if (const Ref<Object> tyres = wet ? grid.wetAITyres : grid.dryAITyres)
        car.control->FitTyres(*tyres);
    car.control->tyreWeather = wet ? TrackWeather::HeavyCloud : TrackWeather::Sunny;
    team.tyresFitted = wet ? 2 : 0;
    for (const Ref<Tyre>& tyre : car.wheels)
        tyre->ApplyUpgrades(WorldEvent::CurrentTier(), 0, 0, 0, 1, false);
    PlanStint(car, grid);
    return car;
}

Vehicle& SpawnPlayer(TeamData& team, Object& parent, const Pose& slot, RacingContext& context) {
    Vehicle& car = Build(team, parent, slot, &context);
    context.vehicle = car;
    context.teamData = team;
    return car;
}

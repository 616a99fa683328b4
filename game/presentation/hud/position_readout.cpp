#include "game/presentation/hud/position_readout.h"
#include "game/car/vehicle.h"
#include "game/events/world_event.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"

void PositionReadout::Describe(Type<PositionReadout>& type) {
    type.field("racingContext", &PositionReadout::racingContext);
    type.field("playerPosReadout", &PositionReadout::playerPosReadout)
        .field("carCountReadout", &PositionReadout::carCountReadout);
}

void PositionReadout::OnStarted() {
    const auto event = WorldEvent::Current();
    dontCountBrokenCars = event && event->raceType == "Elimination";
}

// The own car always counts.
int PositionReadout::Cars() const {
    const List<Ref<Vehicle>>& cars = PositionTracker::inst->carsOnTrack;
    const auto drives = [this](const Ref<Vehicle>& car) {
        return car && (car == racingContext->vehicle || !dontCountBrokenCars || !car->engine->broken);
    };
    return static_cast<int>(std::ranges::count_if(cars, drives));
}

void PositionReadout::OnLate() {
    if (!racingContext || !racingContext->vehicle || !PositionTracker::inst)
        return;
    const int place = racingContext->vehicle->racePosition, cars = Cars();
    if (playerPosReadout && std::exchange(shownPlace, place) != place)
        playerPosReadout->text = std::to_string(place);
    if (carCountReadout && std::exchange(shownCars, cars) != cars)
        carCountReadout->text = "/" + std::to_string(cars);
}

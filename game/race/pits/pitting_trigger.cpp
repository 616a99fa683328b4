#include "game/race/pits/pitting_trigger.h"
#include "engine/base/log.h"
#include "engine/physics/physics.h"
#include "engine/scene/search.h"
#include "game/car/vehicle.h"
#include "game/race/pits/pit_minigame.h"
#include "game/race/racing_context.h"
#include "game/tweaks/race.h"

void PitGarage::Describe(Type<PitGarage>& type) {
    type.field("index", &PitGarage::index).field("reservedForPlayer", &PitGarage::reservedForPlayer);
    type.link("exitVolume", &PitGarage::exitVolume, Link::Below);
}

// Counted anew each time: a car that was switched off or taken away in there blocks nobody.
int PitGarage::CarsBlockingExit(const Vehicle& leaving) const {
    if (!exitVolume)
        return 0;
    List<Vehicle*> cars;
    for (const Ref<Collider>& collider : Owner().InWorld().Use<Physics>().Touching(*exitVolume))
        if (Vehicle* car = InParents<Vehicle>(collider->Owner()).Get();
            car && car != &leaving && !std::ranges::count(cars, car))
            cars.push_back(car);
    return static_cast<int>(cars.size());
}

void PittingTrigger::Describe(Type<PittingTrigger>& type) {
    type.field("garages", &PittingTrigger::garages);
}

Ref<PitGarage> PittingTrigger::GetGarage(int index) const {
    for (const Ref<PitGarage>& garage : garages)
        if (garage && garage->index == index)
            return garage;
    Log(Level::Warning, "No garage found[" + std::to_string(index) + "]");
    return {};
}

void PittingTrigger::OnTriggerEnter(Collider&, Collider& other) {
    if (const Ref<Vehicle> car = InParents<Vehicle>(other.Owner()); car && car->racingContext)
        PlayPittingMinigame(*car);
}

void PittingTrigger::PlayPittingMinigame(Vehicle& car) {
    if (TWK::PittingEnabled == 1 && car.racingContext->pitMinigame)
        car.racingContext->pitMinigame->PlayMinigame();
}

void PittingTrigger::StartFromPits(Vehicle& car) {
    if (car.racingContext->pitMinigame)
        car.racingContext->pitMinigame->PreRaceSetup(false);
}

void PittingTrigger::StartFromPitsWithStrategy(Vehicle& car) {
    if (car.racingContext->pitMinigame)
        car.racingContext->pitMinigame->PreRaceSetup(true);
}

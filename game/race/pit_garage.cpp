#include "game/race/pit_garage.h"
#include "engine/physics/physics.h"
#include "engine/scene/search.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"

void PitGarage::Describe(Type<PitGarage>& type) {
    type.field("index", &PitGarage::index).field("reservedForPlayer", &PitGarage::reservedForPlayer);
    type.link("exitVolume", &PitGarage::exitVolume, Link::Below);
}

void PitTrigger::Describe(Type<PitTrigger>& type) {
    type.field("garages", &PitTrigger::garages);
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

Ref<PitGarage> PitTrigger::GarageOf(int index) const {
    for (const Ref<PitGarage>& garage : garages)
        if (garage && garage->index == index)
            return garage;
    return {};
}

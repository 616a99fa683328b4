// Which car it was.
#pragma once
#include "engine/scene/search.h"
#include "game/car/vehicle.h"

inline Ref<Vehicle> CarOf(World& world, const RaceRecord& record) { // none when it has left the scene
    for (const Ref<Vehicle>& car : FindAll<Vehicle>(world, Among::All))
        if (car->raceRecord.get() == &record)
            return car;
    return {};
}
inline Ref<TeamData> TeamOf(const Ref<Vehicle>& car) {
    return car && car->control ? car->control->team : Ref<TeamData>();
}

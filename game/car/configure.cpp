#include "game/car/configure.h"
#include "engine/scene/copy.h"
#include "game/car/vehicle.h"

void Configure(Vehicle& car, Object& parts) {
    const auto take = [](Component& part, Component& from) {
        CopyFields(part, from, 1, {"audioProfile", "wheels", "ratios", "brakeLight", "detatchableMesh"});
    };
    const auto find = [&](auto& part) {
        using Part = std::remove_reference_t<decltype(*part)>;
        if (const auto from = parts.Get<Part>())
            take(*part, *from);
    };
    find(car.brakes);
    find(car.fuelTank);
    find(car.engine);
    find(car.chassis);
    for (const Ref<Wing>& wing : parts.GetAll<Wing>(Among::All))
        take(wing->isFront ? *car.frontWing : *car.rearWing, *wing);
}

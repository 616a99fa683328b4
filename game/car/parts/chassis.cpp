#include "game/car/parts/chassis.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include <cmath>

void Chassis::Describe(Type<Chassis>& type) {
    type.field("mass", &Chassis::mass).field("dragCoefficient", &Chassis::dragCoefficient);
}

void Chassis::Upgrade(const Chassis& to, int accelerationLevel, int aeroLevel) {
    mass = Mix(mass, to.mass, UpgradeShare(accelerationLevel));
    dragCoefficient = Mix(dragCoefficient, to.dragCoefficient, UpgradeShare(aeroLevel));
}

void Chassis::ForceFixedUpdate() {
    constexpr float DragScale = 0.5f;
    const Pose& pose = vehicle->pose;
    const Vec3 air =
        glm::conjugate(pose.rotation) * vehicle->rigid->Velocity() * MRC::Environment::invWorldScale;
    Vec3 force =
        DragScale * 0.5f * MRC::Environment::inst->airDensity * dragCoefficient * air * glm::abs(air);
    if (vehicle->slipstream)
        force.z *= vehicle->slipstream->dragModifier;
    vehicle->rigid->AddForce(pose.rotation * -force);
    if (worn && Chance().Whole(0, 100) == 0) {
        const float s = vehicle->speed;
        const Vec3 knock = pose.Right() * Chance().Between(-s, s) + pose.Up() * Chance().Between(s / 2, s);
        const auto wheel = static_cast<std::size_t>(Chance().Whole(0, 4));
        vehicle->rigid->AddImpulseAt(knock, pose.ToWorld(vehicle->wheels[wheel]->placeOnCar));
    }
}

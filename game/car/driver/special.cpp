// Drivers for special occasions.
#include "game/car/driver/car_control.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include <cmath>

// Rolls over the timing line at the same speed every time.
void CarControl::SelfDrive3() {
    constexpr float RollingSpeed = 32.28617f;
    leftRight = 0;
    motor = 1;
    const Vec3 forward = vehicle->pose.Forward() * RollingSpeed;
    vehicle->rigid->SetVelocity({forward.x, vehicle->rigid->Velocity().y, forward.z});
}

// Follows the road beside its middle, ten grains a second.
void CarControl::SelfDrive5(float lateralPosition) {
    if (!Waypoint::track)
        return;
    const Circuit& track = *Waypoint::track;
    const float now = static_cast<float>(Owner().InWorld().clock.RealTime());
    vehicle->engine->consumption = 0;
    if (routeStartTime == 0) {
        routeStartTime = now;
        teleport = 10;
    }
    const float place = (now - routeStartTime) * 10;
    const RoutePoint here = track.GetPositionOnRoute(place, 0);
    const Vec3 velocity = track.GetTrackDirection(place) * 10.0f;
    const float wanted = glm::length(velocity);
    const Vec3 along = wanted < 0.00001f ? Vec3(0) : velocity / wanted;
    const Vec3 goal =
        here.position + here.across * ((here.left + here.right) / 2 + lateralPosition) + Vec3(0, 1, 0);
    Body& body = *vehicle->rigid;
    if (teleport >= 1) {
        --teleport;
        body.Teleport({goal, LookAlong(along)});
        body.SetVelocity(velocity);
        body.SetSpin(Vec3(0));
    }
    const Vec3 at = body.GetPose().position;
    targspeed = wanted + (along.x * (goal.x - at.x) + along.z * (goal.z - at.z)) * 5;
    motor = std::clamp((targspeed - speed) * 0.1f, -1.0f, 1.0f);
    leftRight = std::clamp(glm::dot(vehicle->pose.Right(), goal + along * 5.0f - at) * 0.25f, -1.0f, 1.0f);
}

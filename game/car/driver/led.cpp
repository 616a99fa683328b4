#include "game/car/driver/led.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include <cmath>

namespace {
bool Within(Vec3 value, Vec3 least, Vec3 most) { // not-a-number is nowhere
    return glm::all(glm::greaterThanEqual(value, least)) && glm::all(glm::lessThanEqual(value, most));
}
} // namespace

bool DriveMoment::Check() {
    constexpr float Fastest = 200, MostIntent = 2;
    const Vec3 centre = MRC::Environment::inst ? MRC::Environment::inst->trackCentreIsh : Vec3(0);
    const float size = glm::length(rotation);
    if (!Within(position - centre, {-3000, -128, -3000}, {3000, 256, 3000}) ||
        !Within(velocity, Vec3(-Fastest), Vec3(Fastest)) ||
        !Within({accelerationIntent, steeringIntent, 0}, Vec3(-MostIntent), Vec3(MostIntent)) ||
        !std::isfinite(timer) || !std::isfinite(size) || size < 1e-6f)
        return false;
    rotation = rotation / size;
    return true;
}

void NetCarSync::SetTarget(Vehicle& car) {
    const Pose pose = car.rigid->GetPose();
    heard = {pose.position, pose.rotation};
    static_cast<DriveMoment&>(*this) = heard;
    startTime = car.Owner().InWorld().clock.RealTime();
    requestsSinceLastData = 0;
}

void NetCarSync::Receive(const DriveMoment& news) {
    heard = news;
    requestsSinceLastData = 0;
}

bool NetCarSync::JITUpdate(double now) {
    if (requestsSinceLastData >= Patience)
        return false;
    ++requestsSinceLastData;
    DriveMoment next = heard;
    next.timer = static_cast<float>(now - startTime);
    next.position += heard.velocity * (next.timer - heard.timer);
    if (!next.Check())
        return false;
    static_cast<DriveMoment&>(*this) = next;
    return true;
}

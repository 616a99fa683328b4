#include "engine/stage/parade.h"
#include "engine/scene/pose.h"
#include "engine/stage/landscape.h"
#include "engine/stage/stage.h"
#include <glm/gtc/matrix_transform.hpp>

namespace {
std::shared_ptr<const TrackPlan> TrackOf(World& world) {
    Stage& stage = world.Use<Stage>();
    return stage.landscapes.empty() ? nullptr : stage.landscapes.back()->Track();
}

// A place on the centre line, between two spots.
TrackPlan::Spot At(const TrackPlan& track, float distance) {
    const float lap = std::fmod(std::fmod(distance, track.length) + track.length, track.length) / track.step;
    const std::size_t first = static_cast<std::size_t>(lap) % track.spots.size();
    const TrackPlan::Spot &a = track.spots[first], &b = track.spots[(first + 1) % track.spots.size()];
    const float share = lap - std::floor(lap);
    TrackPlan::Spot spot = a;
    spot.at = Mix(a.at, b.at, share);
    spot.ahead = glm::normalize(Mix(a.ahead, b.ahead, share));
    spot.right = glm::normalize(Mix(a.right, b.right, share));
    spot.line = Mix(a.line, b.line, share);
    return spot;
}
} // namespace

void Parade::Place(Object& car, float distance, float aside) const {
    const std::shared_ptr<const TrackPlan> track = TrackOf(car.InWorld());
    const TrackPlan::Spot spot = At(*track, distance);
    const Vec3 up = glm::cross(spot.ahead, spot.right);
    const glm::mat3 axes(spot.right, up, spot.ahead);
    SetWorldPose(car, {spot.at + spot.right * (spot.line * 0.7f + aside), glm::quat_cast(axes)});
}

void Parade::OnFrame() {
    World& world = Owner().InWorld();
    const std::shared_ptr<const TrackPlan> track = TrackOf(world);
    if (!track)
        return;
    const float first = from + speed * static_cast<float>(world.clock.SceneTime());
    int number = 0;
    for (const auto& car : Owner().Children()) {
        const float aside = number % 2 ? 2.4f : -1.8f;
        Place(*car, first + static_cast<float>(number) * gap, aside);
        if (number == follow && camera) {
            const Pose pose = WorldPose(*car);
            const TrackPlan::Spot ahead = At(*track, first + static_cast<float>(number) * gap + 12);
            const Vec3 eye = pose.position - pose.Forward() * 8.2f + Vec3(0, 2.9f, 0);
            const Vec3 aim = Mix(pose.position + pose.Forward() * 10.0f, ahead.at, 0.4f) + Vec3(0, 1.1f, 0);
            SetWorldPose(camera->Owner(), {eye, LookAlong(aim - eye)});
        }
        ++number;
    }
}

void Parade::Describe(Type<Parade>& type) {
    type.field("speed", &Parade::speed).field("from", &Parade::from).field("gap", &Parade::gap);
    type.field("follow", &Parade::follow).field("camera", &Parade::camera);
}

#include "game/presentation/sights/car_smoke.h"
#include "engine/stage/stage.h"
#include "game/car/vehicle.h"
#include "game/race/position_tracker.h"

void CarSmoke::Describe(Type<CarSmoke>& type) {
    type.field("smoke", &CarSmoke::smoke).field("oil", &CarSmoke::oil);
    type.field("fire", &CarSmoke::fire).field("flame", &CarSmoke::flame);
    type.field("sparks", &CarSmoke::sparks);
}

void CarSmoke::Throw(const Ref<Particles>& source, float rate, Vec3 place, Vec3 velocity, float cover) const {
    const World& world = Owner().InWorld();
    const float wanted =
        rate * static_cast<float>(world.clock.Delta()) + Owner().InWorld().dice.Between(0, 1);
    for (int i = std::min(static_cast<int>(wanted), 8); source && i > 0; --i)
        source->EmitAt(place, velocity, cover);
}

bool CarSmoke::Near(Vec3 place) const {
    return std::ranges::any_of(Owner().InWorld().Use<Stage>().cameras, [&](const Camera* camera) {
        return glm::distance(Vec3(camera->Owner().Matrix()[3]), place) < Seen;
    });
}

void CarSmoke::OnLate() {
    const auto tracker = PositionTracker::inst;
    if (!tracker || Owner().InWorld().clock.Delta() <= 0)
        return;
    for (const Ref<Vehicle>& car : tracker->carsOnTrack)
        if (car && car->readyForTrack && !car->hidden &&
            (car->engine->smoking > 0 || car->gearbox->smoking > 0 ||
             car->engine->flames + car->engine->popFlame > 0 || !car->scrapeSparks.empty()) &&
            Near(car->pose.position))
            Show(*car);
}

void CarSmoke::Show(const Vehicle& car) const {
    const Pose pose = WorldPose(car.rigid->Owner()); // as the picture shows it
    const Vec3 velocity = car.rigid->Velocity(), engineBay = pose.ToWorld({0, 0.55f, -1.2f}),
               exhaust = pose.ToWorld({0, 0.25f, -2.7f});
    const auto thick = [](float share) { return 0.25f + 0.75f * share; };
    if (const float share = car.engine->smoking; share > 0) {
        Throw(smoke, 10 + 45 * share, engineBay, velocity * 0.45f, thick(share));
        Throw(fire, share >= 1 ? 40 : 0, engineBay, velocity * 0.9f);
    }
    if (const float share = car.gearbox->smoking; share > 0)
        Throw(oil, 8 + 30 * share, exhaust, velocity * 0.4f, thick(share));
    if (const float flames = car.engine->flames + car.engine->popFlame; flames > 0)
        Throw(flame, 70 * std::min(flames, 2.0f), exhaust, velocity - pose.Forward() * 6.0f);
    for (const Vec3& point : car.scrapeSparks)
        Throw(sparks, 140, pose.ToWorld(point), velocity * 0.8f);
}

void CarSmoke::Retrieve(const Floats&, std::size_t&) {
    for (const Ref<Particles>& source : {smoke, oil, fire, flame, sparks})
        if (source)
            source->Clear();
}

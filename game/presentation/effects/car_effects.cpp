/*
 * Turns the state of each car on the track into particles, skid marks, rumble and a few single
 * sounds. OnLate takes the length of the frame first, because Throw needs it to make numbers of
 * particles out of rates, and then shows the cars that are ready, not hidden and near a camera.
 * For each car the wheels come first, then damaged parts, then the body on the ground. What must
 * last between frames, the last skid mark and whether a tyre has burst, is kept for each wheel in
 * known. The particle sources are shared by all cars, and one that is not set is skipped.
 */
#include "game/presentation/effects/car_effects.h"
#include "engine/stage/stage.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/input/rumble.h"
#include "game/presentation/effects/skidmarks.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include <cmath>

void CarEffects::Describe(Type<CarEffects>& type) {
    type.order(60); // when the cars stand where they are drawn
    type.field("tyreSmoke", &CarEffects::tyreSmoke).field("dust", &CarEffects::dust);
    type.field("sand", &CarEffects::sand).field("grass", &CarEffects::grass);
    type.field("spray", &CarEffects::spray).field("sparks", &CarEffects::sparks);
    type.field("smoke", &CarEffects::smoke).field("oil", &CarEffects::oil);
    type.field("fire", &CarEffects::fire).field("flame", &CarEffects::flame);
}

void CarEffects::Throw(Particles* source, float rate, Vec3 place, Vec3 velocity, float cover) const {
    if (!source || rate <= 0)
        return;
    // The random part makes up for fractions lost in the cast: 30 a second at 60 frames a second
    // is 0.5, so about every second frame emits one. No call emits more than 8, which bounds the
    // cost of a long frame.
    const float wanted = rate * seconds + Owner().InWorld().dice.Between(0, 1);
    for (int i = std::min(static_cast<int>(wanted), 8); i > 0; --i)
        source->EmitAt(place, velocity, cover);
}

// Compares squares to spare the root; one camera within range is enough.
bool CarEffects::Near(Vec3 place) const {
    for (const Camera* camera : Owner().InWorld().Use<Stage>().cameras) {
        const Vec3 away = Vec3(camera->Owner().Matrix()[3]) - place;
        if (glm::dot(away, away) < Seen * Seen)
            return true;
    }
    return false;
}

CarEffects::Wheels& CarEffects::Of(Vehicle& car) {
    for (Wheels& wheels : known)
        if (wheels.car.Get() == &car)
            return wheels;
    // Adding an entry can move the others, so a reference from here must not be kept past the next
    // call for a new car.
    return known.emplace_back(Wheels{&car});
}

void CarEffects::OnLate() {
    seconds = static_cast<float>(Owner().InWorld().clock.Delta());
    const auto tracker = PositionTracker::inst;
    if (!tracker || !MRC::Environment::inst || seconds <= 0)
        return;
    for (const Ref<Vehicle>& car : tracker->carsOnTrack)
        if (car && car->readyForTrack && !car->hidden && Near(car->pose.position))
            Show(*car);
}

void CarEffects::Show(Vehicle& car) {
    Wheels& wheels = Of(car);
    for (std::size_t i = 0; i < car.wheels.size() && i < wheels.marks.size(); ++i) {
        const Tyre& tyre = *car.wheels[i];
        Roll(car, tyre, wheels.marks[i]);
        const bool burst = tyre.wear > tyre.blowOut;
        // The burst is shown only in the frame in which wear passes blowOut. Storing the flag
        // again below re-arms it once the wear is back under the limit.
        if (burst && !std::exchange(wheels.popped[i], true)) {
            const Vec3 place = car.pose.ToWorld(tyre.placeOnCar);
            NoiseHandle::OneShot("Blowout").Place(place).Play();
            for (int piece = 0; piece < 12 && dust; ++piece)
                dust->EmitAt(place, car.rigid->Velocity());
        }
        wheels.popped[i] = burst;
    }
    Damage(car);
    Scrape(car);
}

// ---- wheels ----

void CarEffects::Roll(Vehicle& car, const Tyre& tyre, int& mark) {
    static const Name gravel("Gravel"), lawn("Grass"), beside("OffTrack"), puddle("Puddle");
    const GroundHit* hit = tyre.wheel->GetGroundHit();
    if (!hit || !tyre.contactTag) {
        // A mark of -1 means there is nothing to join on to, so a wheel that lands again does not
        // draw rubber across the gap.
        mark = -1;
        return;
    }
    const MRC::Environment& road = *MRC::Environment::inst;
    const Vec3 velocity = car.rigid->Velocity(), up(0, 1, 0);
    const float speed = car.speed, turns = std::abs(tyre.RPM);
    // The point was found in the last step; the wheel is drawn where the car is now.
    const Vec3 place = hit->point;
    float shaken = 0;
    const SurfaceData* surface = tyre.touchingSurface;
    float wetness = surface ? surface->moistureLevel : 0;
    if (tyre.contactTag == gravel) {
        Throw(sand.Get(), turns * 0.02f, place, velocity * 0.35f + up * (1 + speed * 0.05f));
        shaken = 0.4f;
    } else if (tyre.contactTag == lawn) {
        Throw(grass.Get(), turns * 0.012f, place, velocity * 0.5f + up * (1.5f + speed * 0.06f));
        Throw(dust.Get(), turns * 0.006f, place, velocity * 0.3f + up);
        shaken = 0.2f;
    } else {
        if (tyre.contactTag == beside) {
            Throw(dust.Get(), turns * 0.006f, place, velocity * 0.3f + up);
            shaken = 0.2f;
        }
        // Even with a fill of 0 a puddle counts as 0.3 wet, which is above the 0.2 from which
        // spray starts.
        if (tyre.contactTag == puddle)
            wetness = std::max(wetness, road.puddleFill + 0.3f);
        if (wetness > 0.2f && turns > 50) {
            // Reaches 0.5 at a speed of 25 and its full 1 at 70. With a wetness of 0.8 and a speed
            // of 25 the rate is 0.6 * 0.5 * 45 = 13.5 a second.
            const float fast = Clamp01((speed + 20) / 90);
            Throw(spray.Get(), (wetness - 0.2f) * fast * 45, place, velocity * 0.55f + up * (2 + 5 * fast),
                  0.4f + 0.6f * fast);
        }
    }
    // Loose or very wet ground takes no rubber, and the strip ends there.
    if (tyre.contactTag == gravel || tyre.contactTag == lawn || wetness > 0.5f)
        mark = -1;
    else
        Skid(car, tyre, place, wetness, mark);
    if (shaken > 0 && car.racingContext && speed > 1)
        Rumble::Vibrate(car, Clamp01(speed / 100) * shaken,
                        tyre.placeOnCar.x > 0 ? Rumble::Side::Right : Rumble::Side::Left);
}

void CarEffects::Skid(Vehicle& car, const Tyre& tyre, Vec3 place, float wetness, int& mark) {
    constexpr float Least = 0.5f, Most = 30;
    const GroundHit& hit = *tyre.wheel->GetGroundHit();
    const float peak = std::max(tyre.sidewaysFriction.extremumSlip, 0.01f);
    // Slip counts by how far it exceeds the peak, which is kept from 0 for the division. A slip of
    // 0.3 with a peak of 0.2 and no spin gives a skid of 5, an intensity of 0.15 and, when dry, a
    // smoking of 0.2. Marks begin at a skid of 0.5, smoke only above 3.5.
    const float skid = tyre.wheelSpin + 10 * std::max(0.0f, std::abs(hit.sidewaysSlip) / peak - 1);
    if (skid < Least || car.speed < 1) {
        mark = -1;
        return;
    }
    const float intensity = Clamp01((skid - Least) / Most);
    if (Skidmarks::inst)
        mark = Skidmarks::inst->AddSkidMark(place, hit.normal, intensity, mark);
    const float smoking = Clamp01(4 * intensity - 0.4f) * (1 - wetness);
    Throw(tyreSmoke.Get(), smoking * (12 + car.speed * 0.6f), place, car.rigid->Velocity() * 0.3f,
          0.3f + 0.7f * smoking);
}

// ---- parts ----

void CarEffects::Damage(Vehicle& car) {
    const float now = static_cast<float>(Owner().InWorld().clock.Time());
    const Vec3 velocity = car.rigid->Velocity();
    const auto at = [&](float x, float y, float z) { return car.pose.ToWorld({x, y, z}); };
    const Vec3 engineBay = at(0, 0.55f, -1.2f), exhaust = at(0, 0.25f, -2.7f);
    const Engine& engine = *car.engine;
    if (engine.smoking > 0) {
        Throw(smoke.Get(), 10 + 45 * engine.smoking, engineBay, velocity * 0.45f,
              0.25f + 0.75f * engine.smoking);
        if (engine.smoking >= 1)
            Throw(fire.Get(), 40, engineBay, velocity * 0.9f);
    }
    if (car.gearbox->smoking > 0)
        Throw(oil.Get(), 8 + 30 * car.gearbox->smoking, exhaust, velocity * 0.4f,
              0.25f + 0.75f * car.gearbox->smoking);
    // Both kinds of flame add up, but beyond a sum of 2 the rate stays at 140 a second. They leave
    // backwards, at 6 units a second against the car.
    if (const float flames = engine.flames + engine.popFlame; flames > 0)
        Throw(flame.Get(), 70 * std::min(flames, 2.0f), exhaust, velocity - car.pose.Forward() * 6.0f);
    const Brakes& brakes = *car.brakes;
    // puffSparks is a moment on the clock until which sparks fly; heavy damage makes them without
    // it, while braking or at speed.
    const bool brakesSpark = brakes.puffSparks > now || (brakes.damage > 50 && brakes.applied);
    const bool bodySparks = car.chassis->puffSparks > now || (car.chassis->damage >= 70 && car.speed > 20);
    for (const Ref<Tyre>& tyre : car.wheels)
        if (brakesSpark || (bodySparks && (car.chassis->puffSparks > now || tyre->buckled)))
            Throw(sparks.Get(), 25, car.pose.ToWorld(tyre->placeOnCar), velocity * 0.7f);
}

// Where the body drags over the ground, and now and then the plank below it.
void CarEffects::Scrape(Vehicle& car) {
    const Vec3 velocity = car.rigid->Velocity();
    for (const Vec3& point : car.scrapeSparks)
        Throw(sparks.Get(), 60, car.pose.ToWorld(point), velocity * 0.7f + Vec3(0, 1, 0));
    constexpr float LeastSpeed = 30, Base = 1000;
    // Rolled once a frame. Up to a speed of 30 it can't succeed; at 200 it does in 170 of 1200
    // cases, about 14%.
    if (Owner().InWorld().dice.Between(0, car.speed + Base) > Base + LeastSpeed && car.wheelsOnTrack > 0) {
        const Vec3 place = car.pose.ToWorld({0, -0.35f, -1.5f});
        for (int i = 0; i < 14 && sparks; ++i)
            sparks->EmitAt(place, velocity * 0.75f + Vec3(0, 1, 0));
        NoiseHandle::OneShot("TrayScrape").Place(place).Play();
    }
}

// Store writes no floats, so this must not move the index either, or whatever is read next would
// be out of step.
void CarEffects::Retrieve(const Floats&, std::size_t&) {
    for (const Ref<Particles>& source :
         {tyreSmoke, dust, sand, grass, spray, sparks, smoke, oil, fire, flame})
        if (source)
            source->Clear();
}

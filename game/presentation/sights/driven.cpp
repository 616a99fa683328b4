#include "game/presentation/sights/driven.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/racing_context.h"

// ---- slipstream ----

void SlipstreamFX::Describe(Type<SlipstreamFX>& type) {
    type.field("racingContext", &SlipstreamFX::racingContext);
    type.field("cameraFX", &SlipstreamFX::cameraFX).field("carFX", &SlipstreamFX::carFX);
    type.field("cameraBoostFX", &SlipstreamFX::cameraBoostFX).field("carBoostFX", &SlipstreamFX::carBoostFX);
}

void SlipstreamFX::OnCreated() {
    if (!Hullabaloo::inst)
        return;
    slipSFX = NoiseHandle::Obtain(Owner(), "Slipstream", false);
    slipSFX->Volume(0).Play();
}

void SlipstreamFX::OnLate() {
    if (!MRC::Environment::inst || !racingContext || !racingContext->vehicle)
        return;
    Vehicle& car = *racingContext->vehicle;
    const int shown = racingContext->raceCamera ? racingContext->raceCamera->active.slipstreamType : 0;
    const bool gaining = car.slipstream && car.slipstream->accumulating,
               boosting = car.slipstream && car.slipstream->boosting;
    struct Show {
        const Ref<Particles>& effect;
        int bit;
        bool emits;
    };
    for (const Show& each : {Show{cameraFX, 1, gaining},
                             {cameraBoostFX, 1, boosting},
                             {carFX, 2, gaining},
                             {carBoostFX, 2, boosting}})
        if (each.effect) {
            each.effect->Owner().Switch(shown & each.bit);
            each.effect->SetEmission(each.emits);
        }
    if (carFX && gaining && car.slipstream->accumulatingFrom)
        SetWorldPose(carFX->Owner(), WorldPose(car.slipstream->accumulatingFrom->Owner()));
    if (carBoostFX)
        SetWorldPose(carBoostFX->Owner(), WorldPose(car.Owner()));
    volume += ((gaining ? 1.0f : 0.0f) - volume) *
              MyExtensions::FR_LerpScaled(0.1f, Owner().InWorld().clock.Delta());
    if (slipSFX)
        slipSFX->Volume(volume);
}

// ---- sparks below the car ----

void TraySparks::Describe(Type<TraySparks>& type) {
    type.link("particles", &TraySparks::particles, Link::Here);
    type.field("minSpeedForSparks", &TraySparks::minSpeedForSparks);
    type.field("randomBase", &TraySparks::randomBase);
}

void TraySparks::OnCreated() {
    vehicle = InParents<Vehicle>(Owner());
}

void TraySparks::OnFrame() {
    if (!vehicle)
        return;
    World& world = Owner().InWorld();
    const float chance = (vehicle->speed - minSpeedForSparks) / (vehicle->speed + randomBase);
    const auto sixtieths = static_cast<float>(world.clock.Delta() * 60); // as likely at any frame rate
    if (world.dice.Between(0, 1) >= chance * sixtieths)
        return;
    if (particles)
        particles->Play();
    if (Hullabaloo::inst)
        NoiseHandle::OneShot("TrayScrape").Place(WorldPose(Owner()).position).Play();
}

// ---- rewinds and trails ----

void RewindParticles::OnCreated() {
    allPS = Owner().GetAll<Particles>(Among::All);
}

void RewindParticles::Retrieve(const Floats&, std::size_t&) {
    for (const Ref<Particles>& each : allPS)
        if (each)
            each->Clear();
}

void LocalTrail::Describe(Type<LocalTrail>& type) {
    type.link("trail", &LocalTrail::trail, Link::Here);
    type.field("referenceTransform", &LocalTrail::referenceTransform);
}

void LocalTrail::OnStarted() {
    if (referenceTransform)
        lastFrameMatrix = glm::inverse(referenceTransform->Matrix());
}

void LocalTrail::OnLate() {
    if (!trail || !referenceTransform)
        return;
    const glm::mat4 now = referenceTransform->Matrix(), moved = now * lastFrameMatrix;
    for (Trail::Point& point : trail->Points())
        point.place = Vec3(moved * glm::vec4(point.place, 1));
    lastFrameMatrix = glm::inverse(now);
}

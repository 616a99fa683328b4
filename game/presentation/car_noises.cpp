/*
 * Starts, stops and tunes the sounds of one car other than its engine's. The vehicle is looked up
 * among the parents on creation, and OnStarted obtains four handles that follow the car. Each
 * frame then sets rattle, fire, flat tyre and scraping from the state of the car, while the noise
 * of the road goes to the shared Environment, and only if there is an audience. Scraping is fed
 * from outside through ContinueScrape and faded in Scrape.
 */
#include "game/presentation/car_noises.h"
#include "engine/scene/audience.h"
#include "engine/scene/search.h"
#include "game/car/environment.h"
#include "game/car/vehicle.h"
#include "game/presentation/sound/hullabaloo.h"
#include <cmath>

namespace {
// Acts only when the handle is not yet as wanted, so calling it in each frame does not start a
// running noise afresh.
void Keep(NoiseHandle& handle, const char* id, bool on) {
    if (handle.Valid() == on)
        return;
    if (on)
        handle.Noise(id).Play();
    else
        handle.Stop();
}
} // namespace

void CarNoises::OnCreated() {
    vehicle = InParents<Vehicle>(Owner());
}

void CarNoises::OnStarted() {
    for (Ref<NoiseHandle>* handle : {&rattle, &fire, &tyreFlat, &scrapeFX})
        *handle = &NoiseHandle::Obtain(Owner(), false).Track(Owner());
    scrapeFX->Volume(0);
}

void CarNoises::OnFrame() {
    if (!vehicle || !MRC::Environment::inst || !Hullabaloo::inst)
        return;
    Rattle();
    Keep(*fire, "EngineFire", vehicle->engine->broken || vehicle->brakes->broken);
    if (Owner().InWorld().Use<Audience>().there)
        Roll();
    FlatTyre();
    Scrape();
}

void CarNoises::Rattle() {
    const Vehicle& car = *vehicle;
    const bool worn = car.engine->worn || car.chassis->worn || car.gearbox->worn || car.brakes->worn;
    Keep(*rattle, "Rattle", worn);
    if (!worn)
        return;
    // The faster the car, the likelier a new knock: at a speed of 200 about one frame in 20. In
    // between the volume loses 5% a frame, so it halves in about 14 frames.
    Random& dice = Owner().InWorld().dice;
    if (car.control->speed > static_cast<float>(dice.Whole(0, 4000)))
        rattlevolume = std::max(rattlevolume, dice.Between(0.5f, 1));
    rattle->Volume(rattlevolume);
    rattlevolume *= 0.95f;
}

// A wheel that slides or spins is heard instead of one that rolls.
void CarNoises::Roll() {
    const float speed = vehicle->speed, skidPitch = std::clamp((speed - 10) / 80 + 1, 1.f, 2.f);
    const Vec3 here = vehicle->pose.position;
    constexpr float Heard = MRC::Environment::RoadHeard;
    if (Hullabaloo::SquaredDistanceToListener(here) > Heard * Heard)
        return;
    for (const Ref<Tyre>& tyre : vehicle->wheels) {
        const SurfaceData* surface = tyre->touchingSurface;
        if (!surface || !tyre->contactTag || tyre->contactTag != surface->Tag())
            continue;
        // Sideways slip counts only beyond 1.3 times the slip at which the tyre grips best, wheel
        // spin only beyond 0.2.
        const float slip = std::abs(tyre->sidewaysSlip) - 1.3f * tyre->sidewaysFriction.extremumSlip;
        const float skid = 5 * (std::max(slip, 0.f) + std::max(tyre->wheelSpin - 0.2f, 0.f));
        MRC::Environment& road = *MRC::Environment::inst;
        // Below a skid of 1 both noises mix: at 0.4 the rolling one still has 60% of its volume.
        if (skid > 0)
            road.AddRoadNoise(surface->skidNoiseString, skid, skidPitch, here);
        if (skid < 1)
            road.AddRoadNoise(surface->tyreNoiseString, speed / 5 * (1 - skid), speed / 20, here);
    }
}

void CarNoises::FlatTyre() {
    const bool flat = std::ranges::any_of(vehicle->wheels,
                                          [](const Ref<Tyre>& tyre) { return tyre->wear > tyre->blowOut; });
    if (flat)
        tyreFlat->Pitch(vehicle->speed / 128).Volume(vehicle->speed / 5);
    Keep(*tyreFlat, "FlatTyre", flat);
}

// ---- along a wall ----

void CarNoises::StartScrape() {
    if (scrapeFX && Hullabaloo::inst)
        Keep(*scrapeFX, "Scraping", true);
}

void CarNoises::ContinueScrape(float amount) {
    StartScrape();
    // Of several touches before the next fade the hardest counts.
    scraping = std::max(scraping, amount);
}

void CarNoises::Scrape() {
    // Frames without a step say nothing about contacts: the sound would flutter.
    if (std::exchange(heardSteps, Owner().InWorld().clock.Steps()) == heardSteps || !scrapeFX->Valid())
        return;
    // Goes half of the way to the hardest touch. From silence a touch of 0.8 gives 0.4, then 0.6;
    // once it ends, 0.3, 0.15, 0.075 and 0.0375, where the noise stops.
    const float volume = scrapeFX->GetVolume() + (scraping - scrapeFX->GetVolume()) * 0.5f;
    scrapeFX->Volume(volume);
    if (volume < 0.05f && scraping == 0)
        scrapeFX->Stop();
    scraping = 0;
}

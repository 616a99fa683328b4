#include "game/car/environment.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/physics/collider.h"
#include "engine/scene/search.h"
#include "game/car/driver/cornering_curve.h"
#include "game/car/layers.h"
#include "game/car/parts/part.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"

namespace MRC {
void Environment::Describe(Type<Environment>& type) {
    type.order(-10); // its step count is the same for all cars of a step
    type.field("trackCentreIsh", &Environment::trackCentreIsh);
    type.field("pitCurveSpeed", &Environment::pitCurveSpeed).field("airDensity", &Environment::airDensity);
    type.field("pitEntryDelay", &Environment::pitEntryDelay);
    type.field("lastLapPitEntryDelay", &Environment::lastLapPitEntryDelay);
    type.field("surfaces", &Environment::surfaces).field("occludedSections", &Environment::occludedSections);
    type.field("handlingByTier", &Environment::handlingByTier);
}

void Environment::SetLap(int grains, float units) {
    trackLength = grains;
    worldTrackLength = units;
    physicalTrackLength = units * invWorldScale;
    trackDistanceToWorldDistance = grains > 0 ? units / static_cast<float>(grains) : 0;
}

void Environment::OnStarted() {
    Log(Level::Information, "The race environment has woken");
    TWK::CurrentRainRate = TWK::MaxRainRate = 0;
    for (SurfaceData& surface : surfaces)
        surface.Prepare(TWK::Difficulty_Pro == 1);
    for (const Ref<Collider>& collider : FindAll<Collider>(Owner().InWorld(), Among::All)) {
        const Object& ground = collider->Owner();
        const auto surface = std::ranges::find(surfaces, ground.Tag(), &SurfaceData::Tag);
        if (surface != surfaces.end() && ground.Tag())
            collider->surface = static_cast<int>(surface - surfaces.begin());
        else if (ground.layer == Layer::Track)
            Log(Level::Error, "Cars take " + Quoted(ground.GetName().Text()) +
                                  " for road: no surface of the race is called " +
                                  Quoted(ground.Tag().Text()));
    }
    StartRoutine(MonitorWeather());
}

const SurfaceData* Environment::SurfaceOf(const Collider& collider) const {
    const auto i = static_cast<std::size_t>(collider.surface);
    return collider.surface >= 0 && i < surfaces.size() ? &surfaces[i] : nullptr;
}

// ---- in each frame ----

float Environment::TargetRain() const {
    const float between = (drizzleRate + downpourRate) / 2;
    const float rates[3][3] = {
        {0, 0, drizzleRate}, {0, drizzleRate, between}, {0, drizzleRate, downpourRate}};
    return rates[TrackWeather::feed_currentZenith][TrackWeather::feed_nextZenith];
}

void Environment::OnFrame() {
    const float time = static_cast<float>(Owner().InWorld().clock.Delta());
    maxRainRate = std::max(maxRainRate, rainRate);
    const float drying = time * (TrackWeather::feed_currentZenith == TrackWeather::Sunny ? 0.025f : 0.0125f);
    for (SurfaceData& surface : surfaces)
        surface.moistureLevel =
            std::max({0.0f, surface.moistureLevel - drying, surface.rainEffect * rainRate});
    puddleFill = Clamp01(puddleFill + (rainRate - 0.4f) * time / 60);
    const float change = time / 30;
    rainRate += std::clamp(TargetRain() - rainRate, -change, change);
    TWK::CurrentRainRate = rainRate;
    if (TWK::ChallengeEventOver == 1) // nobody raced through what falls behind the flag
        return;
    TWK::MaxRainRate = std::max(rainRate, TWK::MaxRainRate);
    if (rainRate > drizzleRate)
        TWK::RaceWet = 1;
}

void Environment::AddRoadNoise(const std::string& id, float volume, float pitch, Vec3 position) {
    const float distance = std::sqrt(Hullabaloo::SquaredDistanceToListener(position));
    const float heard = Clamp01(volume) * Clamp01((RoadHeard - distance) / 80);
    if (heard == 0)
        return;
    RoadNoise& noise = roadNoises[id];
    if (!noise.handle) {
        noise.handle = &NoiseHandle::Obtain(Owner(), id, false);
        noise.handle->Volume(0).Play();
    }
    noise.level += heard * 0.5f;
    noise.pitch = Mix(noise.pitch, pitch, Clamp01(heard / noise.level));
}

void Environment::OnLate() {
    for (auto& [id, noise] : roadNoises) {
        noise.handle->Volume(noise.level).Pitch(noise.pitch).SetParameter(Clamp01(rainRate));
        noise.level = noise.pitch = 0;
    }
}
} // namespace MRC

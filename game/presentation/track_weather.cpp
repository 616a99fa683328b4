#include "game/presentation/track_weather.h"
#include "engine/animation/clips.h"
#include "engine/base/log.h"
#include "engine/scene/pose.h"
#include "engine/stage/landscape.h"
#include "engine/stage/shape.h"
#include "engine/stage/stage.h"
#include "game/car/environment.h"

std::span<const Word> Words(TrackWeather::Weather) {
    static constexpr Word words[] = {{"Sunny", TrackWeather::Sunny},
                                     {"Overcast", TrackWeather::Overcast},
                                     {"HeavyCloud", TrackWeather::HeavyCloud}};
    return words;
}

void TrackWeather::PushWeather(Weather horizon, Weather zenith) {
    const auto name = [](Weather weather) {
        return std::string(Words(weather)[static_cast<std::size_t>(weather)].text);
    };
    Log(Level::Information, "Pushing weather: " + name(horizon) + " and " + name(zenith));
    feed_currentHorizon = feed_nextHorizon;
    feed_currentZenith = feed_nextZenith;
    feed_nextHorizon = horizon;
    feed_nextZenith = zenith;
    feed_blend = 0;
}

void TrackWeather::Describe(Type<TrackWeather>& type) {
    type.field("preview", &TrackWeather::preview).field("blend", &TrackWeather::blend);
    type.field("currentHorizon", &TrackWeather::currentHorizon);
    type.field("nextHorizon", &TrackWeather::nextHorizon);
    type.field("currentZenith", &TrackWeather::currentZenith).field("nextZenith", &TrackWeather::nextZenith);
    type.link("sky", &TrackWeather::sky, Link::Here).field("weatherAnim", &TrackWeather::weatherAnim);
    type.field("prefix", &TrackWeather::prefix).field("skyDome", &TrackWeather::skyDome);
    type.field("puddleMat", &TrackWeather::puddleMat).field("sunDirRef", &TrackWeather::sunDirRef);
}

namespace {
constexpr const char* ClipEnds[2][3] = {{"_Horizon_Sunny", "_Horizon_Over", "_Horizon_Heavy"},
                                        {"_Zenith_Sunny", "_Zenith_Over", "_Zenith_Heavy"}};
}

void TrackWeather::OnStarted() {
    const Stage& stage = Owner().InWorld().Use<Stage>();
    if (!stage.landscapes.empty()) {
        const std::shared_ptr<const TrackPlan> track = stage.landscapes.back()->Track();
        const std::string name = track ? track->sky : "";
        constexpr const char* ends[] = {"", " overcast", " storm"};
        for (int weather = 0; weather < 3 && !name.empty(); ++weather)
            skies[weather] = name + ends[weather];
    }
    if (weatherAnim)
        for (int layer = 0; layer < 2; ++layer)
            for (int weather = 0; weather < 3; ++weather) {
                Clips::Run& run = weatherAnim->Of(prefix + ClipEnds[layer][weather]);
                run.on = true;
                run.layer = layer;
                run.weight = weather == Sunny;
            }
}

void TrackWeather::OnFrame() {
    if (!preview) {
        currentHorizon = feed_currentHorizon;
        nextHorizon = feed_nextHorizon;
        currentZenith = feed_currentZenith;
        nextZenith = feed_nextZenith;
        blend = feed_blend;
    }
    ShowSky();
    if (weatherAnim)
        ShowClips();
    TellShaders();
}

void TrackWeather::ShowSky() {
    if (!sky || skies[0].empty())
        return;
    const float rain = MRC::Environment::inst && !preview ? MRC::Environment::inst->rainRate : 0;
    const auto show = [&](Weather now, Weather next, std::string& from, std::string& to, float& share) {
        const float gloom = Gloom(now, next, blend, rain);
        const int lighter = std::min(static_cast<int>(gloom), static_cast<int>(Overcast));
        from = skies[lighter];
        to = skies[lighter + 1];
        share = gloom - static_cast<float>(lighter);
    };
    show(currentZenith, nextZenith, sky->from, sky->to, sky->blend);
    show(currentHorizon, nextHorizon, sky->lowFrom, sky->lowTo, sky->lowBlend);
    ShowRoad();
}

// From 0 for sunny to 2 for the heaviest clouds. No rain falls out of a bright sky.
float TrackWeather::Gloom(Weather current, Weather next, float blend, float rain) {
    constexpr float Pours = 0.5f; // a rate of rain
    const float clouds = Mix(static_cast<float>(current), static_cast<float>(next), blend);
    return std::max(clouds, 2 * std::min(rain / Pours, 1.0f));
}

// A road gets wet little by little. It begins to mirror when there is something to see: before that the picture would
// only cost more.
void TrackWeather::ShowRoad() {
    constexpr float Damp = 0.03f, Wettest = 0.85f, Soaks = 30; // a road is never a mirror; seconds
    static const Name track("Track");
    if (!MRC::Environment::inst)
        return;
    for (const SurfaceData& surface : MRC::Environment::inst->surfaces)
        if (surface.Tag() == track) {
            const float more = static_cast<float>(Owner().InWorld().clock.Delta()) / Soaks;
            wet = std::min(surface.moistureLevel, wet < 0 ? Wettest : std::min(wet + more, Wettest));
            Owner().InWorld().Use<Stage>().air.wet = wet > Damp ? wet : 0;
        }
}

void TrackWeather::ShowClips() {
    const Weather current[] = {currentHorizon, currentZenith}, next[] = {nextHorizon, nextZenith};
    for (int layer = 0; layer < 2; ++layer)
        for (int weather = 0; weather < 3; ++weather) {
            const float share =
                (weather == current[layer] ? 1 - blend : 0) + (weather == next[layer] ? blend : 0);
            weatherAnim->Of(prefix + ClipEnds[layer][weather]).weight = share * (layer ? 0.5f : 1);
        }
}

// Skies go round: after the heaviest clouds comes the sun again.
float TrackWeather::SkyCoordinate(Weather current, Weather next, float blend) {
    float from = current, to = next;
    if (current == HeavyCloud && next == Sunny)
        to = 3;
    if (current == Sunny && next == HeavyCloud)
        from = 3;
    return (Mix(from, to, blend) + 0.5f) / 16;
}

void TrackWeather::TellShaders() {
    static const Name horizonZenith("_HorZen"), sunDirection("_SunDir");
    const glm::vec4 value(SkyCoordinate(currentHorizon, nextHorizon, blend),
                          SkyCoordinate(currentZenith, nextZenith, blend), 0, 0);
    if (skyDome)
        skyDome->Shared()->Set(horizonZenith, value);
    if (puddleMat.empty())
        return;
    Material& puddle = *Owner().InWorld().Use<Stage>().FindMaterial(puddleMat, &Owner());
    puddle.Set(horizonZenith, value);
    if (sunDirRef)
        puddle.Set(sunDirection, WorldPose(*sunDirRef).Forward());
}

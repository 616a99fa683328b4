#include "art/sound/catalogue.h"
#include "art/sound/band.h"
#include "art/sound/effects.h"
#include "art/sound/engine.h"
#include "engine/base/text.h"
#include <algorithm>

using namespace synth;

namespace {
template <class Function> void EachEffect(Function&& function) {
    for (const auto list :
         {ScreenEffects(), RoadEffects(), ImpactEffects(), MachineEffects(), NatureEffects()})
        for (const Effect& effect : list)
            function(effect);
}

Recipe FindEffect(std::string_view name, int take) {
    const Effect* found = nullptr;
    EachEffect([&](const Effect& effect) { found = effect.name == name ? &effect : found; });
    return found ? Recipe{found->seconds, [found, take] { return MakeEffect(*found, take); }} : Recipe();
}

// Of each era: near and from afar, with and without throttle, at several speeds.
template <class Function> void EachEngine(Function&& function) {
    for (const EngineKind& kind : EngineKinds())
        for (const Distance distance : {Distance::Near, Distance::Far})
            for (const bool throttle : {true, false})
                function(std::string(kind.era) + (distance == Distance::Far ? "/far" : "") +
                             (throttle ? "/on" : "/off"),
                         kind, distance, throttle);
}

Recipe FindEngine(std::string_view name, int step) {
    Recipe recipe;
    if (std::ranges::count(EngineSteps, step))
        EachEngine([&](const std::string& own, const EngineKind& kind, Distance distance, bool throttle) {
            if (own == name)
                recipe = {EngineLoopSeconds,
                          [=, &kind] { return EngineLoop(kind, distance, step, throttle); }};
        });
    return recipe;
}

Recipe FindMusic(std::string_view name) {
    const Song* song = FindSong(name);
    return song ? Recipe{.begin = [song] { return Perform(*song); }} : Recipe();
}
}

namespace synth {
Wave MakeEffect(const Effect& effect, int take) {
    Dice dice(static_cast<std::uint32_t>(take));
    Wave wave = effect.make(dice, effect.seconds);
    float top = 1e-6f;
    for (const float x : wave)
        top = std::max(top, std::abs(x));
    const float volume = std::min(Decibels(effect.loudness - Loudness(wave)), 0.9f / top);
    for (float& x : wave)
        x *= volume;
    return wave;
}
}

Recipe FindSound(std::string_view name) {
    constexpr std::string_view Engine = "engine/", Music = "music/";
    if (name.starts_with(Music))
        return FindMusic(name.substr(Music.size()));
    const std::size_t slash = name.rfind('/');
    int number = 1;
    if (slash != name.npos && !Read(name.substr(slash + 1), number))
        return {};
    const std::string_view what = name.substr(0, slash);
    return what.starts_with(Engine) ? FindEngine(what.substr(Engine.size()), number)
                                    : FindEffect(what, number);
}

std::vector<std::string> AllSounds() {
    std::vector<std::string> all{"music/menu", "music/race"};
    EachEffect([&](const Effect& effect) { all.emplace_back(effect.name); });
    EachEngine([&](const std::string& name, const EngineKind&, Distance, bool) {
        for (const int step : EngineSteps)
            all.push_back("engine/" + name + "/" + std::to_string(step));
    });
    return all;
}

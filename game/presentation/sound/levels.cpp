// How loud music, game and menus are: the player's volumes, the dampers, and music that makes way.
#include "engine/audio/mixer.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/tweaks/settings.h"
#include <cmath>

namespace {
// Half the way on a slider sounds like half as loud.
float Decibels(float level) {
    // At 0.5, missing is 0.25 and its square 0.0625, which gives -5 dB; a level of 1 gives 0 dB,
    // and 0 gives -80.
    const float missing = (1 - level) * (1 - level);
    return level > 0 ? -80 * std::min(1.f, missing * missing) : -80;
}
} // namespace

void Hullabaloo::DampGame(float level, float rate) {
    gameDamper.Aim(level, rate);
    // What was pushed is forgotten, so a later DampGamePop finds nothing and returns.
    gameDamperStack.clear();
}

void Hullabaloo::DampGamePush(float level, float rate) {
    gameDamperStack.push_back(gameDamper);
    gameDamper.Aim(level, rate);
}

void Hullabaloo::DampGamePop(float rate) {
    if (gameDamperStack.empty())
        return;
    gameDamper = gameDamperStack.back();
    gameDamper.rate = rate;
    gameDamperStack.pop_back();
}

void Hullabaloo::SetLevels() {
    struct {
        Damper &damper, &debug;
    } dampers[] = {{gameDamper, debugGameDamper}, {musicDamper, debugMusicDamper}, {uiDamper, debugUIDamper}};
    for (auto& [damper, debug] : dampers)
        damper.Ease();
    const auto send = [&](const char* parameter, float& cache, float level) {
        // The mixer is told of a level only when it has changed.
        if (cache == level)
            return;
        cache = level;
        device->SetLevel(parameter, Decibels(level));
    };
    const float open = volumesReady ? TWK::MasterVolume : 0;
    send("MusicVolume", musicVolumeCache, open * musicDamper.current * TWK::MusicVolume * (1 - duckMusic));
    send("InterfaceVolume", uiMixerVolumeCache, open * uiDamper.current * TWK::InterfaceVolume);
    send("GameVolume", gameMixerVolumeCache, open * gameDamper.current * TWK::RaceVolume);
    // Comes after sending, so an override takes hold with the Ease of the next frame. Without one
    // the debug dampers just mirror the real ones.
    for (auto& [damper, debug] : dampers) {
        if (overrideDamping)
            damper.Aim(debug.target, debug.rate);
        debug = damper;
    }
}

// The source must have its group, as noises is used unchecked.
void Hullabaloo::Duck(const NoiseSource& source) {
    const NoiseGroup& group = *source.noises;
    float amount = source.volume * source.duck;
    // May return this early because the steps below only make the amount smaller.
    if (duckMusic >= amount || group.mixer == Output::Music)
        return;
    // Quiet sounds ask for less.
    const float own = group.mixer == Output::Game        ? TWK::RaceVolume
                      : group.mixer == Output::Interface ? TWK::InterfaceVolume
                                                         : TWK::MusicVolume;
    // With the game at 0.4 and music at 0.8 the amount is halved.
    if (own < TWK::MusicVolume)
        amount *= own / TWK::MusicVolume;
    if (group.threeD > 0 && !source.sources.empty()) {
        const float distance = std::sqrt(SquaredDistanceToListener(source.Position()));
        // Full at minRange, none at maxRange: with 10 and 50, a distance of 20 gives (20 - 50) /
        // (10 - 50) = 0.75. Equal ranges would divide by zero.
        amount *= group.maxRange == group.minRange
                      ? 0
                      : std::clamp((distance - group.maxRange) / (group.minRange - group.maxRange), 0.f, 1.f);
    }
    // Requests do not add up: the strongest counts, until OnLate lets it fade.
    duckMusic = std::max(duckMusic, std::clamp(amount, 0.f, 1.f));
}

#include "game/presentation/sound/source.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "engine/scene/audience.h"
#include "game/presentation/sound/hullabaloo.h"
#include <algorithm>
#include <array>

namespace {
constexpr std::size_t MostVariants = 100; // of a blend
std::array<float, MostVariants> weights;
} // namespace

Hullabaloo& NoiseSource::Home() const {
    return *home;
}

void NoiseSource::Reset() {
    noises = nullptr;
    track = nullptr;
    volume = pitch = decayModifier = volumeModifier = pitchModifier = 1;
    pan = decay = duck = duckDuration = playingFor = 0;
    looped = played = false;
    paused = true;
    rangeModifier = Vec2(1);
}

NoiseSource& NoiseSource::Noise(NoiseGroup& group) {
    Reset();
    const bool blend = group.usage == NoiseGroup::Usage::Parameterised;
    if (!Home().AllocateSources(*this, blend ? std::min(group.Count(), MostVariants) : 1))
        return *this;
    if (!blend)
        variant = group.Next(Owner().InWorld().dice);
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const std::size_t which = blend ? i : static_cast<std::size_t>(variant);
        const ::Noise* noise = which < group.Count() ? group[which].Get() : nullptr;
        sources[i]->clip = noise ? noise->clip : Sound();
        sources[i]->doppler = noise ? noise->doppler : 0;
    }
    noises = group;
    looped = group.looped;
    Apply(group);
    duck = group.duckMusic;
    duckDuration = group.duckDuration;
    Random& dice = Owner().InWorld().dice;
    pitchModifier = std::exp2(dice.Between(-group.randomisePitch, group.randomisePitch));
    volumeModifier = 1 - dice.Between(-group.randomiseVolume, group.randomiseVolume);
    return *this;
}

void NoiseSource::Apply(const NoiseGroup& group) {
    for (const Ref<Voice>& voice : sources) {
        voice->spread = group.spread;
        voice->placed = group.threeD;
        voice->farthest = group.maxRange;
        voice->nearest = group.minRange;
        voice->loop = group.looped;
        voice->output = group.mixer;
        if (!group.rolloff.keys.empty())
            voice->curve = group.rolloff;
        voice->falloff = group.rolloffMode;
    }
}

// ---- what handles ask for ----

NoiseSource& NoiseSource::Play() {
    paused = false;
    played = true;
    playingFor = 0;
    return *this;
}

NoiseSource& NoiseSource::Pause() {
    played = false;
    paused = true;
    for (const Ref<Voice>& voice : sources)
        voice->Pause();
    return *this;
}

NoiseSource& NoiseSource::Resume() {
    paused = false;
    for (const Ref<Voice>& voice : sources)
        voice->Resume();
    return *this;
}

NoiseSource& NoiseSource::Stop() {
    played = false;
    Home().Release(*this);
    return *this;
}

NoiseSource& NoiseSource::Decay(float duration) {
    if (duration == 0)
        return Stop();
    decay = -1 / duration;
    return *this;
}

NoiseSource& NoiseSource::DecayAfter(float delay, float duration) {
    StopRoutines();
    StartRoutine(DecayLater(delay, duration));
    return *this;
}

Routine NoiseSource::DecayLater(float delay, float duration) {
    co_await Seconds(delay);
    Decay(duration);
}

NoiseSource& NoiseSource::Ramp(float duration) {
    if (duration > 0) {
        decayModifier = 0;
        decay = 1 / duration;
    }
    return *this;
}

NoiseSource& NoiseSource::Place(Vec3 at) {
    track = nullptr;
    position = at;
    return *this;
}

NoiseSource& NoiseSource::Track(Object* object, Vec3 by, bool local) {
    track = object;
    offset = by;
    offsetLocal = local;
    return *this;
}

NoiseSource& NoiseSource::ModRange(float near, float far) {
    rangeModifier = {near, far};
    for (std::size_t i = 0; noises && i < sources.size(); ++i) {
        const Ref<Voice>& voice = sources[i];
        voice->nearest = near * noises->minRange;
        voice->farthest = far * noises->maxRange;
    }
    return *this;
}

NoiseSource& NoiseSource::Pitch(float value) {
    pitch = value;
    return *this;
}

NoiseSource& NoiseSource::Volume(float value) {
    volume = value;
    return *this;
}

float NoiseSource::GetTotalDuration() const {
    float longest = 0;
    for (std::size_t i = 0; noises && i < noises->Count(); ++i) {
        const ::Noise& noise = *(*noises)[i];
        const float speed = pitch * pitchModifier * noises->pitch * noise.pitch;
        longest = std::max(longest, speed > 0 ? Home().LengthOf(noise.clip) / speed : 0);
    }
    return longest;
}

// ---- a frame ----

void NoiseSource::FrameUpdate() {
    if (!noises || paused)
        return;
    const float seconds = static_cast<float>(Owner().InWorld().clock.Delta());
    playingFor += seconds;
    Refresh();
    decayModifier = std::clamp(decayModifier + decay * seconds, 0.f, 1.f);
    if (duckDuration == 0 || duckDuration > playingFor)
        Home().Duck(*this);
    if (Finished())
        Home().Release(*this);
}

bool NoiseSource::Finished() const {
    if (decay < 0 && decayModifier <= 0)
        return true;
    return !looped && std::ranges::none_of(sources, [](const Ref<Voice>& voice) { return voice->Playing(); });
}

void NoiseSource::Refresh() {
    const bool heard = Owner().InWorld().Use<Audience>().there; // otherwise it only ends when it should
    if (track && heard)
        position =
            offsetLocal ? Vec3(track->Matrix() * glm::vec4(offset, 1)) : Vec3(track->Matrix()[3]) + offset;
    if (const float base = volume * instanceLimitedVolume; !(base > 0)) {
        for (const Ref<Voice>& voice : sources)
            voice->mute = true;
    } else if (heard || !looped) {
        noises->usage == NoiseGroup::Usage::Parameterised ? Blend(base) : Single(base);
        if (heard)
            Spread();
    }
    if (std::exchange(played, false))
        for (const Ref<Voice>& voice : sources)
            voice->Play();
}

void NoiseSource::Blend(float base) {
    const NoiseGroup& group = *noises;
    float sum = 0;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const float weight = weights[i] = group[i]->WeightAt(parameter);
        sum += weight * (group.blendCompensation + (1 - group.blendCompensation) * weight);
    }
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const ::Noise& noise = *group[i];
        Voice& voice = *sources[i];
        voice.volume = base * weights[i] / (sum > 0 ? sum : 1) * group.volume * noise.volume * decayModifier *
                       volumeModifier;
        voice.mute = !(voice.volume > 0) || group.mute;
        voice.pitch = pitchModifier * pitch * group.pitch * noise.pitch *
                      (noise.pitchReference > 0 ? parameter / noise.pitchReference : 1);
        voice.pan = pan;
    }
}

void NoiseSource::Single(float base) {
    const NoiseGroup& group = *noises;
    const auto which = static_cast<std::size_t>(variant);
    if (sources.empty() || which >= group.Count()) {
        Log(Level::Error, Owner().Path() + ": Variant broken: " + std::to_string(variant) + " out of " +
                              std::to_string(group.Count()) +
                              " source count: " + std::to_string(sources.size()));
        return;
    }
    const ::Noise& noise = *group[which];
    Voice& voice = *sources[0];
    voice.pitch = pitchModifier * pitch * group.pitch * noise.pitch;
    voice.volume = volumeModifier * decayModifier * base * group.volume * noise.volume;
    voice.mute = !(voice.volume > 0) || group.mute;
    voice.pan = pan;
}

// With several players before one pair of loudspeakers a sound has a distance, but no direction.
void NoiseSource::Spread() {
    const Vec3 at = Hullabaloo::multiListenerMode ? Vec3(0, Home().ApparentDistance(position), 0) : position;
    for (const Ref<Voice>& voice : sources)
        voice->Owner().at = Home().FromWorld(at);
}

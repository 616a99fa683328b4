#include "game/presentation/sound/noise.h"
#include "game/presentation/sound/source.h"
#include <algorithm>

void Noise::Describe(Type<Noise>& type) {
    type.field("clip", &Noise::clip).field("volume", &Noise::volume).field("pitch", &Noise::pitch);
    type.field("doppler", &Noise::doppler).field("min", &Noise::min).field("peak", &Noise::peak);
    type.field("max", &Noise::max).field("pitchReference", &Noise::pitchReference);
}

float Noise::WeightAt(float parameter) const {
    if (parameter < min || parameter > max)
        return 0;
    const float edge = peak < parameter || min == peak ? max : min;
    return edge == peak ? 0 : std::clamp((parameter - edge) / (peak - edge), 0.f, 1.f);
}

std::vector<Word> Words(NoiseGroup::Usage) {
    return {{"Sequential", 0}, {"Random", 1}, {"Parameterised", 2}};
}

void NoiseGroup::Describe(Type<NoiseGroup>& type) {
    type.field("noises", &NoiseGroup::noises);
    type.field("masterInstanceGroup", &NoiseGroup::masterInstanceGroup);
    type.field("instanceLimit", &NoiseGroup::instanceLimit);
    type.field("volume", &NoiseGroup::volume).field("pitch", &NoiseGroup::pitch);
    type.field("looped", &NoiseGroup::looped).field("repetitions", &NoiseGroup::repetitions);
    type.field("repetitionInterval", &NoiseGroup::repetitionInterval);
    type.field("randomisePitch", &NoiseGroup::randomisePitch);
    type.field("randomiseVolume", &NoiseGroup::randomiseVolume).field("usage", &NoiseGroup::usage);
    type.field("blendCompensation", &NoiseGroup::blendCompensation).field("threeD", &NoiseGroup::threeD);
    type.field("minRange", &NoiseGroup::minRange).field("maxRange", &NoiseGroup::maxRange);
    type.field("rolloffMode", &NoiseGroup::rolloffMode).field("rolloff", &NoiseGroup::rolloff);
    type.field("spread", &NoiseGroup::spread).field("mixer", &NoiseGroup::mixer);
    type.field("duckMusic", &NoiseGroup::duckMusic).field("duckDuration", &NoiseGroup::duckDuration);
    type.field("mute", &NoiseGroup::mute);
}

int NoiseGroup::Next(Random& dice) {
    const int count = static_cast<int>(noises.size());
    if (count < 2)
        return lastPlayed = 0;
    return lastPlayed = (lastPlayed + (usage == Usage::Random ? dice.Whole(1, count) : 1)) % count;
}

float NoiseGroup::SignificanceAt(float distance, Vec2 rangeModifier) const {
    const float near = minRange * rangeModifier.x, far = maxRange * rangeModifier.y;
    if (distance >= far)
        return 0;
    if (rolloffMode == Falloff::Custom)
        return rolloff.At(distance);
    if (rolloffMode == Falloff::Linear)
        return far == near ? 0 : std::clamp((distance - far) / (near - far), 0.f, 1.f);
    return distance > 0 ? std::clamp(minRange / distance, 0.f, 1.f) : 1;
}

void NoiseGroupController::Describe(Type<NoiseGroupController>& type) {
    type.link("target", &NoiseGroupController::target, Link::Here);
}

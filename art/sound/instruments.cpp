#include "art/sound/instruments.h"
#include <algorithm>

namespace synth {
namespace {
// shape(t); fades after the finger lifts.
template <class Shape> Wave Held(float seconds, float release, Shape&& shape) {
    return Draw(seconds + release, [&](float t) {
        const float left = t < seconds ? 1 : 1 - (t - seconds) / release;
        return shape(t) * left * left;
    });
}

// Electric: a struck tine before a coil.
Wave Piano(const Key& key, Dice& dice) {
    const float half = 1.1f * std::pow(220 / key.hertz, 0.5f);
    const float bell = key.hertz * 14 < 14000 ? 0.5f * key.force * key.force : 0;
    const double turn = 2 * 3.14159265358979 * key.hertz * (1 + 0.0006 * dice.White()) / SoundRate;
    double phase = 0;
    return Held(key.seconds, 0.18f, [&](float t) {
        phase += turn;
        const auto p = static_cast<float>(phase);
        const float bend = key.force * (0.6f + 1.9f * Fade(t, 0.18f)) * std::sin(p) +
                           bell * Fade(t, 0.05f) * std::sin(14.02f * p);
        const float x = std::sin(p + bend) * Fade(t, half) * std::min(1.f, t * 700);
        return 0.5f * key.force * (x + 0.22f * x * x - 0.05f);
    });
}

// A bass guitar, played with the finger.
Wave Round(const Key& key, Dice&) {
    Tone string, body, second;
    Filter finger;
    int count = 0;
    return Held(key.seconds, 0.06f, [&](float t) {
        if (count++ % 32 == 0)
            finger.Set(key.hertz * 4 + 1400 * key.force * Fade(t, 0.06f), 0.8f);
        const float x = finger.Low(string.Saw(key.hertz)) * 0.7f + body.Sine(key.hertz) * 0.35f +
                        0.45f * second.Sine(key.hertz * 2) * Fade(t, 0.4f);
        return 0.8f * key.force * Saturate(1.5f * x) * Fade(t, 0.7f) * std::min(1.f, t * 250);
    });
}

// A driven synthesizer bass.
Wave Grit(const Key& key, Dice& dice) {
    const float start = dice.Between(0, 1);
    Tone one(start), two(dice.Between(0, 1)), low;
    Filter tone;
    int count = 0;
    return Held(std::min(key.seconds, 1.5f), 0.03f, [&](float t) {
        if (count++ % 32 == 0)
            tone.Set(260 + 2600 * key.force * Fade(t, 0.045f), 1.6f);
        const float x = one.Saw(key.hertz * 0.997f) + two.Saw(key.hertz * 1.003f);
        return 0.55f * key.force * Saturate(1.1f * tone.Low(x) + 0.8f * low.Sine(key.hertz)) *
               std::min(1.f, t * 600);
    });
}

// A lead: slides in, then trembles.
Wave Sing(const Key& key, float bright) {
    Tone one, two(0.3f), third;
    Filter mouth(bright + key.hertz, 0.7f);
    constexpr float Most = 0.17f; // octaves: two half tones
    const float slide = std::clamp(key.from > 0 ? std::log2(key.from / key.hertz) : 0.f, -Most, Most);
    return Held(key.seconds * 0.96f, 0.16f, [&](float t) {
        const float tremble = 0.0035f * std::clamp((t - 0.22f) * 4, 0.f, 1.f) * std::sin(2 * Pi * 5.3f * t);
        const float now = key.hertz * (1 + tremble) * (slide == 0 ? 1 : std::exp2(slide * Fade(t, 0.012f)));
        const float x =
            0.5f * mouth.Low(one.Saw(now) + 0.7f * two.Saw(now * 1.004f)) + 0.35f * third.Sine(now);
        return 0.5f * key.force * x * std::min(1.f, t * 45) * (0.75f + 0.25f * Fade(t, 0.4f));
    });
}
Wave Soft(const Key& key, Dice&) {
    return Sing(key, 1500);
}
Wave Bright(const Key& key, Dice&) {
    return Sing(key, 3200);
}

Wave Strings(const Key& key, Dice& dice) {
    struct Bow {
        Tone tone;
        float tremble, off, hertz;
    };
    std::vector<Bow> bows;
    for (int i = 0; i < 4; ++i) {
        const float start = dice.Between(0, 1), tremble = dice.Between(4.4f, 6.1f);
        bows.push_back(
            {Tone(start), tremble, static_cast<float>(i), key.hertz * (1 + 0.0035f * dice.White())});
    }
    Filter wood(1500 + 1600 * key.force, 0.6f);
    Slope low(180);
    return Held(key.seconds, 0.7f, [&](float t) {
        float x = 0;
        for (Bow& bow : bows)
            x += bow.tone.Saw(bow.hertz * (1 + 0.0025f * std::sin(2 * Pi * bow.tremble * t + bow.off)));
        return 0.2f * key.force * low.High(wood.Low(x)) * std::min(1.f, t * 3);
    });
}

// A string that answers itself.
Wave Pluck(const Key& key, float seconds, Dice& dice, float dull, float half) {
    const float share = 1 - std::exp(-2 * Pi * dull / SoundRate);
    const float late = (1 - share) / share; // samples by which its own loss delays it
    Echo string(1 / key.hertz - late / SoundRate, std::exp2(-1 / (key.hertz * half)), dull);
    Wave pick(static_cast<std::size_t>(SoundRate / key.hertz));
    Slope soft(1200 + 5000 * key.force);
    for (float& x : pick)
        x = soft.Low(dice.White());
    Filter box1(115, 2), box2(230, 2);
    Slope ground(60);
    std::size_t i = 0;
    const std::size_t near = pick.size() / 6; // plucked at a sixth of its length
    return Held(seconds, 0.08f, [&](float) {
        float x = i < pick.size() ? pick[i] : 0;
        if (i >= near && i - near < pick.size())
            x -= pick[i - near];
        ++i;
        const float out = ground.High(string(x * key.force));
        return 0.5f * out + 0.3f * box1.Band(out) + 0.2f * box2.Band(out);
    });
}
Wave Nylon(const Key& key, Dice& dice) {
    return Pluck(key, std::max(key.seconds, 0.9f), dice, 5200, 0.5f);
}
Wave Muted(const Key& key, Dice& dice) {
    Wave wave = Pluck(key, std::min(key.seconds, 0.3f), dice, 4500, 0.06f);
    for (float& x : wave)
        x = 0.4f * Saturate(4 * x);
    return wave;
}

// Short chords with an edge.
Wave Stab(const Key& key, Dice& dice) {
    Wave wave = Piano({key.hertz, std::min(key.seconds, 0.25f), 1, 0}, dice);
    Add(wave, Grit({key.hertz, std::min(key.seconds, 0.22f), key.force, 0}, dice), 0, 0.4f);
    return wave;
}

constexpr Instrument Instruments[] = {
    {"piano", 0.31f, Piano},     {"round", 0.88f, Round}, {"nylon", 0.98f, Nylon},
    {"strings", 0.18f, Strings}, {"soft", 0.86f, Soft},   {"grit", 0.5f, Grit},
    {"muted", 0.68f, Muted},     {"stab", 0.24f, Stab},   {"bright", 0.85f, Bright},
};
}

const Instrument* FindInstrument(std::string_view name) {
    const auto found = std::ranges::find(Instruments, name, &Instrument::name);
    return found == std::end(Instruments) ? nullptr : found;
}
}

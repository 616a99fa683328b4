#include "art/sound/instruments.h"
#include <algorithm>

namespace synth {
namespace {
template <class Shape> Wave Struck(float seconds, Shape&& shape) {
    Wave wave = Draw(seconds, shape);
    SoftEnds(wave, 0.0003f, seconds * 0.2f);
    return wave;
}

Wave Bass(Dice& dice, bool hard) {
    Tone skin;
    Slope click(hard ? 4000 : 1500);
    const float off = 1 + 0.02f * dice.White();
    return Struck(0.35f, [&](float t) {
        const float hertz = (54 + (hard ? 190 : 110) * Fade(t, 0.014f)) * off;
        const float x = skin.Sine(hertz) * Fade(t, hard ? 0.05f : 0.06f);
        return 0.9f * Saturate(1.9f * x + (hard ? 1.6f : 0.8f) * click.Low(dice.White()) * Fade(t, 0.003f));
    });
}
Wave Kick(Dice& dice) {
    return Bass(dice, false);
}
Wave Thump(Dice& dice) {
    return Bass(dice, true);
}

Wave Wires(Dice& dice, bool hard) {
    Tone one, two;
    Filter wires(hard ? 3800 : 3000, 0.5f);
    const float off = 1 + 0.02f * dice.White();
    return Struck(0.3f, [&](float t) {
        const float bend = 1 + 0.3f * Fade(t, 0.008f);
        const float skin = (one.Sine(186 * off * bend) + 0.5f * two.Sine(331 * off)) * Fade(t, 0.025f);
        return 0.6f * skin + (hard ? 1.1f : 0.9f) * wires.Band(dice.White()) * Fade(t, hard ? 0.04f : 0.03f);
    });
}
Wave Snare(Dice& dice) {
    return Wires(dice, true);
}
Wave Brush(Dice& dice) {
    return Wires(dice, false);
}

Wave Rim(Dice& dice) {
    Filter wood(1700 * (1 + 0.02f * dice.White()), 7), shell(480, 5);
    return Struck(0.09f, [&](float t) {
        const float x = dice.White() * Fade(t, 0.0018f);
        return 3.5f * wood.Band(x) + 2.5f * shell.Band(x);
    });
}

// Six squares that do not fit together.
Wave Metal(Dice& dice, float halfLife, float hertz, float above) {
    constexpr float Ratios[6] = {2, 3, 4.16f, 5.43f, 6.79f, 8.21f};
    Tone metal[6];
    Filter high(above, 0.8f);
    const float off = 1 + 0.02f * dice.White();
    return Struck(halfLife * 7, [&](float t) {
        float sum = 0;
        for (int i = 0; i < 6; ++i)
            sum += metal[i].Pulse(hertz * Ratios[i] * off);
        return 0.9f * high.High(sum / 6 + 0.5f * dice.White()) * Fade(t, halfLife);
    });
}
Wave Hat(Dice& dice) {
    return Metal(dice, 0.014f, 410, 7200);
}
Wave Open(Dice& dice) {
    return Metal(dice, 0.09f, 410, 7200);
}
Wave Cymbal(Dice& dice) {
    return Metal(dice, 0.38f, 290, 4200);
}

Wave Shaker(Dice& dice) {
    Filter beads(6200, 1.3f);
    return Struck(0.11f, [&](float t) {
        return beads.Band(dice.White()) * std::min(1.f, t / 0.02f) * Fade(std::max(0.f, t - 0.02f), 0.015f);
    });
}

Wave Clap(Dice& dice) {
    Filter palms(1300, 1.1f);
    return Struck(0.3f, [&](float t) {
        const float hands = t < 0.03f ? Fade(std::fmod(t, 0.01f), 0.003f) : Fade(t - 0.03f, 0.03f);
        return 1.5f * palms.Band(dice.White()) * hands;
    });
}

Wave Tom(Dice& dice) {
    Tone skin;
    const float off = 1 + 0.02f * dice.White();
    return Struck(0.4f, [&](float t) {
        return 0.9f * skin.Sine(112 * off * (1 + 0.5f * Fade(t, 0.02f))) * Fade(t, 0.07f) +
               0.15f * dice.White() * Fade(t, 0.006f);
    });
}

constexpr Drum Drums[] = {
    {"kick", 0.51f, Kick},   {"thump", 0.42f, Thump}, {"rim", 2.1f, Rim},       {"brush", 0.52f, Brush},
    {"snare", 0.33f, Snare}, {"hat", 0.45f, Hat},     {"open", 0.2f, Open},     {"shaker", 0.31f, Shaker},
    {"clap", 0.49f, Clap},   {"tom", 0.25f, Tom},     {"crash", 0.14f, Cymbal},
};
}

const Drum* FindDrum(std::string_view name) {
    const auto found = std::ranges::find(Drums, name, &Drum::name);
    return found == std::end(Drums) ? nullptr : found;
}
}

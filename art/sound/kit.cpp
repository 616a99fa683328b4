#include "art/sound/kit.h"
#include <algorithm>

namespace synth {
Room::Room(float metres, float seconds, float dull) {
    constexpr float Spread[] = {0.31f, 0.37f, 0.43f, 0.53f, 0.61f, 0.71f, 0.83f, 1.f}; // no wall like another
    constexpr float SpeedOfSound = 343;
    for (std::size_t i = 0; i < walls.size(); ++i) {
        const float delay = metres * Spread[i] / SpeedOfSound;
        walls[i].line.resize(static_cast<std::size_t>(delay * SoundRate) + 1);
        walls[i].back = Decibels(-60 * delay / seconds);
        walls[i].loss = Slope(dull);
    }
}

std::array<float, 2> Room::operator()(float x) {
    float out[8], sum = 0;
    for (std::size_t i = 0; i < 8; ++i)
        sum += out[i] = walls[i].line[walls[i].at];
    for (std::size_t i = 0; i < 8; ++i) {
        Wall& wall = walls[i];
        wall.line[wall.at] = x + wall.loss.Low(out[i] - sum * 0.25f) * wall.back;
        wall.at = wall.at + 1 == wall.line.size() ? 0 : wall.at + 1;
    }
    return {(out[0] - out[2] + out[4] - out[6]) * 0.35f, (out[1] - out[3] + out[5] - out[7]) * 0.35f};
}

void Add(Wave& into, const Wave& what, float seconds, float volume) {
    const auto start = static_cast<std::size_t>(std::max(0.f, seconds) * SoundRate);
    for (std::size_t i = 0; i < what.size() && start + i < into.size(); ++i)
        into[start + i] += what[i] * volume;
}

void AddRound(Wave& ring, const Wave& what, float seconds, float volume) {
    const auto start = static_cast<std::size_t>(std::max(0.f, seconds) * SoundRate);
    for (std::size_t i = 0; i < what.size(); ++i)
        ring[(start + i) % ring.size()] += what[i] * volume;
}

void AddRoom(Wave& wave, float share, float metres, float seconds, float dull) {
    Room room(metres, seconds, dull);
    for (float& x : wave) {
        const auto [left, right] = room(x);
        x += share * (left + right) * 0.7f;
    }
}

void SoftEnds(Wave& wave, float in, float out) {
    const auto first = std::min(static_cast<std::size_t>(in * SoundRate), wave.size());
    const auto last = std::min(static_cast<std::size_t>(out * SoundRate), wave.size());
    for (std::size_t i = 0; i < first; ++i)
        wave[i] *= static_cast<float>(i) / static_cast<float>(first);
    for (std::size_t i = 0; i < last; ++i)
        wave[wave.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(last);
}

Wave Loop(const Wave& wave, float overlap) {
    const auto lap = static_cast<std::size_t>(overlap * SoundRate), size = wave.size() - lap;
    Wave loop(wave.begin(), wave.begin() + static_cast<std::ptrdiff_t>(size));
    for (std::size_t i = 0; i < lap; ++i) {
        const float turn = Pi / 2 * static_cast<float>(i) / static_cast<float>(lap);
        loop[i] = wave[i] * std::sin(turn) + wave[size + i] * std::cos(turn);
    }
    return loop;
}

Wave Hit(Dice& dice, std::initializer_list<Ring> rings, float hardness, float seconds) {
    Wave wave = Silence(seconds);
    for (const Ring& ring : rings) {
        const float hertz = ring.hertz * (1 + 0.04f * dice.White());
        Tone tone(dice.Between(0, 0.2f));
        for (std::size_t i = 0; i < wave.size(); ++i) {
            const float t = static_cast<float>(i) / SoundRate;
            wave[i] += ring.volume * tone.Sine(hertz) * Fade(t, ring.halfLife) * std::min(1.f, t * hardness);
        }
    }
    Filter blow(hardness, 0.7f);
    for (std::size_t i = 0; i < wave.size() && i < SoundRate / 20; ++i) {
        const float t = static_cast<float>(i) / SoundRate;
        wave[i] += 1.5f * blow.Low(dice.White()) * Fade(t, 1.5f / hardness + 0.001f);
    }
    SoftEnds(wave, 0.0002f, 0.01f);
    return wave;
}

namespace {
struct Stage { // of the weighting: a filter of second order
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

double MeanAbove(const std::vector<double>& windows, double gate) {
    double sum = 0, count = 0;
    for (const double window : windows)
        if (window > gate) {
            sum += window;
            ++count;
        }
    return count > 0 ? sum / count : 1e-10;
}
}

float Loudness(const Wave& wave, int channels) {
    constexpr std::size_t Block = SoundRate / 10; // four make a window
    const auto tracks = static_cast<std::size_t>(channels);
    std::vector<double> blocks(wave.size() / tracks / Block + 1);
    for (std::size_t channel = 0; channel < tracks; ++channel) {
        Stage shelf{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241,
                    0.73248077421585};
        Stage high{1, -2, 1, -1.99004745483398, 0.99007225036621};
        for (std::size_t frame = 0; frame * tracks + channel < wave.size(); ++frame) {
            const double y = high(shelf(wave[frame * tracks + channel]));
            blocks[frame / Block] += y * y / Block;
        }
    }
    std::vector<double> windows;
    if (blocks.size() < 5) { // shorter than a window
        double sum = 0;
        for (const double block : blocks)
            sum += block;
        windows = {sum * Block * channels / static_cast<double>(std::max<std::size_t>(wave.size(), 1))};
    }
    for (std::size_t i = 0; i + 4 < blocks.size(); ++i)
        windows.push_back((blocks[i] + blocks[i + 1] + blocks[i + 2] + blocks[i + 3]) / 4);
    const double ungated = MeanAbove(windows, 1.17e-7); // -70
    return static_cast<float>(-0.691 + 10 * std::log10(MeanAbove(windows, ungated / 10)));
}
}

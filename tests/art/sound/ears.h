// Ears for a machine without loudspeakers: what a wave would sound like, in figures.
#pragma once
#include "art/sound/kit.h"
#include <algorithm>
#include <complex>

namespace synth {
inline void Transform(std::vector<std::complex<float>>& data) { // in place, length a power of two
    const std::size_t size = data.size();
    for (std::size_t i = 1, j = 0; i < size; i++) {
        std::size_t bit = size >> 1;
        for (; j & bit; bit >>= 1)
            j ^= bit;
        j ^= bit;
        if (i < j)
            std::swap(data[i], data[j]);
    }
    for (std::size_t length = 2; length <= size; length <<= 1) {
        const std::complex<float> turn = std::polar(1.f, -2 * Pi / static_cast<float>(length));
        for (std::size_t i = 0; i < size; i += length) {
            std::complex<float> w = 1;
            for (std::size_t k = 0; k < length / 2; k++, w *= turn) {
                const auto a = data[i + k], b = data[i + k + length / 2] * w;
                data[i + k] = a + b;
                data[i + k + length / 2] = a - b;
            }
        }
    }
}

// Power by pitch, from one window that starts at a frame; the wave is read as a ring.
inline std::vector<float> Spectrum(const Wave& wave, std::size_t start, std::size_t size = 2048) {
    std::vector<std::complex<float>> data(size);
    for (std::size_t i = 0; i < size; i++)
        data[i] = wave[(start + i) % wave.size()] *
                  (0.5f - 0.5f * std::cos(2 * Pi * static_cast<float>(i) / static_cast<float>(size)));
    Transform(data);
    std::vector<float> power(size / 2);
    std::ranges::transform(data.begin(), data.begin() + static_cast<std::ptrdiff_t>(size / 2), power.begin(),
                           [](auto x) { return std::norm(x); });
    return power;
}

// How much the sound changes at a place, in dB over 24 bands.
inline float Change(const Wave& wave, std::size_t at) {
    constexpr std::size_t Size = 2048;
    const auto before = Spectrum(wave, at + wave.size() - Size, Size), after = Spectrum(wave, at, Size);
    float total = 0, edge = 3;
    for (int band = 0; band < 24; band++, edge *= 1.3f) {
        float a = 1e-6f, b = 1e-6f;
        const auto end = std::min(static_cast<std::size_t>(edge * 1.3f) + 1, Size / 2);
        for (auto i = static_cast<std::size_t>(edge); i < end; i++) {
            a += before[i];
            b += after[i];
        }
        total += std::abs(10 * std::log10(a / b));
    }
    return total / 24;
}

struct Figures {
    float loudness, peak; // LUFS, dB
    float centre;         // of the spectrum, in Hz
    float offset;         // mean of all samples
    float seam;           // change of the spectrum across the seam; 1 = as anywhere else in the sound
    float click;          // jump at the seam; 1 = the largest jump inside the sound
};

inline Figures Measure(const Wave& wave) {
    constexpr std::size_t Size = 2048;
    Figures figures{};
    double sum = 0, weight = 0, weighted = 0;
    float top = 0, jump = 0;
    for (std::size_t i = 0; i < wave.size(); i++) {
        top = std::max(top, std::abs(wave[i]));
        sum += wave[i];
        jump = std::max(jump, i ? std::abs(wave[i] - wave[i - 1]) : 0);
    }
    std::vector<float> changes;
    for (std::size_t at = 0; at + Size < wave.size(); at += Size) {
        const auto power = Spectrum(wave, at, Size);
        for (std::size_t i = 1; i < power.size(); i++) {
            weight += power[i];
            weighted += power[i] * static_cast<double>(i) * SoundRate / Size;
        }
        if (at)
            changes.push_back(Change(wave, at));
    }
    figures.loudness = Loudness(wave);
    figures.peak = 20 * std::log10(top + 1e-9f);
    figures.offset = static_cast<float>(sum / static_cast<double>(wave.size()));
    figures.click = std::abs(wave.front() - wave.back()) / (jump + 1e-9f);
    figures.centre = static_cast<float>(weighted / (weight + 1e-9));
    if (changes.empty())
        return figures;
    std::ranges::nth_element(changes, changes.begin() + static_cast<std::ptrdiff_t>(changes.size() / 2));
    figures.seam = Change(wave, 0) / (changes[changes.size() / 2] + 1e-3f);
    return figures;
}
}

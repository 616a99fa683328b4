// A world whose device plays into memory, so that a test can listen.
#pragma once
#include "engine/audio/mixer.h"
#include "engine/scene/world.h"
#include <chrono>
#include <cmath>
#include <gtest/gtest.h>
#include <thread>

class Listening : public testing::Test {
protected:
    World world;
    Mixer& mixer = world.Use<Mixer>();

    Listening() { mixer.sounds.book = Tones; }

    // "440": a second of that pitch, its sound a whole number of swings long.
    static Recipe Tones(std::string_view name) {
        float hertz = 0;
        if (!Read(name, hertz))
            return {};
        return {1, [hertz] {
                    Wave wave(SoundRate);
                    for (std::size_t i = 0; i < wave.size(); ++i)
                        wave[i] = 0.5f * std::sin(6.2831853f * hertz * static_cast<float>(i) / SoundRate);
                    return wave;
                }};
    }
    Voice& Sing(const char* clip, Vec3 at = {}, float placed = 0) {
        Object& object = world.Scene().AddChild(Name("Singer"));
        object.at = at;
        Voice& voice = object.Add<Voice>();
        voice.clip = {Name(clip)};
        voice.loop = true;
        voice.placed = placed;
        voice.Play();
        return voice;
    }
    // Frames of a sixtieth, and what was heard in them.
    Wave Hear(float seconds) {
        Wave heard;
        for (int i = 0; i < std::lround(seconds * 60); ++i) {
            world.Frame(1 / 60.);
            const Wave part = mixer.Device().Render(1 / 60.f);
            heard.insert(heard.end(), part.begin(), part.end());
        }
        return heard;
    }
    // Until the thread has made what plays.
    void Settle(int voices = 1) {
        for (int i = 0; i < 1000 && mixer.Heard() < voices; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Hear(1 / 60.f);
        }
        Hear(0.1f);
    }
};

inline float Loudness(const Wave& stereo, std::size_t side) { // of 0 left, 1 right
    double sum = 0;
    for (std::size_t i = side; i < stereo.size(); i += 2)
        sum += stereo[i] * stereo[i];
    return static_cast<float>(std::sqrt(sum / (static_cast<double>(stereo.size()) / 2)));
}

inline float Pitch(const Wave& stereo) { // swings a second
    int swings = 0;
    for (std::size_t i = 2; i < stereo.size(); i += 2)
        swings += stereo[i - 2] + stereo[i - 1] < 0 && stereo[i] + stereo[i + 1] >= 0;
    return static_cast<float>(swings) * 2 * SoundRate / static_cast<float>(stereo.size());
}

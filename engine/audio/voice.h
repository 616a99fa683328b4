// A sound that plays, flat or somewhere in the world, and who hears it. Plain state that moves on with the
// clock, so that a voice ends at the same time whether there is a device or not.
#pragma once
#include "engine/audio/sounds.h"
#include "engine/scene/component.h"

class Mixer;

// Each has a level of its own.
enum class Output { Plain, Music, Interface, Game };
std::vector<Word> Words(Output);

// How a sound fades with the distance: nearest / distance, a straight line, or a curve over the distance.
enum class Falloff { Logarithmic, Linear, Custom };
std::vector<Word> Words(Falloff);

class Voice : public Component {
public:
    Sound clip;
    float volume = 1, pitch = 1; // 0 to 1; more than 0
    float pan = 0;               // -1 left to 1 right; for what is flat
    bool loop = false, mute = false;
    bool atOnce = false; // plays whenever it is enabled
    Output output = Output::Plain;
    float placed = 0; // 0 flat, 1 where its object is
    Falloff falloff = Falloff::Linear;
    float nearest = 1, farthest = 100; // full up to the one, gone from the other
    Curve curve;                       // level by distance
    float spread = 0;                  // degrees that the sound fills
    float doppler = 1;                 // share of the change of pitch by speed

    void Play(); // from the beginning
    void Pause();
    void Resume();
    void Stop();
    bool Playing() const { return state == State::Playing; } // not while paused
    float Length() const;                                    // seconds at pitch 1, 0 for music without end
    float LevelAt(float distance) const;                     // the share that is left there

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Voice>& type);

private:
    friend class Mixer;
    enum class State { Silent, Playing, Paused };
    State state = State::Silent;
    Mixer* mixer = nullptr;
    Clip* playing = nullptr;
    bool fresh = false;    // began in this frame
    double position = 0;   // seconds of the clip, by the game's clock
    double wish = 0;       // the same by the device's clock: where a loop should be
    double heard = 0;      // and where it is, as the device rounds its pitch
    float distance = -1;   // in the last frame; below 0: unknown
    float leaving[2] = {}; // speed away from the ear, smoothed once and twice
    float gain = 0;        // as it is heard now
    float rate = 1;        // pitch as it is heard now
    float told = 1;        // and as the device was told
    float width = 0;       // degrees it fills
    bool chosen = false;   // among the loudest
    Vec3 from{0, 0, 1};    // seen from the ear
    int seat = -1;         // of the device
    std::shared_ptr<Stream> stream;
};

// Hears the world from its object. Of several the one that was enabled last counts.
class Ear : public Component {
public:
    glm::mat4 place{1}; // relative to its object
    glm::mat4 Matrix() const;
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Ear>&) {}
};

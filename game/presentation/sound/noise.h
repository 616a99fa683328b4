// What the game can be heard to do: each sound id is a group of clips that stand for the same thing, and says
// how they are played.
#pragma once
#include "engine/audio/voice.h"
#include "engine/base/random.h"

class NoiseSource;

// One variant of a group.
class Noise : public Component {
public:
    Sound clip;
    float volume = 1, pitch = 1;
    float doppler = 0.5f;
    // In a parameterised group: silent at `min`, full at `peak`, silent again at `max`.
    float min = 0, peak = 0, max = 1;
    float pitchReference = -1; // above 0: the parameter at which the clip keeps its own pitch
    float WeightAt(float parameter) const;
    static void Describe(Type<Noise>& type);
};

// The name of its object is the sound id.
class NoiseGroup : public Component {
public:
    enum class Usage {
        Sequential,
        Random,
        Parameterised
    }; // the next one, any other one, all of them blended

    List<Ref<Noise>> noises;             // in the order of the tree
    Ref<NoiseGroup> masterInstanceGroup; // whose limit counts instead of its own
    int instanceLimit = 0;               // of sources that sound at once; 0: none
    float volume = 1, pitch = 1;
    bool looped = false;
    int repetitions = 1;          // of a single request, in all
    float repetitionInterval = 0; // seconds
    float randomisePitch = 0;     // octaves up or down
    float randomiseVolume = 0;    // share that may be missing or too much
    Usage usage = Usage::Sequential;
    float blendCompensation = 0; // 1: the weights of a blend add up to 1; 0: their squares do
    float threeD = 0;            // 0 flat, 1 where it is
    float minRange = 0, maxRange = 100;
    Falloff rolloffMode = Falloff::Linear;
    Curve rolloff; // level by distance
    float spread = 30;
    Output mixer = Output::Plain;
    float duckMusic = 0;    // share by which the music makes way
    float duckDuration = 0; // seconds; 0: for as long as it plays
    bool mute = false;

    List<Ref<NoiseSource>> clients; // that count for the limit in this frame
    int lastPlayed = 0;

    Ref<Noise> operator[](std::size_t index) const { return noises[index]; }
    std::size_t Count() const { return noises.size(); }
    int Next(Random& dice);                                         // the variant for another start
    float SignificanceAt(float distance, Vec2 rangeModifier) const; // the share that is left there
    static void Describe(Type<NoiseGroup>& type);
};
std::vector<Word> Words(NoiseGroup::Usage);

// Base of what changes a group while the game runs.
class NoiseGroupController : public Component {
public:
    Ref<NoiseGroup> target;
    static void Describe(Type<NoiseGroupController>& type);
};

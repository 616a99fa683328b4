// Plays one group of noises at a time, on one voice or, for a blend, on a voice for each variant. The sound
// system keeps a fixed number of them; handles ask for one.
#pragma once
#include "game/presentation/sound/noise.h"

class Hullabaloo;

class NoiseSource : public Component {
public:
    List<Ref<Voice>> sources; // lent to it
    Ref<NoiseGroup> noises;   // none while nobody uses it
    float volume = 1, pitch = 1, pan = 0;
    float parameter = 0; // of a blend
    int variant = 0;
    Ref<Object> track;
    Vec3 offset{0};
    bool offsetLocal = false; // turns with the tracked object
    int key = 0;              // another number for every use: handles know by it whether it is still theirs
    bool looped = false;
    float decay = 0; // change of the fade a second: below 0 out, above 0 in
    float playingFor = 0;
    float duck = 0, duckDuration = 0;
    float pitchModifier = 1, volumeModifier = 1;
    Vec2 rangeModifier{1}; // of the nearest and the farthest distance
    float decayModifier = 1;
    bool paused = true, played = false; // played: starts with the next update
    float distance = 0, significance = 0, instanceLimitedVolume = 1;

    NoiseSource& Noise(NoiseGroup& group); // without `noises` afterwards, when there were no voices left
    NoiseSource& Play();
    NoiseSource& Pause();
    NoiseSource& Resume();
    NoiseSource& Stop();
    NoiseSource& Decay(float duration);
    NoiseSource& DecayAfter(float delay, float duration);
    NoiseSource& Ramp(float duration);
    NoiseSource& Place(Vec3 position);
    NoiseSource& Track(Object* object, Vec3 by = {}, bool local = false);
    NoiseSource& ModRange(float near, float far);
    NoiseSource& Pitch(float value);
    NoiseSource& Volume(float value);
    float GetTotalDuration() const; // seconds of its longest variant
    Vec3 Position() const { return position; }

    void FrameUpdate();
    static void Describe(Type<NoiseSource>&) {}

private:
    friend class Hullabaloo;
    void Reset();
    void Apply(const NoiseGroup& group);
    void Refresh();
    void Blend(float base);
    void Single(float base);
    void Spread();
    bool Finished() const;
    Routine DecayLater(float delay, float duration);
    Hullabaloo& Home() const;

    Ref<Hullabaloo> home;
    Vec3 position{0}; // in the world
};

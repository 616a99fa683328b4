// Small components that make a place be heard.
#pragma once
#include "engine/audio/voice.h"
#include "game/presentation/sound/handle.h"
#include "game/presentation/sound/noise.h"

// One sound for as long as it is there.
class NoiseMaker : public Component {
public:
    std::string noise; // a sound id
    bool playAtStart = true;
    float volume = 1, parameter = 0, ramp = 0; // ramp: seconds until it is at full volume
    Vec2 rangeModifier{1};                     // of the nearest and the farthest distance
    Ref<NoiseHandle> handle;
    bool playWhenEnabled = false;

    void Play();
    void Stop();
    void OnEnabled() override;
    void OnStarted() override;
    void OnLate() override; // volume and parameter may be moved by animations
    void OnDisabled() override { Stop(); }
    static void Describe(Type<NoiseMaker>& type);
};

// A sound again and again: after a random time, or each time it has ended, blended into itself.
class RandomNoise : public Component {
public:
    std::string noise;   // empty: the name of its object
    Vec2 interval{-1};   // seconds, from and to; below 0: as long as the sound lasts
    float crossfade = 0; // seconds
    Vec2 rangeModifier{1};
    bool repeat = true;
    float timer = 0; // below 0: it has gone quiet
    Ref<NoiseHandle> myHandle;

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
    static void Describe(Type<RandomNoise>& type);

private:
    void SetTimer();
    void Sound();
};

// Moves an object along a way, so that it is always where the way is nearest to who listens: a river, a
// stand.
class PathTracker : public Component {
public:
    Ref<Object> target;
    List<Vec3> path, sections; // the places of its children; directions from each to the next
    List<float> sectionLengths;
    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<PathTracker>& type);

private:
    Vec3 Candidate(Vec3 listener) const;
};

struct SoundSequenceElement {
    float time = 0; // seconds after the trigger
    float volume = 1, pan = 0;
    std::string noise;
    static void Describe(Type<SoundSequenceElement>& type);
};

class SoundSequence : public Component {
public:
    List<SoundSequenceElement> elements;
    void Trigger();
    static void Describe(Type<SoundSequence>& type);

private:
    Routine Play(SoundSequenceElement element);
};

// The tick of a bar that is being set: a loop that is only loud while something changes.
class BarSFX : public Component {
public:
    static inline bool play = false; // set whenever a bar has another value
    Ref<Voice> sfx;                  // plays all the time
    void OnStarted() override;
    static void Describe(Type<BarSFX>& type);

private:
    Routine Tick();
};

// How loud the crowd is. The race raises CheeringFactor when there is something to see.
class CheeringController : public NoiseGroupController {
public:
    float baseline = 0; // volume of the group as authored
    float cheerLevel = 0;
    double cheerDelay = 0; // game time until which nothing new excites it
    void OnCreated() override;
    void OnStep() override;
    void OnFrame() override;
    static void Describe(Type<CheeringController>& type);
};

// Now and then one of several sounds.
class OccasionalSFX : public Component {
public:
    Vec2 frequency{10, 20}; // seconds between two, from and to
    std::string clip;       // a sound id; or several
    List<std::string> clips;
    Vec2 volume{1};
    float range = 1; // factor of the distances
    float delay = 0;
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<OccasionalSFX>& type);
};

// How game code asks for sounds. An object that wants to steer one keeps a handle:
//
//     Ref<NoiseHandle> rain = NoiseHandle::Obtain(Owner(), "AmbientRain", false);
//     rain->Volume(0).Play();
//
// The handle keeps its settings while nothing sounds, so it can be played again. When its owner is gone, its
// sound fades. For a single sound that nobody steers: NoiseHandle::OneShot("Impact").Place(where).Play().
#pragma once
#include "engine/scene/service.h"
#include "game/presentation/sound/source.h"
#include <list>

class World;

// What a handle gives to each source that it takes.
struct NoiseSettings {
    std::string cachedNoise;
    float cachedPitch = 1, cachedPan = 0, cachedVolume = 1;
    Vec3 cachedPosition{0}, cachedOffset{0};
    bool cachedLocal = false;
    Ref<Object> cachedTrack;
};

class NoiseHandle : public Thing, public NoiseSettings {
public:
    Ref<NoiseSource> source;
    Ref<Object> owner;
    int key = 0;
    bool autoRepeat = false; // played again whenever it has ended
    bool persistent = false; // not stopped with the others at the end of a race

    static NoiseHandle& Obtain(Object& owner, const std::string& id, bool persistent);
    static NoiseHandle& Obtain(Object& owner, bool persistent); // its sound is named later
    static NoiseHandle& OneShot(const std::string& id);         // everybody's; all is set before Play
    static void ReleaseNonPersistentSources();

    NoiseHandle& Initialise(Object& newOwner);
    NoiseHandle& Noise(const std::string& id);
    NoiseHandle& Volume(float value); // 0 to 1
    NoiseHandle& Pitch(float value);
    NoiseHandle& Pan(float value);
    NoiseHandle& Track(Object& object, Vec3 offset = {}, bool local = false);
    NoiseHandle& Place(Vec3 position);
    NoiseHandle& SetParameter(float value);
    NoiseHandle& ModRange(float near, float far);
    NoiseHandle& Duck(float amount, float duration);
    NoiseHandle& Loop(bool on);
    NoiseHandle& Ramp(float duration);
    NoiseHandle& Repeat();

    NoiseHandle& Play();
    NoiseHandle& Pause();
    NoiseHandle& Resume();
    void Stop();
    void Decay(float duration); // fades out by itself; the handle is free at once
    void DecayAfter(float delay, float duration);
    void Release(); // the owner wants it no more

    bool Valid() const { return source && source->key == key; }
    bool Playing() const { return Valid() && !source->paused; }
    bool Looping() const { return Valid() && source->looped; }
    float GetVolume() const { return Valid() ? source->volume : cachedVolume; }
    float GetPitch() const { return Valid() ? source->pitch : cachedPitch; }
    float GetPan() const { return Valid() ? source->pan : cachedPan; }
    float GetParameter() const { return Valid() ? source->parameter : 0; }
    float GetTotalDuration() const { return Valid() ? source->GetTotalDuration() : 0; }
    Ref<Object> Tracking() const { return Valid() ? source->track : Ref<Object>(); }
    Vec3 Position() const { return Valid() ? source->Position() : Vec3(0); }
    const std::string& GetNoiseID() const { return cachedNoise; }

private:
    friend class NoiseHandles;
    void Reset();
    void LetGo();
};

// All handles of a world.
class NoiseHandles : public Service {
public:
    explicit NoiseHandles(World&) {}
    NoiseHandle& Take(Object& owner);
    NoiseHandle& Shared() { return shared; }
    void ShelveOrphans(int& active, int& allocated); // once a frame
    void ReleaseNonPersistentSources();

private:
    std::list<NoiseHandle> free, used; // the latest first
    NoiseHandle shared;
};

// For those who make sounds: each bench tries out one way in which the game plays them. `./run Benches` has
// them with buttons.
#pragma once
#include "engine/scene/object.h"

class NoiseHandle;

class SoundBench : public Component { // turns all volumes up
public:
    void OnCreated() override;
    static void Describe(Type<SoundBench>&) {}
};

// Music that begins, fades and goes over into other music.
class MusicTest : public SoundBench {
public:
    Ref<NoiseHandle> myHandle;
    bool managed = false; // its music fades out when the bench goes
    void PlayMusic() { Begin(0); }
    void FadeIn() { Begin(2); }
    void XFade();
    void FadeOut();
    void DeleteManaged(bool value);
    void OnStarted() override;
    void OnDestroyed() override;
    static void Describe(Type<MusicTest>& type);

private:
    void Begin(float ramp);
};

// An engine without a car.
class NoiseTester : public SoundBench {
public:
    float rpm = 400, pedal = 0;
    Ref<NoiseHandle> engineON, engineOFF;
    void SetRevs(float value) { rpm = value; }
    void SetPedal(float value); // also starts an engine that is off
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    static void Describe(Type<NoiseTester>& type);
};

// Sounds that nobody holds. What repeats itself needs an owner, and is refused.
class OneShotTest : public SoundBench {
public:
    float volume = 1, pitch = 1;
    void OneShot() { Play("Impact", false, 0); }
    void OneShotLoop() { Play("Scraping", false, 0); }
    void ForceLoop() { Play("Impact", true, 0); }
    void ForceDuck() { Play("Impact", false, 1); }
    void Pitchy(); // a group whose pitch is another each time
    static void Describe(Type<OneShotTest>& type);

private:
    void Play(const char* noise, bool loop, float duck);
};

// One handle for one sound after another, on an object that swings from side to side.
class ReuseTest : public SoundBench {
public:
    Ref<NoiseHandle> myHandle;
    float decay = 1, delay = 0; // seconds
    void PlayReused();
    void DecayReused();
    void RandomPitchVolume();
    void Track();
    void Place();
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<ReuseTest>& type);
};

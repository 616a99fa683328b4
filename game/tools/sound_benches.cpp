/*
 * Plays sounds through NoiseHandle in several ways: music with ramps and decays, an engine blended
 * from two sounds, one-shots, and one handle used over and over. MusicTest and ReuseTest obtain
 * their handle in OnStarted, and their operations use it without a test, so those may run only
 * afterwards. NoiseTester obtains a new pair of handles whenever it is enabled, while OneShotTest
 * keeps none.
 */
#include "game/tools/sound_benches.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "game/presentation/sound/handle.h"
#include "game/tweaks/settings.h"
#include <cmath>

void SoundBench::OnCreated() {
    TWK::MasterVolume = TWK::RaceVolume = TWK::InterfaceVolume = TWK::MusicVolume = 1;
}

// ---- music ----

void MusicTest::Describe(Type<MusicTest>& type) {
    type.field("managed", &MusicTest::managed).operation("PlayMusic", &MusicTest::PlayMusic);
    type.operation("FadeIn", &MusicTest::FadeIn).operation("XFade", &MusicTest::XFade);
    type.operation("FadeOut", &MusicTest::FadeOut).operation("DeleteManaged", &MusicTest::DeleteManaged);
}

void MusicTest::OnStarted() {
    myHandle = NoiseHandle::Obtain(Owner(), true);
}

void MusicTest::Begin(float ramp) {
    myHandle->Noise("Music").Ramp(ramp).Play();
}

void MusicTest::XFade() {
    // The decay has to be asked for before Begin gives the same handle its next sound. After Begin
    // it would be asked of the new music, not of the old.
    myHandle->Decay(2);
    Begin(2);
}

void MusicTest::FadeOut() {
    myHandle->Decay(2);
}

void MusicTest::DeleteManaged(bool value) {
    // Set before Destroy, because OnDestroyed reads it to choose whether the music fades out.
    managed = value;
    Owner().Destroy();
}

void MusicTest::OnDestroyed() {
    // The handle is still empty if the object goes before OnStarted has run.
    if (managed && myHandle)
        myHandle->Decay(2);
}

// ---- an engine ----

void NoiseTester::Describe(Type<NoiseTester>& type) {
    type.field("rpm", &NoiseTester::rpm).field("pedal", &NoiseTester::pedal);
    type.operation("SetRevs", &NoiseTester::SetRevs).operation("SetPedal", &NoiseTester::SetPedal);
}

void NoiseTester::SetPedal(float value) {
    pedal = value;
    Switch(true);
}

void NoiseTester::OnEnabled() {
    engineON = NoiseHandle::Obtain(Owner(), "EngineOnNew", false).Track(Owner()).SetParameter(rpm).Play();
    engineOFF = NoiseHandle::Obtain(Owner(), "EngineOffNew", false).Track(Owner()).SetParameter(rpm).Play();
}

void NoiseTester::OnFrame() {
    // A negative base with a broken exponent has no real power, so rpm is held at 0 or above
    // first. An rpm of 400 gives a parameter of about 425.
    const float parameter = std::pow(std::max(rpm, 0.0f), 1.01f);
    // The two volumes add up to 1: a pedal of 0.3 plays engineON at 0.3 and engineOFF at 0.7. A
    // pedal outside 0 to 1 leaves one at full volume and the other silent.
    engineON->SetParameter(parameter).Volume(std::clamp(pedal, 0.0f, 1.0f));
    engineOFF->SetParameter(parameter).Volume(std::clamp(1 - pedal, 0.0f, 1.0f));
}

void NoiseTester::OnDisabled() {
    engineON->Decay(1);
    engineOFF->Decay(1);
}

// ---- sounds that nobody holds ----

void OneShotTest::Describe(Type<OneShotTest>& type) {
    type.field("volume", &OneShotTest::volume).field("pitch", &OneShotTest::pitch);
    type.operation("OneShot", &OneShotTest::OneShot).operation("OneShotLoop", &OneShotTest::OneShotLoop);
    type.operation("ForceLoop", &OneShotTest::ForceLoop).operation("ForceDuck", &OneShotTest::ForceDuck);
    type.operation("Pitchy", &OneShotTest::Pitchy);
}

void OneShotTest::Play(const char* noise, bool loop, float duck) {
    NoiseHandle& handle = NoiseHandle::OneShot(noise).Volume(volume).Pitch(pitch);
    handle.Place(WorldPose(Owner()).position);
    if (loop)
        handle.Loop(true);
    // A duck of 0 means that none is asked for.
    if (duck > 0)
        handle.Duck(duck, 0.5f);
    handle.Play();
}

void OneShotTest::Pitchy() {
    NoiseHandle::OneShot("Pitchy").Play();
}

// ---- one handle again and again ----

void ReuseTest::Describe(Type<ReuseTest>& type) {
    type.field("decay", &ReuseTest::decay).field("delay", &ReuseTest::delay);
    type.operation("PlayReused", &ReuseTest::PlayReused).operation("DecayReused", &ReuseTest::DecayReused);
    type.operation("RandomPitchVolume", &ReuseTest::RandomPitchVolume);
    type.operation("Track", &ReuseTest::Track).operation("Place", &ReuseTest::Place);
}

void ReuseTest::OnStarted() {
    myHandle = NoiseHandle::Obtain(Owner(), true);
}

void ReuseTest::OnFrame() {
    // Swings x between -60 and 60, once to and fro in about 9 seconds, as 2 pi / 0.7 is 8.98. The
    // other two coordinates stay as they are, so Track and Place can be compared on a moving
    // object.
    Owner().at.x = 60 * static_cast<float>(std::sin(0.7 * Owner().InWorld().clock.RealTime()));
}

void ReuseTest::DecayReused() {
    if (delay > 0)
        myHandle->DecayAfter(delay, decay);
    else
        myHandle->Decay(decay);
}

void ReuseTest::PlayReused() {
    // Lets go of the sound before, with the decay and delay set on the bench, before the handle is
    // given its next one.
    DecayReused();
    myHandle->Noise("Scraping").Play();
}

void ReuseTest::RandomPitchVolume() {
    Random& dice = Owner().InWorld().dice;
    myHandle->Volume(dice.Between(0.2f, 1)).Pitch(dice.Between(0.5f, 2));
}

void ReuseTest::Track() {
    myHandle->Track(Owner());
}

void ReuseTest::Place() {
    myHandle->Place(WorldPose(Owner()).position);
}

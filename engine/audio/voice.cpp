#include "engine/audio/voice.h"
#include "engine/audio/mixer.h"
#include "engine/scene/world.h"
#include <algorithm>

std::vector<Word> Words(Output) {
    return {{"Plain", 0}, {"Music", 1}, {"Interface", 2}, {"Game", 3}};
}

std::vector<Word> Words(Falloff) {
    return {{"Logarithmic", 0}, {"Linear", 1}, {"Custom", 2}};
}

void Voice::Describe(Type<Voice>& type) {
    type.field("clip", &Voice::clip).field("volume", &Voice::volume).field("pitch", &Voice::pitch);
    type.field("pan", &Voice::pan).field("loop", &Voice::loop).field("mute", &Voice::mute);
    type.field("atOnce", &Voice::atOnce).field("output", &Voice::output).field("placed", &Voice::placed);
    type.field("falloff", &Voice::falloff).field("nearest", &Voice::nearest);
    type.field("farthest", &Voice::farthest).field("curve", &Voice::curve);
    type.field("spread", &Voice::spread).field("doppler", &Voice::doppler);
    type.operation("Play", &Voice::Play).operation("Stop", &Voice::Stop);
    type.operation("Pause", &Voice::Pause).operation("Resume", &Voice::Resume);
}

void Voice::OnCreated() {
    mixer = &Owner().InWorld().Use<Mixer>();
}

void Voice::OnEnabled() {
    mixer->Add(*this);
    if (atOnce)
        Play();
}

void Voice::OnDisabled() {
    Stop();
    mixer->Remove(*this);
}

void Voice::Play() {
    if (!Running())
        return;
    mixer->Leave(*this);
    playing = mixer->Prepare(clip);
    state = playing ? State::Playing : State::Silent;
    fresh = true;
    position = wish = heard = 0;
    distance = -1;
}

void Voice::Pause() {
    if (state == State::Playing)
        state = State::Paused;
}

void Voice::Resume() {
    if (state == State::Paused)
        state = State::Playing;
}

void Voice::Stop() {
    state = State::Silent;
    if (mixer)
        mixer->Leave(*this);
}

float Voice::Length() const {
    const Clip* known = mixer ? mixer->sounds.Find(clip) : nullptr;
    return known ? known->recipe.seconds : 0;
}

float Voice::LevelAt(float distance) const {
    if (falloff == Falloff::Custom)
        return std::clamp(curve.At(distance), 0.f, 1.f);
    if (distance <= nearest)
        return 1;
    if (distance >= farthest)
        return 0;
    const float left = (farthest - distance) / (farthest - nearest);
    if (falloff == Falloff::Linear)
        return left;
    constexpr float Edge = 0.1f; // the last part of the way, where what is left fades out
    return std::max(nearest, 0.f) / distance * std::min(1.f, left / Edge);
}

glm::mat4 Ear::Matrix() const {
    return Owner().Matrix() * place;
}

void Ear::OnEnabled() {
    Owner().InWorld().Use<Mixer>().Add(*this);
}

void Ear::OnDisabled() {
    Owner().InWorld().Use<Mixer>().Remove(*this);
}

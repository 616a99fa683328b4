#include "game/presentation/sound/music.h"
#include "engine/base/log.h"
#include "engine/routine/waits.h"
#include "engine/scene/world.h"
#include "game/presentation/sound/hullabaloo.h"

// ---- HBMusic ----

void HBMusic::Describe(Type<HBMusic>& type) {
    type.operation("Segue", &HBMusic::Segue).operation("Decay", &HBMusic::Decay);
}

void HBMusic::OnStarted() {
    handle = NoiseHandle::Obtain(Owner(), false);
}

void HBMusic::Segue(const std::string& category) {
    StopRoutines();
    if (!handle) {
        StartRoutine(SegueLater(category));
        return;
    }
    if (category == cachedCategory)
        return;
    Log(Level::Information, "Segue music from " + cachedCategory + " to " + category);
    cachedCategory = category;
    handle->Decay(1);
    handle->Noise(category).Ramp(1).Play().Repeat();
}

Routine HBMusic::SegueLater(std::string category) {
    Log(Level::Information, "Delaying music " + category);
    while (!handle)
        co_await NextFrame();
    Segue(category);
}

void HBMusic::Decay() {
    Log(Level::Information, "Decaying music.");
    StopRoutines();
    if (handle)
        handle->Decay(1);
    cachedCategory = "None";
}

void HBMusic::OnFocus() {
    if (cachedCategory != "None")
        Segue(std::exchange(cachedCategory, "None"));
}

// ---- HBRelay ----

void HBRelay::Describe(Type<HBRelay>& type) {
    type.operation("Play", &HBRelay::Play).operation("Music", &HBRelay::Music);
}

void HBRelay::Play(const std::string& id) {
    Hullabaloo::AutoPlay(id);
}

void HBRelay::Music(const std::string& id) {
    if (HBMusic::inst)
        HBMusic::inst->Segue(id);
    else
        StartRoutine(MusicLater(id));
}

Routine HBRelay::MusicLater(std::string id) {
    while (!HBMusic::inst)
        co_await NextFrame();
    HBMusic::inst->Segue(id);
}

// ---- BGMusicSelector ----

void BGMusicSelector::Describe(Type<BGMusicSelector>& type) {
    type.field("Track1", &BGMusicSelector::Track1).field("Track2", &BGMusicSelector::Track2);
}

void BGMusicSelector::OnStarted() {
    Choose();
}

void BGMusicSelector::OnFrame() {
    if (!Track1->Playing() && !Track2->Playing())
        Choose();
}

void BGMusicSelector::Choose() {
    TrackSelector = Owner().InWorld().random.Whole(0, 2);
    if (TrackHistory == TrackSelector + 1)
        return; // it was the last one; the next frame draws again
    TrackHistory = TrackSelector + 1;
    (TrackSelector ? Track2 : Track1)->Play();
}

// ---- TrackListener ----

void TrackListener::Describe(Type<TrackListener>& type) {
    type.link("ear", &TrackListener::ear, Link::Here);
}

void TrackListener::OnFrame() {
    if (ear && ear->Running())
        position = Vec3(Owner().Matrix()[3]);
}

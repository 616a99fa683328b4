/*
 * Gives the mixer and the content checks the same book of sounds made by code, and starts the
 * game's own sound library if there is none yet.
 */
#include "app/sound.h"
#include "art/sound/catalogue.h"
#include "engine/audio/mixer.h"
#include "engine/base/text.h"
#include "engine/scene/content.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/presentation/sound/music.h"
#include "game/tweaks/settings.h"

namespace {
std::string WhatIsWrong(const Sound& sound) {
    const std::string& name = sound.name.Text();
    const Recipe recipe = FindSound(name);
    // An empty answer means nothing is wrong. A clip without a name passes as well, so content may
    // leave it out.
    return name.empty() || recipe.make || recipe.begin
               ? ""
               : "there is no sound " + Quoted(name) + Nearest(name, AllSounds());
}
} // namespace

void AddSoundChecks(Types& types) {
    types.check<Noise>([](const Noise& noise) { return WhatIsWrong(noise.clip); });
    types.check<Voice>([](const Voice& voice) { return WhatIsWrong(voice.clip); });
}

void StartSound(World& world, bool device) {
    Mixer& mixer = world.Use<Mixer>();
    mixer.sounds.book = FindSound;
    if (device)
        mixer.OpenDevice();
    // With a library already there, a call still sets the book and can open the device, but leaves
    // volumes and music as they are.
    if (Hullabaloo::inst)
        return;
    world.Use<Content>().Make("sounds.HullabalooLibrary", world.Kept());
    TWK::MasterVolume = TWK::MusicVolume = TWK::InterfaceVolume = TWK::RaceVolume = 1;
    Hullabaloo::VolumesReady();
    HBMusic::inst->Segue("MusicUI");
}

// A sound system with a small library, and a device in memory that a test can listen to.
#pragma once
#include "engine/base/log.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/presentation/sound/music.h"
#include "game/tweaks/settings.h"
#include "tests/engine/audio/room.h"

class Studio : public Listening {
protected:
    Object& home = world.Kept().AddSleeping(Name("HullabalooLibrary"));
    Hullabaloo& system = home.Add<Hullabaloo>();
    Object& owner = world.Scene().AddChild(Name("Owner"));
    std::vector<std::string> lines;
    LogListener listener{[this](Level, std::string_view line) { lines.emplace_back(line); }};

    Studio() {
        Hullabaloo::gameDamper = Hullabaloo::musicDamper = Hullabaloo::uiDamper = Damper();
        Hullabaloo::multiListenerMode = false;
        Hullabaloo::multiListenerLocations.clear();
        TWK::MasterVolume = TWK::MusicVolume = TWK::InterfaceVolume = TWK::RaceVolume = 1;
        Hullabaloo::VolumesReady();
    }
    // Clips are named after their pitch and last a second.
    NoiseGroup& Group(const char* id, std::initializer_list<const char*> clips) {
        Object& object = home.AddChild(Name(id));
        for (const char* clip : clips)
            object.AddChild(Name(clip)).Add<Noise>().clip = {Name(clip)};
        return object.Add<NoiseGroup>();
    }
    Hullabalistener& Listener(Vec3 at, int player, int priority) {
        Object& object = owner.AddChild(Name("Listener"));
        object.at = at;
        Hullabalistener& listener = object.Add<Hullabalistener>();
        listener.player = player;
        listener.priority = priority;
        return listener;
    }
    void Begin(int voices = 200, int sources = 100) {
        system.audioSourceCount = voices;
        system.noiseSourceCount = sources;
        home.Wake();
        Run(1);
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            world.Frame(1 / 50.);
    }
    int Busy() const {
        return static_cast<int>(system.allNoiseSources.size() - system.noiseSourcePool.size());
    }
    int Said(std::string_view text) const {
        return static_cast<int>(std::ranges::count_if(
            lines, [&](const std::string& line) { return line.find(text) != line.npos; }));
    }
};

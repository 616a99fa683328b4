// What the sound of a race costs: ten cars, 60 sources.
#include "app/options.h"
#include "app/types.h"
#include "art/sound/catalogue.h"
#include "art/sound/kit.h"
#include "engine/audio/mixer.h"
#include "engine/scene/content.h"
#include "figures/figure.h"
#include "game/presentation/sound/handle.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/presentation/sound/music.h"
#include "game/tweaks/settings.h"
#include "tools/allocations.h"
#include <cmath>
#include <thread>

namespace {
struct Race {
    World& world;
    List<Ref<Object>> cars;
    List<Ref<NoiseHandle>> engines, others;
    int frame = 0;

    explicit Race(World& world) : world(world) {
        for (int i = 0; i < 10; ++i) {
            Object& car = world.Scene().AddChild(Name("Car"));
            cars.push_back(car);
            for (const char* id : {"EngineOnNew", "EngineOffNew"})
                engines.push_back(Start(car, id + std::string(i ? "LowPass" : "")));
            for (const char* id : {"Scraping", "Braking", "FlatTyre"})
                others.push_back(Start(car, id));
        }
        for (const char* id : {"RollTarmac", "RollKerb", "RollGrass", "SkidTarmac", "SkidGrass",
                               "AmbientRain", "Crowd", "Crowd", "Slipstream", "Boost"})
            others.push_back(Start(*cars[0], id));
        cars[0]->Add<Hullabalistener>();
    }
    NoiseHandle& Start(Object& car, const std::string& id) {
        return NoiseHandle::Obtain(car, id, false).Track(car, {0, 0, -2}, true).Play();
    }
    // They drive on circles, at their own speeds and revs.
    void Frame() {
        ++frame;
        for (std::size_t i = 0; i < cars.size(); ++i) {
            const float turn = static_cast<float>(frame) * 0.004f + static_cast<float>(i) * 0.2f;
            cars[i]->at = {200 * std::cos(turn), 0, 200 * std::sin(turn)};
            const float revs = 4000 + 2800 * std::sin(turn * 9), throttle = 0.5f + 0.5f * std::sin(turn * 7);
            engines[2 * i]->SetParameter(revs).Volume(0.5f + 0.5f * throttle);
            engines[2 * i + 1]->SetParameter(revs).Volume(0.5f - 0.5f * throttle);
        }
        world.Frame(1 / 60.);
    }
};

// By how much a crash beside the ear stands out from engines, road and music, and the highest sample.
template <class Listen> void MeasureCrash(Race& race, const Listen& listen) {
    for (const Ref<NoiseHandle>& other : race.others)
        if (other->GetNoiseID() != "RollTarmac")
            other->Stop();
    HBMusic::inst->Segue("MusicGame");
    listen(300);
    const Wave before = listen(300);
    NoiseHandle::OneShot("Impact").Place(Vec3(race.cars[0]->Matrix()[3])).Play();
    const Wave crash = listen(40);
    Print("sound.crash", synth::Loudness(crash, 2) - synth::Loudness(before, 2), "dB");
    float peak = 0;
    for (const Wave* wave : {&before, &crash})
        for (const float x : *wave)
            peak = std::max(peak, std::abs(x));
    Print("sound.peak", peak, "");
}
}

int main() {
    Types types;
    AddTypes(types);
    World world;
    Loader loader(world, types, FindContent());
    Mixer& mixer = world.Use<Mixer>();
    mixer.sounds.book = FindSound;
    mixer.OpenMemory();
    world.Use<Content>().Make("sounds.HullabalooLibrary", world.Kept());
    TWK::MasterVolume = TWK::MusicVolume = TWK::InterfaceVolume = TWK::RaceVolume = 1;
    Hullabaloo::VolumesReady();
    Race race(world);
    const auto listen = [&](int frames) {
        Wave heard;
        for (int i = 0; i < frames; ++i) {
            race.Frame();
            const Wave now = mixer.Device().Render(1 / 60.f);
            heard.insert(heard.end(), now.begin(), now.end());
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return heard;
    };
    listen(1500); // until all sounds are made
    const Hullabaloo& system = *Hullabaloo::inst;
    Print("sound.sources", static_cast<double>(system.allNoiseSources.size() - system.noiseSourcePool.size()),
          "");
    Print("sound.heard", mixer.Heard(), "");
    double best = 1e9;
    long most = 0;
    for (int i = 0; i < 500; ++i) {
        const long before = allocated;
        best = std::min(best, Best(1, [&] { race.Frame(); }));
        most = std::max(most, allocated - before);
        mixer.Device().Render(1 / 60.f);
    }
    Print("sound.frame", best, "ms");
    Print("sound.allocations", static_cast<double>(most), "");
    MeasureCrash(race, listen);
}

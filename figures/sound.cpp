// What the sound of a race costs: ten cars, 60 sources.
#include "app/options.h"
#include "app/types.h"
#include "art/sound/catalogue.h"
#include "art/sound/engine.h"
#include "art/sound/kit.h"
#include "engine/audio/mixer.h"
#include "engine/scene/content.h"
#include "figures/figure.h"
#include "game/presentation/sound/handle.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/presentation/sound/music.h"
#include "game/tweaks/settings.h"
#include "tests/art/sound/ears.h"
#include "tools/allocations.h"
#include <cmath>
#include <thread>

namespace {
struct Race {
    World& world;
    List<Ref<Object>> cars;
    List<Ref<NoiseHandle>> engines, others;
    int frame = 0;
    float behind = 0;  // units that the second car is behind the first one, beside it; 0: on its own circle
    bool pack = false; // all drive close together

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
            const float apart = pack ? 0.04f : 0.2f;
            const float turn = static_cast<float>(frame) * 0.004f + static_cast<float>(i) * apart;
            cars[i]->at = {200 * std::cos(turn), 0, 200 * std::sin(turn)};
            const float revs = 4000 + 2800 * std::sin(turn * 9), throttle = 0.5f + 0.5f * std::sin(turn * 7);
            if (i == 1 && behind != 0)
                cars[1]->at = cars[0]->at * (1 + 3.5f / 200) -
                              glm::cross(glm::normalize(cars[0]->at), Vec3(0, 1, 0)) * behind;
            engines[2 * i]->SetParameter(revs).Volume(0.5f + 0.5f * throttle);
            engines[2 * i + 1]->SetParameter(revs).Volume(0.5f - 0.5f * throttle);
        }
        world.Frame(1 / 60.);
    }
};

// By how much a car that passes close by stands out, and what tells the engines of the five eras apart.
template <class Listen> void MeasureEngines(Race& race, const Listen& listen) {
    const auto drive = [&](float from, float to) {
        Wave heard;
        for (race.behind = from; race.behind > to; race.behind -= 0.2f) { // 12 a second
            const Wave now = listen(1);
            heard.insert(heard.end(), now.begin(), now.end());
        }
        return heard;
    };
    const float before = synth::Loudness(drive(60, 36), 2);
    drive(36, 3);
    Print("sound.pass", synth::Loudness(drive(3, -3), 2) - before, "dB");
    race.behind = 0;
    for (const synth::EngineKind& kind : synth::EngineKinds()) {
        const Wave loop = synth::EngineLoop(kind, synth::Distance::Near, 3800, true);
        constexpr std::size_t Size = 8192;
        const std::vector<float> power = synth::Spectrum(loop, 0, Size);
        double low = 0, all = 0, weighted = 0;
        for (std::size_t i = 1; i < power.size(); ++i) {
            const double hertz = static_cast<double>(i) * SoundRate / Size;
            low += hertz < 250 ? power[i] : 0;
            all += power[i];
            weighted += power[i] * hertz;
        }
        const std::string name = "sound.engine." + std::string(kind.era);
        Print((name + ".low").c_str(), 100 * low / all, "% below 250 Hz");
        Print((name + ".centre").c_str(), weighted / all, "Hz");
    }
}

// By how much a crash beside the ear stands out from engines, road and music, and the highest sample.
template <class Listen>
void MeasureCrash(Race& race, const Listen& listen, const char* stands, const char* highest) {
    listen(300);
    const Wave before = listen(300);
    constexpr int Crashes = 8;
    float louder = 0, peak = 0;
    for (int i = 0; i < Crashes; ++i) {
        NoiseHandle::OneShot("Impact").Place(Vec3(race.cars[0]->Matrix()[3])).Play();
        const Wave crash = listen(40);
        listen(100);
        louder += (synth::Loudness(crash, 2) - synth::Loudness(before, 2)) / Crashes;
        for (const float x : crash)
            peak = std::max(peak, std::abs(x));
    }
    Print(stands, louder, "dB");
    Print(highest, peak, "");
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
    for (const Ref<NoiseHandle>& other : race.others)
        if (other->GetNoiseID() != "RollTarmac")
            other->Stop();
    HBMusic::inst->Segue("MusicGame");
    listen(300);
    MeasureEngines(race, listen);
    MeasureCrash(race, listen, "sound.crash", "sound.peak");
    race.pack = true;
    MeasureCrash(race, listen, "sound.pack.crash", "sound.pack.peak");
}
